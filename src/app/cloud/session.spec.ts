import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext } from '@app/core';
import { provideCloud } from './http/provide-cloud';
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
