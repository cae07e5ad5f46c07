/*
 * Gives fixture documents values of unexpected types, loads and saves them, and compares the
 * outcome with what came in. A value that nobody edits has to return exactly as received, so
 * '1.10' stays that text and null stays null, while an edit replaces just the field it touches.
 * The first test runs on the thoroughly altered document from oddDocument; the other two alter a
 * few fields of the Vantile document themselves.
 */
import { configurationDocuments } from '@fixtures/configuration';
import { type DocumentTree, UnitSystem } from '@app/model';
import { BuildConfigurationChanges } from '../changes';
import { families, type Family, load, save } from '../testing/loaded';
import { userParameters } from './nodes';

/** Whole, but written as nobody would expect it. */
function oddDocument(family: Family, units: UnitSystem): DocumentTree {
  const document: DocumentTree = configurationDocuments[family]({ units });
  const user: DocumentTree = userParameters(document);
  const [parcel] = user['Parcels'];
  const [station] = user['Stations'];
  // Converted to numbers, the first three would be 1.1, 120000 and 31, and '' would be 0. None of
  // these texts can be rebuilt from its number.
  const odd = { Branch: '1.10', Serial: '12E4', Mask: '0x1F', Note: null, Count: '', RobotName: 7 };
  Object.assign(user, {
    ReleaseBranch: Number(user['ReleaseBranch']),
    NormalSpeed: '0.53',
    RtkBasePwd: null,
    AnticipatedShutdownActive: null,
    AnticipatedShutdownDelay: '0900',
    ForcedCapabilities: '',
    GpsNoGoZones: [],
    DefinedPaths: null,
    Vendor: { ...odd, Levels: ['1.10', '', [' 7']], Hosts: [odd, { Name: null, _name: null }] },
  });
  Object.assign(parcel, { CuttingHeight: `${parcel.CuttingHeight}.0`, UseTrackBorder: 'True' });
  // A family without this profile gets the value on a throwaway object, so its document stays as
  // it is.
  Object.assign(document['ServoControlProfileInstance']?.UserParameters ?? {}, {
    CuttingDiscOffsetMm: 2.3,
  });
  const uneven = { CuttingHeight: 62.5, Perimeter: 101.237, MaxTrackBorderDistance: 3.14 };
  Object.assign(user['Parcels'].at(-1), uneven);
  parcel.NeighborsParcelsId = parcel.NeighborsParcelsId?.map(String);
  // The order counts: the test below edits the copy whose name is null through at(-2). Both copies
  // repeat the ParcelId of the first parcel.
  user['Parcels'].push({ ...parcel, _name: null, ...odd }, { ...parcel, _name: 12 });
  user['Stations'].push({ ...station, StartZones: [{ ForParcel: null }, { Min: ' 2' }] });
  const [week] = user['Schedule'].ParcelSchedules;
  user['Schedule'].ParcelSchedules.push({ ...structuredClone(week), Enabled: false });
  return document;
}

describe('values as they were received', () => {
  it.each(
    families.flatMap((family) =>
      Object.values(UnitSystem).map((units): [Family, UnitSystem] => [family, units]),
    ),
  )('go back to a %s (%s) as they came, unless somebody has edited them', (family, units) => {
    const document = oddDocument(family, units);
    const { handler, config } = load(family, document);
    const untouched = save(handler);
    expect(untouched.Data).toEqual(document);
    const { InitialData, Data } = untouched;
    // Equal documents are not enough: the comparison that finds changes must see none either.
    expect(BuildConfigurationChanges(InitialData, Data, handler.robotType).size).toBe(0);

    const unnamed = config.Parcels.at(-2)!;
    expect(unnamed).toMatchObject({ _name: '', CuttingHeight: config.Parcels[0].CuttingHeight });
    unnamed._name = 'Slope';
    // Entered in either unit system, the speed is stored as the same 0.6, and as a number although
    // the field held a text.
    config.Infos.NormalSpeed = units === UnitSystem.Imperial ? '1.34' : '0.6';
    const user = userParameters(save(handler).Data);
    // Readings are kept for each field, so a new name leaves the odd values beside it as they
    // came.
    expect(user.Parcels.at(-2)).toEqual({
      ...document['NavigationProfileInstance'].UserParameters.Parcels.at(-2),
      _name: 'Slope',
    });
    expect(user.NormalSpeed).toBe(0.6);
  });

  it('stay nothing where nothing came, whatever happens around them', () => {
    const document: DocumentTree = configurationDocuments.Vantile({ units: 'Imperial' });
    const user: DocumentTree = userParameters(document);
    Object.assign(user, { RtkBaseSsid: null, RtkBasePwd: null, BaseNavId: null, NormalSpeed: '' });
    Object.assign(user['Parcels'][1], { _name: null, CuttingHeight: '' });
    const { handler, config } = load('Vantile', document);
    expect(config.Infos).toMatchObject({ RtkBaseSSID: '', RtkBasePassword: '', BaseNavId: '' });
    // The second parcel moves to the front. What it remembers hangs on the record, so it must move
    // along with it.
    config.Parcels.shift();
    config.Infos.RtkBaseSSID = 'New base';
    const stored = userParameters(save(handler).Data);
    expect(stored).toMatchObject({
      RtkBaseSsid: 'New base',
      RtkBasePwd: null,
      BaseNavId: null,
      NormalSpeed: '',
    });
    expect(stored.Parcels[0]).toMatchObject({ _name: null, CuttingHeight: '' });
  });

  it('keep the height of a zone inside an area, until that of the area changes', () => {
    const document: DocumentTree = configurationDocuments.Vantile({ units: 'Imperial' });
    const { GpsDefinedZones: zones, Parcels: areas }: DocumentTree = userParameters(document);
    const [zone] = zones;
    zone.CuttingHeight = 31;
    const { handler, config } = load('Vantile', document);
    const position = areas.findIndex(
      ({ ParcelId }: DocumentTree) => ParcelId === zone.ParentParcelId,
    );
    const inches = config.Parcels[position].CuttingHeight!;
    const stored = (height?: number) => {
      if (height) config.Parcels[position].CuttingHeight = height;
      handler.ProcessData(config);
      const user = userParameters(save(handler).Data);
      return [user.Parcels[position].CuttingHeight, user.GpsDefinedZones![0].CuttingHeight];
    };
    // The calls run from left to right and build on each other. 3 inches are 76.2 mm, stored as
    // 76, and the zone follows its area. Setting the area back to 60 takes the zone along; its own
    // 31 does not return.
    expect([stored(), stored(3), stored(inches)]).toEqual([
      [60, 31],
      [76, 76],
      [60, 60],
    ]);
  });
});
