/*
 * Checks which entries the menu offers to whom, and which are disabled, by folding each menu into
 * one line of text that also fixes the order.
 */
import { load } from '@app/config-model/testing/loaded';
import { FleetRobotItem } from '@app/model';
import { directLinkMenu } from './menu';

const owner = { RDRole: false, TechnicianRole: false, canSave: true };

/** Entries in brackets are disabled. */
function menu(rights: Partial<typeof owner>, HasGpsRtk = true, branch = 4.6, capability?: unknown) {
  const { config } = load('Vantile');
  // Changed after load and before the menu is built, since directLinkMenu takes no configuration
  // but asks the ConfigurationHandler singleton.
  config.Infos.ReleaseBranch = branch;
  config.Capabilities = [
    { Name: 'RemoteControlledMobileDeviceSupport', Enable: capability as boolean },
  ];
  const robot = Object.assign(new FleetRobotItem(), { HasGpsRtk });
  return directLinkMenu(robot, { ...owner, ...rights })
    .map(({ label, enabled }) => (enabled ? label : `(${label})`))
    .join(', ');
}

// The rows call menu while the table is built, before any test runs. The last two differ only in
// the capability: the text 'true' doesn't count, the boolean does.
it.each([
  ['an owner', menu({}), 'Remote Control, Discover GPS Area'],
  ['who may save nothing', menu({ canSave: false }), 'Remote Control, (Discover GPS Area)'],
  ['a robot without GPS', menu({ TechnicianRole: true }, false), 'Configuration, Remote Control'],
  [
    'a technician',
    menu({ TechnicianRole: true }),
    'Configuration, Remote Control, Discover GPS Area, Verify GPS Area',
  ],
  [
    "the maker's staff",
    menu({ RDRole: true }),
    'Configuration, Remote Control, Discover GPS Area, Verify GPS Area, Mqtt Subscriptions (RD only)',
  ],
  ['an old robot', menu({}, true, 4.5, 'true'), '(Remote Control), (Discover GPS Area)'],
  ['an old robot that can', menu({}, true, 4.5, true), 'Remote Control, Discover GPS Area'],
])('offers %s what there is', (_, offered, expected) => expect(offered).toBe(expected));
