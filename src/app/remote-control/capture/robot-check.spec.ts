/*
 * Runs checkPoints against a robot whose answers are given in advance. check empties asked, notes
 * each question there and answers it with the reply at the same position, or with fine once the
 * list is used up. As asked is shared, a test has to await check before it looks at the questions.
 */
import { MapShapeType } from '@app/model';
import { type CapturedPoint, CaptureMode, type CoordinatesReply } from '@app/robot-link';
import { type Checking, checkPoints } from './robot-check';

const { MANUAL, AUTO } = CaptureMode;
const at = (lat: number, lng: number, mode = MANUAL): CapturedPoint => ({ lat, lng, mode });
const filter = { DistanceMaxToBorder: 0.1, DistanceMinBetweenPoints: 0.2 };
const corners = [at(1, 1), at(1, 2), at(2, 2), at(2, 1)];
/** Four points on the way, of which the robot keeps the ends. */
const side = [1.1, 1.2, 1.3, 1.4].map((lng) => at(1, lng, AUTO));

const asked: unknown[][] = [];
/**
 * Its empty filteredArray holds no points, so a run that gets this answer stays as it was.
 */
const fine: CoordinatesReply = { isValid: true, filteredArray: [], msg: '' };
function check(points: CapturedPoint[], replies: CoordinatesReply[] = [], isArea = true) {
  asked.length = 0;
  const ask: Checking['ask'] = async (...question) => {
    asked.push(question);
    return replies[asked.length - 1] ?? fine;
  };
  return checkPoints(points, { isArea, name: 'Lawn', filter, ask, tell: () => undefined });
}

// Only the run of four automatic points is sent for thinning; the corners are manual and stand
// alone. The ring for the verdict ends with its first point again.
it('has the robot thin out what was captured automatically, then judge the whole ring', async () => {
  const thinned = { ...fine, filteredArray: [1, 1.1, 1, 1.4] };
  const kept = [corners[0], side[0], side[3], ...corners.slice(1)];
  await expect(check([corners[0], ...side, ...corners.slice(1)], [thinned])).resolves.toEqual(kept);
  expect(asked).toEqual([
    [[1, 1.1, 1, 1.2, 1, 1.3, 1, 1.4], MapShapeType.TRAJECTORY, filter],
    [[...kept, kept[0]].flatMap(({ lat, lng }) => [lat, lng]), MapShapeType.POLYGON],
  ]);
  // Three are left alone, and a point by hand parts two runs.
  await check([...side.slice(1), corners[1], ...side.slice(0, 2), ...corners.slice(2)], [], false);
  // No run reaches four points, so the one question is the verdict on the path.
  expect(asked.map(([, kind]) => kind)).toEqual([MapShapeType.TRAJECTORY]);
});

// The gap splits eight points into two runs of four, each thinned to its ends. The filtered points
// are built anew, so the mark has to be put back on the first of the second run.
it('never lets the robot thin out across a gap, and knows it afterwards', async () => {
  const behind = [{ ...side[0], gap: true as const }, ...side.slice(1)];
  const thinned = { ...fine, filteredArray: [1, 1.1, 1, 1.4] };
  const kept = await check([...side, ...behind], [thinned, thinned], false);
  expect(kept.map(({ gap }) => gap)).toEqual([undefined, undefined, true, undefined]);
});

it.each([
  ['odd', [1, 1.1, 1]],
  ['no places', ['1', null]],
  ['empty', []],
])('keeps its own points when the filtered ones are %s', async (_name, filteredArray) => {
  const points = [...side, ...corners.slice(1)];
  expect(await check(points, [{ isValid: true, filteredArray }])).toEqual(points);
});

// The last value is how many questions come before the failure: a ring that crosses itself is
// found without asking the robot. An answer without isValid fails as a verdict, whereas only an
// explicit false refuses the filtering.
it.each([
  ['a ring that crosses itself', [at(1, 1), at(2, 2), at(1, 2), at(2, 1)], [], /invalid! Lawn/, 0],
  [
    'too few points left',
    [...side, at(1, 1)],
    [{ isValid: true, filteredArray: [1, 1.1] }],
    /Not enough/,
    1,
  ],
  [
    'a refusal to filter',
    [...side, at(2, 2)],
    [{ isValid: false, msg: 'Odd' }],
    /filter.*\nOdd\n/s,
    1,
  ],
  ['a verdict', corners, [{ isValid: false, msg: 'Too small' }], /\nToo small\n/, 1],
  ['an answer that is no verdict', corners, [{}], /Provided coordinates are invalid/, 1],
])('fails for %s', async (_name, points, replies, reason, questions) => {
  await expect(check(points, replies)).rejects.toThrow(reason);
  expect(asked).toHaveLength(questions);
});
