import { type DateTime, DateTimeUtils } from '@app/model';

const today = (): DateTime => DateTimeUtils.Now.startOf('day');

/** Some days whose history is on show. Those that ended today when they were chosen go on to do so. */
export class DayRange {
  private readonly endsToday: boolean;

  constructor(
    readonly from: DateTime,
    readonly to: DateTime,
  ) {
    this.endsToday = DateTimeUtils.IsToday(to);
  }

  /** Today, and so many days before it. */
  static since(days: number): DayRange {
    return new DayRange(today().subtract(days, 'day'), today().hour(23).minute(59));
  }

  /** What to ask for now: a night may have passed since the days were chosen. */
  get now(): DayRange {
    if (!this.endsToday) return this;
    const days = today().diff(this.to.startOf('day'), 'day');
    return new DayRange(this.from.add(days, 'day'), this.to.add(days, 'day'));
  }
}
