import type { ParcelInfo, ParcelPeriodInfo } from '@app/config-model';
import { DateTimeUtils } from '@app/model';
import { AreaDay } from './area-day';
import { SelectedPeriod } from './selected-period';

/** A day of an area as it is now. */
export interface DayPeriods {
  parcelInfo: ParcelInfo;
  /** 0 is Monday. */
  dayIndex: number;
  periods: ParcelPeriodInfo[];
}

/** The days of the areas that are on screen, the selected period, and who hears of what has been done to them. */
export class EditedWeek {
  /** The columns of all areas that work, and those that are shown. */
  private readonly columns: AreaDay[][];
  shown: AreaDay[][] = [];
  selection: SelectedPeriod | null = null;

  constructor(
    areas: readonly ParcelInfo[],
    colors: readonly string[],
    /** Without it, nobody is allowed to change anything. */
    private readonly tell: ((day: DayPeriods) => void) | null,
  ) {
    const working = areas.filter(({ HasWorkPercentage }) => HasWorkPercentage);
    this.columns = DateTimeUtils.WeekDays.map((_, index) =>
      working.map((area) => new AreaDay(area, index, colors[area.Index ?? 0])),
    );
    this.showColumns();
  }

  private showColumns(): void {
    this.shown = this.columns.map((day) => day.filter(({ parcel }) => parcel.Display));
  }

  toggle(area: ParcelInfo): void {
    area.Display = !area.Display;
    this.showColumns();
  }

  /** It has got a timetable, or has none any more. */
  rebuild(area: ParcelInfo): void {
    for (const day of this.columns.flat()) if (day.parcel === area) day.build();
  }

  // The selected period

  /** Saves what has been done to the selected period, and selects another one. */
  take(day: AreaDay, period: ParcelPeriodInfo): void {
    this.saveSelected();
    this.select(new SelectedPeriod(day, period));
  }

  select(selection: SelectedPeriod | null): void {
    this.selection?.day.selected.set(null);
    this.selection = selection;
    selection?.day.selected.set(selection.period);
  }

  // Into the document of the host

  /** What the panel does to the selected period is told only when another is selected, or none. */
  get selectedDay(): DayPeriods | null {
    return this.selection && this.toSave(this.selection.day);
  }

  saveSelected(): void {
    if (this.selection) this.save(this.selection.day);
  }

  add(day: AreaDay, times: Pick<ParcelPeriodInfo, 'From' | 'To'>): void {
    const { dayIndex: DayIndex, parcel } = day;
    day.add({ ...times, IsEnabled: true, DayIndex, ParcelIndex: parcel.Index });
    this.save(day);
  }

  clear(): void {
    for (const day of this.columns.flat()) {
      day.parcel.Enabled = true;
      day.clear();
      this.save(day);
    }
  }

  private save(day: AreaDay): void {
    const changed = this.toSave(day);
    if (!changed) return;
    this.tell?.(changed);
    day.refresh();
  }

  private toSave({ parcel: parcelInfo, dayIndex, periods }: AreaDay): DayPeriods | null {
    if (!this.tell || !parcelInfo.Enabled) return null;
    return { parcelInfo, dayIndex, periods: [...periods()] };
  }
}
