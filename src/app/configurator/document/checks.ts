import {
  type ConfigurationHandler,
  ConfigurationShared,
  type ChangeLogger,
  boxOf,
} from '@app/config-model';
import { type ConfigData, type FieldRecord, VisualElementType } from '@app/model';
import type { RobotNameField } from './robot-name';

/** Why a document can't be saved as it is. */
export type Refusal =
  | { because: 'name' }
  | { because: 'shares'; sum: number }
  /** So many zones had a share of the work but no border. They have lost it. */
  | { because: 'borders'; zones: number }
  | { because: 'document'; failure: string };

/** The rules in their order; the first that fails ends it. Otherwise the document as it is to be sent. */
export function checkBeforeSave(
  config: ConfigData,
  name: RobotNameField,
  handler: ConfigurationHandler,
): ConfigData | Refusal {
  if (!name.takeOver(config.Infos)) return { because: 'name' };

  const sum = ConfigurationShared.EvaluateWorkPercentage(config);
  if (sum !== 100) return { because: 'shares', sum };

  const zones = ConfigurationShared.VerifyGPSDZPathPercentage(config);
  if (zones) return { because: 'borders', zones };

  ConfigurationShared.CheckCapabilities(config);
  let failure = '';
  const toSave = handler.GetConfig(config, ({ msg }) => (failure = msg));
  return toSave ?? { because: 'document', failure };
}

/** One line for each thing that a save would change on the robot, as far as anybody knows what it has. */
export const changedThings = (
  toSave: Pick<ConfigData, 'InitialData' | 'Data'>,
  config: ConfigData,
  handler: ConfigurationHandler,
  logger?: ChangeLogger,
): string[] => handler.otherCopy.lacksInWords(toSave, config, logger);

/** A loop is mowed when it has a share of the work. Gives the loops that have changed sides, by what they are now. */
export function settleLoops(config: ConfigData): { mowed: FieldRecord[]; plain: FieldRecord[] } {
  const loops = config.Fields.filter(({ HasParcels, IsLoop }) => HasParcels && IsLoop);
  const share = ({ Parcels }: FieldRecord) => Number(Parcels?.[0]?.Percentage);
  const plain = loops.filter((loop) => loop.IsMowedLoop === true && share(loop) === 0);
  const mowed = loops.filter((loop) => loop.IsMowedLoop === false && share(loop) > 0);
  for (const loop of plain) become(loop, false, VisualElementType.Loop);
  for (const loop of mowed) become(loop, true, VisualElementType.MowedLoop);
  return { mowed, plain };
}

function become(loop: FieldRecord, mowed: boolean, type: VisualElementType): void {
  loop.IsMowedLoop = mowed;
  const box = boxOf(loop);
  if (box) box.Type = type;
}
