/*
 * Flattens a loaded configuration into a list of editable elements, each with its type, its own
 * record and a name by which tests can pick it. The records are passed on uncopied, so edits reach
 * the configuration.
 */
import { type ConfigData, VisualElementType } from '@app/model';
import type { EditedElement } from '../settings/model';

/** All that has settings in a loaded configuration, as the configurator would open it. */
export function elementsOf(config: ConfigData): (EditedElement & { name: string })[] {
  const element = (type: VisualElementType, data: object, name = '') => ({
    type,
    data,
    config,
    name: `${VisualElementType[type]} ${name}`.trim(),
  });
  return [
    element(VisualElementType.Infos, config.Infos),
    element(VisualElementType.RtkBase, config.Infos),
    ...config.Stations.map((station) =>
      element(VisualElementType.Station, station, `${station.StationId}`),
    ),
    ...config.Fields.map((field) => {
      const [parcel] = field.Parcels ?? [];
      // A field without a first parcel has nothing else to edit, so the field itself becomes the
      // data.
      if (field.IsBusyLoop || !parcel) {
        return element(VisualElementType.BusyLoop, field, `${field.FieldId}`);
      }
      const { Loop, MowedLoop, Parcel } = VisualElementType;
      // IsMowedLoop is asked first: a field with both flags counts as a mowed loop.
      const type = field.IsMowedLoop ? MowedLoop : field.IsLoop ? Loop : Parcel;
      return element(type, parcel, parcel._name);
    }),
    ...config.GPSDZones.map((zone) => element(VisualElementType.GPSDZone, zone, zone._name)),
    ...config.GPSDNoGoZones.map((zone) =>
      element(VisualElementType.GPSDNoGoZone, zone, zone._name),
    ),
    ...(config.DefinedPaths ?? []).map((path) =>
      element(VisualElementType.DefinedPath, path, path.Name),
    ),
  ];
}
