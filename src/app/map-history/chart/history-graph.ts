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
import { FeaturesProfilesPipe, PlatformService, text, whileShown, zonedUnixDate } from '@app/core';
import { DateTimeUtils, type DateValue, Features, ScreenOrientation } from '@app/model';
import { TapDirective, TouchDirective, type TouchPoint } from '@app/platform';
import { DayColumn } from './day-column';
import { cycleAt } from './days';

const MinZoom = 1;
const ZoomFactorStep = 2;

/** The days side by side, time running upward; a long press on a day opens the cycle of that time. */
@Component({
  selector: 'history-graph',
  imports: [DayColumn, TapDirective, TouchDirective],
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
  /** Once for each day, not with each step of zoom. */
  protected readonly dates = computed(() =>
    this.days().map(({ Start }) => zonedUnixDate(Start, 'DD/MM', true)),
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

  /** The more room an hour has, the more of it is named. */
  private readonly marks = computed(() => {
    const zoom = this.CurrentZoomFactor();
    const minutes = zoom >= 4 ? ['00', '15', '30', '45'] : zoom >= 2 ? ['00', '30'] : ['00'];
    return Array.from({ length: 24 }, (_, hour) => minutes.map((part) => `${hour}:${part}`)).flat();
  });
  /** A line for each, in one text: to place them one by one takes longer than all else in a step of zoom. */
  protected readonly hours = computed(() => this.marks().toReversed().join('\n'));
  protected readonly hourHeight = computed(() => this.heightOf(1 / this.marks().length));
  /** As SVG writes them. */
  protected readonly lines = computed(() => {
    const { length } = this.marks();
    return Array.from({ length: length + 1 }, (_, index) => `M0 ${index / length}H1`).join('');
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
