import { ChangeDetectionStrategy, Component, Input, viewChild } from '@angular/core';
import type { SchedulerContext } from '@app/cloud';
import {
  emptyWeek,
  type ParcelInfo,
  type ParcelPeriodInfo,
  SchedulerShared,
} from '@app/config-model';
import { keepEdits, NsBaseComponent } from '@app/core';
import type { ParcelSchedule, SchedulePeriod } from '@app/model';
import { CustomSchedulerComponent } from './custom-scheduler';
import type { DayPeriods } from './edited-week';
import { MAX_CHILDREN } from './periods';

/**
 * Stands between the editor of the week and the configuration document: every edit is written at once into the very
 * document that the configurator holds, which sends it with its next save.
 */
@Component({
  selector: 'scheduler',
  imports: [CustomSchedulerComponent],
  template: `
    <custom-scheduler
      [dataset]="Parcels"
      [selectedId]="given?.SelectedParcelId ?? null"
      (toSavePeriodsEvent)="SaveScheduleDataset($event)"
      (toSaveParcelEvent)="SaveScheduleParcel($event)"
      (clearAllPeriodsEvent)="ClearAllPeriods()"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SchedulerComponent extends NsBaseComponent {
  /** Kept when the screen ends: the editor ends after it, and saves then. */
  protected given: SchedulerContext | null = null;
  protected Parcels: ParcelInfo[] = [];

  private readonly editor = viewChild.required(CustomSchedulerComponent);

  @Input({ required: true }) set Context(context: SchedulerContext) {
    this.given = context;
    this.Parcels = SchedulerShared.LoadFromRobotData(context.ConfigData);
    SchedulerShared.ProcessData(this.Parcels);
  }

  constructor() {
    super();
    keepEdits(() => this.hasUnsavedDay);
  }

  private get schedules(): ParcelSchedule[] {
    return this.given?.ConfigData.Schedule.ParcelSchedules ?? [];
  }

  // Into the document

  /** Numbers the given records again: the editor goes on with them. */
  SaveScheduleDataset({ parcelInfo, dayIndex, periods }: DayPeriods): void {
    SchedulerShared.ProcessPeriods(periods);
    this.SaveToRobotData(parcelInfo, dayIndex, periods);
  }

  SaveScheduleParcel(area: ParcelInfo): void {
    this.SaveToRobotData(area);
  }

  private SaveToRobotData(area: ParcelInfo, dayIndex = -1, periods?: ParcelPeriodInfo[]): void {
    const schedule = this.scheduleOf(area);
    if (!schedule) return;
    schedule.Enabled = area.Enabled;
    if (dayIndex < 0 || !periods) return;
    const day = schedule.Days[dayIndex];
    // The editor also saves what somebody has only looked at: that stays as the robot has sent it.
    if (timesOf(SchedulerShared.PeriodsInMinutes(day)) === timesOf(periods)) return;
    day.Periods = periods.map(stored);
    while (day.Periods.length < MAX_CHILDREN) day.Periods.push(empty());
    this.logger.debug(
      `NS SaveToRobotData has saved periods of day ${dayIndex} : ${JSON.stringify(day, null, 2)}`,
    );
  }

  private scheduleOf({ Id }: ParcelInfo): ParcelSchedule | undefined {
    return Id < 0 ? undefined : this.schedules.find(({ ParcelId }) => ParcelId === Id);
  }

  /** Seen on the screen, and not in the document that the configurator compares. */
  private get hasUnsavedDay(): boolean {
    const selected = this.editor().selectedDay;
    const day = selected && this.scheduleOf(selected.parcelInfo)?.Days[selected.dayIndex];
    return !!day && timesOf(SchedulerShared.PeriodsInMinutes(day)) !== timesOf(selected.periods);
  }

  /** Of all areas, also when only one is shown. */
  ClearAllPeriods(): void {
    if (!this.given) return;
    emptyWeek(this.given.ConfigData);
    if (this.given.SelectedParcelId === null) return;
    this.toast.WarningTranslated(
      'configurator.scheduler.messages.allAreasCleared',
      null,
      'The periods of all areas have been removed.',
    );
  }
}

const empty = (): SchedulePeriod => SchedulerShared.GetDefaultParcelScheduleDayPeriod();

const timesOf = (periods: readonly ParcelPeriodInfo[]): string =>
  JSON.stringify(
    periods
      .toSorted(SchedulerShared.SortPeriods)
      .map(({ From, To, IsEnabled }) => [From, To, IsEnabled]),
  );

/** Robots know no 24:00. */
function stored({ From, To, IsEnabled }: ParcelPeriodInfo): SchedulePeriod {
  const [from, to] = [Math.max(From, 0), Math.min(To, 24 * 60 - 1)];
  return {
    Enabled: IsEnabled,
    StartHour: Math.floor(from / 60),
    StartMin: from % 60,
    EndHour: Math.floor(to / 60),
    EndMin: to % 60,
  };
}
