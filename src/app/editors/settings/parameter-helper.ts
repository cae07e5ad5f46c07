import { inject, Injectable, NgZone } from '@angular/core';
import { text } from '@app/core';
import { RegexUtils } from '@app/model';
import { Foreground, PopupMenu } from '@app/platform';
import { ParameterEditorShared } from '../value/rules';

/** The first repeats come slowly, for whoever wants two steps; then faster and faster. */
const slow = 500;
const fast = 50;
const faster = 70;

/** Patterns come from outside, and a long text could keep a careless one busy. */
const longestText = 2000;

const isWithinReach = (button: Element): boolean =>
  button.isConnected && button.checkVisibility() && !button.closest('[inert]');

/** What value editors do with fingers. Owns the one button of the application that is being held. */
@Injectable({ providedIn: 'root' })
export class ParameterHelper {
  private readonly menu = inject(PopupMenu);
  private held?: { button: Element; finger: number };
  private timer?: ReturnType<typeof setTimeout>;
  /** A finger that came before is no longer there, whatever its long press says. */
  private lastLeft = 0;

  constructor() {
    inject(Foreground).left$.subscribe(() => {
      this.lastLeft = performance.now();
      this.release();
    });
    const lift = ({ pointerId }: PointerEvent) => {
      if (pointerId === this.held?.finger) this.release();
    };
    inject(NgZone).runOutsideAngular(() => {
      window.addEventListener('pointerup', lift);
      window.addEventListener('pointercancel', lift);
    });
  }

  /** Whether the text has at least one of the symbols, a character class; then it calls back. */
  Restrict(typed: string, symbols?: string | null, callback?: (() => void) | null): boolean {
    const hasLetters = /A-Z|a-z|\{L\}/.test(symbols ?? '');
    const pattern = RegexUtils.Create(
      hasLetters
        ? `${symbols}|${ParameterEditorShared.JAPANESE}`
        : symbols || ParameterEditorShared.DEFAULT,
    );
    const passes = !pattern || pattern.test(typed.slice(0, longestText));
    if (passes) callback?.();
    return passes;
  }

  /** The index of the chosen label, -1 when cancelled. */
  OnSelect(labels: string[], anchor: Element): Promise<number> {
    const cancel = text('global.messages.modal.buttons.cancel', 'Cancel');
    return this.menu.choose(anchor, labels, cancel);
  }

  isHeld(button: Element): boolean {
    return this.held?.button === button;
  }

  /** A finger has rested on a button: one step, and more until it is lifted. */
  onLongTouch(press: PointerEvent, button: Element, step: () => void): void {
    this.release();
    if (press.timeStamp < this.lastLeft) return;
    this.held = { button, finger: press.pointerId };
    step();
    this.repeat(button, step, slow, 2);
  }

  release(): void {
    this.held = undefined;
    clearTimeout(this.timer);
  }

  private repeat(button: Element, step: () => void, interval: number, slowOnes: number): void {
    this.timer = setTimeout(() => {
      // The row may have gone under the finger, or a question may have come above it.
      if (!isWithinReach(button)) return;
      step();
      const next = slowOnes > 1 ? interval : Math.max(fast, interval - faster);
      this.repeat(button, step, next, slowOnes - 1);
    }, interval);
  }
}
