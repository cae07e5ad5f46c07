import {
  afterNextRender,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { DayData } from '@app/cloud';
import { FeaturesProfilesPipe, PlatformService, text, whileShown } from '@app/core';
import { DateTimeUtils, type DateValue, Features, ScreenOrientation } from '@app/model';
import { TapDirective, TouchDirective, type TouchPoint } from '@app/platform';
import { DayDates } from './day-dates';
import { DayEvents } from './day-events';
import { cycleAt } from './days';
import { WeekColumns } from './week-columns';

const MinZoom = 1;
const ZoomFactorStep = 2;

/** The days side by side, time running upward; a long press on a day opens the cycle of that time. */
@Component({
  selector: 'history-graph',
  imports: [DayDates, DayEvents, TapDirective, TouchDirective, WeekColumns],
  templateUrl: './history-graph.html',
  styleUrl: './history-graph.scss',
  host: { '[style.--days]': 'columns()' },
})
export class HistoryGraphComponent {
  readonly days = input<readonly DayData[]>([]);
  readonly DateFrom = input<DateValue>();
  readonly DateTo = input<DateValue>();
  readonly onOpenCycleDetails = output<number>();
  readonly onOpenAlarms = output<DayData>();

  private readonly platform = inject(PlatformService);
  private readonly features = inject(FeaturesProfilesPipe);
  private readonly injector = inject(Injector);
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly columnRow = viewChild.required<ElementRef<HTMLElement>>('columnRow');
  private readonly orientation = whileShown(
    this.platform.CurrentOrientation,
    this.platform.CurrentOrientation.value,
  );

  protected readonly text = text;
  protected readonly weeks = computed(() =>
    Array.from({ length: Math.ceil(this.days().length / 7) }, (_, week) =>
      this.days().slice(week * 7, week * 7 + 7),
    ),
  );
  protected readonly MaxZoom = this.platform.isIOS() ? 2 : 6;
  protected readonly MinZoom = MinZoom;
  protected readonly CurrentZoomFactor = signal(MinZoom);
  /** No property that all days would inherit: each step would have the style of all of them computed anew. */
  protected readonly height = computed(() => this.heightOf(1));
  /** They make room while a finger is on the days. */
  protected readonly hasZoomButtons = signal(true);

  /** So many days share the width. */
  protected readonly columns = computed(() => {
    const isLandscape = this.orientation().orientation === ScreenOrientation.landscape;
    const VisibleDays = this.platform.isTablet() ? (isLandscape ? 7 : 4) : 3;
    const chosen = DateTimeUtils.Difference(this.DateFrom(), this.DateTo(), 'day') + 1;
    return Math.min(Math.max(chosen, 3), VisibleDays);
  });

  /** From one mark to the next: the more room an hour has, the more of it is named. */
  protected readonly minutesApart = computed(() => {
    const zoom = this.CurrentZoomFactor();
    return zoom >= 4 ? 15 : zoom >= 2 ? 30 : 60;
  });
  /** A line for each hour, in texts that stay: to write and place the times anew takes half of a step of zoom. */
  protected readonly quarters = ['00', '15', '30', '45'].map((minutes) => ({
    minutes: Number(minutes),
    times: Array.from({ length: 24 }, (_, index) => `${23 - index}:${minutes}`).join('\n'),
  }));
  protected readonly hourHeight = computed(() => this.heightOf(1 / 24));
  /** As SVG writes them. */
  protected readonly lines = computed(() => {
    const count = 1440 / this.minutesApart();
    return Array.from({ length: count + 1 }, (_, index) => `M0 ${index / count}H1`).join('');
  });
  protected readonly lightLines = computed(() =>
    this.CurrentZoomFactor() < 5
      ? ''
      : Array.from({ length: 288 }, (_, index) => `M0 ${index / 288}H1`).join(''),
  );

  constructor() {
    // The latest days are in view.
    effect(() => {
      if (!this.days().length) return;
      const showLatest = () => {
        const { nativeElement } = this.scroller();
        nativeElement.scrollLeft = nativeElement.scrollWidth;
      };
      untracked(() => afterNextRender({ write: showLatest }, { injector: this.injector }));
    });
  }

  private heightOf(share: number): string {
    const factor = this.CurrentZoomFactor() * share;
    return `calc((100cqh - var(--date-row) - var(--event-row)) * ${factor})`;
  }

  /** What was in the middle stays there. */
  protected zoomTo(factor: number): void {
    const { nativeElement: area } = this.scroller();
    const heightOfDays = () => this.columnRow().nativeElement.clientHeight;
    const room = heightOfDays() / this.CurrentZoomFactor();
    const middle = (area.scrollTop + room / 2) / heightOfDays();
    this.CurrentZoomFactor.set(Math.min(Math.max(factor, MinZoom), this.MaxZoom));
    const keepMiddle = () => (area.scrollTop = middle * heightOfDays() - room / 2);
    afterNextRender({ write: keepMiddle }, { injector: this.injector });
  }

  protected zoomIn(): void {
    this.zoomTo(this.CurrentZoomFactor() * ZoomFactorStep);
  }

  protected zoomOut(): void {
    this.zoomTo(this.CurrentZoomFactor() / ZoomFactorStep);
  }

  protected onDayTouch({ phase, x, y }: TouchPoint): void {
    if (phase === 'down') this.hasZoomButtons.set(false);
    if (phase === 'up' || phase === 'cancel') this.hasZoomButtons.set(true);
    if (phase !== 'hold') return;
    const { clientWidth, clientHeight } = this.columnRow().nativeElement;
    const days = this.days();
    const day = days[Math.floor((x / clientWidth) * days.length)];
    if (!day || !this.features.transform(day.Robot.DataProfile, Features.RobotCyclesMap)) return;
    const cycle = cycleAt(day, day.Start + (1 - y / clientHeight) * (day.End - day.Start));
    if (cycle) this.onOpenCycleDetails.emit(cycle.Id);
  }
}
