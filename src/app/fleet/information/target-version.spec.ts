/*
 * Checks with plain calls, without TestBed, which version a robot is to get, what the picker
 * offers in which order, and which host names yield a VPN link.
 */
import { targetVersion, versionChoices } from './target-version';
import { vpnInformation } from './vpn-link';

const group = { Name: 'Stable' };

it.each([
  [{ ExpectedVersion: { Name: '5.1' }, RobotGroup: group }, '5.1', 'fixedInRobot'],
  [{ RobotGroup: { ...group, ExpectedVersion: { Name: '5.2' } } }, '5.2', 'fixedInGroup'],
  [{ RobotGroup: { ...group, VersionStatus: { ResourceKey: 'a.b' } } }, 'lastStatusVersion', ''],
  [{ RobotGroup: group }, '', ''],
  [{}, 'noTargetVersion', ''],
])('tells what %j is to run, and who has decided it', (record, version, remark) => {
  const target = targetVersion(record);
  // Cuts a key down to what follows '.labels.', so 'robotVersionInfo.labels.fixedInRobot' becomes
  // 'fixedInRobot'. A plain '5.1' has no such part and stays whole.
  expect([target.version, target.remark].map((text) => text.split('.labels.').at(-1))).toEqual([
    version,
    remark,
  ]);
});

it('offers the versions by name after "no update" and the group, and always the one that the robot has', () => {
  const offered = (names: string[], current: string) =>
    versionChoices(names, current).map(({ version }) => version);
  expect(offered(['5.2', 'NO_UPDATE', '5.1'], '5.1')).toEqual(['NO_UPDATE', null, '5.1', '5.2']);
  // The current version is on the list as "no update" and must not turn up a second time among the
  // sorted names.
  expect(offered(['5.2', 'NO_UPDATE'], 'NO_UPDATE')).toEqual(['NO_UPDATE', null, '5.2']);
  // The current version is missing from the list, so it is added before the sort and lands ahead
  // of 5.2.
  expect(offered(['5.2'], '4.9 beta')).toEqual([null, '4.9 beta', '5.2']);
});

it('leads into the VPN and nowhere else', () => {
  const link = (Value?: string) =>
    vpnInformation(
      { Properties: Value ? [{ Name: 'nexil.propertyType.mainboardHostName', Value }] : [] },
      'vpn.example.com',
    ).VPNLink;
  expect(link('vl-7')).toBe('http://vl-7.vpn.example.com:82/');
  // A slash would end the host early, '@' would turn what precedes it into user info, and ':'
  // would start a port. 'a..b' fits the pattern and is caught by the separate check for two dots.
  for (const name of [undefined, 'evil.example.com/', 'a@b', 'a:1', 'a b', '.', 'a..b', 'ä'])
    expect(link(name)).toBeUndefined();
  expect(vpnInformation(null, 'vpn.example.com')).toEqual({ NexilId: '', HasVPNLink: false });
});
