/*
 * Runs sample configurations through loading and checks what ProcessData derives from them: links
 * between records, kinds of fields and zones, box ids and drop points. One case edits a loaded
 * config and processes it again, to show that nothing old is left behind.
 */
import { configurationDocuments } from '@fixtures/configuration';
import { type ConfigData } from '@app/model';
import { userParameters } from '../document/nodes';
import { load } from '../testing/loaded';

/**
 * Turns each field into its box id and its flags as words, so that a plain field has an empty text
 * and a mowed loop reads "loop mowed".
 */
const kinds = (config: ConfigData) =>
  config.Fields.map(({ _boxid, IsLoop, IsMowedLoop, IsBusyLoop }) => [
    _boxid,
    [IsLoop && 'loop', IsMowedLoop && 'mowed', IsBusyLoop && 'busy'].filter(Boolean).join(' '),
  ]);

describe('elements of a configuration', () => {
  it('links stations, loops, areas and zones of a mower', () => {
    const { handler, config } = load('Vantile');
    const [station] = config.Stations;
    const [north, south, ring] = config.Parcels;
    const [goalArea, training, trainingGoal] = config.GPSDZones;

    expect(station).toMatchObject({ _boxid: 'MS1', StationType: 'Manual', _icon: 'c' });
    expect(station.ConnectedParcels).toEqual([north, ring]);
    expect(north.ConnectedStations).toEqual([station]);
    expect(north.NeighborsParcels).toEqual([south, ring]);
    expect(north.ConnectedGPSDZ).toEqual([goalArea]);
    expect(north.Field).toBe(config.Fields[0]);
    expect(station.StartZones?.[0].ForParcelName).toBe('North');
    expect(south.StartZones?.[0].FromParcelName).toBe('North');
    // The start zone names no known area, so the fallback name appears.
    expect(north.StartZones?.[0].FromParcelName).toBe('Default');
    // The ring is the third field yet gets L1, because loops are counted apart from other fields.
    expect(kinds(config)).toEqual([
      ['F1', ''],
      ['F2', ''],
      ['L1', 'loop mowed'],
    ]);
    expect([goalArea, training, trainingGoal].map(({ type }) => type)).toEqual([
      'GPSDZ_WIRE',
      'GPSDZ_NO_WIRE',
      'GPSDZ_NO_WIRE_CHILD',
    ]);
    expect(handler.GetGPSZoneItems().map(({ id, type }) => `${id} ${type}`)).toEqual([
      '100 GPSDZ_WIRE',
      '101 GPSDZ_NO_WIRE',
      '102 GPSDZ_NO_WIRE_CHILD',
      '103 GPSNOGOZ',
      '104 GPSNOGOZ',
    ]);
    expect(handler.GetParcelById(2)).toBe(south);
    // 100 is the id of a GPS zone, and those are kept apart from the parcels.
    expect(handler.GetParcelById(100)).toBeUndefined();
    expect(handler.GetParcelById(null)).toBeNull();
    // Landing points of stations come first, with -1 as their target. Then follow the crossings of
    // parcels and after them those of zones, with -1 as the station number.
    expect(
      config.Droppoints.map((point) => [point._fromParcelId, point._toParcelId, point._stationNum]),
    ).toEqual([
      [101, -1, 1],
      [1, 101, -1],
      [101, 1, -1],
    ]);
  });

  it('knows the busy loop and the unloading station of a ball collector', () => {
    const { config } = load('Retrivo');
    // The icon "cd" means that the station both charges and takes the balls.
    expect(config.Stations[0]).toMatchObject({ _icon: 'cd', BusyField: { FieldId: 2 } });
    expect(kinds(config)).toEqual([
      ['F1', ''],
      ['B1', 'busy'],
    ]);
    expect(config.Infos).toMatchObject({
      HasGpsRtkBasePosition: true,
      RtkBasePassword: '',
      CuttingHeadsCount: 0,
    });
    expect(config.Infos.RtkBaseLatitude).toBeCloseTo(56.3491, 3);
    expect(config.Infos.RtkBaseAltitude).toBeCloseTo(21, 1);
  });

  it('follows an edit: a ring that is no longer mowed, a zone that follows its area', () => {
    const { handler, config } = load('Vantile');
    // The ring stays a loop because its station, track border and neighbours are unchanged; only
    // the mowing ends.
    config.Parcels[2].Percentage = 0;
    // Changing the parent is enough for the wired zone inside it to take over 70.
    config.Parcels[0].CuttingHeight = 70;
    config.GPSDZones[0].AngleSteps = [0, 1, 2, 3, 4, 5];
    // The area keeps its place in Parcels but no field names it any more, so its old link has to
    // disappear.
    config.Fields[1].ParcelsId = [];
    handler.ProcessData(config);
    expect(kinds(config)[2]).toEqual(['L1', 'loop']);
    expect(config.GPSDZones[0]).toMatchObject({ CuttingHeight: 70, AngleSteps: [0, 1, 2, 3] });
    expect(config.Parcels[1].HasField).toBe(false);
  });

  it('counts a station as placed by hand from its id', () => {
    const document = configurationDocuments.Kt500();
    const stations = userParameters(document).Stations;
    // This is exactly 2 ** 32 - 10, the last id that still counts as guided by radio; the one
    // after it is placed by hand.
    stations[0].StationId = 4294967286;
    stations.push({ ...stations[0], StationId: 4294967287, StationAttributes: { Charge: false } });
    const { config } = load('Kt500', document);
    // Both prefixes share one count, hence MS2 and not MS1.
    expect(config.Stations.map(({ _boxid, _icon }) => `${_boxid} ${_icon}`)).toEqual([
      'DS1 c',
      'MS2 d',
    ]);
  });
});
