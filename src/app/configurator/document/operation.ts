import { defer, map, type Observable, repeat, switchMap, takeWhile, timer } from 'rxjs';
import type { RobotOperation } from '@app/cloud';

const PAUSE = 2000;

/**
 * Every word of the cloud about an operation on a robot, until it has ended. A request that fails ends it with a
 * failure, and so does an answer without a word about it, which is what a device without a network gives itself.
 */
export const followOperation = (
  ask: () => Observable<RobotOperation>,
  firstPause: number,
): Observable<RobotOperation> =>
  timer(firstPause).pipe(
    switchMap(() => defer(ask).pipe(map(checked), repeat({ delay: PAUSE }))),
    takeWhile(({ HasOperation }) => HasOperation, true),
  );

function checked(status: RobotOperation | null | undefined): RobotOperation {
  if (typeof status?.HasOperation !== 'boolean') throw new Error('No word about the operation');
  return status;
}
