import { TranslationDirective } from '@app/core';
import {
  DataProfile,
  FleetSortKey,
  type FleetRobotItem,
  type MowedArea,
  RobotColorType,
  RobotType,
  RobotUtils,
} from '@app/model';

const translate = (key: string, fallback: string): string =>
  TranslationDirective.Translate(key, null, fallback);

const capitalised = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

const profileNames: Partial<Record<string, string>> = { PremiumPlus: 'Premium+' };

/** The translated names of the groups, for the fields that have such names. */
const groupNames = new Map<string, (label: unknown) => string>([
  ['RobotType', (type) => named('global.robot.type.', RobotType[type as RobotType])],
  ['Color', (color) => named('global.color.', RobotColorType[color as RobotColorType])],
  ['MetaStatus', (status) => named('robotStatus.meta.', status)],
  ['Status', (status) => named('robotStatus.', status)],
  ['DataProfile', (profile) => named('robot.profile.', DataProfile[profile as DataProfile])],
]);

function named(prefix: string, name: unknown): string {
  return name ? translate(`${prefix}${name}`, profileNames[`${name}`] ?? `${name}`) : '';
}

/** As it heads a group of the list. */
export function GetDisplayLabel(groupBy: string, label: unknown): string {
  const name = groupNames.get(groupBy)?.(label).toUpperCase();
  return name || headerOf(label);
}

export function headerOf(label: unknown): string {
  return capitalised(String(label ?? ''));
}

/** For the menu of the groups; null when their labels are names already. */
export function GetGroupByMappedValues(groupBy: string, labels: unknown[]): string[] | null {
  const name = groupNames.get(groupBy);
  return name ? labels.map(name) : null;
}

function areaText({ ha, acres }: MowedArea): string {
  const hectares = ha ? `${ha}${translate('global.ha', 'ha')}` : '';
  return `${hectares} ${acres ? `${acres}${translate('global.acres', 'acres')}` : ''}`;
}

const alarms = 'fleet.multi.dashboard.toolbar.button.title.alarm';

/** What a robot's row says about the field that the list is sorted by. */
export function SortMapValue(sortBy: string, robot: FleetRobotItem): string {
  const key = (sortBy || FleetSortKey.LastScore) as FleetSortKey;
  const value = RobotUtils.GetMappedValue(key, robot);
  switch (key) {
    case FleetSortKey.RealAlarmsCount:
      return `${value} ${value === 1 ? translate(alarms, 'Alarm') : translate(`${alarms}s`, 'Alarms')}`;
    case FleetSortKey.TotalDistance:
      return `${value}${translate('global.km', 'Km')}`;
    case FleetSortKey.EstimatedArea:
      return value ? areaText(value as MowedArea) : '';
    case FleetSortKey.EstimatedBatteryLevel:
      // The row has a battery.
      return '';
    default:
      return String(value);
  }
}
