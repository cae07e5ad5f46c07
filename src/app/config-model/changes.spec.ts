/*
 * Checks how two documents are compared into a map of changes: which keys appear, what each entry
 * carries, and what is logged when something is missing. The first tests edit plain copies of a
 * fixture document and compare them directly. The last two go through a loaded handler and a save,
 * so they also cover how typed input is turned back into stored values.
 */
import { configurationDocuments } from '@fixtures/configuration';
import { type DocumentTree, RobotType } from '@app/model';
import { BuildConfigurationChanges } from './changes';
import { userParameters } from './document/nodes';
import { load, save } from './testing/loaded';

/**
 * `change` edits the new document and `received` the old one. The two are built separately, so
 * whatever is set through `received` alone is itself a difference.
 */
const changesAfter = (
  change: (user: DocumentTree, document: DocumentTree) => void,
  received: (user: DocumentTree, document: DocumentTree) => void = () => {},
) => {
  const before: DocumentTree = configurationDocuments.Vantile();
  const after: DocumentTree = configurationDocuments.Vantile();
  received(userParameters(before), before);
  change(userParameters(after), after);
  return BuildConfigurationChanges(before, after, RobotType.Vantile);
};

describe('the list of changes', () => {
  it('holds the whole new node and the values that differ', () => {
    const changes = changesAfter((user) => (user['Parcels'][1].CuttingHeight = 60));
    const [[key, { node, changes: values }]] = changes;
    expect(key).toBe('Navigation/UserParameters/Parcels');
    expect(node).toHaveLength(3);
    // The path starts inside the node: index 1 of the list, then the field. The key of the entry
    // is not repeated in it.
    expect(values).toEqual({ '1.CuttingHeight': 60 });
    expect(changes.size).toBe(1);
  });

  it('sees another name or PIN behind another type, and the same one', () => {
    const renamed = (before: unknown, after: string) =>
      changesAfter(
        (user) => (user['RobotName'] = after),
        (user) => (user['RobotName'] = before),
      ).get('Navigation/UserParameters/RobotName');
    // The number 123 is read as text because of its key and then equals '123'. A value that really
    // differs is listed under its type, here `string`.
    expect(renamed(123, '123')).toBeUndefined();
    expect(renamed(123, '456')).toEqual({ node: '456', changes: { string: '456' } });
  });

  it('sends the first zone of a robot that had no list', () => {
    const first = { Id: 100, _name: 'Pond', Coordinates: [] };
    // Both lists are missing in the old document, but just the one that now has an element counts
    // as a first list and is compared with an empty one. The empty DefinedPaths stays without an
    // old value and is not listed.
    const changes = changesAfter(
      (user) => Object.assign(user, { GpsNoGoZones: [first], DefinedPaths: [] }),
      (user) => {
        delete user['GpsNoGoZones'];
        delete user['DefinedPaths'];
      },
    );
    expect([...changes]).toEqual([
      [
        'Navigation/UserParameters/GpsNoGoZones',
        { node: [first], changes: { 'Array length has changed to': 1 } },
      ],
    ]);
  });

  it('watches what the robot has, and logs what a document lacks', () => {
    const empty: DocumentTree = {};
    const logger = { warn: vi.fn(), error: vi.fn() };
    const watched = (type: RobotType) => {
      logger.warn.mockClear();
      // With an empty document on both sides no path has an old value, so the warnings reveal
      // which paths are looked at for this type of robot. The path is the text between the first
      // pair of quotes.
      BuildConfigurationChanges(empty, empty, type, logger);
      return logger.warn.mock.calls.map(([text]) => String(text).split('"')[1]);
    };
    const equipment = (type: RobotType) => {
      const profiles = watched(type).map((path) => path.split('ProfileInstance')[0]);
      return [...new Set(profiles)].filter((profile) => /^(Sonar|MotorMow|VRTool)/.test(profile));
    };
    expect(equipment(RobotType.Kt500)).toEqual(['MotorMow1', 'MotorMow2']);
    expect(equipment(RobotType.Retrivo)).toEqual(['Sonar0', 'VRTool']);

    const names = watched(RobotType.Vantile).map((path) => path.split('.').at(-1));
    expect(names).toContain('RobotName');
    // Only some robots have it, and nobody misses it.
    expect(names).not.toContain('DebugMenuEnabled');
  });

  it('is empty again once the sent document is the new state', () => {
    const { handler, config } = load('Vantile');
    config.Infos.RobotName = 'Second name';
    config.Infos.NormalSpeed = '0.6';
    const sent = save(handler);
    const changes = handler.BuildConfigurationChanges(
      sent.InitialData,
      sent.Data,
      handler.robotType,
    );
    expect([...changes.values()].map(({ node }) => node)).toEqual(['Second name', 0.6]);

    // The sent document becomes the base of the next comparison; otherwise the two edits would be
    // listed again.
    config.SetDataAsInitialState(sent.Data);
    const again = save(handler);
    expect(
      handler.BuildConfigurationChanges(again.InitialData, again.Data, handler.robotType).size,
    ).toBe(0);
  });

  it('keeps the last number when an input field was emptied', () => {
    const { handler, config } = load('Vantile');
    // An empty text, a text that is no number and null must all fall back to the number read
    // before.
    Object.assign(config.Infos, { NormalSpeed: '', MinWorkTemperature: 'x', UserMaxTrack: null });
    const { InitialData, Data } = save(handler);
    expect(Data).toEqual(InitialData);
  });
});
