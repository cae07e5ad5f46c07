import { Check, type ConfigData, type DocumentTree, MathUtils } from '@app/model';
import { userParameters } from './document/nodes';
import { changeNumber } from './document/received';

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
    changeNumber(area, 'CuttingHeight', change);
  }
}

export function OffsetCuttingHeights(config: ConfigData, remove = false): void {
  const offset = (cuttingDiscOffset(config) ?? 0) * (remove ? -1 : 1);
  // 30 + 2.3 - 2.3 is a little less than 30, and heights are rounded down later.
  changeHeights(config, (height) => MathUtils.Round(height + offset, 3));
}
