/*
 * Gives each type of element its CSS classes from a table, apart from GPS zones, whose class
 * depends on the wire; types without an entry get an empty string.
 */
import { VisualElementType } from '@app/model';

const looks: Partial<Record<VisualElementType, string>> = {
  [VisualElementType.Infos]: 'infos-background',
  [VisualElementType.Station]: 'station-background',
  [VisualElementType.BusyLoop]: 'busy-background',
  [VisualElementType.Loop]: 'loop-background',
  [VisualElementType.MowedLoop]: 'loop-background mowed-loop-background',
  [VisualElementType.Parcel]: 'parcel-background',
  [VisualElementType.GPSDNoGoZone]: 'gps-no-go-background',
  [VisualElementType.DefinedPath]: 'path-background',
  [VisualElementType.RtkBase]: 'rtk-base-background',
};

/** The class that gives a kind of element its colour, in `kinds.scss`. */
export function lookOf(type: VisualElementType, isWired?: boolean): string {
  if (type !== VisualElementType.GPSDZone) return looks[type] ?? '';
  // Without the second argument a zone counts as not wired.
  return isWired ? 'gps-dz-background' : 'gps-no-wire-background';
}
