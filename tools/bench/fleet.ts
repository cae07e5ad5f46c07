import { arrangeRobots, type ListSettings } from '@app/cloud/fleet/list/arrange';
import { groupRobots } from '@app/cloud/fleet/list/group';
import { fillRobot, refreshRobot, type ServerRobot } from '@app/cloud/fleet/fleet-records';
import { FleetRobotItem } from '@app/model';
import { usualAccount } from '../../simulator/accounts/people';
import { Fleet } from '../../simulator/fleet/fleet';
import { fleetItem } from '../../simulator/fleet/fleet-routes';
import { type Benchmark, median, medianTime, milliseconds } from '../benchmark';

const dealer = {
  ...usualAccount,
  id: 1,
  email: 'dealer@example.com',
  firstName: 'Marc',
  lastName: 'Delvaux',
  roles: [],
  view: 'fleet' as const,
  entityId: 20,
  entityName: 'Delvaux Green Care',
};

/** The heaviest list that a user can ask for. */
const settings: ListSettings = {
  filterBy: [{ from: 'filter', type: 'Online' }],
  filterByValue: [{ from: 'filterByValue', type: 'MetaStatus', value: 'Active' }],
  words: ['ar', '5.2'],
  sortBy: 'Name',
  sortOrder: 'ASC',
};

const everything = { ...settings, filterBy: [], filterByValue: [], words: [] };

const narrow = (robots: FleetRobotItem[]) => groupRobots(arrangeRobots(robots, settings), 'Status');
const whole = (robots: FleetRobotItem[]) =>
  groupRobots(arrangeRobots(robots, everything), 'Dealer');

function download(count: number, seed: number): ServerRobot[] {
  const cloud = new Fleet(count, seed);
  const items = cloud.seenBy(dealer).map((robot) => fleetItem(cloud, robot, dealer));
  return JSON.parse(JSON.stringify(items)) as ServerRobot[];
}

const build = (items: ServerRobot[]) =>
  items.map((item) => {
    const robot = new FleetRobotItem();
    fillRobot(robot, item);
    return robot;
  });

async function measure(items: ServerRobot[]) {
  const robots = build(items);
  const statuses = items
    .slice(0, 50)
    .map(({ SerialNumber, ...status }) => ({ ...status, Robot: SerialNumber! }));
  return {
    build: await medianTime(() => build(items), 31),
    narrow: await medianTime(() => narrow(robots), 31),
    whole: await medianTime(() => whole(robots), 31),
    refresh: await medianTime(
      () => statuses.forEach((status, index) => refreshRobot(robots[index], status)),
      31,
    ),
  };
}

/**
 * How many times as long the work takes for one large input as for ten small ones of the same size
 * in all. A single small one would stay in the processor's cache and say little about the work.
 * Both are timed by turns, so that a busy machine slows both.
 */
async function growth<T>(work: (input: T) => unknown, large: T, small: T[]): Promise<number> {
  const ratios: number[] = [];
  for (let run = 0; run < 31; run++) {
    const time = await medianTime(() => work(large), 1);
    ratios.push(time / (await medianTime(() => small.map(work), 1)));
  }
  return median(ratios);
}

/** Ten times as many robots may take ten times as long, and a sort a little more: n log n. */
const SORT_SHARE = Math.log(50_000) / Math.log(5000);

const times = (factor: number) => `${factor.toFixed(2)} times`;

export default {
  title: 'fleet',
  async run() {
    const large = download(50_000, 1);
    const small = Array.from({ length: 10 }, (_, index) => download(5000, index + 1));
    const [few, many] = [await measure(small[0]), await measure(large)];
    const row = (what: string, of: keyof typeof few, goal?: number) =>
      [
        { count: '5,000', time: few[of], goal },
        { count: '50,000', time: many[of], goal: goal && goal * 10 },
      ].map(({ count, time, goal }) => ({
        what: `${what} ${count} robots`,
        value: milliseconds(time),
        goal: goal ? milliseconds(goal) : undefined,
      }));
    return [
      ...row('build the records of', 'build'),
      {
        what: '  one fleet of 50,000 against ten of 5,000',
        value: times(await growth(build, large, small)),
        goal: times(1),
      },
      ...row('filter, search, sort and group', 'narrow', 16),
      {
        what: '  one fleet of 50,000 against ten of 5,000',
        value: times(await growth(narrow, build(large), small.map(build))),
        goal: times(SORT_SHARE),
      },
      ...row('sort and group', 'whole', 16),
      ...row('refresh 50 of', 'refresh'),
    ];
  },
} satisfies Benchmark;
