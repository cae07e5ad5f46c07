import { TestBed } from '@angular/core/testing';
import { PlainStore } from '@app/platform';
import { AppBaseService } from './app-base';
import { CacheGuard } from './cache-guard';
import { ApplicationSessionInfos } from './session';

describe('CacheGuard', () => {
  it('clears what another build has stored and keeps the session as it was', () => {
    TestBed.inject(AppBaseService);
    const session = TestBed.inject(ApplicationSessionInfos);
    const store = TestBed.inject(PlainStore);
    const start = () => TestBed.inject(CacheGuard).canActivate();
    session.Login = 'owner@example.com';
    session.MqttInfos = '{"host":"192.168.105.1"}';
    const stored = store.get('MqttInfos');
    session.BuildVersion = '1';
    store.set('101', '["cached"]');

    start();
    expect(store.has('101')).toBe(false);
    expect(session.Login).toBe('owner@example.com');
    expect(store.get('MqttInfos')).toBe(stored);
    expect(store.has('UserId')).toBe(false);

    store.set('101', '["cached"]');
    start();
    expect(store.has('101')).toBe(true);
  });
});
