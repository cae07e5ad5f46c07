/*
 * Follows a rejection of the terms from the first tap to what it must leave behind. A session with
 * a token and stored device values goes in; a logout request, an empty token and emptied storage
 * have to come out. The component's methods are called directly, in the order in which a user
 * would cause them.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideCloud } from '@app/cloud';
import { ApplicationContext, StorageService } from '@app/core';
import { ToolbarActions } from '@app/model';
import { PushMessages } from '@app/platform';
import { GDPRComponent } from './gdpr';

const session = '0b9f5d0e-6c1c-4f7c-8a39-0d4f0c7a1b22';

it('signs out who closes the rejected terms, here and in the cloud, and ends the messages', () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = session;
  const storage = TestBed.inject(StorageService);
  // Filled beforehand, since the checks for empty strings below would otherwise prove nothing.
  for (const key of ['deviceFootprint', 'pushToken']) void storage.setSecureString(key, 'before');
  const forget = vi.spyOn(TestBed.inject(PushMessages), 'forget');
  const terms = TestBed.createComponent(GDPRComponent).componentInstance;

  terms.Reject();
  terms.setIconActions(ToolbarActions.Close);

  // Fails on two matching requests as well as on none, and needs the request to have been sent by
  // now.
  const { request } = TestBed.inject(HttpTestingController).expectOne(({ url }) =>
    url.endsWith('/authentication/logout'),
  );
  // Searches the values of all headers, so the header's name does not matter here.
  expect(request.headers.keys().map((name) => request.headers.get(name))).toContain(session);
  expect(context.sessionInfo.Token).toBe('');
  expect(storage.getSecureString('deviceFootprint')).toBe('');
  expect(storage.getSecureString('pushToken')).toBe('');
  expect(forget).toHaveBeenCalled();
});
