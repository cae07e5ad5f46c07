/*
 * Tables of rows for a loop and for the wire around it. The wire's rows are typed for the field
 * record, so one list serves both an element that is such a record and a parcel that merely holds
 * one.
 */
import type { FieldRecord, ParcelRecord } from '@app/model';
import {
  currentHeight,
  cycleTimes,
  headsDisabled,
  height,
  name,
  percentage,
  trackDistances,
  wayBack,
} from './areas';
import { decimal, type Group, of, type Row, whole } from './row';

// The wire around areas. They share its values, which stand in the record of the loop.

export const channel: Row<FieldRecord, object>[] = [
  { field: 'CoilChannel' },
  { field: 'CoilInvertedPhase', label: 'Coil Inverted Phase' },
];

export const track: Row<FieldRecord, object>[] = [
  { field: 'ReleaseTrack', inputs: decimal },
  { field: 'FreezeTrack', inputs: decimal },
];

/**
 * On a parcel these values sit one level down, in `Field`. Unwrapped, a row such as `ReleaseTrack`
 * would be looked for on the parcel itself.
 */
export const ofWire = (rows: readonly Row<FieldRecord, object>[]): Row<ParcelRecord>[] =>
  of<FieldRecord, ParcelRecord>(({ DataSource }) => DataSource.Field, rows);

export const perimeter: Row<ParcelRecord> = { field: 'Perimeter', inputs: whole };

export const bounceAngles: Row<Pick<ParcelRecord, 'BounceAngleMin' | 'BounceAngleMax'>>[] = [
  { field: 'BounceAngleMin', inputs: decimal },
  { field: 'BounceAngleMax', inputs: decimal },
];

/**
 * Here the element is the field record, so `channel` and `track` go in without `ofWire`.
 */
export const busyLoopGroups: Group<FieldRecord & Partial<ParcelRecord>>[] = [
  { rows: channel },
  { rows: track },
  { rows: bounceAngles },
];

export const loopGroups: Group<ParcelRecord>[] = [
  { rows: [name] },
  { rows: [percentage] },
  { rows: [height, currentHeight, headsDisabled] },
  { rows: [wayBack] },
  { rows: ofWire(channel) },
  { rows: [perimeter] },
  { rows: trackDistances },
  { rows: ofWire(track) },
  { rows: bounceAngles },
  { rows: cycleTimes },
];
