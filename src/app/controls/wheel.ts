import {
  afterRenderEffect,
  Component,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  model,
  NgZone,
  output,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BackButton, MeasuredSize, RollingLists } from '@app/platform';

const rowHeight = 40;
const stillFor = 120;
/** A finger or a mouse that moves less has tapped. */
const slop = 6;

/**
 * A list that turns under a fixed window: by finger, mouse, mouse wheel or keys. It fills the height that it is given
 * and reports an entry when it has come to rest there; what the host chooses is shown and not reported.
 */
@Component({
  selector: 'app-wheel',
  template: `
    <!-- Browsers would make what scrolls a stop of its own for the Tab key. The slider around it says what is chosen. -->
    <div #list class="list" tabindex="-1" aria-hidden="true">
      @for (item of items(); track $index) {
        <div class="item">{{ item }}</div>
      }
    </div>
  `,
  styleUrl: './wheel.scss',
  host: {
    role: 'slider',
    'aria-orientation': 'vertical',
    'aria-valuemin': '0',
    '[style.--row]': '"' + rowHeight + 'px"',
    '[class.in-page]': 'inPage()',
    '[attr.tabindex]': 'disabled() ? -1 : 0',
    '[attr.aria-disabled]': 'disabled()',
    '[attr.aria-label]': 'label()',
    '[attr.aria-valuemax]': 'items().length - 1',
    '[attr.aria-valuenow]': 'index()',
    '[attr.aria-valuetext]': 'items()[index()]',
  },
})
export class Wheel {
  readonly items = input.required<readonly string[]>();
  readonly index = model(0);
  /** What is chosen here, for screen readers. */
  readonly label = input.required<string>({ alias: 'aria-label' });
  readonly disabled = input(false);
  /** It stands on a page that scrolls: fingers and the mouse wheel scroll that until a tap has chosen the wheel. */
  readonly inPage = input(false);
  /** The finger or the mouse has let go, and the wheel may still turn. */
  readonly lifted = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly listElement = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly zone = inject(NgZone);
  private readonly document = inject(DOCUMENT);
  private readonly rolling = inject(RollingLists);

  /** Where the finger or the mouse has been put down, as long as it is there. */
  private held?: { y: number; free: boolean; moved: boolean };
  /** On its way to the chosen entry by itself. */
  private guided = false;
  /** Runs while the wheel turns. */
  private rest?: ReturnType<typeof setTimeout>;

  constructor() {
    afterRenderEffect({ write: () => this.items() && this.show(this.index()) });
    // A list without a size, on a covered page for instance, forgets where it was.
    inject(MeasuredSize)
      .of(this.host)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.show(this.index()));
    this.zone.runOutsideAngular(() => this.listen());
  }

  private get list(): HTMLElement {
    return this.listElement().nativeElement;
  }

  private listen(): void {
    const { host, document } = this;
    const quiet = { passive: true };
    host.addEventListener('keydown', (event) => this.press(event));
    host.addEventListener('wheel', () => (this.guided = false), quiet);
    // Touch events go on while the browser scrolls, pointer events end there.
    const touch = (type: 'touchstart' | 'touchmove' | 'touchend', act: (y: number) => void) =>
      host.addEventListener(type, (event) => act(event.changedTouches[0].clientY), quiet);
    touch('touchstart', (y) => this.hold(y));
    touch('touchmove', (y) => this.follow(y));
    touch('touchend', (y) => this.lift(y));
    host.addEventListener('touchcancel', () => this.giveBack(), quiet);
    // A finger that stops the page around the wheel scrolls that if it goes on.
    const leaveToPage = (touch: TouchEvent) => {
      if (!this.rolling.isStoppedBy(touch, host)) return;
      host.blur();
      this.giveBack();
    };
    host.addEventListener('touchstart', leaveToPage, quiet);
    host.addEventListener('pointerdown', (event) => {
      if (event.pointerType === 'mouse' && event.button === 0) this.drag(event);
    });
    host.addEventListener('scroll', () => this.awaitRest(), { capture: true, passive: true });
    host.addEventListener('focusin', ({ target }) => {
      if (target !== host) host.focus({ preventScroll: true });
    });

    // Whoever taps "Apply" or leaves while the wheel still turns means the entry that is in the window.
    const stop = () => {
      if (!this.rest || this.guided) return;
      this.list.scrollTop = this.nearest() * rowHeight;
      this.settle();
    };
    const outside = (event: Event) => {
      if (!event.composedPath().includes(host)) stop();
    };
    inject(BackButton).pressed$.pipe(takeUntilDestroyed()).subscribe(stop);
    document.addEventListener('pointerdown', outside, true);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('pointerdown', outside, true);
      clearTimeout(this.rest);
    });
  }

  private press(event: KeyboardEvent): void {
    const now = this.index();
    const next = {
      ArrowDown: now + 1,
      ArrowUp: now - 1,
      PageDown: now + 5,
      PageUp: now - 5,
      Home: 0,
      End: this.items().length - 1,
    }[event.key];
    if (next === undefined) return;
    event.preventDefault();
    this.turnTo(next);
  }

  private hold(y: number): void {
    this.held = { y, free: this.rest !== undefined && !this.guided, moved: false };
    this.guided = false;
  }

  private follow(y: number): void {
    if (this.held) this.held.moved ||= Math.abs(y - this.held.y) >= slop;
  }

  private lift(y: number): void {
    this.follow(y);
    const { held, host } = this;
    if (!held) return;
    this.held = undefined;
    let rows = 0;
    // Who stops a wheel that runs free has not tapped what happens to be there; nor has who turned it there and back.
    if (!held.free && !held.moved) {
      const { top, height } = host.getBoundingClientRect();
      rows = Math.round((y - top - height / 2) / rowHeight);
      host.focus({ preventScroll: true });
      this.turnTo(this.index() + rows);
    }
    this.awaitRest();
    if (held.moved || rows) this.zone.run(() => this.lifted.emit());
  }

  /** The system has taken the finger away, by its gesture for "back" for instance. */
  private giveBack(): void {
    this.held = undefined;
    this.turnTo(this.index());
  }

  private drag(start: PointerEvent): void {
    if (this.disabled()) return;
    const { host, list } = this;
    const from = list.scrollTop;
    const end = new AbortController();
    const { signal } = end;
    this.hold(start.clientY);
    host.setPointerCapture(start.pointerId);
    list.style.scrollSnapType = 'none';
    const move = ({ clientY }: PointerEvent) => {
      this.follow(clientY);
      list.scrollTop = from + start.clientY - clientY;
    };
    const drop = ({ clientY }: PointerEvent) => {
      end.abort();
      this.lift(clientY);
      if (!this.guided) this.turnTo(this.nearest());
    };
    host.addEventListener('pointermove', move, { signal });
    host.addEventListener('lostpointercapture', drop, { signal });
  }

  private turnTo(index: number): void {
    this.choose(index);
    this.guided = true;
    const still = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const top = this.index() * rowHeight;
    this.list.scrollTo?.({ top, behavior: still ? 'instant' : 'smooth' });
    // Also when it is there already: nothing scrolls then.
    this.awaitRest();
  }

  /** The one way to another entry, whatever a person has done to the wheel: a locked one turns back. */
  private choose(index: number): void {
    const chosen = Math.max(0, Math.min(index, this.items().length - 1));
    if (!this.disabled()) this.zone.run(() => this.index.set(chosen));
  }

  private show(index: number): void {
    if (!this.held && !this.guided) this.list.scrollTop = index * rowHeight;
  }

  private awaitRest(): void {
    clearTimeout(this.rest);
    this.rest = setTimeout(() => this.settle(), stillFor);
  }

  private settle(): void {
    clearTimeout(this.rest);
    this.rest = undefined;
    if (this.held) return;
    this.list.style.scrollSnapType = '';
    if (this.guided) {
      this.guided = false;
      this.show(this.index());
    } else {
      this.choose(this.nearest());
      this.show(this.index());
    }
  }

  private nearest(): number {
    return Math.round(this.list.scrollTop / rowHeight);
  }
}
