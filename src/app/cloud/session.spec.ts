/*
 * Runs the real Session against Angular's testing backend, so that requests are recorded instead
 * of sent. One test checks the farewell to the cloud at sign-out, the other which date formats
 * survive a renewal.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext } from '@app/core';
import { provideCloud } from './http/provide-cloud';
import type { LoginResponse } from './account/sign-in-records';
import { Session } from './session';

it('tells the cloud of a sign-out, whether the button is tapped once or twice', () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  // signOut sends its farewell only while there is a token.
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const session = TestBed.inject(Session);
  session.signOut();
  // By now end() has emptied the token, so this call sends no second farewell, nor does it cancel
  // the first, which is still pending.
  session.signOut();
  const farewells = TestBed.inject(HttpTestingController).match(({ url }) =>
    url.endsWith('/authentication/logout'),
  );
  // One entry means one request, and false that it is still under way.
  expect(farewells.map(({ cancelled }) => cancelled)).toEqual([false]);
});

it('takes the formats of dates from a silent sign-in where none are known', () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  const session = TestBed.inject(Session);
  const renew = (DateFormat: string, TimeFormat: string) => {
    session.renew({ UserSettings: { DateFormat, TimeFormat } } as LoginResponse);
    return [sessionInfo.DateFormat, sessionInfo.TimeFormat];
  };
  // The session has no DateFormat yet, so renew takes both formats; at the next call it has one,
  // and both stay.
  expect(renew('MM/DD/YYYY', 'hh:mm:ss A')).toEqual(['MM/DD/YYYY', 'hh:mm:ss A']);
  // The answer may be older than what has just been chosen here.
  expect(renew('DD/MM/YYYY', 'HH:mm:ss')).toEqual(['MM/DD/YYYY', 'hh:mm:ss A']);
});
