/*
 * Checks that a start with the store of another build drops the cached entries and notes the
 * current build.
 */
import { TestBed } from '@angular/core/testing';
import { AppBaseService, ApplicationSessionInfos } from '@app/core';
import { PlainStore } from '@app/platform';
import { applicationConfig } from './application-config';

it('starts without what another build has stored', () => {
  // The store outlives the reset, so the second injector starts with what was written in between.
  const store = TestBed.inject(PlainStore);
  TestBed.resetTestingModule();
  store.set('BuildVersion', '"1"');
  store.set('102', '["cached"]');
  TestBed.configureTestingModule({
    providers: [applicationConfig.providers, { provide: PlainStore, useValue: store }],
  });
  expect(TestBed.inject(ApplicationSessionInfos).BuildVersion).toBe(AppBaseService.appInfos.build);
  expect(store.has('102')).toBe(false);
});
