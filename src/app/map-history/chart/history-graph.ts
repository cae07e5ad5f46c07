import {
  afterNextRender,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  NgZone,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { DayData } from '@app/cloud';
import { FeaturesProfilesPipe, PlatformService, text, whileShown } from '@app/core';
import { DateTimeUtils, type DateValue, Features, ScreenOrientation } from '@app/model';
import { TapDirective, TouchDirective, type TouchPoint } from '@app/platform';
import { cycleAt } from './bands';
import { DayDates } from './day-dates';
import { DayEvents } from './day-events';
import { heightOfHour } from './time-of-day';
import { WeekColumns } from './week-columns';

const MinZoom = 1;
const ZoomFactorStep = 2;

/** Across all days, at times in hours. As SVG writes them. */
const linesAt = (times: readonly number[]): string =>
  times.map((time) => `M0 ${1 - heightOfHour(time)}H1`).join('');
const count = (length: number) => Array.from({ length }, (_, index) => index);

const ranks = [
  { rank: 'main', hours: [0, 6, 12, 18] },
  { rank: 'even', hours: [2, 4, 8, 10, 14, 16, 20, 22] },
  { rank: 'odd', hours: count(12).map((index) => 2 * index + 1) },
];

/** The days side by side, time running upward; a long press on a day opens the cycle of that time. */
@Component({
  selector: 'history-graph',
  imports: [DayDates, DayEvents, TapDirective, TouchDirective, WeekColumns],
  templateUrl: './history-graph.html',
  styleUrl: './history-graph.scss',
  host: { '[style.--days]': 'columns()', '[style.--all]': 'days().length' },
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
  private readonly middle = viewChild.required<ElementRef<HTMLElement>>('middle');
  private readonly ruler = viewChild.required<ElementRef<HTMLElement>>('ruler');
  private readonly columnRow = viewChild.required<ElementRef<HTMLElement>>('columnRow');
  private readonly closer = viewChild.required<ElementRef<HTMLButtonElement>>('closer');
  private readonly wider = viewChild.required<ElementRef<HTMLButtonElement>>('wider');
  private readonly orientation = whileShown(
    this.platform.CurrentOrientation,
    this.platform.CurrentOrientation.value,
  );

  protected readonly text = text;
  /** Counted from the latest day, so that the last one fills the screen. */
  private readonly weeks = computed(() => {
    const days = this.days();
    const first = days.length % 7;
    const weeks = first ? [days.slice(0, first)] : [];
    for (let day = first; day < days.length; day += 7) weeks.push(days.slice(day, day + 7));
    return weeks;
  });
  /** The last week is drawn at once; the others have their room and come one after another. */
  private readonly weeksComing = linkedSignal(() => Math.max(this.weeks().length - 1, 0));
  protected readonly drawnWeeks = computed(() => this.weeks().slice(this.weeksComing()));
  protected readonly daysComing = computed(
    () => this.days().length - this.drawnWeeks().flat().length,
  );
  protected readonly MaxZoom = this.platform.isIOS() ? 2 : 6;
  protected readonly MinZoom = MinZoom;
  protected readonly ZoomFactorStep = ZoomFactorStep;
  protected CurrentZoomFactor = MinZoom;
  /** They make room while a finger is on the days. */
  protected readonly hasZoomButtons = signal(true);

  /** The user may look at single cycles of this robot. */
  protected readonly hasDetails = computed(() =>
    this.features.transform(this.days()[0]?.Robot.DataProfile, Features.RobotCyclesMap),
  );

  /** So many days share the width. */
  protected readonly columns = computed(() => {
    const isLandscape = this.orientation().orientation === ScreenOrientation.landscape;
    const VisibleDays = this.platform.isTablet() ? (isLandscape ? 7 : 4) : 3;
    const chosen = DateTimeUtils.Difference(this.DateFrom(), this.DateTo(), 'day') + 1;
    return Math.min(Math.max(chosen, 3), VisibleDays);
  });

  /** All there are: to write and place them anew would take half of a step of zoom. */
  protected readonly marks = ['', 'quarter', 'half', 'quarter'].map((from, quarter) => ({
    from,
    lines: linesAt(count(25).map((hour) => hour + quarter / 4)),
    // By what goes first where there is no room: a step of zoom then changes a few elements and not each time.
    hours: ranks.map(({ rank, hours }) => ({
      rank,
      times: hours.map((hour) => ({
        height: heightOfHour(hour + quarter / 4),
        text: `${hour}:${quarter ? quarter * 15 : '00'}`,
      })),
    })),
  }));
  protected readonly fineLines = linesAt(count(288).map((index) => index / 12));

  constructor() {
    // The latest days are in view, also after the tablet was turned.
    effect(() => {
      this.columns();
      if (!this.days().length) return;
      const showLatest = () => {
        const { nativeElement } = this.scroller();
        nativeElement.scrollLeft = nativeElement.scrollWidth;
      };
      untracked(() => afterNextRender({ write: showLatest }, { injector: this.injector }));
    });
    const zone = inject(NgZone);
    effect((onCleanup) => {
      if (!this.weeksComing()) return;
      // Angular draws what changes within a frame after it.
      const drawNext = () => this.weeksComing.update((count) => count - 1);
      const frame = zone.runOutsideAngular(() => requestAnimationFrame(drawNext));
      onCleanup(() => cancelAnimationFrame(frame));
    });
  }

  /** What was in the middle stays there. Writes to the elements, so nobody looks at the days. */
  protected zoomTo(wanted: number): void {
    const { nativeElement: area } = this.scroller();
    const { nativeElement: middle } = this.middle();
    const factor = Math.min(Math.max(wanted, MinZoom), this.MaxZoom);
    const half = middle.clientHeight / this.CurrentZoomFactor / 2;
    const centre = (area.scrollTop + half) / this.CurrentZoomFactor;
    this.CurrentZoomFactor = factor;
    middle.style.height = `calc(var(--room) * ${factor})`;
    const { classList: marks } = this.ruler().nativeElement;
    marks.toggle('with-halves', factor >= 2);
    marks.toggle('with-quarters', factor >= 4);
    marks.toggle('with-fine', factor >= 5);
    this.closer().nativeElement.disabled = factor === this.MaxZoom;
    this.wider().nativeElement.disabled = factor === MinZoom;
    area.scrollTop = centre * factor - half;
  }

  protected onDayTouch({ phase, x, y }: TouchPoint): void {
    if (phase === 'down') this.hasZoomButtons.set(false);
    if (phase === 'up' || phase === 'cancel') this.hasZoomButtons.set(true);
    if (phase !== 'hold') return;
    const { clientWidth, clientHeight } = this.columnRow().nativeElement;
    const days = this.days();
    const day = days[Math.floor((x / clientWidth) * days.length)];
    if (!day || !this.hasDetails()) return;
    const cycle = cycleAt(day, 1 - y / clientHeight);
    if (cycle) this.onOpenCycleDetails.emit(cycle.Id);
  }
}
