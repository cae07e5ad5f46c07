import { type DateTime, DateTimeUtils, type DateValue } from '@app/model';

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

  /**
   * For the cloud, which reads days by a clock so many minutes ahead of UTC. By another one than the device's they begin
   * or end while those on show go on, so a day more on each side is asked for.
   */
  readAt(offset: (date: DateTime) => number): DayRange {
    const isSame = [this.from, this.to].every((date) => offset(date) === date.utcOffset());
    return isSame ? this : new DayRange(this.from.subtract(1, 'day'), this.to.add(1, 'day'));
  }

  /** It happened on one of these days, or nobody knows when. */
  mayHold(date: DateValue): boolean {
    const moment = DateTimeUtils.ToDateTime(date);
    return !moment.isBefore(this.from, 'day') && !moment.isAfter(this.to, 'day');
  }
}
