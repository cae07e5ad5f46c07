import { type ConfigData, RobotType } from '@app/model';
import { userParameters } from './document/nodes';
import { finiteNumber } from './document/value-types';

/**
 * How fast a robot may go, in metres a second, as it has been told by its owner. `Infos.NormalSpeed` is what people see
 * and edit, perhaps in miles an hour.
 */
export function highestSpeed({ InitialData, Infos }: ConfigData): number {
  if (Infos.Type === RobotType.Lumbra) return 0.8;
  const speed = finiteNumber(userParameters(InitialData).NormalSpeed) ?? 0;
  return speed > 0 ? speed : 1;
}
