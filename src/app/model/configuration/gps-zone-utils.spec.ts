/*
 * Pins the order of the lookup: id 1 exists in both lists and gives the area, id 2 falls through
 * to the zones, id 3 gives null.
 */
import { ConfigData } from './config-data';
import { GPSZoneUtils } from './gps-zone-utils';

it('finds an area before a zone with the same id', () => {
  const configuration = new ConfigData();
  configuration.Parcels = [{ ParcelId: 1, _name: 'North' }];
  configuration.GPSDZones = [{ ParcelId: 1 }, { ParcelId: 2 }] as never;
  const find = (id: number) => GPSZoneUtils.GetParcelOrGPSZoneById(configuration, id);
  expect(find(1)).toBe(configuration.Parcels[0]);
  expect(find(2)).toBe(configuration.GPSDZones[1]);
  expect(find(3)).toBeNull();
});
