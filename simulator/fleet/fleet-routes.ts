/*
 * Turns robots and their current state into the answers the application reads: the whole fleet,
 * the last statuses of chosen robots, and the features of each profile. The full item and the
 * short refresh share one function for status, battery and position, so both tell the same about a
 * robot at the same moment. What an account may see is decided by the fleet, not here.
 */
import { setImmediate } from 'node:timers/promises';
import { RobotType } from '@app/model';
import type { Account } from '../accounts/people';
import type { Api } from '../http/api';
import { texts } from '../http/body';
import { ago, dateText, NEVER } from '../http/dates';
import type { World } from '../world';
import { featuresByProfile } from './features';
import type { Fleet, State } from './fleet';
import type { Robot } from './robot';

/**
 * Share of the hours since installation that count as driven. After 1000 hours that is 570 hours,
 * and at 2160 metres an hour 1,231,200 metres.
 */
const DRIVES = 0.57;
const METRES_AN_HOUR = 2160;

/** Last report, last position: the part of a robot that every status refresh brings again. */
function report({ status, battery, online, seen, position }: State) {
  // A robot never seen gets the fixed "never" date and an empty delta. It may still have a
  // position, which then carries that date too.
  const date = seen === null ? NEVER : dateText(seen);
  return {
    Status: status ?? undefined,
    EstimatedBatteryLevel: battery,
    IsOnline: online,
    Date: date,
    Delta: seen === null ? '' : ago(seen),
    Position: position && {
      Latitude: position.latitude,
      Longitude: position.longitude,
      DateTime: date,
    },
  };
}

export function fleetItem(fleet: Fleet, robot: Robot, account: Account) {
  const state = fleet.state(robot);
  const statistics = fleet.statistics(robot);
  // Robots are dated in the fleet's own time, which is converted before it goes out. A robot never
  // installed keeps null here and has zero hours below.
  const installed = robot.installed && dateText(fleet.time.toOurs(robot.installed));
  // Both ends are in the fleet's time, so no conversion is needed for a difference.
  const hours = robot.installed
    ? Math.round(((fleet.time.now - robot.installed) / 3_600_000) * DRIVES)
    : 0;
  return {
    RobotId: robot.id,
    SerialNumber: robot.serial,
    EntityUnitId: robot.entityId,
    Name: robot.name,
    CurrentVersion: robot.version,
    MacAddress: robot.mac,
    ...report(state),
    LastConnection: state.seen === null ? NEVER : dateText(state.seen),
    IsFavorite: fleet.isFavourite(account, robot),
    IsInCurrentUserEntity: robot.entityId === account.entityId,
    HasGpsRtk: robot.hasGpsRtk,
    HasVsb: robot.hasVsb,
    HasPhoneNumber: robot.hasPhoneNumber,
    Footprint: robot.customer,
    Dealer: robot.dealer,
    DataProfileType: robot.profile,
    RobotType: `robotType.${RobotType[robot.type]}`,
    GetBetaSWFromGroup: robot.id % 7 === 0,
    CurrentPeriodStartDate: installed,
    Statistics: {
      LastScore: statistics.lastScore,
      MinScoreLast5Days: statistics.lowestScore,
      AmountCyclesMowLast5Days: statistics.active,
      WorkTimeLast5Days: statistics.working,
      TotalDistance: hours * METRES_AN_HOUR,
      TotalDuration: hours,
      FirstInstallDate: installed,
    },
    CyclesStatistics: {
      RealAlarmsCount: statistics.alarms,
      ActiveDurationTotal: statistics.activeHours,
      WaitingDurationTotal: statistics.waitingHours,
    },
  };
}

/** The fleet, the last statuses of some of its robots, and what each data profile may do. */
export function fleetRoutes(api: Api, world: World): void {
  api.route('GET', 'featuresprofiles', () => featuresByProfile);

  api.route('GET', 'fleet2/all', async ({ account, query }) => {
    const robots = world.fleet.seenBy(account);
    const RobotItems = [];
    // With a count of 0 the caller wants the total only, so no items are built. The comparison is
    // with text, as query values are strings.
    for (const robot of query['Count'] === '0' ? [] : robots) {
      RobotItems.push(fleetItem(world.fleet, robot, account));
      // A large fleet takes a while. Others are answered meanwhile, as by a cloud of many machines.
      if (RobotItems.length % 250 === 0) await setImmediate();
    }
    return { RobotItems, Total: robots.length };
  });

  // Serials that are unknown, or belong to robots this account does not see, are left out without
  // an error, so the answer can be shorter than the question. The filter removes undefined, which
  // is what the later assertions rely on.
  api.route('POST', 'RobotData/LastStatuses', ({ account, body }) => ({
    StatusesInfo: texts(body)
      .map((serial) => world.fleet.find(serial))
      .filter((robot) => robot !== undefined && world.fleet.sees(account, robot))
      .map((robot) => ({ Robot: robot!.serial, ...report(world.fleet.state(robot!)) })),
  }));
}
