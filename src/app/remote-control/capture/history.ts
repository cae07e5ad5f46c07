import { type CapturedPoint, type CaptureHistoryEntry, HistoryAction } from '@app/robot-link';
import { isSamePlace } from './ring';

const { ADD, FULL } = HistoryAction;

/** The steps of a capture, and the one that counts now: those behind it have been taken back. */
export interface Steps {
  captureHistory: CaptureHistoryEntry[];
  /** -1 before the first step. */
  captureHistoryIndex: number;
  /** From the last point on, the GPS has been too poor for any other. */
  isInGap: boolean;
}

/** The points as they are now. A snapshot replaces all that came before it. */
export function pointsOf({ captureHistory: steps, captureHistoryIndex: now }: Steps) {
  const current = steps.slice(0, now + 1);
  const snapshot = current.findLastIndex(({ action }) => action === FULL);
  return current.slice(Math.max(snapshot, 0)).flatMap(({ data }) => data);
}

/** The robot has checked exactly these points. */
export const isValidated = ({ captureHistory, captureHistoryIndex }: Steps): boolean =>
  captureHistory[captureHistoryIndex]?.action === FULL;

/** A new step: what has been taken back can't be brought back any more. */
function take(steps: Steps, entry: CaptureHistoryEntry): void {
  steps.captureHistory.length = steps.captureHistoryIndex + 1;
  steps.captureHistory.push(entry);
  steps.captureHistoryIndex++;
}

/** What takes the place of a point that was taken back lies behind the same gap. Nothing lies before the first one. */
export function addPoint(steps: Steps, point: CapturedPoint): CapturedPoint {
  const { captureHistory, captureHistoryIndex: now, isInGap } = steps;
  const isBehindGap = now >= 0 && (isInGap || !!captureHistory[now + 1]?.data[0]?.gap);
  const added = isBehindGap ? { ...point, gap: true as const } : point;
  steps.isInGap = false;
  take(steps, { action: ADD, data: [added] });
  return added;
}

export const addSnapshot = (steps: Steps, points: CapturedPoint[]): void =>
  take(steps, { action: FULL, data: points });

/** The robot has what counts now. Whatever is changed after that, it doesn't have. */
export function markSaved(steps: Steps): void {
  const { captureHistory, captureHistoryIndex: now } = steps;
  // A stored step never changes: this is another one.
  captureHistory[now] = { ...captureHistory[now], saved: true };
}

/** Whoever removes or moves points rewrites history: undo brings none of it back, and nothing is validated any more. */
function rewrite(steps: Steps, points: CapturedPoint[]): void {
  steps.captureHistory = points.map((point) => ({ action: ADD, data: [point] }));
  steps.captureHistoryIndex = points.length - 1;
}

/** A gap doesn't go with the point behind it. The one before the first point counts when the border is closed. */
export function removePoints(steps: Steps, removed: readonly CapturedPoint[]): void {
  const kept: CapturedPoint[] = [];
  let isAfterGap = false;
  for (const point of pointsOf(steps)) {
    if (removed.some((other) => isSamePlace(point, other))) {
      isAfterGap ||= !!point.gap;
      continue;
    }
    kept.push(isAfterGap ? { ...point, gap: true } : point);
    isAfterGap = false;
  }
  steps.isInGap ||= isAfterGap;
  rewrite(steps, kept);
}

export const movePoint = (steps: Steps, from: CapturedPoint, to: CapturedPoint): void =>
  rewrite(
    steps,
    pointsOf(steps).map((point) => (isSamePlace(point, from) ? to : point)),
  );

export const canUndo = ({ captureHistoryIndex }: Steps): boolean => captureHistoryIndex >= 0;

/** A validated capture has to be reopened first. */
export const canRedo = (steps: Steps): boolean =>
  steps.captureHistoryIndex < steps.captureHistory.length - 1 && !isValidated(steps);

export function undo(steps: Steps): void {
  if (canUndo(steps)) steps.captureHistoryIndex--;
}

export function redo(steps: Steps): void {
  if (canRedo(steps)) steps.captureHistoryIndex++;
}

export function forget(steps: Steps): void {
  steps.captureHistory = [];
  steps.captureHistoryIndex = -1;
  steps.isInGap = false;
}

/** What these steps lead to beside the known points. The same place twice is one point. */
export const newsIn = (steps: Steps, known: readonly CapturedPoint[]): CapturedPoint[] =>
  pointsOf(steps).filter((point) => !known.some((other) => isSamePlace(other, point)));

/** Takes up what was recorded elsewhere since. Nobody knows how the robot got there. */
export function goOn(steps: Steps, since: Steps): void {
  const points = newsIn(since, pointsOf(steps));
  steps.isInGap ||= points.length > 0;
  for (const point of points) addPoint(steps, point);
  steps.isInGap ||= since.isInGap;
}
