/*
 * Plays sequences of pointer, click and key events against one small page that nests the three
 * gesture directives, and compares the answers with what a user would expect. Handlers in the
 * template append to a shared log, so a missing, doubled or misplaced answer shows up as a
 * different list. Fake timers let a long press pass without waiting, and a new fixture for each
 * case keeps presses and logs apart.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SwipeDirective } from './swipe';
import { TapDirective } from './tap';
import { TouchDirective, type TouchPoint } from './touch';

/**
 * The nesting is what is tested: an event on the slider or the inner text bubbles through the row
 * and the swipe area too, and each has to leave it to the right one. The cell listens to
 * `appHold`, the row doesn't, so a long press on the row counts as its tap.
 */
@Component({
  imports: [SwipeDirective, TapDirective, TouchDirective],
  template: `
    <div id="swipe" (appSwipe)="log.push($event)">
      <div id="row" (appTap)="log.push('row')">
        <span id="inner" (appTap)="log.push('inner')">Open</span>
        <div id="slider" (appTouch)="touch($event)"></div>
      </div>
    </div>
    <div id="cell" (appTap)="log.push('tap')" (appHold)="log.push('hold')"></div>
    <button id="button" (appTap)="log.push('button')">Button</button>
    <button id="disabled" disabled (appTap)="log.push('disabled')">Button</button>
  `,
})
class Sample {
  log: string[] = [];

  /**
   * The count is written only above one: a second finger gives "fingers 2", and lifting it again
   * gives plain "fingers".
   */
  touch({ phase, fingers }: TouchPoint): void {
    this.log.push(fingers > 1 ? `${phase} ${fingers}` : phase);
  }
}

describe('gestures', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // Coordinates default to 0 and the finger to 1, the primary one.
  type Step = [type: string, x?: number, y?: number, finger?: number] | number;

  const press: Step[] = [['pointerdown']];
  // A tap is answered at the click, not at the release, so a lift without a click taps nothing.
  const lift: Step[] = [['pointerup'], ['click']];
  // Places are absolute, measured from the press at 0,0, and not steps from one to the next.
  const slide = (...points: [number, number][]): Step[] =>
    points.map(([x, y]) => ['pointermove', x, y]);

  /** Events as browsers send them; a number is a time to wait. */
  function perform(id: string, steps: Step[]): string[] {
    const fixture = TestBed.createComponent(Sample);
    fixture.detectChanges();
    const element = fixture.nativeElement.querySelector(`#${id}`);
    for (const step of steps) {
      if (typeof step === 'number') {
        vi.advanceTimersByTime(step);
        continue;
      }
      const [type, clientX = 0, clientY = 0, finger = 1] = step;
      // With 0 the tap directive would take the click for one of the keyboard and act even after a
      // long press, which would then be logged twice.
      const detail = type === 'click' ? 1 : 0;
      // Events go to the same element wherever the finger is, as with a captured pointer, and
      // reach the outer directives by bubbling.
      element.dispatchEvent(
        new PointerEvent(type, {
          bubbles: true,
          composed: true,
          isPrimary: finger === 1,
          pointerType: 'touch',
          pointerId: finger,
          detail,
          clientX,
          clientY,
        }),
      );
    }
    return fixture.componentInstance.log;
  }

  // Name, target, steps and expected log. Waits of 600 exceed the 500 of a long press, those of
  // 100 and 400 don't. The resting finger moves by 6,6, about 8.5 pixels and below the slop of 10,
  // so "hold" still comes. In the stroke to the left, -30 is short of 48, -60 answers and -120
  // finds the stroke already spent. At 50,40 the way across is not more than twice the way down,
  // so nothing is emitted.
  it.each<[string, string, Step[], string[]]>([
    ['a tap', 'row', [...press, 100, ...lift], ['row']],
    ['a long press, once', 'row', [...press, 600, ...lift], ['row']],
    [
      'a long press that the phone announces first',
      'row',
      [...press, 400, ['contextmenu'], 600, ...lift],
      ['row'],
    ],
    ['two taps', 'row', [...press, ...lift, ...press, ...lift], ['row', 'row']],
    [
      'a tap after a long press',
      'row',
      [...press, 600, ['pointerup'], ...press, ...lift],
      ['row', 'row'],
    ],
    [
      'no tap but a scrolling list',
      'row',
      [...press, ['pointermove', 0, 30], ['pointercancel'], 600],
      [],
    ],
    [
      'no tap after dragging the mouse',
      'row',
      [...press, ['pointermove', 0, 30], ['pointerup', 0, 30], ['click', 0, 30]],
      [],
    ],
    ['the innermost element', 'inner', [...press, 600, ...lift], ['inner']],
    ['a disabled button by nothing', 'disabled', [...press, 600, ...lift], []],
    [
      'a long press of its own apart from the tap',
      'cell',
      [...press, 600, ...lift, ...press, 100, ...lift],
      ['hold', 'tap'],
    ],
    [
      'a slider in a row',
      'slider',
      [...press, ['pointermove', 60, 0], 600, ...lift],
      ['down', 'move', 'up'],
    ],
    [
      'a finger that rests, and a second one beside it',
      'slider',
      [
        ...press,
        ['pointermove', 6, 6],
        600,
        ['pointerdown', 0, 0, 2],
        ['pointermove', 50, 0, 2],
        ['pointerup', 0, 0, 2],
        ...lift,
      ],
      ['down', 'move', 'hold', 'fingers 2', 'fingers', 'up'],
    ],
    [
      'a drag that the system takes away',
      'slider',
      [...press, ['pointercancel'], ['lostpointercapture']],
      ['down', 'cancel'],
    ],
    [
      'a stroke to the left, once',
      'swipe',
      [...press, ...slide([-30, 4], [-60, 8], [-120, 8]), ['pointerup']],
      ['left'],
    ],
    ['a stroke to the right', 'swipe', [...press, ...slide([50, 0])], ['right']],
    ['no stroke when it goes down', 'swipe', [...press, ...slide([50, 40], [60, 90])], []],
  ])('answers %s', (_, id, steps, log) => {
    expect(perform(id, steps)).toEqual(log);
  });

  it('lets the keyboard press what is no button, without pressing buttons twice', () => {
    const fixture = TestBed.createComponent(Sample);
    fixture.detectChanges();
    for (const id of ['row', 'button']) {
      const element: HTMLElement = fixture.nativeElement.querySelector(`#${id}`);
      element.focus();
      expect(document.activeElement).toBe(element);
      for (const options of [{ key: 'Enter' }, { key: 'Enter', repeat: true }, { key: ' ' }]) {
        // It must be cancelable: `dispatchEvent` returns false when the directive has prevented
        // the key, which it does for the repeated Enter on the button.
        const event = new KeyboardEvent('keydown', { ...options, bubbles: true, cancelable: true });
        // Browsers click a button when nobody objects to the key.
        if (element.dispatchEvent(event) && id === 'button') element.click();
      }
    }
    // Two each: Enter and Space count, the repeated Enter doesn't.
    expect(fixture.componentInstance.log).toEqual(['row', 'row', 'button', 'button']);
  });

  it('lets go of a mouse whose release went to a menu or another window', () => {
    const fixture = TestBed.createComponent(Sample);
    fixture.detectChanges();
    const slider = fixture.nativeElement.querySelector('#slider');
    const mouse = { pointerType: 'mouse', pointerId: 1, bubbles: true, cancelable: true };
    const send = (type: string, buttons: number) =>
      slider.dispatchEvent(new PointerEvent(type, { ...mouse, buttons }));
    send('pointerdown', 1);
    // False means prevented: while the mouse is followed, no menu may open.
    expect(send('contextmenu', 1)).toBe(false);
    send('pointermove', 1);
    // A move without a pressed button reveals the lost release, so it is told as "cancel" instead
    // of "move". After that the menu is allowed again.
    send('pointermove', 0);
    expect(fixture.componentInstance.log).toEqual(['down', 'move', 'cancel']);
    expect(send('contextmenu', 2)).toBe(true);
  });
});
