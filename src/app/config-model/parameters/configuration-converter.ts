/*
 * Gathers the functions for units, fitting and descriptors from their modules in one class, so
 * that callers can reach them through a single shared instance. It adds no logic of its own: a
 * call goes straight to the imported function.
 */
import { type ConfigData, type RobotType, type UnitSystem } from '@app/model';
import * as completion from './completion';
import { ImperialToMmCuttingMap, ImperialToMmCuttingValues } from './cutting-heights';
import { GetConverter } from './display-units';
import { CheckValueFromDescriptor, CheckValueFromFixedValues } from './fitting';
import { setConfigFormat } from './unit-conversion';

/** Units and descriptors of a configuration under one name; keeps nothing itself. */
export class ConfigurationConverter {
  static readonly ImperialToMmCuttingValues = ImperialToMmCuttingValues;
  static readonly ImperialToMmCuttingMap = ImperialToMmCuttingMap;
  static instance?: ConfigurationConverter;

  static getInstance(): ConfigurationConverter {
    // Created at the first call and returned by later ones. The constructor stays public, so `new`
    // gives a separate instance.
    return (ConfigurationConverter.instance ??= new ConfigurationConverter());
  }

  /**
   * These are fields that hold the functions, not methods. Replacing one on an instance doesn't
   * affect code that imports the function directly.
   */
  readonly setConfigFormat: (config: ConfigData, target: UnitSystem, robotType: RobotType) => void =
    setConfigFormat;
  readonly CheckValueFromDescriptor = CheckValueFromDescriptor;
  readonly CheckValueFromFixedValues = CheckValueFromFixedValues;
  readonly GetConverter = GetConverter;
  readonly setMissingDescriptors = completion.setMissingDescriptors;
  readonly setMissingDefinedPathDescriptors = completion.setMissingDefinedPathDescriptors;
  readonly setDescriptorsForExitStationParameters =
    completion.setDescriptorsForExitStationParameters;
  readonly setDescriptorsOverloads = completion.setDescriptorsOverloads;
}
