import type { Margins } from './map-view';

type Box = Pick<DOMRect, 'top' | 'right' | 'bottom' | 'left'>;

const areaOf = ({ top, right, bottom, left }: Box) =>
  Math.max(right - left, 0) * Math.max(bottom - top, 0);

/** Where a map is covered, told as its margins. Each cover takes away the side on which the most room stays. */
export function coveredMargins(map: Box, covers: readonly Box[]): Margins {
  let free: Box = { top: map.top, right: map.right, bottom: map.bottom, left: map.left };
  for (const { top, right, bottom, left } of covers) {
    const isApart =
      top >= free.bottom || bottom <= free.top || left >= free.right || right <= free.left;
    if (isApart || areaOf({ top, right, bottom, left }) === 0) continue;
    const below = { ...free, top: bottom };
    const others = [
      { ...free, bottom: top },
      { ...free, left: right },
      { ...free, right: left },
    ];
    free = others.reduce((best, side) => (areaOf(side) > areaOf(best) ? side : best), below);
  }
  return [
    free.top - map.top,
    map.right - free.right,
    map.bottom - free.bottom,
    free.left - map.left,
  ];
}

/** Two margins of a length, smaller where they would leave nothing between them. */
export function leavingRoom(start: number, end: number, length: number): [number, number] {
  const part = Math.min(1, (0.75 * length) / (start + end || 1));
  return [start * part, end * part];
}
