/*
 * Keeps the chosen index in a signal and places one marker element over the matching cell by its
 * measured offsets. Taps, keys and the starting index meet in moveTo, which sets the index and
 * tells the host; the render effect then moves the marker. Measurements of the host element drive
 * the rest: the first one triggers the move to the starting index, later ones put the marker right
 * without sliding. A timer holds back taps while a slide is under way.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MeasuredSize, type Size, TapDirective } from '@app/platform';
import { toLength } from '../lengths';

const slide = 500;
const comfortable = 112;

/**
 * A choice among a few texts; a marker slides under the chosen one, and taps wait for it. All have the same room unless
 * a word needs more, and take a second line where there is none.
 */
@Component({
  selector: 'switch-selector',
  imports: [TapDirective],
  template: `
    <span #marker class="selector" [class.still]="!slides()"></span>
    @for (item of items(); track $index) {
      <span
        #cell
        class="switch-items"
        role="radio"
        [id]="'switch-' + $index"
        [attr.aria-label]="item || $index + 1"
        [attr.tabindex]="$index === CurrentIndex() ? 0 : -1"
        [attr.aria-checked]="$index === CurrentIndex()"
        (appTap)="tap($index, $event)"
      >
        <span class="title" [class.title-checked]="$index === CurrentIndex()">{{ item }}</span>
      </span>
    }
  `,
  styleUrl: './switch-selector.scss',
  host: {
    class: 'switch-selector',
    role: 'radiogroup',
    '[class.many]': 'items().length > 3',
    '[style.--height.px]': 'height()',
    '[style.width]': 'length()',
    '(keydown)': 'press($event)',
  },
})
export class SwitchSelectorComponent {
  readonly items = input<string[]>(['', '']);
  /** Where it starts; later changes move nothing. */
  readonly SelectedIndex = input(0);
  readonly height = input(28);
  /** "auto" gives each text a comfortable width, as far as there is room. */
  readonly width = input<number | 'auto'>(56);
  /** Whether the first move slides too. */
  readonly animate = input(true);
  readonly onChange = output<number>();

  protected readonly CurrentIndex = signal(0);
  protected readonly slides = signal(false);
  /**
   * Three items with "auto" give min(100%, 336px).
   */
  protected readonly length = computed(() =>
    this.width() === 'auto'
      ? `min(100%, ${this.items().length * comfortable}px)`
      : toLength(this.width()),
  );
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly marker = viewChild.required<ElementRef<HTMLElement>>('marker');
  private readonly cells = viewChildren<ElementRef<HTMLElement>>('cell');
  private readonly size = signal<Size | null>(null);
  private CanAnimate = true;
  private arrival?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(MeasuredSize)
      .of(this.element)
      .pipe(takeUntilDestroyed())
      .subscribe((size) => {
        // Read before size is set below: a missing size marks the first measurement, and later
        // ones give 0, which moves nothing.
        const start = this.size() ? 0 : this.SelectedIndex();
        // A resize shifts the cells, and the marker shall jump to its new place rather than slide.
        this.slides.set(false);
        this.size.set(size);
        // A start other than 0 goes through moveTo and is therefore told by onChange too; a start
        // at 0 is not told.
        if (start !== 0) setTimeout(() => this.moveTo(start, this.animate()), 5);
      });
    // Offsets are valid only once the cells are rendered. Reading the size makes this run again
    // after a new measurement, even if the index stays the same.
    afterRenderEffect(() => {
      const cell = this.cells()[this.CurrentIndex()]?.nativeElement;
      if (cell && this.size()) this.mark(cell);
    });
  }

  private mark({ offsetLeft, offsetTop, offsetWidth, offsetHeight }: HTMLElement): void {
    const { style } = this.marker().nativeElement;
    style.translate = `${offsetLeft}px ${offsetTop}px`;
    style.width = `${offsetWidth}px`;
    style.height = `${offsetHeight}px`;
  }

  protected press(event: KeyboardEvent): void {
    const step = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const { length } = this.items();
    // Wraps at both ends: with three items, left from 0 gives (0 - 1 + 3) % 3 = 2.
    const next = (this.CurrentIndex() + step + length) % length;
    this.moveTo(next, true);
    // The index is already the new one here, so the focus follows the choice; had moveTo refused,
    // it would stay with the old cell.
    this.element.querySelector<HTMLElement>(`#switch-${this.CurrentIndex()}`)?.focus();
  }

  /** While the marker slides, a finger may mean what was there before. Keys never do. */
  protected tap(index: number, event: Event): void {
    if (this.CanAnimate || event instanceof KeyboardEvent) this.moveTo(index, true);
  }

  private moveTo(index: number, sliding: boolean): void {
    // Refuses places outside the list, such as a start beyond the last item, and the NaN that
    // press computes for an empty list.
    if (!(index in this.items())) return;
    this.slides.set(sliding);
    this.CurrentIndex.set(index);
    this.onChange.emit(index);
    if (!sliding) return;
    this.CanAnimate = false;
    // Keys can move again during a slide. With moves at 0 and 300 ms, taps count again at 800 ms,
    // not at 500.
    clearTimeout(this.arrival);
    this.arrival = setTimeout(() => (this.CanAnimate = true), slide);
  }
}
