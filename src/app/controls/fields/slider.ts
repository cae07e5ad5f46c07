import {
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MathUtils, type ValueRange } from '@app/model';
import { MeasuredSize, slop, TouchDirective, type TouchPoint } from '@app/platform';
import { toLength } from '../lengths';
import { SliderScale } from './slider-scale';

/** The grabber's middle stands above the end of the line. */
const grabber = 27;
/** On both sides of the track. */
const margin = 12;

/** A number on a line. It moves while a finger drags, in whole steps; a mere tap leaves it alone. */
@Component({
  selector: 'custom-slider',
  imports: [TouchDirective],
  templateUrl: './slider.html',
  styleUrl: './slider.scss',
  host: {
    class: 'custom-slider',
    role: 'slider',
    '[attr.tabindex]': 'Locked() ? -1 : 0',
    '[attr.aria-disabled]': 'Locked()',
    '[attr.aria-valuemin]': 'scale().min',
    '[attr.aria-valuemax]': 'scale().max',
    '[attr.aria-valuenow]': 'current()',
    '[style.width]': 'toLength(Width())',
    '[style.height.px]': 'Height()',
    '[style.--grabber.px]': 'grabber',
    '(keydown)': 'press($event)',
  },
})
export class CustomSliderComponent {
  /** Nothing leaves the slider as it is. */
  readonly value = input<number | null | undefined>(0);
  readonly Min = input<number | null | undefined>(0);
  readonly Max = input<number | null | undefined>(100);
  readonly Step = input<number | null | undefined>(1);
  /** Replaces the three above when it has an entry. */
  readonly RangeList = input<ValueRange[] | null | undefined>([]);
  readonly Locked = input(false);
  readonly Width = input<number | string>('100%');
  readonly Height = input(56);

  readonly valueChange = output<{ value: number }>();
  /** A finger is on the slider: whoever scrolls the page should wait. */
  readonly valueChanging = output<boolean>();
  readonly onTap = output<string>();
  readonly onLongTap = output<string>();

  protected readonly grabber = grabber;
  protected readonly toLength = toLength;
  protected readonly current = linkedSignal<number | null | undefined, number>({
    source: this.value,
    computation: (value, previous) => (value ?? previous?.value ?? 0) || 0,
  });
  protected readonly scale = computed(
    () =>
      new SliderScale(
        this.RangeList() ?? [],
        this.Min() ?? 0,
        this.Max() ?? 100,
        this.Step() ?? 1,
        MathUtils.NumberOfDecimals(this.Step() ?? this.value()),
      ),
  );
  private readonly room = signal(0);
  /** Where the finger was put down, while it is there, and the value from before. */
  private start?: { x: number; y: number; value: number };
  private drags = false;
  protected readonly gaugeLevel = computed(() => this.scale().levelOf(this.current(), this.room()));

  constructor() {
    inject(MeasuredSize)
      .of(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(({ width }) => this.room.set(Math.floor(width - 2 * margin)));
  }

  protected touch({ phase, x, y, mouse }: TouchPoint): void {
    if (phase === 'down' && !this.Locked()) {
      this.start = { x, y, value: this.current() };
      this.drags = false;
      this.onTap.emit('onClick');
      this.valueChanging.emit(true);
    } else if (phase === 'move') this.follow(x, y, mouse);
    else if (phase === 'hold' && !this.Locked()) this.onLongTap.emit('onLongClick');
    else if (this.start && (phase === 'up' || phase === 'cancel')) {
      // What the system takes away, by its gesture for "back" for instance, was no drag.
      if (phase === 'cancel' && this.drags) this.take(this.start.value);
      this.start = undefined;
      setTimeout(() => this.valueChanging.emit(false), 50);
    }
  }

  private follow(x: number, y: number, mouse = false): void {
    const { start } = this;
    if (!start || this.Locked() || !this.room() || !this.scale().range) return;
    const [aside, along] = [Math.abs(x - start.x), Math.abs(y - start.y)];
    // A finger that goes up or down is about to scroll the page: nothing may change under it. It also trembles first.
    this.drags ||= aside >= along && (mouse || aside >= slop);
    if (this.drags) this.take(this.scale().valueAt(x - grabber / 2 + 1.5, this.room()));
  }

  protected press(event: KeyboardEvent): void {
    const scale = this.scale();
    const now = this.current();
    const [up, down] = [scale.next(now, 1), scale.next(now, -1)];
    const next = {
      ArrowRight: up,
      ArrowUp: up,
      ArrowLeft: down,
      ArrowDown: down,
      PageUp: Math.max(up, scale.nearest(now + scale.range / 10)),
      PageDown: Math.min(down, scale.nearest(now - scale.range / 10)),
      Home: scale.nearest(scale.min),
      End: scale.nearest(scale.max),
    }[event.key];
    if (next === undefined || this.Locked()) return;
    event.preventDefault();
    this.take(next);
  }

  private take(value: number): void {
    this.current.set(value);
    this.valueChange.emit({ value });
  }
}
