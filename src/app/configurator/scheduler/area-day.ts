import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import type { ParcelInfo, ParcelPeriodInfo } from '@app/config-model';
import { text } from '@app/core';
import { StringUtils } from '@app/model';
import {
  canMove,
  drawnSpan,
  endOf,
  endOfDay,
  MAX_CHILDREN,
  periodAt,
  stopAt,
  stopsOf,
  timeText,
} from './periods';

/** One day of one area: the very periods of the area's record, in the order in which they were drawn. */
export class AreaDay {
  /** Periods change in place: set the list again to have them drawn anew. */
  readonly periods = signal<readonly ParcelPeriodInfo[]>([], { equal: () => false });
  readonly selected = signal<ParcelPeriodInfo | null>(null);

  constructor(
    readonly parcel: ParcelInfo,
    readonly dayIndex: number,
    readonly color: string,
  ) {
    this.build();
  }

  build(): void {
    const { parcel, dayIndex } = this;
    // Without a timetable the robot may work at any hour.
    const allDay = { From: 0, To: endOfDay, IsEnabled: true, DayIndex: dayIndex };
    const inOrder = parcel.Days[dayIndex].Periods.toSorted((a, b) => a.From - b.From);
    this.periods.set(parcel.Enabled ? inOrder.slice(0, MAX_CHILDREN) : [allDay]);
  }

  /** The one that is drawn at that time. */
  at(time: number): ParcelPeriodInfo | undefined {
    return this.parcel.Enabled ? periodAt(this.periods(), time) : this.periods()[0];
  }

  refresh(): void {
    this.periods.update((periods) => periods);
  }

  add(period: ParcelPeriodInfo): void {
    this.parcel.Days[this.dayIndex].Periods.push(period);
    this.periods.update((periods) => [...periods, period]);
  }

  remove(period: ParcelPeriodInfo): void {
    const day = this.parcel.Days[this.dayIndex];
    day.Periods = day.Periods.filter((other) => other !== period);
    this.periods.update((periods) => periods.filter((other) => other !== period));
  }

  clear(): void {
    this.parcel.Days[this.dayIndex].Periods = [];
    this.periods.set([]);
  }
}

/** Text of one line, and the least room around two of them, with letters of the usual size. */
const line = 16;
const widthOfTime = 36;
const widthOfName = 56;

/** The column of an area in a day, with its periods as blocks. */
@Component({
  selector: 'area-day',
  templateUrl: './area-day.html',
  styleUrl: './area-day.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--area]': 'day().color' },
})
export class AreaDayComponent {
  readonly day = input.required<AreaDay>();
  readonly dayName = input.required<string>();
  /** Periods can be dragged: what can go nowhere leaves the finger to scrolling. */
  readonly editable = input(false);
  readonly width = input(0);
  readonly hourHeight = input(0);
  /** How many times larger than usual letters are. */
  readonly letters = input(1);
  /** The time that the keyboard has reached, when it is in this column. */
  readonly reached = input<number | null>(null);

  private readonly stop = computed(() => {
    const time = this.reached();
    return time === null ? null : stopAt(stopsOf(this.day().periods()), time);
  });
  /** Free time has an element only while the keyboard is there. */
  protected readonly free = computed(() => {
    const stop = this.stop();
    if (!stop || stop.period) return null;
    const { from, to } = stop;
    const label = StringUtils.Cleanup(this.day().parcel.Label);
    const free = text('configurator.scheduler.free', 'free');
    return {
      top: (100 * from) / endOfDay,
      height: (100 * (to - from)) / endOfDay,
      description: `${label}, ${this.dayName()}, ${free} ${timeText(from)}–${timeText(to)}`,
    };
  });

  protected readonly blocks = computed(() => {
    const { parcel, periods, selected } = this.day();
    const label = StringUtils.Cleanup(parcel.Label);
    const letters = this.letters();
    const width = this.width() / letters;
    return periods().map((period) => {
      const [from, to] = parcel.Enabled ? drawnSpan(period) : [0, endOfDay];
      const isOn = parcel.Enabled && period.IsEnabled;
      const isDraggable = isOn && this.editable();
      const times = [period.From, endOf(period)].map(timeText);
      // Between the two solid ends.
      const room = ((to - from - 30) / 60) * this.hourHeight();
      const lines = room / line / letters;
      return {
        period,
        label,
        times: parcel.Enabled && width >= widthOfTime && lines >= 2 ? times : null,
        name: width >= widthOfName && lines >= 4,
        top: (100 * from) / endOfDay,
        height: (100 * (to - from)) / endOfDay,
        isOn,
        isDraggable,
        isMovable: isDraggable && canMove(period),
        isSelected: period === selected(),
        isReached: period === this.stop()?.period,
        description: `${label}, ${this.dayName()}, ${times.join('–')}`,
      };
    });
  });
}
