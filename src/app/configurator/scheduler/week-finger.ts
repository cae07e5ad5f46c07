import type { ParcelPeriodInfo } from '@app/config-model';
import type { AreaDay } from './area-day';
import { PeriodDrag } from './period-drag';
import type { SelectedPeriod } from './selected-period';
import type { DayTouch } from './week-touch';

/** What a finger can do to the week: whoever edits it has these verbs. */
export interface TouchedWeek {
  readonly selection: SelectedPeriod | null;
  canDrag(day: AreaDay, period: ParcelPeriodInfo): boolean;
  /** Selects the period, and tells its times beside the finger. */
  select(touch: DayTouch, period: ParcelPeriodInfo): void;
  /** The same, and what keeps it from being changed. */
  show(touch: DayTouch, period: ParcelPeriodInfo): void;
  setCurrentInfos(touch: DayTouch): void;
  saveCurrentChanges(): void;
  onClearActionsPanel(): void;
  /** The panel of a period; without one, a period is made. Tells whether it was allowed. */
  open(day: AreaDay, period: ParcelPeriodInfo | undefined, time: number): boolean;
  /** What lies over the week goes while a finger is there, and comes back after a pause. */
  makeRoom(): void;
  fillRoom(pause: number): void;
}

/** How long the times of a period can be read once the finger has gone. */
const readingTime = 3000;

/** Knows what the finger on the week was put down on, and what it therefore may do there. */
export class WeekFinger {
  private held: {
    period?: ParcelPeriodInfo;
    time: number;
    wasSelected: boolean;
    drag: PeriodDrag | null;
  } | null = null;

  constructor(private readonly week: TouchedWeek) {}

  get holdsSelected(): boolean {
    return !!this.held?.period && this.held.period === this.week.selection?.period;
  }

  follow(touch: DayTouch): void {
    const { held, week } = this;
    const { phase, day, time, mouse } = touch;
    if (phase === 'down') return this.takeHold(touch);
    if (phase === 'move') {
      if (!held?.drag?.move(time)) return;
      week.selection?.setCurrentActionInfo();
      return week.setCurrentInfos(touch);
    }
    if (phase === 'hold' && held) {
      this.letGo();
      if (!week.open(day, held.period, held.time) && held.period) week.select(touch, held.period);
      return;
    }
    if (phase === 'up' && held?.drag?.done()) week.saveCurrentChanges();
    if (phase === 'tap' && held) {
      if (!held.period || held.wasSelected) week.onClearActionsPanel();
      else if (!mouse) week.show(touch, held.period);
    }
    if (phase === 'cancel') this.letGo();
    this.held = null;
    week.fillRoom(phase === 'cancel' ? 0 : readingTime);
  }

  /** It drags only what is selected already: all else is scrolling. */
  private takeHold(touch: DayTouch): void {
    const { week } = this;
    const { day, time, mouse } = touch;
    this.letGo();
    week.makeRoom();
    const period = day.at(time);
    const wasSelected = !!period && week.selection?.period === period;
    if (mouse && period && !wasSelected) week.show(touch, period);
    const canDrag = period && (mouse || wasSelected) && week.canDrag(day, period);
    this.held = { period, time, wasSelected, drag: canDrag ? new PeriodDrag(period, time) : null };
  }

  /** Whatever the finger goes on doing: its drag has ended, and what it has moved is back. */
  letGo(): void {
    const { held, week } = this;
    this.held = null;
    if (!held?.drag) return;
    held.drag.giveUp();
    week.selection?.setCurrentActionInfo();
  }
}
