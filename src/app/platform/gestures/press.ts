export const longPress = 500;
/** A finger is never quite still; beyond this it moves. */
export const slop = 10;

export function distance(from: MouseEvent, to: MouseEvent): number {
  return Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY);
}
