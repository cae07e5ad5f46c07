/*
 * Maps each kind of element to the function that describes its parameters and to the table of rows
 * that presents them. Whoever opens an element looks up its kind, calls describe with the
 * configuration and the record, and binds the table to the result.
 */
import { ConfigurationGroupSettings, type DescriptorGroup } from '@app/config-model';
import { type ConfigData, type DocumentTree, VisualElementType } from '@app/model';
import { gpsZoneGroups, noGoZoneGroups } from './gps-zones';
import { busyLoopGroups, loopGroups } from './loops';
import { parcelGroups } from './parcel';
import { pathGroups } from './path';
import { robotGroups } from './robot';
import type { Group } from './row';
import { rtkBaseGroups, stationGroups } from './station';

/**
 * The element's type is widened to DocumentTree, so one map can hold all kinds.
 */
interface Kind {
  describe(config: ConfigData, record: DocumentTree): DescriptorGroup;
  table: readonly Group<DocumentTree>[];
}

const groups = new ConfigurationGroupSettings();
/**
 * Checks that the function and the table are about the same element type before the cast gives
 * that up. The functions are passed without their object, so they must not rely on being called on
 * groups.
 */
const kind = <Element extends object>(
  describe: (config: ConfigData, record: Element) => DescriptorGroup,
  table: readonly Group<Element>[],
) => ({ describe, table }) as Kind;

const { Infos, RtkBase, Station, BusyLoop, Loop, MowedLoop, Parcel } = VisualElementType;
const { GPSDZone, GPSDNoGoZone, DefinedPath } = VisualElementType;

/** The descriptors and the rows of each kind of element. */
export const kinds: Record<VisualElementType, Kind> = {
  [Infos]: kind(groups.Infos, robotGroups),
  [RtkBase]: kind(groups.RtkInfo, rtkBaseGroups),
  [Station]: kind(groups.Station, stationGroups),
  [BusyLoop]: kind(groups.BusyLoop, busyLoopGroups),
  [Loop]: kind(groups.Loop, loopGroups),
  [MowedLoop]: kind(groups.Loop, loopGroups),
  [Parcel]: kind(groups.Parcel, parcelGroups),
  [GPSDZone]: kind(groups.Gpsdz, gpsZoneGroups),
  [GPSDNoGoZone]: kind(groups.Gpsnogoz, noGoZoneGroups),
  [DefinedPath]: kind(groups.Path, pathGroups),
};
