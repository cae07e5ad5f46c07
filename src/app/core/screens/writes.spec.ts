/*
 * Sends writes that end in different ways and checks the result, what the user is told and that
 * the waiting ends. Requests are plain observables, and `find` stands for the reading that follows
 * a lost answer.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, NEVER, type Observable, of, throwError } from 'rxjs';
import { ApplicationContext } from '../context/application-context';
import { NetworkDown, NotTaken, Unanswered } from '../messages/failures';
import { ToastsService } from '../messages/toasts';
import { Writes } from './writes';

const lost = throwError(() => new Unanswered());
const refusal = { status: 409 };
const unreadable = () => Promise.reject(new Error('no network'));

function start() {
  vi.spyOn(console, 'error').mockReturnValue();
  const context = TestBed.inject(ApplicationContext);
  // Without this, `send` would refuse before it subscribes to the request.
  context.ConnectivityIsEnabled = true;
  const told = vi.spyOn(TestBed.inject(ToastsService), 'Failure').mockReturnValue();
  return { context, told, writes: TestBed.inject(Writes) };
}

// The last two columns are the result and the failure told. For a lost answer `find` decides: a
// value makes it done, false makes it refused, and a rejection or no `find` leaves it unknown.
// `EMPTY` completes without a value, so it ends as unknown and nothing is told.
it.each<[string, Observable<string>, undefined | (() => Promise<string | false>), object, unknown]>(
  [
    ['an answer', of('saved'), unreadable, { is: 'done', answer: 'saved' }, null],
    ['a refusal', throwError(() => refusal), unreadable, { is: 'refused', ...refusal }, refusal],
    [
      'no network',
      throwError(() => new NetworkDown()),
      unreadable,
      { is: 'refused', status: 0 },
      new NetworkDown(),
    ],
    [
      'a lost answer, but it is there',
      lost,
      async () => 'found',
      { is: 'done', answer: 'found' },
      null,
    ],
    [
      'a lost answer, and it is not there',
      lost,
      async () => false,
      { is: 'refused' },
      new NotTaken(),
    ],
    ['a lost answer and no way to look', lost, unreadable, { is: 'unknown' }, new Unanswered()],
    ['a lost answer of what can not be read', lost, undefined, { is: 'unknown' }, new Unanswered()],
    ['somebody who has gone', EMPTY, unreadable, { is: 'unknown' }, null],
  ],
)('knows what has become of a write after %s', async (_, request, find, end, failure) => {
  const { context, told, writes } = start();
  const written = writes.send(request, { find });
  // The caption is set synchronously, before the write is awaited.
  expect(context.IsBusy.value?.caption).toBe('Saving');
  expect(await written).toEqual(end);
  expect(told.mock.calls.map(([reason]) => reason)).toEqual(failure ? [failure] : []);
  expect(context.IsBusy.value).toBeNull();
});

it('believes nothing that the device says in place of the cloud, and sends nothing twice', async () => {
  const { context, writes } = start();
  const find = async () => {
    // The network goes during the reading. Connectivity is checked after `find`, so its answer is
    // dropped and the write stays unknown.
    context.ConnectivityIsEnabled = false;
    return 'an empty answer';
  };
  expect(await writes.send(lost, { find })).toEqual({ is: 'unknown' });
  const sent = vi.fn();
  const request = { subscribe: sent } as never;
  expect(await writes.send(request)).toEqual({ is: 'refused' });
  context.ConnectivityIsEnabled = true;
  // This write never ends and keeps the application busy, so the next refusal comes from the
  // waiting, where the one before came from the missing network.
  void writes.send(NEVER);
  expect(await writes.send(request)).toEqual({ is: 'refused' });
  expect(sent).not.toHaveBeenCalled();
});
