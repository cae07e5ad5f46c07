/*
 * Tests the device services in a simulated browser: window size, navigator and sensor events are
 * faked, then the injected service is read or its stream collected. What a service works out when
 * it is created, such as `isTablet`, depends on fakes that are in place before the first `inject`.
 */
import { TestBed } from '@angular/core/testing';
import { ConnectivityTypes } from '@app/model';
import { Capacitor } from '@capacitor/core';
import { Device } from './device';
import { Motion } from './motion';
import { connectionOfPhone, Network } from './network';
import { Orientation } from './orientation';

afterEach(() => vi.unstubAllGlobals());

function resize(width: number, height: number): void {
  // Both sizes must be in place before the event, because listeners read them while it is
  // dispatched.
  vi.stubGlobal('innerWidth', width);
  vi.stubGlobal('innerHeight', height);
  dispatchEvent(new Event('resize'));
}

describe('Device', () => {
  // The smaller side decides, and 600 itself counts as a tablet: 915 x 412 is a phone on its side,
  // 1280 x 600 a tablet.
  it.each([
    [412, 915, false],
    [915, 412, false],
    [599, 1000, false],
    [1280, 600, true],
  ])('takes a window of %i x %i for a tablet: %s', (width, height, tablet) => {
    resize(width, height);
    expect(TestBed.inject(Device).isTablet).toBe(tablet);
  });

  it('stays the same device', () => {
    const { id } = TestBed.inject(Device);
    // Drops the first instance, so the second `Device` has to find the id in `localStorage`.
    TestBed.resetTestingModule();
    expect(id).toHaveLength(36);
    expect(TestBed.inject(Device).id).toBe(id);
  });
});

describe('Orientation', () => {
  function watch(): string[] {
    const seen: string[] = [];
    TestBed.inject(Orientation).changes$.subscribe((orientation) => seen.push(orientation));
    return seen;
  }

  it('reports a turned tablet once', () => {
    resize(800, 1280);
    const seen = watch();
    resize(800, 1200);
    resize(1280, 800);
    resize(1270, 800);
    // 800 x 1200 is still portrait and 1270 x 800 still landscape, so only the change between them
    // is told. The orientation at the time of subscribing isn't told either.
    expect(seen).toEqual(['landscape']);
  });

  it('takes no keyboard for a turn', () => {
    resize(800, 1280);
    const seen = watch();
    const field = document.body.appendChild(document.createElement('input'));
    field.focus();
    // Now wider than high, but with a focused field and an unchanged width of 800 the last
    // measurement stands.
    resize(800, 700);
    expect(seen).toEqual([]);
    // A new width is measured even while somebody types.
    resize(1280, 400);
    expect(seen).toEqual(['landscape']);
    field.remove();
  });

  it('shows a phone upright until something wants it otherwise', () => {
    resize(915, 412);
    const seen = watch();
    const orientation = TestBed.inject(Orientation);
    // The wish is announced before `hold` first awaits, so the subscriber has heard of it when
    // this call returns.
    void orientation.lockPortrait();
    resize(412, 915);
    // The window lies on its side again, yet nothing is told: the wish for portrait outweighs the
    // measurement in a phone-sized browser window.
    resize(915, 412);
    void orientation.lockLandscape();
    expect(seen).toEqual(['portrait', 'landscape']);
  });
});

describe('Network', () => {
  it.each([
    ['nothing', false, undefined, ConnectivityTypes.none],
    ['a kind unknown to the browser', true, undefined, ConnectivityTypes.wifi],
    ['a cable', true, 'ethernet', ConnectivityTypes.wifi],
    ['a mobile network', true, 'cellular', ConnectivityTypes.mobile],
  ])('knows %s', (_, onLine, type, kind) => {
    vi.stubGlobal('navigator', { onLine, connection: { type } });
    const connection = { kind, hasInternet: onLine };
    const seen: unknown[] = [];
    TestBed.inject(Network).changes$.subscribe((value) => seen.push(value));
    // In a browser `changes$` speaks only after such an event, while `current` reads the navigator
    // at each call.
    dispatchEvent(new Event(onLine ? 'online' : 'offline'));
    expect([TestBed.inject(Network).current, ...seen]).toEqual([connection, connection]);
  });

  // A named Wi-Fi keeps its kind without internet; an unknown type counts as Wi-Fi only while
  // connected.
  it.each([
    ['the Wi-Fi of a robot', false, 'wifi', { kind: ConnectivityTypes.wifi, hasInternet: false }],
    ['flight mode', false, 'none', { kind: ConnectivityTypes.none, hasInternet: false }],
    ['a cable', true, 'unknown', { kind: ConnectivityTypes.wifi, hasInternet: true }],
  ] as const)('understands what a phone says of %s', (_, connected, connectionType, connection) => {
    expect(connectionOfPhone({ connected, connectionType })).toEqual(connection);
  });

  it('notices a Wi-Fi of a phone that has come before anybody listened', async () => {
    // Must come before `inject`, since `Network` chooses between phone and browser events when it
    // is created.
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
    vi.stubGlobal('navigator', { onLine: true, connection: { type: 'wifi' } });
    const network = TestBed.inject(Network);
    expect(network.current.kind).toBe(ConnectivityTypes.none);
    const life = network.changes$.subscribe();
    // Subscribing asks the plugin for its status, and the answer comes asynchronously.
    await vi.waitFor(() => expect(network.current.kind).toBe(ConnectivityTypes.wifi));
    life.unsubscribe();
    vi.restoreAllMocks();
  });
});

it('takes no word of a missing sensor for a tilt', async () => {
  const tilts: unknown[] = [];
  const life = TestBed.inject(Motion).tilt$.subscribe((tilt) => tilts.push(tilt));
  const tell = (z: number | null) => {
    // `z && 0` gives 0 for a number other than 0 and null for null, so all three axes go missing
    // together.
    const accelerationIncludingGravity = { x: z && 0, y: z && 0, z };
    dispatchEvent(Object.assign(new Event('devicemotion'), { accelerationIncludingGravity }));
  };
  // The plugin may attach its listener only after a while, so the event is sent again until one is
  // heard.
  await vi.waitFor(() => {
    tell(9.80665);
    expect(tilts).toContainEqual({ x: expect.closeTo(0), z: -1 });
  });
  // Forgets the tilts of those repeated events, so that only an answer to the null reading could
  // show up.
  tilts.length = 0;
  tell(null);
  expect(tilts).toEqual([]);
  life.unsubscribe();
});
