import type { ParcelPeriodInfo } from '@app/config-model';
import { dragLimits, drawnSpan, partAt, type PeriodPart, roomOf, snap, type Span } from './periods';

/** One drag of a period, from where a finger has taken hold of it: it ends with `done` or `giveUp`. */
export class PeriodDrag {
  private hasChanged = false;
  private readonly before: Pick<ParcelPeriodInfo, 'From' | 'To'>;
  private readonly part: PeriodPart;
  private readonly limits: Span;
  private readonly start: Span;
  private readonly room: Span;

  constructor(
    readonly period: ParcelPeriodInfo,
    private readonly touched: number,
  ) {
    this.before = { From: period.From, To: period.To };
    this.start = drawnSpan(period);
    this.room = roomOf(period);
    this.part = partAt(this.start, touched);
    this.limits = dragLimits(period, this.part);
  }

  /** The finger is at that time of day now. Tells whether the period has followed. */
  move(time: number): boolean {
    const { part, period } = this;
    const [from, to] = this.start;
    const [first, last] = this.limits;
    if (last < first) return false;
    const taken = part === 'BOTTOM' ? to : from;
    const now = Math.min(Math.max(snap(taken + time - this.touched), first), last);
    const before = drawnSpan(period)[part === 'BOTTOM' ? 1 : 0];
    if (now === before) return false;
    // The end that stays comes to the grid too, but not into a neighbour that is off it.
    const [earliest, latest] = this.room;
    period.From = part === 'BOTTOM' ? Math.max(from, earliest) : now;
    period.To = part === 'MIDDLE' ? now + to - from : part === 'TOP' ? Math.min(to, latest) : now;
    return (this.hasChanged = true);
  }
  /** The finger has been lifted. Tells whether there is something to save. */
  done(): boolean {
    return this.hasChanged;
  }

  /** The finger was taken away: the period goes back. */
  giveUp(): void {
    Object.assign(this.period, this.before);
  }
}
