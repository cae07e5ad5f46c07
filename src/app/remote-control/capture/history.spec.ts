/*
 * Runs sequences of history steps on plain objects and compares the points that `pointsOf` derives
 * from them. The functions change the steps they are given, so every sequence starts from a fresh
 * recording. Validation and gaps are checked beside the points, as both must survive or end with
 * the right changes.
 */
import { type CapturedPoint, CaptureMode } from '@app/robot-link';
import * as history from './history';

const point = (lat: number): CapturedPoint => ({ lat, lng: 4, mode: CaptureMode.MANUAL });
const [a, b, c, d] = [1, 2, 3, 4].map(point);

/**
 * Goes through `addPoint`, so the index ends on the last step: 2 for three points, -1 for none.
 */
const recorded = (...points: CapturedPoint[]): history.Steps => {
  const steps = { captureHistory: [], captureHistoryIndex: -1, isInGap: false };
  for (const one of points) history.addPoint(steps, one);
  return steps;
};

it('takes steps back and brings them back, until something new is done', () => {
  const steps = recorded(a, b, c);
  history.undo(steps);
  expect(history.pointsOf(steps)).toEqual([a, b]);
  history.redo(steps);
  expect(history.pointsOf(steps)).toEqual([a, b, c]);
  // One undo more than there are steps: the fourth must leave the index at -1, or the single redo
  // below would not reach `a`.
  for (let count = 0; count < 4; count++) history.undo(steps);
  expect(history.pointsOf(steps)).toEqual([]);
  history.redo(steps);
  expect(history.pointsOf(steps)).toEqual([a]);
  history.addPoint(steps, d);
  expect(history.canRedo(steps)).toBe(false);
  expect(history.pointsOf(steps)).toEqual([a, d]);
});

it('is validated as long as nothing differs from what the robot has checked', () => {
  const checked = () => {
    const steps = recorded(a, b, c, d);
    // The snapshot is a fifth step, at index 4, and leaves `d` out. Undoing it therefore brings
    // back four points, while removing or moving starts from its three.
    history.addSnapshot(steps, [a, b, c]);
    return steps;
  };
  const changes: [(steps: history.Steps) => void, CapturedPoint[]][] = [
    [(steps) => history.undo(steps), [a, b, c, d]],
    [(steps) => history.removePoints(steps, [a]), [b, c]],
    [(steps) => history.movePoint(steps, a, d), [d, b, c]],
    [(steps) => history.forget(steps), []],
  ];
  for (const [change, left] of changes) {
    const steps = checked();
    expect(history.isValidated(steps)).toBe(true);
    change(steps);
    expect(history.isValidated(steps)).toBe(false);
    expect(history.pointsOf(steps)).toEqual(left);
  }
  const steps = checked();
  history.undo(steps);
  history.redo(steps);
  expect(history.isValidated(steps)).toBe(true);
});

it('does not bring removed points back, and leaves moved ones in their new place', () => {
  const steps = recorded(a, b, c);
  history.removePoints(steps, [b]);
  // The removal has left the steps `a`, `c`; the move rewrites them as `d`, `c`, so undo takes
  // back `c` and not the move.
  history.movePoint(steps, a, d);
  history.undo(steps);
  expect(history.pointsOf(steps)).toEqual([d]);
  history.redo(steps);
  expect(history.pointsOf(steps)).toEqual([d, c]);
});

it('keeps a gap when the point behind it goes', () => {
  const behind = { ...b, gap: true as const };
  const gaps = (steps: history.Steps) => history.pointsOf(steps).map(({ gap }) => !!gap);
  const ways: [change: (steps: history.Steps) => void, gaps: boolean[]][] = [
    [(steps) => history.removePoints(steps, [behind]), [false, true, false]],
    [(steps) => history.removePoints(steps, [behind, c]), [false, true]],
    // Back to the first point, when the border is closed.
    [(steps) => history.removePoints(steps, [a]), [true, false, false]],
    [(steps) => [1, 2].forEach(() => history.undo(steps)), [false, true]],
  ];
  for (const [change, expected] of ways) {
    const steps = recorded(a, behind, c);
    change(steps);
    // With `behind` and `c` removed, the gap is held only in `isInGap`; it shows in the points
    // once another one is added.
    history.addPoint(steps, d);
    expect(gaps(steps)).toEqual(expected);
  }
});
