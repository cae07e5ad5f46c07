import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { TapDirective } from '@app/platform';
import { toLength } from '../lengths';

const slide = 500;

/** A choice among a few texts; a marker slides under the chosen one, and taps wait for it. */
@Component({
  selector: 'switch-selector',
  imports: [TapDirective],
  template: `
    <span class="selector" [class.still]="!slides()" [style.translate]="CurrentIndex() * 100 + '%'">
    </span>
    @for (item of items(); track $index) {
      <span
        class="switch-items"
        role="radio"
        [id]="'switch-' + $index"
        [attr.aria-label]="item || $index + 1"
        [attr.tabindex]="$index === CurrentIndex() ? 0 : -1"
        [attr.aria-checked]="$index === CurrentIndex()"
        (appTap)="moveTo($index, true)"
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
    '[style.height.px]': 'height()',
    '[style.width]': 'size()',
    '[style.--count]': 'items().length',
    '(keydown)': 'press($event)',
  },
})
export class SwitchSelectorComponent {
  readonly items = input<string[]>(['', '']);
  /** Where it starts; later changes move nothing. */
  readonly SelectedIndex = input(0);
  readonly height = input(28);
  readonly width = input<number | 'auto'>(56);
  /** Whether the first move slides too. */
  readonly animate = input(true);
  readonly onChange = output<number>();

  protected readonly CurrentIndex = signal(0);
  protected readonly slides = signal(false);
  protected readonly size = computed(() =>
    this.width() === 'auto' ? 'max-content' : toLength(this.width()),
  );
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private CanAnimate = true;

  constructor() {
    afterNextRender(() => {
      const start = this.SelectedIndex();
      if (start !== 0) setTimeout(() => this.moveTo(start, this.animate()), 5);
    });
  }

  protected press(event: KeyboardEvent): void {
    const step = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const { length } = this.items();
    const next = (this.CurrentIndex() + step + length) % length;
    this.moveTo(next, true);
    this.element.querySelector<HTMLElement>(`#switch-${this.CurrentIndex()}`)?.focus();
  }

  protected moveTo(index: number, sliding: boolean): void {
    if (!this.CanAnimate || !(index in this.items())) return;
    this.slides.set(sliding);
    this.CurrentIndex.set(index);
    this.onChange.emit(index);
    if (!sliding) return;
    this.CanAnimate = false;
    setTimeout(() => (this.CanAnimate = true), slide);
  }
}
