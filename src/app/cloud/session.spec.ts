import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext } from '@app/core';
import { provideCloud } from './http/provide-cloud';
import type { LoginRequest, LoginResponse } from './account/sign-in-records';
import { Session } from './session';

it('tells the cloud of a sign-out, whether the button is tapped once or twice', () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const session = TestBed.inject(Session);
  session.signOut();
  session.signOut();
  const farewells = TestBed.inject(HttpTestingController).match(({ url }) =>
    url.endsWith('/authentication/logout'),
  );
  expect(farewells.map(({ cancelled }) => cancelled)).toEqual([false]);
});

it('keeps a border that was driven for who signs in again, and for nobody else', () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  const session = TestBed.inject(Session);
  const signIn = (UserId: number) =>
    session.begin({ Email: '' } as LoginRequest, { UserId, Token: '' } as LoginResponse);
  const border = JSON.stringify({ currentIndex: 0, currentHistory: [{}] });
  signIn(7);
  sessionInfo.DiscoveryHistory = border;
  signIn(7);
  expect(sessionInfo.DiscoveryHistory).toBe(border);
  signIn(8);
  signIn(7);
  expect(sessionInfo.DiscoveryHistory).toBeNull();
});
