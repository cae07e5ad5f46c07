import {
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  ChangeDetectionStrategy,
  signal,
} from '@angular/core';
import type { ParcelInfo, ParcelPeriodInfo } from '@app/config-model';
import { StringUtils } from '@app/model';
import { slop, TouchDirective, type TouchPoint } from '@app/platform';
import { canMove, drawnSpan, endOf, endOfDay, MAX_CHILDREN, timeText } from './periods';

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

export interface DayTouch {
  phase: TouchPoint['phase'];
  day: AreaDay;
  /** Where the finger is, in minutes after midnight; beyond the day while a drag goes on outside. */
  time: number;
  /** From the left edge of the screen. */
  x: number;
  column: DOMRect;
}

/** Text of one line, and the least room around two of them. */
const line = 16;
const widthOfTime = 36;
const widthOfName = 56;

/** The column of an area in a day, with its periods as blocks. */
@Component({
  selector: 'area-day',
  imports: [TouchDirective],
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
  readonly touched = output<DayTouch>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Until the finger has gone far enough: one that is put down is never quite still, and would move a period. */
  private resting: TouchPoint | null = null;

  protected readonly blocks = computed(() => {
    const { parcel, periods, selected } = this.day();
    const label = StringUtils.Cleanup(parcel.Label);
    return periods().map((period) => {
      const [from, to] = parcel.Enabled ? drawnSpan(period) : [0, endOfDay];
      const isOn = parcel.Enabled && period.IsEnabled;
      const isDraggable = isOn && this.editable();
      const times = [period.From, endOf(period)].map(timeText);
      // Between the two solid ends.
      const room = ((to - from - 30) / 60) * this.hourHeight();
      const showsTimes = parcel.Enabled && this.width() >= widthOfTime && room >= 2 * line;
      return {
        period,
        label,
        times: showsTimes ? times : null,
        name: this.width() >= widthOfName && room >= 4 * line,
        top: (100 * from) / endOfDay,
        height: (100 * (to - from)) / endOfDay,
        isOn,
        isDraggable,
        isMovable: isDraggable && canMove(period),
        isSelected: period === selected(),
        description: `${label}, ${this.dayName()}, ${times.join('–')}`,
      };
    });
  });

  protected touch(point: TouchPoint): void {
    const { phase, x, y } = point;
    if (phase === 'down') this.resting = point;
    if (phase === 'move' && this.resting) {
      if (Math.hypot(x - this.resting.x, y - this.resting.y) < slop) return;
      this.resting = null;
    }
    const column = this.element.getBoundingClientRect();
    const time = (endOfDay * y) / column.height;
    this.touched.emit({ phase, day: this.day(), time, x: column.left + x, column });
  }
}
