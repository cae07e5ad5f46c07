import type { ParcelPeriodInfo } from '@app/config-model';
import type { TimeRequest } from '@app/controls';
import type { AreaDay } from './area-day';
import { endChoice, pickEnd, pickStart, startChoice } from './periods';

/** The period with the border, and what the panel does to it. It is saved later, with the others of its day. */
export class SelectedPeriod {
  PeriodWasDeleted = false;
  /** What the two wheels show and offer. Each new record moves them. */
  ActionInfoStartTime!: TimeRequest;
  ActionInfoEndTime!: TimeRequest;

  constructor(
    readonly day: AreaDay,
    readonly period: ParcelPeriodInfo,
  ) {
    this.setCurrentActionInfo();
  }

  setCurrentActionInfo(): void {
    this.ActionInfoStartTime = startChoice(this.period);
    this.ActionInfoEndTime = endChoice(this.period);
  }

  startAt(minutes: number): void {
    pickStart(this.period, minutes);
    this.day.refresh();
    this.ActionInfoEndTime = { ...endChoice(this.period), touched: true };
  }

  endAt(minutes: number): void {
    pickEnd(this.period, minutes);
    this.day.refresh();
    this.ActionInfoStartTime = { ...startChoice(this.period), touched: true };
  }

  enable(enabled: boolean): void {
    this.period.IsEnabled = enabled;
    this.day.refresh();
  }

  delete(): void {
    if (this.PeriodWasDeleted) return;
    this.day.remove(this.period);
    this.PeriodWasDeleted = true;
  }
}
