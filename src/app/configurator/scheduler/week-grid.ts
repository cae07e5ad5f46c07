import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ApplicationContext, PlatformService, text } from '@app/core';
import { shortWeekdays } from '@app/model';
import {
  MeasuredSize,
  pictureUrl,
  type Size,
  TapDirective,
  TouchDirective,
  type TouchPoint,
} from '@app/platform';
import { type AreaDay, AreaDayComponent } from './area-day';
import { stopAt, stopsOf } from './periods';
import { type DayTouch, WeekTouch } from './week-touch';

const MinZoom = 1;
const MaxZoom = 7;
/** With letters of the usual size. */
const HEADER_HEIGHT = 42;
const HOURS_COLUMN_WIDTH = 42;
/** Below the last hour. */
const margin = 8;

/** What the keyboard has reached on the week. */
export interface Reached {
  day: AreaDay;
  time: number;
}

/**
 * Seven days of 24 hours in one list that scrolls both ways, whose headers stay in sight. At the highest zoom a day is
 * as wide as the screen.
 */
@Component({
  selector: 'week-grid',
  imports: [AreaDayComponent, TapDirective, TouchDirective],
  templateUrl: './week-grid.html',
  styleUrl: './week-grid.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.--head.px]': 'head()',
    '[style.--side.px]': 'side()',
    '[style.--day.px]': 'CurrentCellWidth()',
    '[style.--hour.px]': 'CurrentCellHeight()',
  },
})
export class WeekGrid {
  /** The areas that are shown, for each day from Monday on. */
  readonly week = input.required<readonly (readonly AreaDay[])[]>();
  readonly dayNames = input.required<readonly string[]>();
  readonly editable = input(false);
  readonly touched = output<DayTouch>();
  /** By the keyboard, or by a screen reader. */
  readonly entered = output<Reached>();
  readonly scrolled = output();
  readonly resized = output();
  readonly menu = output();

  protected readonly Hours = Array.from({ length: 24 }, (_, hour) => `${hour}:00`.padStart(5, '0'));
  protected readonly shortNames = shortWeekdays(
    inject(ApplicationContext).sessionInfo.LanguageCode,
  );
  protected readonly picture = pictureUrl;
  /** To the neighbours of the day that is as wide as the screen. */
  protected readonly ways = [
    { days: -1, side: 'before', picture: 'res://ic_chevron_left_white' },
    { days: 1, side: 'after', picture: 'res://ic_chevron_right_white' },
  ] as const;
  protected readonly text = text;

  /** How many times larger than usual letters are. */
  protected readonly letters = signal(letterSize());
  protected readonly head = computed(() => Math.round(HEADER_HEIGHT * this.letters()));
  protected readonly side = computed(() => Math.round(HOURS_COLUMN_WIDTH * this.letters()));

  private readonly columns = computed(() => this.week().flat());
  private readonly finger = new WeekTouch();
  private readonly place = signal<Reached | null>(null);
  /** All days are one stop of the Tab key; the arrow keys lead on from there. */
  protected readonly reached = computed<Reached | null>(() => {
    const [place, [first]] = [this.place(), this.columns()];
    if (place && this.columns().includes(place.day)) return place;
    return first ? { day: first, time: 0 } : null;
  });

  private readonly days = viewChild.required<ElementRef<HTMLElement>>('days');
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly platform = inject(PlatformService);
  /** Until it is laid out, what the screen leaves below a toolbar. */
  private readonly size = signal<Size>({
    width: this.platform.getScreenWidthDpi(),
    height: this.platform.getScreenHeightDpi() - 56,
  });
  /** What has been scrolled away, in days and hours. */
  private away = { days: 0, hours: 0 };
  readonly CurrentZoomFactor = signal(MinZoom);
  protected readonly CurrentVisibleDayOffset = signal(0);

  protected readonly isWidest = computed(() => this.CurrentZoomFactor() === MaxZoom);
  protected readonly CurrentCellWidth = computed(() => {
    const width = this.size().width - this.side();
    return this.isWidest() ? width : Math.trunc((width / 7) * this.CurrentZoomFactor());
  });
  protected readonly CurrentCellHeight = computed(
    () => ((this.size().height - this.head() - margin) / 24) * this.CurrentZoomFactor(),
  );
  protected readonly columnWidth = computed(
    () => this.CurrentCellWidth() / Math.max(1, this.week()[0]?.length ?? 0),
  );

  constructor() {
    inject(MeasuredSize)
      .of(this.host)
      .pipe(takeUntilDestroyed())
      .subscribe((size) => {
        this.size.set(size);
        this.letters.set(letterSize());
        this.resized.emit();
        afterNextRender({ write: () => this.scrollBack() }, { injector: this.injector });
      });
  }

  // Fingers and keys

  protected touch(point: TouchPoint): void {
    const box = this.days().nativeElement.getBoundingClientRect();
    const touch = this.finger.follow(point, this.columns(), box);
    if (!touch) return;
    if (touch.phase === 'down') this.place.set({ day: touch.day, time: touch.time });
    this.touched.emit(touch);
  }

  protected press(event: KeyboardEvent): void {
    const reached = this.reached();
    if (!reached) return;
    const { day, time } = reached;
    const stops = stopsOf(day.periods());
    const stop = stops.indexOf(stopAt(stops, time));
    const along = (by: number) => ({ day, time: stops[stop + by]?.from ?? time });
    const columns = this.columns();
    const aside = (by: number) => ({ day: columns[columns.indexOf(day) + by] ?? day, time });
    const areas = columns.length / 7;
    const ways: Record<string, () => Reached> = {
      ArrowUp: () => along(-1),
      ArrowDown: () => along(1),
      ArrowLeft: () => aside(-1),
      ArrowRight: () => aside(1),
      PageUp: () => aside(-areas),
      PageDown: () => aside(areas),
    };
    if (event.key in ways) this.reach(ways[event.key]());
    else if (event.key === 'Enter' || event.key === ' ') this.entered.emit(reached);
    else return;
    event.preventDefault();
  }

  /** Screen readers click what they have reached, without a touch. */
  protected click({ detail, target }: MouseEvent): void {
    if (detail || !(target instanceof Element)) return;
    const columns = [...this.days().nativeElement.querySelectorAll('area-day')];
    const day = this.columns()[columns.findIndex((column) => column.contains(target))];
    const blocks = [...(target.closest('area-day')?.querySelectorAll('.period') ?? [])];
    const period = day?.periods()[blocks.findIndex((block) => block.contains(target))];
    if (!period) return;
    this.place.set({ day, time: period.From });
    this.entered.emit({ day, time: period.From });
  }

  reach(place: Reached): void {
    this.place.set(place);
    this.focus();
  }

  /** Where the keyboard was, or has got to. */
  focus(options?: FocusOptions): void {
    this.onceDrawn('[tabindex="0"]', (reached) => reached.focus(options));
  }

  /** The selected period, out from below the panel that has come for it. */
  reveal(): void {
    const behavior = motion();
    this.onceDrawn('.selected', (period) =>
      period.scrollIntoView({ block: 'nearest', inline: 'nearest', behavior }),
    );
  }

  private onceDrawn(selector: string, act: (element: HTMLElement) => void): void {
    const write = () => {
      const element = this.days().nativeElement.querySelector<HTMLElement>(selector);
      if (element) act(element);
    };
    afterNextRender({ write }, { injector: this.injector });
  }

  // Zoom

  zoomIn(): void {
    this.zoom(Math.min(this.CurrentZoomFactor() + 1, MaxZoom));
  }

  zoomInMax(): void {
    this.zoom(MaxZoom);
  }

  zoomOut(): void {
    this.zoom(Math.max(this.CurrentZoomFactor() - 1, MinZoom));
  }

  zoomReset(): void {
    this.zoom(MinZoom);
  }

  protected onScrollOffsetByDay(days: 1 | -1): void {
    const left = (this.CurrentVisibleDayOffset() + days) * this.CurrentCellWidth();
    this.scroller().nativeElement.scrollTo({ left, behavior: motion() });
  }

  protected onScroll(): void {
    const { scrollLeft, scrollTop } = this.scroller().nativeElement;
    const { width, height } = this.size();
    const { offsetWidth, offsetHeight } = this.host;
    // After a turn of the device the browser may scroll by itself before the new size is known here.
    if (Math.abs(offsetWidth - width) < 1 && Math.abs(offsetHeight - height) < 1) {
      const days = scrollLeft / this.CurrentCellWidth();
      this.away = { days, hours: scrollTop / this.CurrentCellHeight() };
      this.CurrentVisibleDayOffset.set(Math.round(days));
    }
    this.scrolled.emit();
  }

  /** To the day and the hour that were there before the size changed. */
  private scrollBack(): void {
    const left = this.away.days * this.CurrentCellWidth();
    const top = this.away.hours * this.CurrentCellHeight();
    this.scroller().nativeElement.scrollTo({ left, top, behavior: 'instant' });
  }

  /** What is in the middle stays there. */
  private zoom(factor: number): void {
    const times = factor / this.CurrentZoomFactor();
    if (times === 1) return;
    const { nativeElement: list } = this.scroller();
    const middle = (list.clientHeight - this.head()) / 2;
    const top = (list.scrollTop + middle) * times - middle;
    const day = (list.scrollLeft + this.CurrentCellWidth() / 2) / this.CurrentCellWidth();
    this.CurrentZoomFactor.set(factor);
    this.resized.emit();
    // Once the new sizes are laid out.
    setTimeout(() => {
      const width = this.CurrentCellWidth();
      const left = this.isWidest() ? Math.floor(day) * width : day * width - width / 2;
      list.scrollTo({ top, left, behavior: 'instant' });
    });
  }
}

const motion = () =>
  matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth';

const letterSize = () =>
  (parseFloat(getComputedStyle(document.documentElement).fontSize) || 16) / 16;
