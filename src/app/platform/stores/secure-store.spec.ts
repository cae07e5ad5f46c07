/*
 * Checks what `SecureStore` keeps across restarts, with `start` in the part of a new launch: first
 * in a browser, where one key survives in `sessionStorage`, then on a simulated phone. The order
 * of the tests counts, because the phone's vault stays in the module once it is loaded, and later
 * stores would use it.
 */
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { loadSecureStore, SecureStore } from './secure-store';

describe('SecureStore', () => {
  beforeEach(() => {
    localStorage.clear();
    sessionStorage.clear();
  });
  afterEach(() => vi.restoreAllMocks());

  async function start(): Promise<SecureStore> {
    // Without the reset, `inject` would return the same store again, and nothing would show what
    // was really kept.
    TestBed.resetTestingModule();
    await loadSecureStore();
    return TestBed.inject(SecureStore);
  }

  it('keeps nothing but the session in a browser, and that for the tab alone', async () => {
    const first = await start();
    await Promise.all(['UserToken', 'email', 'password'].map((key) => first.set(key, 'secret')));
    expect(first.get('password')).toBe('secret');

    const second = await start();
    expect(['UserToken', 'email', 'password'].map((key) => second.get(key))).toEqual([
      'secret',
      null,
      null,
    ]);
    expect(localStorage.length).toBe(0);
    await second.remove('UserToken');
    expect((await start()).get('UserToken')).toBeNull();
  });

  // The phones' plugin keeps its texts in localStorage when there is no phone around it.
  it('writes through to a phone in order, and reports what the phone refuses', async () => {
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
    const first = await start();
    void first.set('email', 'old');
    void first.set('password', 'x');
    void first.remove('password');
    // Waiting for the last write is enough, as each one starts after the one before has settled.
    await first.set('email', 'new');
    const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new Error('keystore locked');
    });
    await expect(first.set('pushToken', 'p')).rejects.toThrow('keystore locked');
    expect(first.get('pushToken')).toBe('p');
    setItem.mockRestore();
    // The refusal before must not block the queue: this write still gets through.
    await first.set('deviceFootprint', 'f');

    const second = await start();
    expect(
      ['email', 'password', 'pushToken', 'deviceFootprint'].map((key) => second.get(key)),
    ).toEqual(['new', null, null, 'f']);
  });
});
