/*
 * Defines the settings rows that wired areas and GPS zones share, with the conditions for showing
 * them. The rows are plain data that the tables of groups pick up, some of them spread and
 * extended there. BoundRow reads them, writes a new value first and then calls changed, which is
 * how height and cutting heads reach the zones inside an area.
 */
import { ConfigurationShared } from '@app/config-model';
import { type GPSDefinedZone, type ParcelRecord, RobotType } from '@app/model';
import { decimal, names, required, type Row, type Settings, whole } from './row';

/** What wired areas and GPS zones have in common. */
export type Area = ParcelRecord | GPSDefinedZone;

/**
 * Anything but a Retrivo counts as a mower, a robot without a known type included.
 */
export const isMower = ({ ConfigData }: Settings): boolean =>
  ConfigData.Infos.Type !== RobotType.Retrivo;

/** The zones inside an area follow it, where they have a height of their own. */
function handOnHeight({ ConfigData }: Settings, { ParcelId, CuttingHeight }: Area): void {
  // Catches both null and undefined, while a height of 0 is still handed on.
  if (CuttingHeight == null) return;
  ConfigurationShared.CuttingHeightParcelUpdate(ConfigData, ParcelId, CuttingHeight);
}

/**
 * Passes the area's id without the new value, so the area must already hold it: changed runs after
 * the write.
 */
function handOnHeads({ ConfigData }: Settings, { ParcelId }: Area): void {
  ConfigurationShared.CuttingHeadDisabledParcelUpdate(ConfigData, ParcelId);
}

/**
 * With neither needs nor when, a row hides itself only where its field is undefined.
 */
export const name: Row<Area> = { field: '_name', inputs: names };

/**
 * The sign also supplies a '%' where the descriptor has no unit.
 */
export const percentage: Row<Area> = { field: 'Percentage', sign: 'robot', inputs: whole };

export const height: Row<Area> = {
  field: 'CuttingHeight',
  sign: 'grass',
  inputs: required,
  when: isMower,
  changed: (settings) => handOnHeight(settings, settings.DataSource),
};

/** Of an area without a height of its own. */
export const currentHeight: Row<ParcelRecord> = {
  descriptor: 'CurrentCuttingHeight',
  sign: 'grass',
  inputs: required,
  when: isMower,
  // A row with shows is locked and is drawn even if this gives undefined, as it does without a
  // ServoControlProfileInstance.
  shows: ({ ConfigData }) => ConfigData.Data['ServoControlProfileInstance']?.CurrentCuttingHeight,
};

/**
 * Needs nothing, so it appears for an area where the field is not set yet.
 */
export const headsDisabled: Row<Area> = {
  field: 'CuttingHeadsDisabled',
  label: 'Cutting Heads Disabled',
  needs: 'nothing',
  when: isMower,
  changed: (settings) => handOnHeads(settings, settings.DataSource),
};

export const wayBack: Row<ParcelRecord> = { field: 'ReturnDirection', sign: 'direction' };

/**
 * Each row is limited by the other's present value. With 2 and 5 stored, the first goes up to 5
 * and the second down to 2, and the two may be equal.
 */
export const trackDistances: Row<ParcelRecord>[] = [
  {
    field: 'MinTrackBorderDistance',
    below: 'MaxTrackBorderDistance',
    mayEqual: true,
    inputs: decimal,
  },
  {
    field: 'MaxTrackBorderDistance',
    above: 'MinTrackBorderDistance',
    mayEqual: true,
    inputs: decimal,
  },
];

/** The longest may be 0: without limit. */
const hasBothTimes = ({ Param, DataSource }: Settings<Area>) =>
  !!Param['MinCycleTime'] &&
  !!Param['MaxCycleTime'] &&
  DataSource.MinCycleTime !== undefined &&
  DataSource.MaxCycleTime !== undefined;

/**
 * Both rows are half as wide and share one condition, so they come and go as a pair. The shortest
 * has no upper limit from the longest, since a longest of 0 would then block it.
 */
export const cycleTimes: Row<Area>[] = [
  { field: 'MinCycleTime', half: true, when: hasBothTimes },
  {
    field: 'MaxCycleTime',
    half: true,
    when: hasBothTimes,
    above: 'MinCycleTime',
    inputs: { IgnoreCheckForValue: 0 },
  },
];
