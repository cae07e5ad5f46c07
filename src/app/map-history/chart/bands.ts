import type { CustomCycle, DayData } from '@app/cloud';
import { CyclesStatus } from '@app/model';
import { isWithin, scaleOfDay, type Stretch } from './time-of-day';

export interface Band {
  color: string;
  /** The outlines of all stretches in one state, as SVG writes them. */
  path: string;
}

/** So high is the picture of a day. */
export const SECONDS = 86_400;

/** In the order in which they are drawn: alarms come late, so that no neighbour hides a short one. */
const colors = new Map(
  CyclesStatus.Colors.map(({ Status, Color }) => [Status.toLowerCase(), Color]),
);
const unknown = '#F5F5F5';

interface Piece extends Stretch {
  cycle: CustomCycle;
  state: string;
}

/** By their states, from the lowest to the uppermost. */
function piecesOf({ Start, Cycles }: DayData): Map<string, Piece[]> {
  const stretches = scaleOfDay(Start);
  const pieces = new Map<string, Piece[]>([...colors.keys()].map((state) => [state, []]));
  for (const cycle of Cycles.values())
    cycle.SubCycles.forEach(({ Start: from, Type: state }, index) => {
      const to = cycle.SubCycles[index + 1]?.Start ?? cycle.EndN;
      if (to <= from) return;
      if (!pieces.has(state)) pieces.set(state, []);
      for (const stretch of stretches(from, to))
        pieces.get(state)!.push({ ...stretch, cycle, state });
    });
  return pieces;
}

/** One shape for each state of the day. Time runs upward. */
export function bandsOf(day: DayData): Band[] {
  const place = (height: number) => Math.round((1 - height) * SECONDS);
  const outline = ({ bottom, top }: Stretch) => `M0 ${place(top)}H1V${place(bottom)}H0z`;
  return [...piecesOf(day)]
    .filter(([, pieces]) => pieces.length)
    .map(([state, pieces]) => ({
      color: colors.get(state) ?? unknown,
      path: pieces.map(outline).join(''),
    }));
}

/** The cycle that lies on top at a height of the day; in a gap it is the last one of the day. */
export function cycleAt(day: DayData, height: number): CustomCycle | undefined {
  const drawn = [...piecesOf(day).values()].flat();
  const cycles = [...day.Cycles.values()];
  const stretches = scaleOfDay(day.Start);
  // Until its first state, a cycle has no colour.
  const plain = cycles.find(({ StartN, EndN }) =>
    stretches(StartN, EndN).some((stretch) => isWithin(height, stretch)),
  );
  return drawn.findLast((piece) => isWithin(height, piece))?.cycle ?? plain ?? cycles.at(-1);
}
