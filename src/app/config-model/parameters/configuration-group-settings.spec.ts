/*
 * Checks which rows the settings groups offer for robots, areas, zones, stations and paths. Each
 * test loads a fixture configuration, changes its descriptors or records where needed, and looks
 * at the keys and descriptors of the group returned.
 */
import { type ParcelRecord } from '@app/model';
import { userPath } from '../document/nodes';
import { load } from '../testing/loaded';
import { ConfigurationGroupSettings } from './configuration-group-settings';

const groups = new ConfigurationGroupSettings();

describe('ConfigurationGroupSettings', () => {
  it('shows each family what it has', () => {
    const rows = (family: Parameters<typeof load>[0]) =>
      Object.keys(groups.Infos(load(family).config, {}));
    // Counts rows by the start of their key, so a renamed key would change the count.
    const heads = (names: string[]) => names.filter((name) => name.startsWith('MotorMow')).length;
    const [vantile, lumbra, kt500, retrivo] = (
      ['Vantile', 'Lumbra', 'Kt500', 'Retrivo'] as const
    ).map(rows);
    expect([vantile, lumbra, kt500, retrivo].map(heads)).toEqual([5, 3, 0, 0]);
    expect(vantile).toContain('RtkBaseSsid');
    expect(lumbra).toContain('BaseVsbId');
    expect(lumbra).not.toContain('RtkBaseSsid');
    expect(retrivo).toContain('BallCountThresholdToUnload');
    // Without such a base the group is empty but still an object, so it can be listed without a
    // check.
    expect(groups.RtkInfo(load('Lumbra').config)).toEqual({});
    expect(Object.keys(groups.RtkInfo(load('Vantile').config)).sort()).toEqual([
      'BaseNavId',
      'RtkBasePassword',
      'RtkBaseSSID',
      'RtkConnection',
    ]);
  });

  it('shows the height of the robot where an area has none', () => {
    const { config } = load('Vantile');
    const [north] = config.Parcels;
    expect(groups.Parcel(config, north)['CuttingHeight']).toBeDefined();
    // The spread makes a copy, so the area in the configuration keeps its height.
    const bare = groups.Loop(config, { ...north, CuttingHeight: undefined });
    expect(bare['CuttingHeight']).toBeUndefined();
    expect(bare['CurrentCuttingHeight'].CanEdit).toBe(false);
  });

  it('leaves out rows without a descriptor, and names the border where there is one', () => {
    const { config } = load('Vantile');
    delete config.Descriptors[`${userPath}.Parcels[{0}].BorderNumberPerWeek`];
    // An empty record is enough, as these rows depend on the descriptors and not on values of the
    // area.
    const group = groups.Parcel(config, {} as ParcelRecord);
    expect(group['ParcelBorderNumberPerWeek']).toBeUndefined();
    expect(group['BorderModeType']).toMatchObject({ Data: 'TrackWire', CanEdit: false });
    // The row for the border hangs on this descriptor of the fields: it outlived the removal of
    // the one for areas above, and goes only now.
    delete config.Descriptors[`${userPath}.Fields[{0}].BorderNumberPerWeek`];
    expect(groups.Parcel(config, {} as ParcelRecord)['BorderModeType']).toBeUndefined();
  });

  it('offers the areas as parents of a wired zone, in the shared descriptor', () => {
    const { config } = load('Vantile');
    const [wired, free] = config.GPSDZones;
    // Renamed before the group is built, which shows that the labels come from the areas as they
    // are now and not from the loaded document.
    config.Parcels[0]._name = 'Renamed';
    expect(groups.Gpsdz(config, free)['ParentParcelId']).toBeUndefined();
    const parent = groups.Gpsdz(config, wired)['ParentParcelId'];
    // `toBe` asks for the same object: the options are written into the configuration's own
    // descriptor, so whoever else reads it sees them too.
    expect(parent).toBe(config.Descriptors[`${userPath}.GpsDefinedZones[{0}].ParentParcelId`]);
    expect(parent.ValueContext?.Options?.Items).toEqual([
      { Label: 'Renamed', Value: 1 },
      { Label: 'South', Value: 2 },
      { Label: 'Ring', Value: 3 },
    ]);
  });

  it('has a row for all that stations, zones and paths show', () => {
    const { config } = load('Vantile');
    // Rows without a descriptor are left out silently. The exact counts below reveal it when one
    // goes missing, and have to be adapted when a row is added.
    const count = (group: object) => Object.keys(group).length;
    expect(count(groups.Station(config, config.Stations[0]))).toBe(12);
    expect(count(groups.BusyLoop(config))).toBe(6);
    expect(count(groups.Gpsdz(config, config.GPSDZones[0]))).toBe(19);
    expect(count(groups.Gpsnogoz(config))).toBe(4);
    expect(count(groups.Path(config))).toBe(10);
  });
});
