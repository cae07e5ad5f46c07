/*
 * Drives the real joystick component with fake timers, a stage of fixed size and a tilt source
 * that the tests feed by hand. Speeds and touch changes go into one list, so the expectations
 * check their order as well as their values. Taking what was heard also empties the list, which is
 * why some tests call it only to drop what the preparation has caused.
 */
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { MeasuredSize, Motion, type Tilt, type TouchPoint } from '@app/platform';
import { CustomJoystickComponent } from './joystick';
import type { Speeds } from './stick-values';

/**
 * Shared by all tests, so it is unobserved again only once earlier sticks have unsubscribed.
 */
const tilt$ = new Subject<Tilt>();
let stick: CustomJoystickComponent;
let ball: HTMLElement;
let said: (Speeds | boolean)[];

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [
      { provide: MeasuredSize, useValue: { of: () => of({ width: 220, height: 260 }) } },
      { provide: Motion, useValue: { tilt$ } },
    ],
  });
  const fixture = TestBed.createComponent(CustomJoystickComponent);
  stick = fixture.componentInstance;
  stick.OutputRate = 500;
  // The first drawing also delivers the size, 220 as the smaller side, and until then touches are
  // ignored. The ball's middle can then move from 50 to 170.
  fixture.detectChanges();
  ball = fixture.nativeElement.querySelector('.ball');
  said = [];
  stick.valueChange.subscribe((speeds) => said.push(speeds));
  stick.touchChange.subscribe((touched) => said.push(touched));
});

afterEach(() => vi.useRealTimers());

const finger = (phase: TouchPoint['phase'], x = 110, y = 50, fingers = 1) =>
  stick.onTouch({ phase, x, y, fingers });
const wait = (ms: number) => vi.advanceTimersByTime(ms);
/** What has been said since the last question. */
const heard = () => said.splice(0);
const still = { x: 0, y: 0 };
const forwards = { x: 0, y: 1 };
/**
 * The zero speed comes before the end of the touch, in the order in which `resetValues` emits
 * them.
 */
const LET_GO = [still, false];

// At 102 the offset is 68 / 120 * 220 - 110 = 14.67, which is rounded and so still reaches the
// threshold of 15; 105 gives 9.17 and stays at rest. The corner 0, 0 is first clamped to 50, 50.
it.each([
  [110, 50, 0, 1],
  [110, 170, 0, -0.2],
  [170, 110, 0.2, 0],
  [110, 100, 0, 0.2],
  [110, 102, 0, 0.1],
  [110, 118, 0, -0.02],
  [118, 110, 0.04, 0],
  [102, 110, -0.02, 0],
  [110, 105, 0, 0],
  [0, 0, -0.2, 1],
])('the ball at %i, %i means a turn of %f and a speed of %f', (px, py, x, y) => {
  stick.setPosition(px, py, false);
  expect([stick.mapX, stick.mapY]).toEqual([x, y]);
});

it('turns the way to which it is pushed, forwards and backwards', () => {
  stick.InverseAngularWhenPositiveLinear = true;
  stick.AngularReverseThresholdY = -0.1;
  finger('down', 170, 110);
  wait(50);
  finger('move', 170, 170);
  wait(500);
  expect(heard().slice(1)).toEqual([
    { x: -0.2, y: 0 },
    { x: 0.2, y: -0.2 },
  ]);
});

describe('a finger', () => {
  it('is followed at a steady pace until it is lifted', () => {
    wait(60_000);
    finger('down');
    // Outputs fall due 50, 550 and 1050 ms after the touch, hence three speeds.
    wait(1100);
    finger('up');
    wait(5000);
    expect(heard()).toEqual([true, forwards, forwards, forwards, ...LET_GO]);
  });

  it.each([
    ['lifted', () => finger('up')],
    ['taken away', () => finger('cancel')],
    ['joined by a second one', () => finger('fingers', 110, 50, 2)],
  ])('is %s, also while the stick is locked for a moment', (_, leave) => {
    finger('down');
    wait(100);
    stick.Locked = true;
    // Unlocked before the microtask of the lock has run, so that one finds nothing to stop and the
    // finger still holds the ball.
    stick.Locked = false;
    heard();
    leave();
    expect(heard()).toEqual(LET_GO);
    finger('move');
    wait(5000);
    expect(heard()).toEqual([]);
  });

  it('has to be put down anew after a lock, which lets go at once', async () => {
    finger('down');
    heard();
    stick.Locked = true;
    await Promise.resolve();
    expect(heard()).toEqual(LET_GO);
    stick.Locked = false;
    finger('move');
    wait(5000);
    expect(heard()).toEqual([]);
  });

  it('keeps the ball, though it was locked a moment before', async () => {
    const lies = () => ball.style.translate;
    finger('down');
    const atTheTop = lies();
    stick.Locked = true;
    await Promise.resolve();
    wait(250);
    expect(lies()).not.toBe(atTheTop);
    stick.Locked = false;
    finger('down');
    // The unlocking has set a timer of 250 ms that centres the ball, unless outputs are running
    // again by then.
    wait(300);
    expect(lies()).toBe(atTheTop);
  });

  it('is not believed after a pause in which it may have been lifted', () => {
    finger('down');
    wait(50);
    heard();
    // The page was frozen: no timer has run, only the clock.
    const frozen = performance.now() + 1600;
    const clock = vi.spyOn(performance, 'now').mockReturnValue(frozen);
    // The next output was due at 550 and the clock says 1650: 1100 ms late is more than the rate
    // of 500, so nothing is sent.
    stick.outputThrottle();
    expect(heard()).toEqual([]);
    clock.mockRestore();
  });
});

describe('the tilt', () => {
  const lieFlat = () => tilt$.next({ x: 0, z: -1 });

  beforeEach(() => {
    stick.Accelerometer = true;
    wait(25);
    heard();
  });

  it('drives only while somebody holds the device on purpose', () => {
    lieFlat();
    finger('down');
    wait(1000);
    expect(heard()).toEqual([]);
    stick.SecuredAccelerometer = true;
    wait(249);
    lieFlat();
    expect(heard()).toEqual([]);
    wait(1);
    // Tilts before the 250 ms were over have been dropped, so the position has to be told anew.
    lieFlat();
    wait(500);
    expect(heard()).toEqual([forwards, forwards]);
    stick.SecuredAccelerometer = false;
    wait(250);
    expect(heard()).toEqual(LET_GO);
    lieFlat();
    wait(1000);
    expect(heard()).toEqual([]);
  });

  it('is not left on by a short press', () => {
    stick.SecuredAccelerometer = true;
    wait(30);
    // Both delayed checks, at 250 and 280 ms, see the last word, false, and change nothing.
    stick.SecuredAccelerometer = false;
    for (let step = 0; step < 20; step++) {
      wait(100);
      lieFlat();
    }
    expect(heard()).toEqual([]);
  });

  it('is listened to no longer than the stick lives', () => {
    expect(tilt$.observed).toBe(true);
    stick.ngOnDestroy();
    expect(tilt$.observed).toBe(false);
  });
});
