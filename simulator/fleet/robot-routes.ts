/*
 * Registers the HTTP routes that read or change a single robot. Most handlers get it through
 * robotOf, which lets Fleet decide whether the account may see it, and then work on the fleet's
 * own object, so what a PUT changes shows in the next GET. Enrolment takes another way: it finds
 * the robot by serial and activation code, since its future owner does not see it yet. Some routes
 * name a claim as their last argument, while others look up claims themselves and leave out parts
 * of the answer.
 */
import { ClaimKeys, RobotStatus, RobotType } from '@app/model';
import { people } from '../accounts/people';
import type { Api, SignedInCall } from '../http/api';
import { Refusal } from '../http/refusal';
import { filledText, numbers, record } from '../http/body';
import { dateText } from '../http/dates';
import type { World } from '../world';
import { fieldTypes } from './field-types';
import { outline } from './outline';
import type { Robot } from './robot';
import { group, versions } from './versions';

const DAY = 86_400_000;

/**
 * Indexed by the number of a DataProfile, so the order must follow that enum; moving an entry
 * would give robots the wrong key.
 */
const profileNames = ['premium', 'basic', 'offline', 'premiumPlus'];

/** One robot's pages: identity, software, owners, modem, field types; favourites and wake-up calls. */
export function robotRoutes(api: Api, world: World): void {
  // Fleet.get refuses with the same 404 whether the robot is unknown or just not visible to this
  // person, so the handlers need no check of their own.
  const robotOf = ({ account, params }: SignedInCall) => world.fleet.get(account, params['robot']);

  api.route('GET', 'Robot/:robot', (call) => {
    const robot = robotOf(call);
    // The activation code is what enrolment asks for, so without this claim the answer holds null
    // instead.
    const mayKnow = world.accounts.has(call.account, ClaimKeys.CanSeeActivationCode);
    return {
      Id: robot.id,
      SerialNumber: robot.serial,
      Name: robot.name,
      Dealer: robot.dealer,
      ActivationCode: mayKnow ? robot.activationCode : null,
      StationId: robot.stationId,
      EntityUnitId: robot.entityId,
      EntityUnitName: robot.customer,
    };
  });

  api.route('PUT', 'Robot/:robot/favorite', (call) =>
    world.fleet.toggleFavourite(call.account, robotOf(call)),
  );

  api.route('GET', 'Robot/:robot/geojson', (call) => ({ Value: outline(robotOf(call)) }));

  api.route('GET', 'Robot/:robot/entitytree', (call) => {
    const robot = robotOf(call);
    // Runs from the top of the tree down to the customer. The first entry needs an account in
    // people whose view is 'everything'.
    return [{ Name: people.find(({ view }) => view === 'everything')!.entityName }]
      .concat({ Name: robot.dealer })
      .concat({ Name: robot.customer });
  });

  // One period for each year since the installation; the current one has no end yet.
  api.route('GET', 'Robot/:robot/installDates', (call) => {
    const { installed } = robotOf(call);
    if (!installed) return [];
    const first = new Date(world.fleet.time.toOurs(installed));
    const thisYear = new Date().getUTCFullYear();
    return Array.from({ length: thisYear - first.getUTCFullYear() + 1 }, (_unused, index) => {
      const year = first.getUTCFullYear() + index;
      // The first period starts at the installation itself, later ones on a day in March that
      // depends on the year: for 2026, 2026 * 7 % 20 is 2, which gives 3 March. Past periods end
      // on 12 November, or at their start if the robot was installed later than that. The filter
      // below drops the current year until its March day has come.
      const start = index ? Date.UTC(year, 2, 1 + ((year * 7) % 20)) : first.getTime();
      return {
        Year: year,
        Start: dateText(start),
        End: year < thisYear ? dateText(Math.max(start, Date.UTC(year, 10, 12))) : null,
      };
    }).filter(({ Start }) => new Date(Start).getTime() <= Date.now());
  });

  api.route('GET', 'Warranty/robot/:robot', (call) => {
    const { installed, id } = robotOf(call);
    // Stays null for a robot that was never installed. Ids divisible by 3 show only the computed
    // date, so that both forms of the answer occur.
    const date = installed && dateText(world.fleet.time.toOurs(installed));
    return { InstallationDate: id % 3 ? date : null, ComputedInstallationDate: date };
  });

  api.route('GET', 'Version/all', () => versions.map((Name, index) => ({ Id: index + 1, Name })));

  api.route('GET', 'Robot/:robot/version', (call) => {
    const robot = robotOf(call);
    // The robot's own wish goes before that of its group, and the status compares the result with
    // the version it runs now.
    const wanted = robot.wantedVersion ?? group.wanted;
    return {
      Robot: { SerialNumber: robot.serial },
      LastKnownVersion: { Name: robot.version },
      RobotVersionStatus: {
        ResourceKey: `robotVersionStatus.${wanted === robot.version ? 'upToDate' : 'updatePending'}`,
      },
      StatusMessage: null,
      ExpectedVersion: robot.wantedVersion && { Name: robot.wantedVersion },
      RobotGroup: {
        Name: group.Name,
        ExpectedVersion: { Name: group.wanted },
        ExpectedBetaVersion: { Name: group.beta },
        VersionStatus: { ResourceKey: 'versionStatus.released' },
      },
      LastUpdateRequest: dateText(Date.now() - (robot.id % 90) * DAY),
    };
  });

  api.route(
    'PUT',
    'Robot/:robot/version',
    (call) => {
      const wanted = call.body;
      // Null takes back the robot's own wish, so that the group's counts again. Any other value
      // must be in the list, or nothing is changed.
      if (wanted !== null && !versions.includes(wanted as string)) throw new Refusal(422);
      robotOf(call).wantedVersion = wanted as string | null;
    },
    ClaimKeys.CanModifyRobotVersion,
  );

  // Everybody's page asks for it; what it holds depends on the person's rights.
  api.route('GET', 'nexil/robot/:robot', (call) => {
    const robot = robotOf(call);
    const { accounts } = world;
    const all = accounts.has(call.account, ClaimKeys.CanSeeNexilInformation);
    // The wider claim includes the narrower one. With neither, the id is empty and there are no
    // properties; with only the VPN claim, the host name is the single property.
    const host = all || accounts.has(call.account, ClaimKeys.CanSeeVPNLink);
    const property = (name: string, Value: string) => ({
      Name: `nexil.propertyType.${name}`,
      Value,
    });
    return {
      NexilId: host ? `NX-${40_000 + robot.id}` : '',
      Properties: [
        ...(host ? [property('mainboardHostName', robot.serial.toLowerCase())] : []),
        ...(all
          ? [
              property('robotType', RobotType[robot.type]),
              property('macAddress', robot.mac),
              property('modem', 'LTE Cat 4'),
              property('signal', `-${60 + (robot.id % 40)} dBm`),
            ]
          : []),
      ],
    };
  });

  api.route('GET', 'simrenewal/:robot', (call) => ({
    Profile: `dataProfileType.${profileNames[robotOf(call).profile]}`,
  }));

  api.route('GET', 'fieldtype', () => fieldTypes);
  api.route('GET', 'fieldtype/:robot', (call) => robotOf(call).fieldTypes);
  api.route(
    'PUT',
    'fieldtype/:robot',
    (call) => {
      const ids = numbers(record(call.body)['FieldTypeIds']);
      // One unknown id refuses the whole list, before anything is stored. An empty list passes and
      // leaves the robot without field types.
      if (!ids.every((id) => fieldTypes.some(({ Id }) => Id === id)))
        throw new Refusal(422, 'fieldType.messages.unknown');
      robotOf(call).fieldTypes = ids;
    },
    ClaimKeys.CanManageTypeOfField,
  );

  // A robot that can be phoned comes online, and waits where it stands.
  api.route(
    'POST',
    'Robot/wakeup',
    ({ account, body }) => {
      const robot = world.fleet.get(account, String(body));
      // This is a normal answer and not a refusal; the robot stays as it was.
      if (!robot.hasPhoneNumber) return 'failed';
      robot.rest = {
        status: RobotStatus.Idle,
        online: true,
        battery: 60,
        since: world.fleet.time.now,
      };
      // Fleet.state lays forced values over the rest, so older ones would hide the state that was
      // just set.
      robot.forced = {};
      world.tellAbout(robot);
      return 'completed';
    },
    ClaimKeys.CanDoWakeup,
  );

  api.route('GET', 'Robot/Find/:serial/:code', ({ params }) => {
    const robot = enrollable(params['serial'], params['code']);
    return { SerialNumber: robot.serial, Name: robot.name, EntityUnitName: robot.dealer };
  });

  const add = ({ account, body }: SignedInCall) => {
    const request = record(body);
    const robot = enrollable(
      filledText(request, 'RobotSerial'),
      filledText(request, 'ActivationCode'),
    );
    robot.name = filledText(request, 'RobotName');
    robot.stationId = filledText(request, 'StationId');
    // From here on the robot belongs to the person's entity: Fleet.sees lets them see it, and
    // enrollable refuses it to the next one.
    robot.entityId = account.entityId;
  };
  api.route('POST', 'Robot/AddRobot', add, ClaimKeys.CanAddFirstRobot);
  api.route(
    'POST',
    'Robot/AddFirst',
    (call) => {
      // Goes first, because a refused enrolment throws and must leave the roles as they are.
      add(call);
      // The first robot makes a new user an owner.
      call.account.roles = call.account.roles.map((role) =>
        role === 'NewUser' ? 'StandardUser' : role,
      );
    },
    ClaimKeys.CanAddFirstRobot,
  );

  function enrollable(serial: string, code: string): Robot {
    const robot = world.fleet.find(serial);
    // An unknown serial and a wrong code give the same answer. Only somebody with the right code
    // gets to the next check and learns that the robot has an owner.
    if (!robot || robot.activationCode !== code.toUpperCase()) throw new Refusal(404);
    if (robot.entityId) throw new Refusal(403, 'registration.messages.robotAlreadyOwned');
    return robot;
  }
}
