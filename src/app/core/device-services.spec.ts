/*
 * Checks storage, the device footprint, platform facts and the Base64 helpers through their public
 * calls, on services that TestBed builds. Where a test depends on the device, it puts a plain
 * object in the place of Device before the first inject, since providers can't be changed once the
 * injector exists. Angular resets the test module between tests, so a service instance doesn't
 * carry over from one to the next.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Device, Orientation, PlainStore, SecureStore, type Upright } from '@app/platform';
import { FormatUtils } from './device-utils';
import { FootprintService } from './footprint-service';
import { PlatformService } from './platform-service';
import { StorageService } from './storage-service';

describe('StorageService', () => {
  // Zero, false and the empty text come back as null, whereas an absent key gives undefined;
  // toEqual tells the two apart. StoredRecord hands over numbers and flags as text, so its 0 goes
  // in as '0'.
  it.each<[string, unknown, unknown]>([
    ['a text', 'abc', 'abc'],
    ['a record', { a: [1] }, { a: [1] }],
    ['zero', 0, null],
    ['false', false, null],
    ['the empty text', '', null],
  ])('reads back %s', (_, stored, read) => {
    const storage = TestBed.inject(StorageService);
    storage.storeString('key', stored);
    expect(storage.getString('key')).toEqual(read);
  });

  it('has no value for what is absent, broken or a flag', () => {
    const storage = TestBed.inject(StorageService);
    // Written past StorageService, so that it meets text which isn't valid JSON; the answer is
    // undefined and no exception.
    TestBed.inject(PlainStore).set('broken', '{');
    storage.storeBoolean('flag', true);
    expect(['absent', 'broken', 'flag'].map((key) => storage.getString(key))).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
    expect([storage.getBoolean('absent'), storage.getBoolean('flag')]).toEqual([false, true]);
  });

  it('clears the plain store and leaves the secure one', async () => {
    const storage = TestBed.inject(StorageService);
    storage.storeString('email', 'plain');
    // The same key in both stores shows that clear and hasKey concern the plain one alone.
    await storage.setSecureString('email', 'secret');
    storage.clear();
    expect(storage.hasKey('email')).toBe(false);
    expect(TestBed.inject(SecureStore).get('email')).toBe('secret');
  });
});

describe('FootprintService', () => {
  // printf 'device 1' | sha1sum
  const groups = 'ae2e993f-af4e-71e1-4eea-19ff8c9d5037';

  it('is the same after the store was cleared, and stays when the device changes its name', () => {
    const device = { id: 'device 1', platform: 'android' };
    TestBed.configureTestingModule({ providers: [{ provide: Device, useValue: device }] });
    // The constructor already computes and stores the footprint here, so the call below reads it
    // back.
    const footprint = TestBed.inject(FootprintService);
    const first = footprint.GetOrSetDeviceFootprint();
    // The first 32 of the 40 hexadecimal digits of the SHA-1, cut at 8, 12, 16 and 20.
    expect(first).toBe(`ANDROID-DEV_${groups}`);
    // The provider hands out this very object, so the service sees the new id, yet the stored text
    // wins. After clear() the digest is computed anew, so the id has to be back at 'device 1' by
    // then.
    device.id = 'device 2';
    expect(footprint.GetOrSetDeviceFootprint()).toBe(first);
    device.id = 'device 1';
    TestBed.inject(StorageService).clear();
    expect(footprint.GetOrSetDeviceFootprint()).toBe(first);
  });

  it('stores nothing for a device that does not tell who it is', () => {
    const device = { id: '', platform: 'ios' };
    TestBed.configureTestingModule({ providers: [{ provide: Device, useValue: device }] });
    expect(TestBed.inject(FootprintService).GetOrSetDeviceFootprint()).toBeUndefined();
    expect(TestBed.inject(StorageService).hasKey('DeviceFootPrint')).toBe(false);
  });
});

describe('PlatformService', () => {
  const changes$ = new Subject<Upright>();
  const lockPortrait = vi.fn(() => Promise.resolve());

  function start(device: Partial<Device>): PlatformService {
    // The mock is shared by the tests of this group, and one of them starts twice, so earlier
    // calls must not count.
    lockPortrait.mockClear();
    const facts = {
      platform: 'android',
      isTablet: false,
      id: '',
      name: 'SM-G991B',
      language: 'en',
      screen: { width: 360, height: 800, scale: 3 },
      ...device,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: Device, useValue: facts },
        { provide: Orientation, useValue: { current: 'portrait', changes$, lockPortrait } },
      ],
    });
    const platform = TestBed.inject(PlatformService);
    // Angular doesn't run ngOnInit for a service, so the test has to.
    platform.ngOnInit();
    return platform;
  }

  it('holds a phone upright and lets a tablet turn', () => {
    expect(start({}).classeNames).toBe('android android1080 smg991b');
    expect(lockPortrait).toHaveBeenCalledOnce();
    // Without it the second start would configure a module whose injector already exists, and
    // TestBed throws at that.
    TestBed.resetTestingModule();
    const tablet = start({ platform: 'ios', isTablet: true, name: 'Pad' });
    expect(tablet.classeNames).toBe('ios ios1080 pad ns-tablet');
    expect(lockPortrait).not.toHaveBeenCalled();
  });

  it('tells a new orientation from a repeated one', () => {
    const platform = start({ isTablet: true });
    const updates: boolean[] = [];
    platform.CurrentOrientation.subscribe(({ update }) => updates.push(update));
    for (const upright of ['landscape', 'landscape', 'portrait'] as const) changes$.next(upright);
    // The first false comes at subscription, before any change; then landscape is new, the second
    // landscape a repeat, and portrait new again.
    expect(updates).toEqual([false, true, false, true]);
  });

  it.each([
    ['fr-FR', 'fra'],
    ['de', 'ger'],
    ['nb-NO', 'nor'],
    ['pt-BR', 'eng'],
  ])('speaks to a device set to %s in %s', (language, code) => {
    expect(start({ language }).languageISOCode()).toBe(code);
  });

  it('computes the used memory', () => {
    const platform = start({ memory: { total: 4000, free: 1000 } });
    expect(platform.memoryUsage()).toEqual({ percentage: 75, used: 3000, free: 1000, total: 4000 });
  });

  it.each([
    [{ Message: 'Denied', ExceptionMessage: 'No right' }, 'Denied No right'],
    [{ ExceptionMessage: 'No right' }, 'No right'],
    [null, null],
  ])('reads the text of a failed request', (error, text) => {
    expect(start({}).httpErrorToString({ error })).toBe(text);
  });
});

it('FormatUtils goes through UTF-8', () => {
  // In UTF-8 the letter is the two bytes C3 A9, hence w6k=; btoa on the text itself would encode
  // the single byte E9 and give 6Q==.
  expect(FormatUtils.StringToBase64('é')).toBe('w6k=');
  // More than a function takes as arguments.
  const long = 'é'.repeat(200_000);
  expect(FormatUtils.Base64ToString(FormatUtils.StringToBase64(long))).toBe(long);
});
