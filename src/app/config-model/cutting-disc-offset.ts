import { Check, type ConfigData, type DocumentTree } from '@app/model';
import { userParameters } from './document/nodes';
import { finiteNumber } from './document/value-types';

/** How much deeper the mounted discs cut, in millimetres; nothing when they need no correction. */
export function cuttingDiscOffset({ Data }: ConfigData): number | undefined {
  const offset = Data['ServoControlProfileInstance']?.UserParameters?.CuttingDiscOffsetMm;
  return Check.IsNumber(offset) && offset !== 0 ? offset : undefined;
}

/** Changes the heights of all areas of the document; an area without one goes by the robot's own height. */
export function changeHeights({ Data }: ConfigData, change: (height: number) => number): void {
  const { Parcels, GpsDefinedZones } = userParameters(Data);
  const zones = Array.isArray(GpsDefinedZones) ? GpsDefinedZones : [];
  for (const area of [...Parcels, ...zones] as DocumentTree[]) {
    const height = finiteNumber(area['CuttingHeight']);
    if (height !== undefined) area['CuttingHeight'] = change(height);
  }
}

export function OffsetCuttingHeights(config: ConfigData, remove = false): void {
  const offset = cuttingDiscOffset(config) ?? 0;
  changeHeights(config, (height) => (remove ? height - offset : height + offset));
}
