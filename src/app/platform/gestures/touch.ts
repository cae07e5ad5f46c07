import {
  booleanAttribute,
  Directive,
  ElementRef,
  inject,
  input,
  NgZone,
  type OnDestroy,
  output,
} from '@angular/core';
import { claimDrag } from './drags';
import { distance, longPress, slop } from './press';
import { listenQuietly } from './quiet-events';
import { RollingLists } from './rolling';

export interface TouchPoint {
  /**
   * "hold" comes once, when the finger has rested where it was put down; lifted without it, it was a tap or a drag.
   * "fingers" comes when another finger has been put beside it or lifted. Each touch ends with "up" or "cancel".
   */
  phase: 'down' | 'move' | 'hold' | 'fingers' | 'up' | 'cancel';
  /** From the left and upper edge of the element, in CSS pixels; beyond it while a drag goes on outside. */
  x: number;
  y: number;
  /** How many are on the element, the followed one included until it is lifted. */
  fingers: number;
  /** Not a finger, which scrolls. */
  mouse?: boolean;
}

/** One finger or the mouse on the element, followed until it is lifted or taken away. */
@Directive({
  selector: '[appTouch]',
  host: {
    '[style.touch-action]': 'touchAction()',
    // The name that Safari knows, too.
    '[style.-webkit-user-select]': 'touchAction() === "auto" ? null : "none"',
  },
})
export class TouchDirective implements OnDestroy {
  readonly appTouch = output<TouchPoint>();

  /**
   * What the browser may still do with the finger: "pan-y" lets a horizontal slider stand in a list that scrolls;
   * "auto" only looks on, for lists that scroll and rows that are tapped.
   */
  readonly touchAction = input<'none' | 'pan-x' | 'pan-y' | 'auto'>('none');

  /** Who hears of a move writes signals or elements, so that no new look at the whole page follows each. */
  readonly quietly = input(false, { transform: booleanAttribute });

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly rolling = inject(RollingLists);
  /** The finger that is followed, as it was put down and as it was last heard of. */
  private start?: PointerEvent;
  private last?: PointerEvent;
  private readonly fingers = new Set<number>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    const cancel = (event: PointerEvent) => this.lift('cancel', event);
    listenQuietly({
      pointerdown: (event) => this.down(event),
      pointermove: (event) => this.move(event),
      pointerup: (event) => this.lift('up', event),
      pointercancel: cancel,
      lostpointercapture: cancel,
      pointerleave: (event) => this.leave(event),
      contextmenu: (event) => this.menu(event),
    });
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  private down(event: PointerEvent): void {
    if (event.button !== 0) return;
    this.fingers.add(event.pointerId);
    const looksOn = this.touchAction() === 'auto';
    if (!looksOn) claimDrag(event, this.element);
    if (this.start) {
      this.tell('fingers');
      return;
    }
    // What never scrolls answers at once, whatever rolls around it: a finger stops a robot there.
    if (this.touchAction() !== 'none' && this.rolling.isStoppedBy(event)) return;
    this.start = event;
    this.timer = setTimeout(() => this.tell('hold'), longPress);
    if (!looksOn) this.capture(event);
    this.tell('down', event);
  }

  private move(event: PointerEvent): void {
    if (!this.start || event.pointerId !== this.start.pointerId) return;
    // Menus and other windows keep a released button to themselves.
    if (event.pointerType === 'mouse' && !(event.buttons & 1)) return this.lift('cancel', event);
    if (distance(this.start, event) >= slop) clearTimeout(this.timer);
    this.tell('move', event);
  }

  private lift(phase: 'up' | 'cancel', event: PointerEvent): void {
    if (!this.fingers.delete(event.pointerId) || !this.start) return;
    if (event.pointerId !== this.start.pointerId) {
      this.tell('fingers');
      return;
    }
    clearTimeout(this.timer);
    this.start = undefined;
    this.tell(phase, event);
  }

  /** A finger belongs to where it was put down; a mouse that only looks on must be held when it goes outside. */
  private leave(event: PointerEvent): void {
    if (event.pointerType === 'mouse' && event.buttons && this.fingers.has(event.pointerId)) {
      this.capture(event);
      this.move(event);
    } else this.lift('cancel', event);
  }

  private capture({ pointerId }: PointerEvent): void {
    this.element.setPointerCapture?.(pointerId);
  }

  /** A menu would get the release of whoever holds the element. Phones open one by a long press. */
  private menu(event: Event): void {
    if (this.start) event.preventDefault();
  }

  /** Without an event, the finger is where it was. */
  private tell(phase: TouchPoint['phase'], event = this.last!): void {
    this.last = event;
    const { element, fingers } = this;
    // Measured only for those who ask: a lifted finger stops a robot, and a new layout takes its time.
    const point: TouchPoint = {
      phase,
      get x() {
        return event.clientX - element.getBoundingClientRect().left;
      },
      get y() {
        return event.clientY - element.getBoundingClientRect().top;
      },
      fingers: fingers.size,
      mouse: event.pointerType === 'mouse',
    };
    if (phase === 'move' && this.quietly()) this.appTouch.emit(point);
    else this.zone.run(() => this.appTouch.emit(point));
  }
}
