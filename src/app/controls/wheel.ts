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
import { MeasuredSize } from '@app/platform';

const rowHeight = 40;
const stillFor = 120;

/**
 * A list that turns under a fixed window: by finger, mouse, mouse wheel or keys. It fills the height that it is given
 * and reports an entry when it has come to rest there; what the host chooses is shown and not reported.
 */
@Component({
  selector: 'app-wheel',
  template: `
    <div #list class="list">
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
    '[attr.tabindex]': 'disabled() ? -1 : 0',
    '[attr.aria-disabled]': 'disabled()',
    '[attr.aria-label]': 'label()',
    '[attr.aria-valuemax]': 'items().length - 1',
    '[attr.aria-valuenow]': 'index()',
    '[attr.aria-valuetext]': 'items()[index()]',
    '(keydown)': 'press($event)',
    '(click)': 'tap($event)',
  },
})
export class Wheel {
  readonly items = input.required<readonly string[]>();
  readonly index = model(0);
  /** What is chosen here, for screen readers. */
  readonly label = input.required<string>({ alias: 'aria-label' });
  readonly disabled = input(false);
  /** The finger or the mouse has let go; the wheel may still turn. */
  readonly lifted = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly listElement = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly zone = inject(NgZone);
  private readonly document = inject(DOCUMENT);

  private held = false;
  /** On its way to the chosen entry by itself. */
  private guided = false;
  private rest?: ReturnType<typeof setTimeout>;
  private dragged = false;

  constructor() {
    afterRenderEffect({ write: () => this.items() && this.show(this.index()) });
    // A list without a size, on a covered page for instance, forgets where it was.
    inject(MeasuredSize)
      .of(this.host)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.show(this.index()));
    this.zone.runOutsideAngular(() => this.listen());
  }

  protected press(event: KeyboardEvent): void {
    const last = this.items().length - 1;
    const now = this.index();
    const next = {
      ArrowDown: now + 1,
      ArrowUp: now - 1,
      PageDown: now + 5,
      PageUp: now - 5,
      Home: 0,
      End: last,
    }[event.key];
    if (next === undefined || this.disabled()) return;
    event.preventDefault();
    this.turnTo(next);
  }

  protected tap(event: MouseEvent): void {
    if (this.dragged || this.disabled()) return;
    const { top, height } = this.host.getBoundingClientRect();
    this.turnTo(Math.round((this.list.scrollTop + event.clientY - top - height / 2) / rowHeight));
  }

  private get list(): HTMLElement {
    return this.listElement().nativeElement;
  }

  private listen(): void {
    const { host, document } = this;
    const hold = () => {
      this.held = true;
      this.guided = false;
      this.dragged = false;
    };
    const release = () => {
      this.held = false;
      this.awaitRest();
      this.zone.run(() => this.lifted.emit());
    };
    const quiet = { passive: true };
    // Touch events go on while the browser scrolls, pointer events end there.
    host.addEventListener('touchstart', hold, quiet);
    host.addEventListener('touchend', release, quiet);
    host.addEventListener('touchcancel', release, quiet);
    host.addEventListener('wheel', () => (this.guided = false), quiet);
    host.addEventListener('scroll', () => this.awaitRest(), { capture: true, passive: true });
    host.addEventListener('pointerdown', (event) => {
      if (event.pointerType !== 'mouse' || event.button !== 0 || this.disabled()) return;
      hold();
      this.drag(event, release);
    });

    // Whoever taps "Apply" while the wheel still turns means the entry that is in the window.
    const outside = (event: Event) => {
      if (!this.rest || this.guided || event.composedPath().includes(host)) return;
      this.list.scrollTop = this.nearest() * rowHeight;
      this.settle();
    };
    document.addEventListener('pointerdown', outside, true);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('pointerdown', outside, true);
      clearTimeout(this.rest);
    });
  }

  private drag(start: PointerEvent, release: () => void): void {
    const { host, list } = this;
    const from = list.scrollTop;
    const end = new AbortController();
    const { signal } = end;
    host.setPointerCapture(start.pointerId);
    list.style.scrollSnapType = 'none';
    const move = (event: PointerEvent) => {
      const way = start.clientY - event.clientY;
      this.dragged ||= Math.abs(way) > 4;
      if (this.dragged) list.scrollTop = from + way;
    };
    const drop = () => {
      end.abort();
      if (this.dragged) this.zone.run(() => this.turnTo(this.nearest()));
      release();
    };
    host.addEventListener('pointermove', move, { signal });
    host.addEventListener('lostpointercapture', drop, { signal });
  }

  private turnTo(index: number): void {
    const chosen = Math.max(0, Math.min(index, this.items().length - 1));
    this.index.set(chosen);
    this.guided = true;
    const still = matchMedia('(prefers-reduced-motion: reduce)').matches;
    this.list.scrollTo?.({ top: chosen * rowHeight, behavior: still ? 'instant' : 'smooth' });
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
    } else if (this.nearest() !== this.index()) {
      this.zone.run(() => this.index.set(this.nearest()));
    }
  }

  private nearest(): number {
    const index = Math.round(this.list.scrollTop / rowHeight);
    return Math.max(0, Math.min(index, this.items().length - 1));
  }
}
