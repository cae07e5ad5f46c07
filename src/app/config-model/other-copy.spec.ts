/*
 * Checks how edits made here are weighed against what the robot has by now: which changes of
 * others would be lost, which edits have vanished there, what is merged in, and how the
 * differences read in words. Most cases set three states against each other: the document as read
 * (`InitialData`), the one to save, and the one present on the robot. `edited` builds them from
 * the same Vantile fixture, so they differ only by the edits that a case names. The last two tests
 * go through a loaded handler and compare what `save` yields with what was loaded.
 */
import { configurationDocuments } from '@fixtures/configuration';
import { type DocumentTree, RobotType } from '@app/model';
import { changesInWords } from './changes-in-words';
import { CuttingHeightParcelUpdate } from './configuration-shared';
import { userParameters } from './document/nodes';
import { IsWiredGps } from './elements/gps-kinds';
import { OtherCopy } from './other-copy';
import { load, save } from './testing/loaded';

/** The document of a Vantile after some edits. */
function edited(
  ...edits: ((user: DocumentTree, document: DocumentTree) => unknown)[]
): DocumentTree {
  const document: DocumentTree = configurationDocuments.Vantile();
  // Edits write into the tree in place and what they return is ignored, so a bare assignment or a
  // `pop()` will do. They run in order: `cut(60), cut(70)` leaves 70.
  for (const edit of edits) edit(userParameters(document), document);
  return document;
}
const named = (name: string) => (user: DocumentTree) => (user['RobotName'] = name);
/**
 * Index 0 is the area that the expected lines call North, index 1 the one they call South.
 */
const cut = (height: number) => (user: DocumentTree) => (user['Parcels'][0].CuttingHeight = height);
/**
 * There is no fallback: without a wired zone in the fixture this throws.
 */
const cutInside = (height: number) => (user: DocumentTree) =>
  (user['GpsDefinedZones'].find(IsWiredGps).CuttingHeight = height);
type Edit = (user: DocumentTree) => unknown;
const renamed = (area: number, name: string) => (user: DocumentTree) =>
  (user['Parcels'][area]._name = name);
/**
 * Changes the positions only, so an area can be found again by its content but not by its index.
 */
const reverse = (user: DocumentTree) => user['Parcels'].reverse();
const startAt = (day: number, hour: number) => (user: DocumentTree) =>
  (user['Schedule'].ParcelSchedules[0].Days[day].Periods[0].StartHour = hour);
/**
 * The number is fixed on purpose of the comparison: two calls with different names give two
 * different zones that claim the same `Id`.
 */
const added = (name: string) => (user: DocumentTree) =>
  user['GpsNoGoZones'].push({ Id: 120, _name: name, Coordinates: [] });
/**
 * Shared by many cases as the state that was read. No case may edit it, or the others would
 * compare against something else.
 */
const InitialData = edited();

describe('the robot’s own copy', () => {
  // The columns are the edits made here, those of others, and the lines to ask about when the
  // whole document is sent. Equal edits on both sides give no line, because storing this document
  // would take nothing away.
  it.each([
    ['nothing', [named('Mine')], [], []],
    ['the same as here', [named('Mine')], [named('Mine')], []],
    ['what is changed here, too', [named('Mine')], [named('Theirs')], ['Robot Name: Theirs']],
    ['something else', [named('Mine')], [cut(60), cut(70)], ['Areas: North']],
    ['only a zone inside an area', [named('Mine')], [cutInside(47)], ['GPS zones']],
  ])('is asked about when others have changed %s', (_, mine, theirs, lines) => {
    const toSave = { InitialData, Data: edited(...mine) };
    const { config } = load('Vantile');
    // Only the name is edited here, so a partial save can collide with others in that alone, while
    // the whole document would overwrite their areas and zones as well.
    const others = (isWhole: boolean) =>
      changesInWords(
        new OtherCopy(RobotType.Vantile).othersChanges(edited(...theirs), toSave, { isWhole }),
        InitialData,
        config,
      );
    expect(others(true)).toEqual(lines);
    // On site, only what has changed is sent: the rest can't be lost.
    expect(others(false)).toEqual(lines.filter((line) => line.startsWith('Robot')));
  });

  it('may have what was sent and not seen to arrive: nobody else has changed that', () => {
    const copy = new OtherCopy(RobotType.Vantile);
    const lost = edited(cut(70));
    // The same object has to be given to `refuse` later, which finds it by identity and not by its
    // values.
    copy.send(lost);
    const toSave = { InitialData, Data: edited(named('Mine')) };
    const others = (present: DocumentTree) => [
      ...copy.othersChanges(present, toSave, { isWhole: true }).keys(),
    ];
    // The height of 70 differs from what was read but not from what was sent, so it is nobody
    // else's. The 80 below matches neither and is reported.
    expect(others(lost)).toEqual([]);
    expect(others(edited(cut(80)))).toEqual(['Navigation/UserParameters/Parcels']);
    // To put it back is a change, until the robot is known not to have it.
    const backAgain = { InitialData, Data: edited() };
    expect([...copy.lacks(backAgain).keys()]).toEqual(['Navigation/UserParameters/Parcels']);
    copy.refuse(lost);
    // With the sent document refused, only `InitialData` is left to compare with, and `backAgain`
    // equals it.
    expect(copy.lacks(backAgain).size).toBe(0);
    // Sent before this document was read, it may come late. It is no edit of this one.
    copy.mayStillGet(lost);
    // A late document counts when looking for changes of others, but not in `lacks`, so both
    // results stay empty.
    expect([others(lost), copy.lacks(backAgain).size]).toEqual([[], 0]);
  });

  it('names what the user has agreed to replace only when it changes again, until it is sent or he disagrees', () => {
    const copy = new OtherCopy(RobotType.Vantile);
    const { config } = load('Vantile');
    const toSave = { InitialData, Data: edited(named('Mine')) };
    const others = (...theirs: Parameters<typeof edited>) =>
      copy.othersChanges(edited(...theirs), toSave, { isWhole: true });
    const lines = (...theirs: Parameters<typeof edited>) =>
      changesInWords(others(...theirs), InitialData, config);
    const cutSouth = (user: DocumentTree) => (user['Parcels'][1].CuttingHeight = 80);
    // Remembers two values, the name and the list of areas with North at 70.
    copy.agreeTo(others(named('Theirs'), cut(70)));
    expect(lines(named('Theirs'), cut(70))).toEqual([]);
    // The areas are compared with the list that was agreed to, not with the one that was read.
    // North is at 70 in both, so only South is named.
    expect(lines(named('Again'), cut(70), cutSouth)).toEqual(['Robot Name: Again', 'Areas: South']);
    copy.disagree();
    // Without the agreement the comparison starts from what was read again, and North is back
    // among the lines.
    expect(lines(cut(70), cutSouth)).toEqual(['Areas: North, South']);
    copy.agreeTo(others(named('Theirs')));
    copy.send(toSave.Data);
    // Sending has ended the agreement, so even the very name that was agreed to is asked about
    // once more.
    expect(lines(named('Theirs'))).toEqual(['Robot Name: Theirs']);
  });

  // The columns are the edits sent from here, those in what the robot has now, and whether an edit
  // counts as lost. The robot's document starts from the fixture too, so an edit that isn't
  // repeated there is gone. A height of 69.9 still passes for 70, even in a reordered list. Of two
  // edited days it is enough that one is back as it was.
  it.each<[string, Edit[], Edit[], boolean]>([
    ['is there', [cut(70)], [cut(70)], false],
    ['was written otherwise, into another order', [cut(70)], [cut(69.9), reverse], false],
    ['is not there', [cut(70)], [named('Theirs')], true],
    ['is a name of the robot, which has another one now', [named('Mine')], [named('Theirs')], true],
    [
      'is a name of an area, which has another one now',
      [renamed(0, 'Mine')],
      [renamed(0, 'Theirs')],
      true,
    ],
    ['is not among others of its kind', [cut(70)], [reverse, renamed(1, 'Theirs')], true],
    ['is not in an area that was changed otherwise', [cut(70)], [renamed(0, 'Theirs')], true],
    ['is not in a week that was changed otherwise', [startAt(1, 9)], [startAt(2, 9)], true],
    [
      'is not in one of the days that were changed',
      [startAt(1, 9), startAt(2, 9)],
      [startAt(2, 10)],
      true,
    ],
    ['was deleted, and is back', [({ GpsNoGoZones: zones }) => zones.pop()], [], true],
    ['has lost its number to another one', [added('Mine')], [added('Theirs')], true],
  ])('tells whether an edit is gone again that %s', (_, mine, present, isLost) => {
    const sent = { InitialData, Data: edited(...mine) };
    // Nothing has to be sent first: the answer depends on the arguments and the kind of robot, not
    // on what the copy remembers.
    expect(new OtherCopy(RobotType.Vantile).hasLost(edited(...present), sent)).toBe(isLost);
  });

  it('keeps what nobody can edit here, and only that', () => {
    const present = edited(named('Theirs'), (user, document) => {
      document['BrainVersion'] = '5.2.0';
      user['RtkBase'].Coord_X = 7;
      user['ActivationCode'] = '9999';
      user['News'] = { Level: 1 };
    });
    // `ActivationCode` differs on both sides. The edit made here wins, because a value is taken
    // from the robot only where the document read and the one to save agree.
    const toSave = {
      InitialData,
      Data: edited(named('Mine'), (user) => (user['ActivationCode'] = '1')),
    };
    const { Data: whole } = new OtherCopy(RobotType.Vantile).withTheRest(present, toSave);
    expect(whole['BrainVersion']).toBe('5.2.0');
    expect(userParameters(whole)).toMatchObject({
      RobotName: 'Mine',
      RtkBase: { Coord_X: 7 },
      ActivationCode: '1',
      News: { Level: 1 },
    });
  });

  it('takes over the first GPS zones of somebody else with their weeks, but without a share', () => {
    const withoutZones = (user: DocumentTree) => {
      delete user['GpsDefinedZones'];
      user['Parcels'][0].Percentage = 65;
      // Keeps the first three weeks. Those behind them must come back together with the zones.
      user['Schedule'].ParcelSchedules.splice(3);
    };
    const copy = new OtherCopy(RobotType.Vantile);
    // The zones are missing from both trees, which is what makes them new and lets them be taken
    // over without a question.
    const toSave = { InitialData: edited(withoutZones), Data: edited(withoutZones, named('Mine')) };
    const merged = copy.withTheRest(edited(), toSave);
    const { GpsDefinedZones: zones, Schedule } = userParameters(merged.Data);
    expect(zones!.map(({ Percentage }) => Percentage)).toEqual([0, 0, 0]);
    expect(Schedule).toEqual(userParameters(edited()).Schedule);
    // Only what they have taken from the areas for it is lost.
    const others = copy.othersChanges(edited(), merged, { isWhole: true });
    const { config } = load('Vantile');
    // `merged.InitialData` already holds their zones and weeks, so these count as read. What
    // remains is the share of North, set to 65 here and different in theirs.
    expect(changesInWords(others, merged.InitialData, config)).toEqual(['Areas: North']);
  });
});

it('names the areas and days in what has changed', () => {
  const { handler, config } = load('Vantile');
  const [north, south] = config.Parcels;
  north.CuttingHeight = 70;
  // It lies in the north, and isn't what was edited.
  CuttingHeightParcelUpdate(config, north.ParcelId, 70);
  config.Infos.PhotoVoltaicMode = !config.Infos.PhotoVoltaicMode;
  config.GPSDNoGoZones.pop();
  const [first, second] = config.Schedule.ParcelSchedules;
  first.Days[0].Periods = [];
  first.Days[6].Periods = [];
  // A week that changed on all days is named by its area alone, whereas the first one lists its
  // two days.
  for (const day of second.Days) day.Periods = [];
  const lines = handler.otherCopy.lacksInWords(save(handler), config);
  // The zone is already gone from the edited list, so its name has to come from the document as it
  // was read.
  const noGo = userParameters(config.InitialData).GpsNoGoZones!.at(-1)!;
  expect(lines).toEqual([
    `Schedule: ${north._name} (monday, sunday), ${south._name}`,
    `Areas: ${north._name}`,
    `No-go zones: ${noGo._name}`,
    'Photo Voltaic Mode: On',
  ]);
});

it('names no area whose week is only written otherwise than it is stored here', () => {
  const document = edited((user) => {
    const [{ Days }] = user['Schedule'].ParcelSchedules;
    const [{ Enabled }] = Days[1].Periods;
    // The two periods meet at 7:30 and together cover the day from 0:00 to 23:59. Such a split
    // must not pass for an edit.
    Days[1].Periods = [
      { Enabled, StartHour: 0, StartMin: 0, EndHour: 7, EndMin: 30 },
      { Enabled, StartHour: 7, StartMin: 30, EndHour: 23, EndMin: 59 },
    ];
    // The third area has no timetable.
    user['Schedule'].ParcelSchedules.splice(2, 1);
  });
  const { handler, config } = load('Vantile', document);
  const lines = () => handler.otherCopy.lacksInWords(save(handler), config);
  expect(lines()).toEqual([]);
  // Now the schedule really differs, yet only this day may be named: the split day and the missing
  // week are still repairs.
  config.Schedule.ParcelSchedules[1].Days[1].Periods = [];
  expect(lines()).toEqual(['Schedule: South (tuesday)']);
});
