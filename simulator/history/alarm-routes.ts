import type { Account } from '../accounts/people';
import type { Robot } from '../fleet/robot';
import type { Api } from '../http/api';
import { dateText } from '../http/dates';
import { whereabouts } from '../life/lawn';
import type { Phase } from '../life/plan';
import { cyclesBetween } from '../life/statistics';
import { translate } from '../texts/tables';
import type { World } from '../world';

const DAYS_KEPT = 21;
const DAY = 86_400_000;

/** Every stretch in alarm of the last weeks, oldest first, the one that lasts included. */
function alarmPhases(world: World, robot: Robot): Phase[] {
  const now = robot.rest?.since ?? world.fleet.time.now;
  const from = Math.max(now - DAYS_KEPT * DAY, robot.installed ?? now);
  const past = cyclesBetween(robot, from, now).flatMap(({ phases }) => phases);
  return [...past, world.fleet.phase(robot, now)].filter(({ alarm }) => alarm);
}

const alarmRecord = (world: World, account: Account, robot: Robot, phase: Phase) => {
  const { name, type, nowhere } = phase.alarm!;
  const at = whereabouts(robot.lawn, phase, phase.from);
  return {
    Date: dateText(world.fleet.time.toOurs(phase.from)),
    Message: translate(account.languageId, `alarm.${name}`),
    FullMessage: translate(account.languageId, `alarm.${name}.details`),
    Key: `Alarm-${name}`,
    AlarmKind: type,
    Latitude: nowhere ? 0 : at.latitude,
    Longitude: nowhere ? 0 : at.longitude,
  };
};

export function alarmRoutes(api: Api, world: World): void {
  api.route('GET', 'RobotData/Alarms2/:robot', ({ account, params }) => {
    const robot = world.fleet.get(account, params['robot']);
    return {
      Alarms: alarmPhases(world, robot).map((phase) => alarmRecord(world, account, robot, phase)),
    };
  });
}
