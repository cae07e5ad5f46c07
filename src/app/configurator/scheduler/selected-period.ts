import { signal, type WritableSignal } from '@angular/core';
import type { ParcelPeriodInfo } from '@app/config-model';
import type { TimeRequest } from '@app/controls';
import type { AreaDay } from './area-day';
import { endChoice, pickEnd, pickStart, startChoice } from './periods';

/** The period with the border, and what the panel does to it. It is saved later, with the others of its day. */
export class SelectedPeriod {
  PeriodWasDeleted = false;
  /** What the two wheels show and offer. Each new record moves them. */
  readonly ActionInfoStartTime: WritableSignal<TimeRequest>;
  readonly ActionInfoEndTime: WritableSignal<TimeRequest>;

  constructor(
    readonly day: AreaDay,
    readonly period: ParcelPeriodInfo,
  ) {
    this.ActionInfoStartTime = signal(startChoice(period));
    this.ActionInfoEndTime = signal(endChoice(period));
  }

  /** A finger on the week has changed its times. */
  setCurrentActionInfo(): void {
    this.day.refresh();
    this.ActionInfoStartTime.set(startChoice(this.period));
    this.ActionInfoEndTime.set(endChoice(this.period));
  }

  startAt(minutes: number): void {
    pickStart(this.period, minutes);
    this.day.refresh();
    this.ActionInfoEndTime.set({ ...endChoice(this.period), touched: true });
  }

  endAt(minutes: number): void {
    pickEnd(this.period, minutes);
    this.day.refresh();
    this.ActionInfoStartTime.set({ ...startChoice(this.period), touched: true });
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
