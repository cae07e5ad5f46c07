/** What a time picker is asked to show: a time between two bounds, all in minutes or all in seconds. */
export interface TimeRequest {
  time: number | null;
  min: number | null;
  max: number | null;
  touched?: boolean;
}

/** The lengths of an hour and of a minute in the picker's unit. */
export interface TimeBase {
  hour: number;
  minute: number;
}

export const inMinutes: TimeBase = { hour: 60, minute: 1 };
export const inSeconds: TimeBase = { hour: 3600, minute: 60 };

export const numbersTo = (last: number): string[] =>
  Array.from({ length: last + 1 }, (_, number) => String(number).padStart(2, '0'));

const orZero = (entries: string[]): string[] => (entries.length ? entries : ['00']);

/** Which hours, minutes and seconds can be chosen between two bounds. */
export class TimeLists {
  readonly hours: readonly string[];

  constructor(
    private readonly base: TimeBase,
    private readonly min: number,
    private readonly max: number,
    hours: readonly string[],
    private readonly allMinutes: readonly string[],
    private readonly allSeconds: readonly string[],
  ) {
    const hourOf = (time: number) => Math.floor(time / base.hour);
    this.hours = hours.filter((hour) => +hour >= hourOf(min) && +hour <= hourOf(max));
  }

  /** The day ends with its last hour. */
  private endsDay(hour: string): boolean {
    return this.hours.length === 25 && hour === this.hours[24];
  }

  minutes(hour: string): readonly string[] {
    if (this.endsDay(hour)) return ['00'];
    const { base, min, max, hours } = this;
    const [first, last] = [hour === hours[0], hour === hours.at(-1)];
    if (!first && !last) return this.allMinutes;
    const kept = this.allMinutes.filter((minute) => {
      const start = +hour * base.hour + +minute * base.minute;
      // A minute that has begun before the lower bound still has seconds after it.
      return (!first || start + base.minute > min) && (!last || start <= max);
    });
    return orZero(kept);
  }

  seconds(hour: string, minute: string): readonly string[] {
    if (this.endsDay(hour)) return ['00'];
    const { base, min, max, hours } = this;
    const [first, last] = [hour === hours[0], hour === hours.at(-1)];
    if (!first && !last) return this.allSeconds;
    const kept = this.allSeconds.filter((second) => {
      const moment = +hour * base.hour + +minute * base.minute + +second;
      return (!first || moment >= min) && (!last || moment <= max);
    });
    return orZero(kept);
  }
}
