import {
  ArrayUtils,
  type ConfigData,
  type Descriptor,
  type FleetRobotItem,
  type RobotModel,
  type RobotType,
  UnitSystem,
} from '@app/model';
import { cuttingDiscOffset, OffsetCuttingHeights } from './cutting-disc-offset';
import { CheckConfigIntegrity } from './document/integrity';
import { userParameters } from './document/nodes';
import { ConfigShadowCopy } from './document/plain-copy';
import { CheckValuesFormat } from './document/received';
import { type ElementIndex, ProcessData } from './elements/process-elements';
import { setDescriptorsOverloads, setMissingDescriptors } from './parameters/completion';
import { rememberQuantities, setConfigFormat } from './parameters/unit-conversion';
import { SetScheduleStartsOnMonday, VerifyScheduleContent } from './schedule/scheduler-shared';
import { step } from './step';
import { SetConfigToMetaState } from './working-values';

/** Every load takes copies of its own: loading changes limits and units in place. */
export function SetDescriptors(
  descriptors: readonly Descriptor[] = [],
  config: ConfigData | null | undefined,
): void {
  if (!config?.Descriptors || ArrayUtils.isEmpty(descriptors)) {
    throw new Error('ConfigurationHandler Descriptors are missing!');
  }
  config.Descriptors = ConfigShadowCopy(
    Object.fromEntries(descriptors.map((descriptor) => [descriptor.Path, descriptor])),
  );
}

/**
 * Makes the working state of a document that has just arrived. The order matters: heights get their offset in
 * millimetres before they are converted, and the working lists are copied after both.
 */
export function PreUpdateConfigState(
  robot: FleetRobotItem,
  config: ConfigData,
  type: RobotType,
  model: RobotModel,
): ElementIndex {
  if (!robot) throw new Error('PreUpdateConfigState: Robot is missing!');
  step('PreUpdateConfigState CheckValuesFormat: ', () => CheckValuesFormat(config));
  step('PreUpdateConfigState CheckConfigIntegrity: ', () => CheckConfigIntegrity(config, type));
  rememberQuantities(config);
  if (cuttingDiscOffset(config)) {
    step('PreUpdateConfigState OffsetCuttingHeights: ', () => OffsetCuttingHeights(config));
  }
  step('ConfigurationConverter:Error: ', () => {
    setMissingDescriptors(config);
    setDescriptorsOverloads(config, type);
    if (userParameters(config.Data).UnitSystem === UnitSystem.Imperial) {
      setConfigFormat(config, UnitSystem.Imperial, type);
    }
  });
  SetConfigToMetaState(robot, config, type, model);
  step('', () => CheckAndFixOnLoad(config));
  return ProcessData(config);
}

function CheckAndFixOnLoad(config: ConfigData): void {
  const schedule = VerifyScheduleContent(config.Schedule, config.Parcels, config.GPSDZones);
  config.Schedule = SetScheduleStartsOnMonday(schedule);
  // The document as received and the edited one then agree on the type of the branch.
  const received = config.InitialData['NavigationProfileInstance']?.UserParameters;
  if (typeof received?.ReleaseBranch === 'number') {
    received.ReleaseBranch = String(received.ReleaseBranch);
  }
}
