import type { Account } from '../accounts/people';
import { type Api, Refusal } from '../http/api';
import type { World } from '../world';
import { featuresByProfile } from './features';
import type { Robot } from './robot';

const date = (time: number) => new Date(time).toISOString().slice(0, 19) + 'Z';

/** How long ago, in the cloud's short form. */
function ago(time: number): string {
  const minutes = Math.max(0, Math.floor((Date.now() - time) / 60_000));
  if (minutes < 60) return `${minutes} min`;
  if (minutes < 1440) return `${Math.floor(minutes / 60)} h`;
  return `${Math.floor(minutes / 1440)} d`;
}

const position = (robot: Robot) =>
  robot.position && {
    Latitude: robot.position.latitude,
    Longitude: robot.position.longitude,
    DateTime: date(robot.lastSeen),
  };

const fleetItem = (robot: Robot, account: Account) => ({
  RobotId: robot.id,
  SerialNumber: robot.serial,
  EntityUnitId: robot.entityId,
  Name: robot.name,
  CurrentVersion: robot.version,
  Status: robot.status,
  MacAddress: robot.mac,
  Date: date(robot.lastSeen),
  Delta: ago(robot.lastSeen),
  LastConnection: date(robot.lastSeen),
  IsFavorite: false,
  IsInCurrentUserEntity: robot.entityId === account.entityId || account.robots === 'one',
  IsOnline: robot.online,
  HasGpsRtk: robot.hasGpsRtk,
  HasVsb: robot.hasVsb,
  HasPhoneNumber: robot.hasPhoneNumber,
  EstimatedBatteryLevel: robot.battery,
  Footprint: robot.site.customer,
  Dealer: robot.dealer,
  DataProfileType: robot.profile,
  RobotType: `robotType.${robot.family}`,
  GetBetaSWFromGroup: false,
  CurrentPeriodStartDate: robot.installed && date(robot.installed),
  Position: position(robot),
  Statistics: {
    LastScore: robot.statistics.score,
    MinScoreLast5Days: robot.statistics.lowestScore,
    AmountCyclesMowLast5Days: robot.statistics.cyclesShare,
    WorkTimeLast5Days: robot.statistics.workShare,
    TotalDistance: robot.statistics.distance,
    TotalDuration: robot.statistics.hours,
    FirstInstallDate: robot.installed && date(robot.installed),
  },
  CyclesStatistics: {
    RealAlarmsCount: robot.statistics.alarms,
    ActiveDurationTotal: robot.statistics.active,
    WaitingDurationTotal: robot.statistics.waiting,
  },
});

/** The fleet, the last statuses of some of its robots, and what each data profile may do. */
export function fleetRoutes(api: Api, { fleet }: World): void {
  api.route('GET', 'featuresprofiles', () => featuresByProfile);

  api.route('GET', 'fleet2/all', ({ account, query }) => {
    const robots = fleet.of(account);
    const items = query['Count'] === '0' ? [] : robots;
    return { RobotItems: items.map((robot) => fleetItem(robot, account)), Total: robots.length };
  });

  api.route('POST', 'RobotData/LastStatuses', ({ account, body }) => {
    if (!Array.isArray(body)) throw new Refusal(400, 'global.messages.badRequest');
    const wanted = new Set(body.map((serial) => String(serial).toUpperCase()));
    return {
      StatusesInfo: fleet
        .of(account)
        .filter((robot) => wanted.has(robot.serial))
        .map((robot) => ({
          Robot: robot.serial,
          Status: robot.status,
          EstimatedBatteryLevel: robot.battery,
          Date: date(robot.lastSeen),
          Delta: ago(robot.lastSeen),
          IsOnline: robot.online,
          Position: position(robot),
        })),
    };
  });
}
