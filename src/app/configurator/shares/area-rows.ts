import type { VisualElement } from '@app/config-model';
import {
  type ConfigData,
  type FieldRecord,
  type GPSDefinedZone,
  type ParcelRecord,
  VisualElementType,
} from '@app/model';
import { lookOf } from '../page/kinds';

/** An area in a list of all areas. `Source` is the record of the document itself. */
export interface AreaRow {
  Type: VisualElementType;
  Title: string;
  Source: ParcelRecord | GPSDefinedZone;
}

/**
 * The areas in the order of their boxes; what the robot doesn't mow has none. Behind them those that have no box but a
 * share of the work, or a wire that they share with one that has: there has to be a place to change them, too.
 */
export function areaRows(elements: readonly VisualElement[], config: ConfigData): AreaRow[] {
  const { Parcel, GPSDZone } = VisualElementType;
  const row = (Type: VisualElementType, Source: AreaRow['Source']) => ({
    Type,
    Title: Source._name ?? '',
    Source,
  });
  const boxes = elements.flatMap(({ Type, Content }) => {
    const Source = sourceOf(Type, Content);
    return Source ? [row(Type, Source)] : [];
  });
  const shown = new Set(boxes.map(({ Source }) => Source));
  const alongWires = new Set<AreaRow['Source']>(
    boxes.flatMap(({ Source }) => ('Field' in Source && Source.Field?.Parcels) || []),
  );
  const isWorkedIn = (area: AreaRow['Source']) =>
    Number(area.Percentage ?? 0) !== 0 || alongWires.has(area);
  const others = [
    ...config.Parcels.map((area) => row(Parcel, area)),
    ...config.GPSDZones.map((zone) => row(GPSDZone, zone)),
  ].filter(({ Source }) => !shown.has(Source) && isWorkedIn(Source));
  return [...boxes, ...others];
}

function sourceOf(type: VisualElementType, content: object): AreaRow['Source'] | undefined {
  const { Loop, MowedLoop, Parcel, GPSDZone } = VisualElementType;
  if (type === GPSDZone) return content as GPSDefinedZone;
  return [Loop, MowedLoop, Parcel].includes(type)
    ? (content as FieldRecord).Parcels?.[0]
    : undefined;
}

export const isWired = ({ Source }: AreaRow): boolean => '_wired' in Source && !!Source._wired;

export const lookOfRow = (row: AreaRow): string => lookOf(row.Type, isWired(row));

/** To tell at the end whether anything is different from the beginning. */
export const snapshot = (rows: readonly AreaRow[], field: 'Percentage' | 'CuttingHeight'): string =>
  JSON.stringify(rows.map(({ Title, Source }) => [Title, Source[field]]));
