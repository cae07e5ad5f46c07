/*
 * Starts the guard on a real store and session and looks at what is left afterwards. `canActivate`
 * reads the static `appInfos` of AppBaseService, which each test injects beforehand. What happens
 * then depends on the stored user, the stored build and whether the store could be read.
 */
import { TestBed } from '@angular/core/testing';
import { PlainStore } from '@app/platform';
import { AppBaseService } from './app-base';
import { CacheGuard } from './cache-guard';
import { OldAnswers } from './old-answers';
import { ApplicationSessionInfos } from './session-infos';

describe('CacheGuard', () => {
  it('clears what another build has stored, but for the session and what it needs on site', () => {
    TestBed.inject(AppBaseService);
    const session = TestBed.inject(ApplicationSessionInfos);
    const store = TestBed.inject(PlainStore);
    const start = () => TestBed.inject(CacheGuard).canActivate();
    session.Login = 'owner@example.com';
    session.MqttInfos = '{"host":"192.168.105.1"}';
    const stored = store.get('MqttInfos');
    session.BuildVersion = '1';
    session.LanguageId = 6;
    const old = TestBed.inject(OldAnswers);
    // 6 stays because it is the LanguageId set above, and the other four that stay are needed on
    // site. 7 and 102 are neither, so they go.
    const ids = [6, 7, 101, 102, 109, 114, 116];
    for (const id of ids) store.set(String(id), `["${id}"]`);

    start();
    const kept = [6, 101, 109, 114, 116];
    expect(ids.filter((id) => store.get(String(id)) === `["${id}"]`)).toEqual(kept);
    expect(ids.filter((id) => old.has(id))).toEqual(kept);
    expect(session.Login).toBe('owner@example.com');
    expect(store.get('MqttInfos')).toBe(stored);
    expect(store.has('UserId')).toBe(false);

    // The first start has stored the running build, so the second finds no change and leaves new
    // answers alone.
    store.set('102', '["cached"]');
    start();
    expect(store.has('102')).toBe(true);
  });

  it('ends a session of which a phone has kept nothing but the token', () => {
    TestBed.inject(AppBaseService);
    const session = TestBed.inject(ApplicationSessionInfos);
    const token = '01234567-89ab-cdef-0123-456789abcdef';
    const start = () => {
      session.Token = token;
      TestBed.inject(CacheGuard).canActivate();
      return session.HasToken;
    };
    expect(start()).toBe(false);
    // With a stored user the id is no longer NaN, which is what made the first start empty the
    // token.
    session.UserId = 7;
    expect(start()).toBe(true);
  });

  it('touches nothing when a phone could not read its store', () => {
    TestBed.inject(AppBaseService);
    const session = TestBed.inject(ApplicationSessionInfos);
    const store = TestBed.inject(PlainStore);
    const emptied = vi.spyOn(store, 'clear');
    session.Token = '01234567-89ab-cdef-0123-456789abcdef';
    // An unread store also has no UserId to show, so tidying now would end a session that may
    // still be there.
    store.isRead = false;
    TestBed.inject(CacheGuard).canActivate();
    expect(session.HasToken).toBe(true);
    expect(emptied).not.toHaveBeenCalled();
  });
});
