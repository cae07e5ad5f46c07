/*
 * Answers with a robot's alarms of its last three weeks. The window ends at its last moment, and
 * each phase found there becomes an entry in the person's language.
 */
import type { Account } from '../accounts/people';
import type { Robot } from '../fleet/robot';
import type { Api } from '../http/api';
import { dateText } from '../http/dates';
import { whereabouts } from '../life/lawn';
import type { Phase } from '../life/plan';
import { translate } from '../texts/tables';
import type { World } from '../world';
import { alarmsDuring, lastMoment } from './timeline';

const KEPT = 21 * 86_400_000;

export function alarmRoutes(api: Api, world: World): void {
  const alarm = (account: Account, robot: Robot, phase: Phase) => {
    // Expects a phase with an alarm. One that happened nowhere is given zeros as its place.
    const { name, type, nowhere } = phase.alarm!;
    // The place is where the robot was when the alarm began.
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

  api.route('GET', 'RobotData/Alarms2/:robot', ({ account, params }) => {
    const robot = world.fleet.get(account, params['robot']);
    const until = lastMoment(world.fleet, robot);
    // Both bounds are in robots' time; only the answer is converted to ours.
    const alarms = alarmsDuring(world.fleet, robot, until - KEPT, until);
    return { Alarms: alarms.map((phase) => alarm(account, robot, phase)) };
  });
}
