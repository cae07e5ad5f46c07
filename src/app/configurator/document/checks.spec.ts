/*
 * Checks the rules that a configuration must pass before it is saved, and the two helpers that go
 * with them, on a real handler with a loaded document. Each test opens its own document, edits the
 * working values as the screens would and looks at the refusal or the lines of changes that come
 * back. checkBeforeSave itself changes what it checks, so the order of the calls inside a test is
 * part of what is tested.
 */
import { load } from '@app/config-model/testing/loaded';
import { unusualDocument } from '@fixtures/configuration';
import { changedThings, checkBeforeSave, settleLoops } from './checks';
import { RobotNameField } from './robot-name';

function opened(document?: object) {
  const { handler, config } = load('Vantile', document);
  const name = new RobotNameField();
  name.follow(config.Infos, 'VL900412');
  return { handler, config, name, check: () => checkBeforeSave(config, name, handler) };
}

it('names the first thing that is wrong, and takes the share from zones without a border once', () => {
  const { config, name, check } = opened(unusualDocument());
  const [north] = config.Parcels;
  name.Data = '';
  // The shares are wrong from here on as well, yet the name is refused first; the 99 shows only
  // once the name is accepted.
  north.Percentage! -= 1;
  expect(check()).toEqual({ because: 'name' });
  name.Data = 'x'.repeat(26);
  expect(check()).toEqual({ because: 'name' });
  expect(name.Error).toBe('This field should not exceed 25 characters!');
  name.Data = 'x'.repeat(25);
  expect(check()).toEqual({ because: 'shares', sum: 99 });
  north.Percentage! += 1;
  // This call also takes the share from the zone without a border, so the same call again finds
  // 100 - 10 = 90 and stops at the shares.
  expect(check()).toEqual({ because: 'borders', zones: 1 });
  // The goal area had 10.
  expect(check()).toEqual({ because: 'shares', sum: 90 });
});

it('takes over a name that was typed and not left, without the blanks around it', () => {
  const { handler, config, name, check } = opened();
  const lines = () => {
    const toSave = check();
    return 'because' in toSave ? toSave : changedThings(toSave, config, handler);
  };
  expect(lines()).toEqual([]);
  name.Data = ' Polo field ';
  config.Parcels[1].CuttingHeight = 60;
  // One percent moves from one area to the other. The sum stays 100, otherwise the check would
  // refuse before any line is made.
  config.Parcels[0].Percentage! += 1;
  config.Parcels[1].Percentage! -= 1;
  expect(lines()).toEqual(['Robot Name: Polo field', 'Areas: North, South']);
});

it('shows a robot without a name by its serial number, and leaves an untouched name alone', () => {
  const name = new RobotNameField();
  const infos = { RobotName: '' };
  name.follow(infos, 'VL900412');
  expect([name.Data, infos.RobotName]).toEqual(['VL900412', '']);
  // The field still shows the serial number, but nobody typed in it. So the newer name stays, and
  // even its trailing blank isn't trimmed.
  infos.RobotName = 'renamed elsewhere ';
  expect(name.takeOver(infos)).toBe(true);
  expect(infos.RobotName).toBe('renamed elsewhere ');
  // The cloud takes longer ones.
  name.follow({ RobotName: 'x'.repeat(26) }, '');
  // A name of 26 characters would be refused if it were typed; untouched, it passes.
  expect(name.takeOver(infos)).toBe(true);
});

it('makes a mowed loop of a loop that gets a share, and a plain one of one that loses it', () => {
  const { config } = opened();
  const ring = config.Fields.find(({ IsLoop }) => IsLoop)!;
  const kinds = () => {
    const { mowed, plain } = settleLoops(config);
    return [mowed.length, plain.length, ring.IsMowedLoop];
  };
  expect(kinds()).toEqual([0, 0, true]);
  ring.Parcels![0].Percentage = 0;
  expect(kinds()).toEqual([0, 1, false]);
  // Only loops whose kind disagrees with their share are reported, so a second call with the same
  // share finds nothing.
  expect(kinds()).toEqual([0, 0, false]);
  ring.Parcels![0].Percentage = 5;
  expect(kinds()).toEqual([1, 0, true]);
});
