/*
 * Serves a robot's past in several shapes: cycles with their durations and alarms, paths of
 * positions, and a log of events. Requests give moments in our time, which are parsed, checked and
 * turned into robots' time before the timeline is asked for cycles; on the way out, date turns
 * them back. Routes for a single cycle go through cycleOf, and those for a period through
 * cyclesDuring. Everything is worked out anew from the phases at each request, and nothing is
 * stored here.
 */
import { RobotStatus } from '@app/model';
import dayjs from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat.js';
import timezone from 'dayjs/plugin/timezone.js';
import utc from 'dayjs/plugin/utc.js';
import { outline } from '../fleet/outline';
import type { Account } from '../accounts/people';
import type { Robot } from '../fleet/robot';
import type { Api, SignedInCall } from '../http/api';
import { Refusal } from '../http/refusal';
import { dateText } from '../http/dates';
import { whereabouts } from '../life/lawn';
import type { Cycle, Phase } from '../life/plan';
import { Random } from '../random';
import type { World } from '../world';
import { cyclesDuring, cycleSoFar, lastMoment } from './timeline';

// Must run before the routes parse anything: dayjs.tz needs both the utc and the timezone plugin,
// and formats such as 'YYYYMMDD' need customParseFormat.
dayjs.extend(utc);
dayjs.extend(timezone);
dayjs.extend(customParseFormat);

const SECOND = 1000;
const HOUR = 3600 * SECOND;
/** Between two points of a path; longer when there would be too many. */
const PATH_STEP = 20 * SECOND;
/**
 * At 20 seconds a step this is reached after 40,000 seconds, about 11 hours; beyond that the steps
 * grow.
 */
const MOST_POINTS = 2000;

/** Under trees a robot doesn't know for a moment where it is, and says so with two zeros. */
const isLost = (robot: Robot, time: number) => new Random(`${robot.serial} ${time}`).chance(0.01);
/** Now and then a cycle never reaches the cloud: its number is missing. Those with an alarm are told at once. */
const hasArrived = ({ number, phases }: Cycle) =>
  number % 19 !== 5 || phases.some(({ alarm }) => alarm);

/** The parts of a lawn take turns. */
const areas = ['North', 'South', 'Orchard'];

/** What has brought a robot into a state, as its log names it. */
const events: Partial<Record<RobotStatus, string>> = {
  [RobotStatus.LeaveStation]: 'BatteryFull',
  [RobotStatus.Border]: 'BorderReached',
  [RobotStatus.Work]: 'FieldReached',
  [RobotStatus.GoChargeStation]: 'BatteryLow',
  [RobotStatus.GoUnloadStation]: 'BasketFull',
  [RobotStatus.Unloading]: 'PitReached',
  [RobotStatus.Charge]: 'StationReached',
  [RobotStatus.WaitStation]: 'ScheduleWait',
};

/** "00:05:07.25", with "1." before it for a day. */
function span(duration: number): string {
  const days = Math.floor(duration / (24 * HOUR));
  // Reads the duration as a moment after the start of 1970 and cuts the clock out of its ISO text,
  // down to hundredths. Whole days fall out of that clock, so they are counted apart: 26 hours, 3
  // minutes and 4 seconds give "1.02:03:04.00".
  const clock = new Date(duration).toISOString().slice(11, 22);
  return days ? `${days}.${clock}` : clock;
}

const read = (value: string | undefined, parse: (text: string) => dayjs.Dayjs): number => {
  const time = parse(value ?? '');
  // Without this check an unreadable date would go on as NaN into all the comparisons of times.
  if (!time.isValid()) throw new Refusal(400, 'global.messages.badRequest');
  return time.valueOf();
};

/** Where a robot has been, its cycles, and what happened in them. */
export function historyRoutes(api: Api, world: World): void {
  const robotOf = ({ account, params }: SignedInCall) => world.fleet.get(account, params['robot']);
  const date = (time: number) => dateText(world.fleet.time.toOurs(time));

  const cycleOf = (call: SignedInCall): { robot: Robot; cycle: Cycle } => {
    const robot = robotOf(call);
    const cycle = cycleSoFar(world.fleet, robot, Number(call.params['cycle']));
    // A cycle that never arrived gets the same 404 as one that does not exist, in keeping with the
    // list of cycles, which leaves it out.
    if (!cycle || !hasArrived(cycle)) throw new Refusal(404);
    return { robot, cycle };
  };

  const alarms = (robot: Robot, { number, phases }: Cycle) =>
    phases.flatMap(({ alarm, from }, index) => {
      if (!alarm) return [];
      const at = whereabouts(robot.lawn, phases[index], from);
      // StateBefore is read from the phase before, so an alarm needs one ahead of it in its cycle.
      return {
        Severity: 'Real',
        Type: alarm.type,
        SubType: alarm.subType ?? null,
        StateBefore: phases[index - 1].status,
        Category: alarm.type.startsWith('Task') ? 'Task' : 'Hardware',
        Timestamp: date(from),
        CycleId: number,
        GPSPosition: alarm.nowhere ? null : { Latitude: at.latitude, Longitude: at.longitude },
      };
    });

  /** Small things that a robot solves by itself: now and then one kind, several times, and another once. */
  const warnings = ({ number }: Cycle) =>
    number % 4 === 1
      ? Array.from({ length: 1 + (number % 3) }, (_unused, index) => ({
          WarningId: index < 2 ? 12 : 31,
        }))
      : [];

  const durations = (phases: readonly Phase[]) => {
    const hours: Record<string, { Duration: number; Display: string }> = {};
    for (const { status, from, to } of phases) {
      // Adds up all phases with the same status, in hours. Work of 30 and then 45 minutes gives
      // 0.5 and then 1.25, shown as "01:15:00".
      const Duration = (hours[status]?.Duration ?? 0) + (to - from) / HOUR;
      hours[status] = { Duration, Display: span(Duration * HOUR).slice(0, 8) };
    }
    return hours;
  };

  const cycleType = (robot: Robot) => (robot.collectsBalls ? 'Collect' : 'Mow');

  // Both days are those of the person; the second one is not included.
  api.route('GET', 'RobotData/Cycles/:robot/:from/:to', (call) => {
    const robot = robotOf(call);
    // A day starts at midnight in the person's time zone, so 20250310 to 20250311 covers just the
    // tenth as they know it.
    const [from, to] = ['from', 'to'].map((name) =>
      world.fleet.time.fromOurs(
        read(call.params[name], (text) => dayjs.tz(text, 'YYYYMMDD', call.account.timeZone)),
      ),
    );
    // Drops, for example, cycles 5, 24 and 43, unless an alarm happened in them.
    const cycles = cyclesDuring(world.fleet, robot, from, to).filter(hasArrived);
    return cycles.map((cycle) => ({
      CycleId: cycle.number,
      StartT: date(cycle.from),
      EndT: date(cycle.to),
      Type: cycleType(robot),
      ParcelName: areas[cycle.number % areas.length],
      Score: cycle.score,
      DeltaScore: 0,
      SubCycles: cycle.phases.map(({ status, from }) => ({ S: status, T: date(from) })),
      Durations: durations(cycle.phases),
      Alarms: alarms(robot, cycle),
      Warnings: warnings(cycle),
    }));
  });

  // Samples where the robot was, from the start up to but not including the end. The phases must
  // be in order of time, because the index only moves forward. Whether a point is lost depends on
  // serial and time alone, so the same moment gives the same answer at each request.
  const path = (robot: Robot, cycles: readonly Cycle[], from: number, to: number) => {
    // A whole day would need 4,320 points at 20 seconds; it gets a step of 43.2 seconds and 2,000
    // points instead.
    const step = Math.max(PATH_STEP, (to - from) / MOST_POINTS);
    const phases = cycles.flatMap((cycle) => cycle.phases);
    const points = [];
    for (let time = from, index = 0; time < to && index < phases.length; time += step) {
      // A phase ends just before its `to`, so a point at exactly that time belongs to the next
      // one. A long step can skip several short phases.
      while (phases[index] && phases[index].to <= time) index++;
      // The loop above may have run past the last phase, and then there is nothing left to place.
      if (phases[index])
        points.push({
          time,
          phase: phases[index],
          at: isLost(robot, time)
            ? { latitude: 0, longitude: 0 }
            : whereabouts(robot.lawn, phases[index], time),
        });
    }
    return points;
  };

  api.route('GET', 'RobotData/cycles/path/:robot/:cycle', (call) => {
    const { robot, cycle } = cycleOf(call);
    return {
      CycleId: cycle.number,
      From: date(cycle.from),
      To: date(cycle.to),
      CycleType: cycleType(robot),
      Positions: path(robot, [cycle], cycle.from, cycle.to).map(({ time, phase, at }) => ({
        Latitude: at.latitude,
        Longitude: at.longitude,
        Status: phase.status,
        DateTime: date(time),
      })),
      Alarms: alarms(robot, cycle),
      GeoJson: outline(robot),
    };
  });

  api.route('GET', 'RobotData/Positions/:robot/:from/:to', (call) => {
    const robot = robotOf(call);
    const { time } = world.fleet;
    // These are 14 digits in UTC: 20250310143000 is half past two in the afternoon of 10 March.
    const [from, to] = ['from', 'to'].map((name) =>
      time.fromOurs(read(call.params[name], (text) => dayjs.utc(text, 'YYYYMMDDHHmmss'))),
    );
    const cycles = cyclesDuring(world.fleet, robot, from, to);
    // The next line reads the first cycle, so there must be one.
    if (!cycles.length) return { Positions: [] };
    // Keeps the path within what is known: not before the first cycle found, and not after the
    // robot's last moment.
    const start = Math.max(from, cycles[0].from);
    const end = Math.min(to, lastMoment(world.fleet, robot));
    return {
      Positions: path(robot, cycles, start, end).map(({ time, at }, Index) => ({
        Index,
        Latitude: at.latitude,
        Longitude: at.longitude,
        Date: date(time),
      })),
    };
  });

  /** What goes on at midnight is told once more then. */
  const happenings = (cycles: readonly Cycle[], { timeZone }: Account) =>
    cycles.flatMap(({ phases }) =>
      phases.flatMap((phase) => {
        // The duration runs from the given moment to the end of the phase, so the entry at
        // midnight tells only what is left. The battery is that of the phase's start in both.
        const entry = (event: string, from: number) => ({
          details: `Battery ${phase.batteryFrom} %`,
          duration: span(phase.to - from),
          event,
          state: phase.status,
          time: date(from),
        });
        const begin = world.fleet.time.toOurs(phase.from);
        // endOf('day') is the last millisecond of the person's day, and one more makes midnight.
        // Its distance from the beginning is then added to the phase's start: a phase of two hours
        // from 23:30 is split after 30 minutes, and its second entry lasts 1.5 hours.
        const midnight = dayjs.tz(begin, timeZone).endOf('day').valueOf() + 1 - begin + phase.from;
        // An alarm names the event before the table does, and a status that the table lacks
        // becomes 'StateChanged'. A phase is split once at most, and one that ends at midnight or
        // earlier is not split.
        return [
          entry(phase.alarm?.type ?? events[phase.status] ?? 'StateChanged', phase.from),
          ...(midnight < phase.to ? [entry('DaySplit', midnight)] : []),
        ];
      }),
    );

  api.route('GET', 'History/:robot/cycle/:cycle', (call) => {
    const { cycle } = cycleOf(call);
    return {
      From: date(cycle.from),
      To: date(cycle.to),
      HistoryEvents: happenings([cycle], call.account).map(
        ({ details, duration, event, state, time }) => ({
          Details: details,
          FullDuration: duration,
          StartEvent: event,
          StateServer: state,
          TimeStamp: time,
        }),
      ),
    };
  });

  // The two moments are local ones; the offset (in minutes) says of where.
  api.route('GET', 'History/list', ({ account, query }) => {
    const robot = world.fleet.get(account, query['SerialNumber'] ?? '');
    // The texts are read as if they were UTC, and taking the offset away gives the true moment:
    // 10:00 with an offset of 120 is 08:00 UTC. Without an offset they count as UTC.
    const offset = Number(query['Offset'] ?? 0) * 60 * SECOND;
    const [from, to] = ['DateFrom', 'DateTo'].map((name) =>
      world.fleet.time.fromOurs(read(query[name], (text) => dayjs.utc(text)) - offset),
    );
    // Carries the same entries as the log of a single cycle, but under short keys.
    return happenings(cyclesDuring(world.fleet, robot, from, to), account).map(
      ({ details, duration, event, state, time }) => ({
        D: details,
        FD: duration,
        SE: event,
        SS: state,
        TS: time,
      }),
    );
  });
}
