/*
 * Loads sample documents, many of them damaged first, and checks what is refused, what is repaired
 * and what a save gives back. `damaged` makes the changes before loading, so the faults pass
 * through the same steps as a document that has just arrived. Several tests compare the saved
 * document with the received one, because offsets and repairs made for the working state must not
 * turn up as edits by the user.
 */
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { ConfigData, type DocumentTree, Severity } from '@app/model';
import { BuildConfigurationChanges } from './changes';
import { ConfigurationHandler } from './configuration-handler';
import { userParameters } from './document/nodes';
import { type Family, listenForToasts, load, robotOf, save } from './testing/loaded';

/**
 * Hands over the user parameters first, as most cases change only these, and then the whole
 * document for the other profiles. The changes are made in place.
 */
const damaged = (family: Family, damage: (user: DocumentTree, document: DocumentTree) => void) => {
  const document: DocumentTree = configurationDocuments[family]();
  damage(userParameters(document), document);
  return document;
};

describe('loading a configuration', () => {
  it('asks for a robot, a configuration and descriptors', () => {
    const handler = ConfigurationHandler.GetInstance();
    const [robot, config] = [robotOf('Kt500'), new ConfigData()];
    // Gives back a function, since `toThrow` has to make the call itself. The cast lets null
    // through where the types forbid it.
    const attempt =
      (...given: unknown[]) =>
      () =>
        handler.SetConfig(...(given as Parameters<typeof handler.SetConfig>));
    expect(attempt(null, config, parameterDescriptors)).toThrow('SetConfig: robot is missing!');
    expect(attempt(robot, null, parameterDescriptors)).toThrow('SetConfig: config is missing!');
    // An empty list of descriptors counts as missing.
    expect(attempt(robot, config, [])).toThrow('SetConfig: descriptors are missing!');
  });

  // An empty list, an empty object and a value of the wrong type are all reported as missing, just
  // like a deleted key. Only a bad entry within a list is named by its index, as with
  // GpsNoGoZones[1].
  it.each<[string, Family, (user: DocumentTree, document: DocumentTree) => void]>([
    ['ImageVersion is missing!', 'Kt500', (_user, document) => delete document['ImageVersion']],
    [
      'NavigationProfileInstance.UserParameters.Fields is missing!',
      'Kt500',
      (user) => (user['Fields'] = []),
    ],
    [
      'NavigationProfileInstance.UserParameters.Schedule is missing!',
      'Lumbra',
      (user) => (user['Schedule'] = {}),
    ],
    [
      'NavigationProfileInstance.UserParameters.Parcels is missing!',
      'Lumbra',
      (user) => (user['Parcels'] = 'none'),
    ],
    [
      'NavigationProfileInstance.UserParameters.GpsNoGoZones[1] is not a record!',
      'Vantile',
      (user) => (user['GpsNoGoZones'][1] = null),
    ],
    [
      'ServoControlProfileInstance.HardParameters is missing!',
      'Vantile',
      (_user, document) => delete document['ServoControlProfileInstance'].HardParameters,
    ],
    [
      'MotorMow3ProfileInstance.ProfileEnabled is missing!',
      'Lumbra',
      (_user, document) => (document['MotorMow3ProfileInstance'].ProfileEnabled = 'on'),
    ],
    [
      'Sonar0ProfileInstance.UserParameters.DeactivateSonar is missing!',
      'Retrivo',
      (_user, document) => (document['Sonar0ProfileInstance'].UserParameters = { Gain: 3 }),
    ],
    [
      'VRToolProfileInstance.UserParameters.MaxTimeBeforeUnload is missing!',
      'Retrivo',
      (_user, document) =>
        delete document['VRToolProfileInstance'].UserParameters.MaxTimeBeforeUnload,
    ],
  ])('refuses a document: %s', (message, family, damage) => {
    // The text before the message names the step of loading, so this also shows that the integrity
    // check refused the document and not the format check before it.
    expect(() => load(family, damaged(family, damage))).toThrow(
      `PreUpdateConfigState CheckConfigIntegrity: Error: ${message}`,
    );
  });

  it('lets current software do without the sonar flag', () => {
    // The same change gets a Retrivo document refused in the table above.
    const document = damaged('Vantile', (_user, { Sonar0ProfileInstance }) => {
      Sonar0ProfileInstance.UserParameters = { Gain: 3 };
    });
    expect(() => load('Vantile', document)).not.toThrow();
  });

  it('says which day of a schedule cannot be read', () => {
    // Days count from 0, so the message speaks of day 2 for the third entry.
    const document = damaged(
      'Kt500',
      (user) => (user['Schedule'].ParcelSchedules[0].Days[2] = null),
    );
    expect(() => load('Kt500', document)).toThrow('Schedule of area 1: day 2 is missing!');
  });

  it('repairs a damaged document and lists every repair', () => {
    const toasts = listenForToasts();
    const document = damaged('Vantile', (user, root) => {
      const [goalArea, training] = user['GpsDefinedZones'];
      const [crossing, , , last] = goalArea.Coordinates;
      // The fourth corner moves to second place, which changes the order of the border.
      goalArea.Coordinates = [crossing, last, goalArea.Coordinates[1], goalArea.Coordinates[2]];
      training.Coordinates[1].Latitude = '50.9';
      training.Coordinates[2] = null;
      user['Parcels'][0].Percentage = '30';
      // Two entries for areas that do not exist and one that is no record; the next line takes out
      // an entry that belongs there.
      user['Schedule'].ParcelSchedules.push({ ParcelId: 77 }, { ParcelId: 78 }, null);
      user['Schedule'].ParcelSchedules.splice(1, 1);
      root['SafetyProfileInstance'].UserParameters.UserMaxTrack = ' 45 ';
      // A plain assignment to `__proto__` would change the prototype. Defined like this it is an
      // own key, which the trip through JSON below keeps, as in a document that arrives as text.
      Object.defineProperty(user, '__proto__', { value: { RobotName: 'x' }, enumerable: true });
    });
    const { handler, config } = load('Vantile', JSON.parse(JSON.stringify(document)));

    expect(config.Parcels[0].Percentage).toBe(30);
    expect(config.GPSDZones[0].Coordinates).toHaveLength(5);
    expect(config.GPSDZones[1].Coordinates).toHaveLength(6);
    // 77, 78 and the null are gone, and area 2, which had no entry left, is added at the end.
    expect(config.Schedule.ParcelSchedules.map(({ ParcelId }) => ParcelId)).toEqual([
      1, 3, 100, 101, 102, 2,
    ]);
    expect(toasts.map(({ Severity: severity }) => severity)).toEqual([
      Severity.Info,
      Severity.Error,
      Severity.Info,
    ]);
    const { InitialData, Data } = save(handler);
    // Only the repairs to the schedule and the zones count as changes. The numbers that came as
    // text, such as the percentage of '30', are not among them.
    expect([...BuildConfigurationChanges(InitialData, Data, handler.robotType).keys()]).toEqual([
      'Navigation/UserParameters/Schedule',
      'Navigation/UserParameters/GpsDefinedZones',
    ]);
    // The key from the document must not have become the prototype of the copy.
    expect(Object.getPrototypeOf(userParameters(Data))).toBe(Object.prototype);
  });

  it('keeps nothing of another robot that was loaded before', () => {
    const { handler, config } = load('Vantile');
    const document: DocumentTree = configurationDocuments.Kt500();
    // A clone, so that the last comparison is made with a document that loading has not touched.
    config.Data = structuredClone(document);
    // The config object is the one that held the Vantile, so anything not reset would show up in
    // the lists below.
    handler.SetConfig(robotOf('Kt500'), config, parameterDescriptors);
    expect([config.GPSDZones, config.GPSDNoGoZones, config.Capabilities]).toEqual([[], [], []]);
    expect(config.DefinedPaths).toBeUndefined();
    expect(save(handler).Data).toEqual(document);
  });

  it('adds the disc offset to heights alone, and takes it off again', () => {
    const document = damaged('Lumbra', (user) => delete user['Parcels'][1].CuttingHeight);
    const { handler, config } = load('Lumbra', document);
    // The parcel without a height stays without one; adding 10 to undefined would give NaN.
    expect(config.Parcels.map(({ CuttingHeight }) => CuttingHeight)).toEqual([55, undefined]);
    // 62.5 less the 10 mm of the discs is 52.5, and the save gives 52.
    config.Parcels[0].CuttingHeight = 62.5;
    expect(
      userParameters(save(handler).Data).Parcels.map(({ CuttingHeight }) => CuttingHeight),
    ).toEqual([52, undefined]);
  });

  it('gives heights back whole after an offset of tenths', () => {
    const document = damaged('Lumbra', (user, root) => {
      // 30 + 2.3 - 2.3 comes out slightly below 30 in floating point, so merely cutting off the
      // decimals would save 29.
      root['ServoControlProfileInstance'].UserParameters.CuttingDiscOffsetMm = 2.3;
      user['Parcels'][0].CuttingHeight = 30;
    });
    expect(userParameters(save(load('Lumbra', document).handler).Data).Parcels[0]).toMatchObject({
      CuttingHeight: 30,
    });
  });

  it('leaves the descriptors that it was given alone', () => {
    // Loads afresh at each call, so two calls show whether the first left anything behind.
    const limits = () => {
      const { config } = load('Lumbra');
      return config.Descriptors[
        'NavigationProfileInstance.UserParameters.Parcels[{0}].CuttingHeight'
      ].ValueContext;
    };
    // 20 to 100 mm, raised by the 10 mm of the discs.
    expect(limits()).toMatchObject({ Min: 30, Max: 110 });
    // Had the first load raised the shared descriptors themselves, this one would find 40 and 120.
    expect(limits()).toMatchObject({ Min: 30, Max: 110 });
  });
});
