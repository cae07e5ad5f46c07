/*
 * Runs AreaAnswers against a mocked cloud, in three rounds that build on one another. The device
 * starts with three old answers: the first round renews two of them and loses the claims to
 * errors, the second asks for the claims alone, the third for nothing. Time moves only by the fake
 * timers, so each wait has to be advanced by hand.
 */
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext, OldAnswers, TranslationDirective } from '@app/core';
import { PlainStore } from '@app/platform';
import { AreaAnswers } from './area-answers';
import { HttpBaseService } from './http/http-base';
import { provideCloud } from './http/provide-cloud';

it('renews what is old behind the back of its readers, and what fails at the next occasion', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  HttpBaseService.InvalidateAllCache();
  const context = TestBed.inject(ApplicationContext);
  const { sessionInfo: session } = context;
  const store = TestBed.inject(PlainStore);
  const answers = TestBed.inject(AreaAnswers);
  const cloud = TestBed.inject(HttpTestingController);
  context.ConnectivityIsEnabled = true;
  // The texts take their id from here, so it has to match the key 6 in what is stored.
  session.LanguageId = 6;
  session.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const stored = { 6: { hello: 'Hallo' }, 101: [{ Key: 'Old' }], 109: [{ Name: 'NewUser' }] };
  // Encoded twice: the stored value is a JSON string that itself contains JSON.
  for (const [id, answer] of Object.entries(stored))
    store.set(id, JSON.stringify(JSON.stringify(answer)));
  // Nothing is stored for 114, and the first round below asks for three answers only.
  TestBed.inject(OldAnswers).carryOver([6, 101, 109, 114], () => {});

  /** By the last word of their addresses. */
  const renew = async (): Promise<Record<string, TestRequest>> => {
    answers.renewOld();
    // As long as renewOld waits once the robots are there; with less, nothing would have been
    // asked yet.
    await vi.advanceTimersByTimeAsync(200);
    const asked = cloud.match(() => true);
    return Object.fromEntries(asked.map((one) => [one.request.url.split('/').at(-1), one]));
  };
  const first = await renew();
  expect(Object.keys(first).sort()).toEqual(['6', 'claim', 'roles']);
  // Somebody reads meanwhile: that gives him the old one, and is no answer to the question.
  answers.holdStored(answers.roles);
  expect(session.Roles).toEqual(['NewUser']);
  first['roles'].flush([{ Name: 'StandardUser' }]);
  first['6'].flush({ hello: 'Guten Tag' });
  first['claim'].flush(null, { status: 500, statusText: 'broken' });
  // The failed request comes again three times, each within a second. All four have to fail before
  // the first round is over, and until then renewOld would do nothing.
  for (let attempt = 0; attempt < 3; attempt++) {
    await vi.advanceTimersByTimeAsync(1000);
    cloud.expectOne(() => true).flush(null, { status: 500, statusText: 'broken' });
  }
  expect(session.Roles).toEqual(['StandardUser']);
  expect(TranslationDirective.Translate('hello')).toBe('Guten Tag');

  const second = await renew();
  expect(Object.keys(second)).toEqual(['claim']);
  second['claim'].flush([{ Key: 'New' }]);
  expect(context.Claims).toEqual([{ Key: 'New' }]);
  expect(await renew()).toEqual({});
  // Otherwise the fake clock would stay on for whatever runs next.
  vi.useRealTimers();
});
