import { MathUtils } from '@app/model';
import type { Tilt } from '@app/platform';

const { Remap, Round } = MathUtils;

/**
 * Where the ball of the stick lies for somebody who holds the device like a tray: in the middle when its upper edge is
 * lifted by 30 degrees, at the top when it lies flat. Beyond the ends of the stick for a stronger tilt.
 */
export function tiltedBall({ x, z }: Tilt, size: number, halfBall: number) {
  const end = size - halfBall;
  return {
    x: Round(Remap(x, -0.5, 0.5, halfBall, end)),
    y: Round(Remap(z + 0.75, -0.25, 0.75, halfBall, end)),
  };
}
