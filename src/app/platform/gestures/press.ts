export const longPress = 500;
/** A finger is never quite still; beyond this it moves. */
export const slop = 10;

type Place = Pick<MouseEvent, 'clientX' | 'clientY'>;

export function distance(from: Place, to: Place): number {
  return Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY);
}
