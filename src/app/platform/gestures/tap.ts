import {
  booleanAttribute,
  Directive,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  NgZone,
  type OnDestroy,
  output,
  Output,
} from '@angular/core';
import { isForeignDrag } from './drags';
import { distance, longPress, slop } from './press';
import { listenQuietly } from './quiet-events';
import { RollingLists } from './rolling';

/** Events that an inner element has answered: the tappable elements around it leave them alone. */
const answered = new WeakSet<Event>();

const fields = 'input, select, textarea';
const buttons = 'a[href], button, summary';

/**
 * A tap, a long press, Enter or Space on the element: one action, once for each gesture. An element that isn't a
 * control becomes a button for the keyboard and for screen readers, unless it says `tabindex="-1"`: large areas should.
 */
@Directive({ selector: '[appTap]' })
export class TapDirective implements OnDestroy {
  /** Its target can anchor a menu. */
  readonly appTap = output<Event>();
  /** Takes the long press out of `appTap`, for elements where it does something else. */
  // Only an emitter knows whether somebody listens.
  @Output() readonly appHold = new EventEmitter<Event>();
  /** Its listeners write to their elements themselves: no new look at the whole page follows. */
  @Input({ transform: booleanAttribute }) quietly = false;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly rolling = inject(RollingLists);
  private press?: PointerEvent;
  private timer?: ReturnType<typeof setTimeout>;
  /** The press has had its action, is somebody else's or has only stopped a list: the click that follows is none. */
  private spent = false;

  constructor() {
    const release = () => this.release();
    listenQuietly({
      pointerdown: (event) => this.down(event),
      pointermove: (event) => this.move(event),
      pointerup: release,
      pointercancel: release,
      pointerleave: release,
      contextmenu: (event) => this.menu(event),
      click: (event) => this.click(event),
      keydown: (event) => this.key(event),
    });
    this.becomeButton();
  }

  ngOnDestroy(): void {
    this.release();
  }

  private becomeButton(): void {
    const { element } = this;
    if (element.matches(`${fields}, ${buttons}`)) return;
    // Safari knows it by this name alone, the others by this one, too.
    element.style.setProperty('-webkit-user-select', 'none');
    element.style.setProperty('-webkit-touch-callout', 'none');
    // Elements with a dash in their name bring their own button along.
    if (element.localName.includes('-') || element.hasAttribute('tabindex')) return;
    element.tabIndex = 0;
    if (!element.hasAttribute('role')) element.setAttribute('role', 'button');
  }

  private down(event: PointerEvent): void {
    this.release();
    this.press = event;
    this.spent =
      event.button !== 0 ||
      answered.has(event) ||
      isForeignDrag(event, this.element) ||
      this.rolling.isStoppedBy(event);
    answered.add(event);
    if (!this.spent) this.timer = setTimeout(() => this.hold(), longPress);
  }

  private move(event: PointerEvent): void {
    if (this.press && distance(this.press, event) > slop) this.release();
  }

  private release(): void {
    if (this.timer === undefined) return;
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  /** Phones announce a long press in their own time and would select text or show a menu of theirs. */
  private menu(event: Event): void {
    if (this.press?.pointerType !== 'touch') return;
    event.preventDefault();
    if (this.timer) this.hold();
  }

  private click(event: MouseEvent): void {
    if (answered.has(event)) return;
    answered.add(event);
    const { press } = this;
    this.press = undefined;
    // Keyboards, screen readers and scripts click without a press.
    if (event.detail === 0 || !press) this.act(event);
    else if (!this.spent && distance(press, event) <= slop) this.act(event);
  }

  private key(event: KeyboardEvent): void {
    const { element } = this;
    if (event.key !== 'Enter' && event.key !== ' ') return;
    // Keys pressed further inside, or on a control, reach the element as a click.
    if (event.composedPath()[0] !== element || element.matches(fields)) return;
    const clicks = element.matches(buttons);
    if (event.repeat || !clicks) event.preventDefault();
    if (!event.repeat && !clicks) this.act(event);
  }

  private hold(): void {
    this.release();
    this.spent = true;
    if (this.press) this.act(this.press, this.appHold.observed ? this.appHold : this.appTap);
  }

  private act(event: Event, action: { emit(event: Event): void } = this.appTap): void {
    if (this.element.matches(':disabled, [disabled], [aria-disabled="true"]')) return;
    if (this.quietly) action.emit(event);
    else this.zone.run(() => action.emit(event));
  }
}
