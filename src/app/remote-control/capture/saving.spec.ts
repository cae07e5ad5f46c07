/*
 * Checks what storeCoordinates and makeAnew write into the configuration for zones, no-go zones
 * and paths. Each test begins with opened(), since the functions fetch the configuration from
 * ConfigurationHandler and are handed only the item and the points. The result is then read from
 * config, or from changed(), which names the saved fields that differ from the first state.
 */
import { type GPSDefinedZone, GPSZoneType, SpecialValues } from '@app/model';
import { differences, load, save } from '@app/config-model/testing/loaded';
import { makeAnew, storeCoordinates } from './saving';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;
/**
 * A closed ring: the steps 1, 2, 3, 1 give latitudes 50.001, 50.002, 50.003, 50.001 and longitudes
 * 5, 4, 5, 5, so the last point equals the first.
 */
const ring = [1, 2, 3, 1].map((step) => ({
  Latitude: 50 + step / 1000,
  Longitude: 4 + (step % 2),
}));

function opened() {
  const { handler, config } = load('Vantile');
  const before = save(handler).Data;
  const item = (type: GPSZoneType, data: object) =>
    ({ id: 1, label: '', editable: false, type, data }) as Parameters<typeof storeCoordinates>[0];
  // Cuts each path down to what follows UserParameters and ends it at Coordinates or Points; the
  // set then makes one entry of a border in which many numbers differ.
  const changed = () => [
    ...new Set(
      differences(before, save(handler).Data).map((path) =>
        path.replace(/.*UserParameters\./, '').replace(/(Coordinates|Points)\..*/, '$1'),
      ),
    ),
  ];
  return { config, item, changed };
}

it.each([
  [GPSDZ_WIRE, 0, ['GpsDefinedZones.0.Coordinates', 'GpsDefinedZones.0.Validity'], false],
  [
    GPSDZ_NO_WIRE,
    1,
    // Its neighbour hasn't named it yet.
    ['GpsDefinedZones.1.Coordinates', 'Parcels.0.NeighborsParcelsId.2'],
    true,
  ],
  [GPSDZ_NO_WIRE_CHILD, 2, ['GpsDefinedZones.2.Coordinates'], true],
])('changes nothing but the border of a zone: %s', (type, index, paths, isValid) => {
  const { config, item, changed } = opened();
  const zone = config.GPSDZones[index];
  storeCoordinates(item(type, zone), ring);
  expect(config.GPSDZones[index].Validity).toBe(isValid);
  expect(changed().sort()).toEqual(paths);
});

it('takes a new zone in, with its share of the work, its week and its neighbours', () => {
  const { config, item } = opened();
  // Leaves a share of 20 that nobody has, which the new zone must pick up: 100 less the 80 of the
  // others.
  config.GPSDZones[1].Percentage = 0;
  const [parcel] = config.Parcels;
  const zone = {
    ParcelId: 140,
    _name: 'New',
    Percentage: 0,
    NeighborsParcelsId: [parcel.ParcelId],
  };
  storeCoordinates(item(GPSDZ_NO_WIRE, zone), ring);
  const held = config.GPSDZones.at(-1) as GPSDefinedZone;
  expect(held).toMatchObject({ ParcelId: 140, Percentage: 20, Coordinates: ring });
  expect(parcel.NeighborsParcelsId).toContain(140);
  expect(config.Schedule.ParcelSchedules.filter(({ ParcelId }) => ParcelId === 140)).toHaveLength(
    1,
  );
});

// In the last case the lost parent had the number 105, which the zone itself now gets; it must not
// become its own parent.
it.each([
  ['is there', 3, GPSDZ_WIRE, 3],
  ['is gone', 109, GPSDZ_NO_WIRE, SpecialValues.MaxUInt32],
  ['had the number that it gets', 105, GPSDZ_NO_WIRE, SpecialValues.MaxUInt32],
])('makes a zone anew whose parent %s', (_, ParentParcelId, type, parent) => {
  const { config, item } = opened();
  const zone = { ...config.GPSDZones[0], ParentParcelId, NeighborsParcelsId: [1, 109] };
  const anew = item(GPSDZ_WIRE, zone);
  makeAnew(anew);
  storeCoordinates(anew, ring);
  expect([anew.id, anew.type]).toEqual([105, type]);
  expect(config.GPSDZones.at(-1)).toMatchObject({
    ...{ ParcelId: 105, ParentParcelId: parent, NeighborsParcelsId: [1], Coordinates: ring },
  });
});

it('keeps the place of a no-go zone; a path becomes the last one', () => {
  const { config, item } = opened();
  const [first, second] = config.GPSDNoGoZones;
  // A record from before the last reading of the configuration.
  storeCoordinates(item(GPSNOGOZ, { ...first }), ring);
  expect(config.GPSDNoGoZones.map(({ Id }) => Id)).toEqual([first.Id, second.Id]);
  expect(first.Coordinates).toEqual(ring);

  const paths = config.DefinedPaths!;
  paths.push({ ...paths[0], Id: 2 });
  storeCoordinates(item(GPSDEFINEDPATH, paths[0]), ring.slice(0, 3));
  expect(paths.map(({ Id, Points }) => [Id, Points.length])).toEqual([
    [2, expect.any(Number)],
    [1, 3],
  ]);
  // Two legs of about one degree of longitude, some 71.5 km each at latitude 50; the precision of
  // -3 allows 500 m either way.
  expect(paths[1].PathLength).toBeCloseTo(2 * 71_500, -3);
});

it('leaves all but the border as another phone has stored it meanwhile', () => {
  const { config, item } = opened();
  const [, field] = config.GPSDZones;
  const [bed] = config.GPSDNoGoZones;
  const [path] = config.DefinedPaths!;
  // Cloned deeply, so that the edits below reach only the configuration and the clones stay the
  // older record.
  const known = structuredClone({ field, bed, path });
  Object.assign(field, { _name: 'Practice field', Percentage: 15 });
  config.Parcels[0].Percentage! += 5;
  bed._name = 'Roses';
  path.Name = 'To the practice field';
  storeCoordinates(item(GPSDZ_NO_WIRE, known.field), ring);
  storeCoordinates(item(GPSNOGOZ, known.bed), ring);
  storeCoordinates(item(GPSDEFINEDPATH, known.path), ring);
  expect(field).toMatchObject({ _name: 'Practice field', Percentage: 15, Coordinates: ring });
  expect(bed).toMatchObject({ _name: 'Roses', Coordinates: ring });
  expect(config.DefinedPaths).toEqual([{ ...path, Points: ring }]);

  // A zone without which the others do all of the work.
  config.GPSDZones.splice(1, 1);
  // The others now reach 100, so the share in the old record must be dropped, and 100 - 100 = 0 is
  // left for the zone.
  config.Parcels[0].Percentage! += 15;
  storeCoordinates(item(GPSDZ_NO_WIRE, known.field), ring);
  expect(config.GPSDZones.at(-1)).toMatchObject({ Percentage: 0, Coordinates: ring });
});
