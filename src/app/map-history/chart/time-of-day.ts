const DAY = 86_400_000;

/** Of a day's height: from 0 at its midnight below to 1 at the one above. */
export interface Stretch {
  readonly bottom: number;
  readonly top: number;
}

export const isWithin = (height: number, { bottom, top }: Stretch): boolean =>
  bottom <= height && height <= top;

/** A day's height has 24 hours, whether the day has them or not. */
export const heightOfHour = (hour: number): number => hour / 24;

const offsetAt = (time: number): number => new Date(time).getTimezoneOffset() * 60_000;

/**
 * Tells where on a day's height something lies, by the device's clock. What lasts while that clock
 * is set is cut then: an hour that is left out stays empty, and one that comes twice lies over
 * itself.
 */
export function scaleOfDay(start: number): (from: number, to: number) => Stretch[] {
  const end = new Date(start).setHours(24, 0, 0, 0);
  const change = changeWithin(start, end);
  const date = Math.floor((start - offsetAt(start)) / DAY) * DAY;
  const parts = [
    { first: start, last: change },
    { first: change, last: end },
  ].map((part) => ({ ...part, midnight: date + offsetAt(part.first) }));
  return (from, to) =>
    parts
      .filter(({ first, last }) => from < last && to > first)
      .map(({ first, last, midnight }) => ({
        bottom: (Math.max(from, first) - midnight) / DAY,
        top: (Math.min(to, last) - midnight) / DAY,
      }));
}

/** When the clock is set; the end when it isn't. */
function changeWithin(start: number, end: number): number {
  const before = offsetAt(start);
  if (before === offsetAt(end - 1)) return end;
  let [same, changed] = [start, end - 1];
  while (changed - same > 1) {
    const middle = Math.floor((same + changed) / 2);
    if (offsetAt(middle) === before) same = middle;
    else changed = middle;
  }
  return changed;
}
