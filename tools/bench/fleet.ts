import { arrangeRobots, type ListSettings } from '@app/cloud/fleet/list/arrange';
import { groupRobots } from '@app/cloud/fleet/list/group';
import { fillRobot, refreshRobot, type ServerRobot } from '@app/cloud/fleet/fleet-records';
import { FleetRobotItem } from '@app/model';
import { usualAccount } from '../../simulator/accounts/people';
import { Fleet } from '../../simulator/fleet/fleet';
import { fleetItem } from '../../simulator/fleet/fleet-routes';
import { type Benchmark, medianTime, milliseconds } from '../benchmark';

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

const statusText = (status: string) => status;

async function measure(count: number) {
  const cloud = new Fleet(count, 1);
  const download = JSON.stringify(
    cloud.seenBy(dealer).map((robot) => fleetItem(cloud, robot, dealer)),
  );
  const items = JSON.parse(download) as ServerRobot[];
  const build = () =>
    items.map((item) => {
      const robot = new FleetRobotItem();
      fillRobot(robot, item, statusText);
      return robot;
    });
  const robots = build();
  const statuses = items.slice(0, 50).map(({ SerialNumber, ...status }) => ({
    ...status,
    Robot: SerialNumber!,
  }));
  return {
    build: await medianTime(build),
    narrow: await medianTime(() => groupRobots(arrangeRobots(robots, settings), 'Status'), 31),
    whole: await medianTime(() => {
      const all = { ...settings, filterBy: [], filterByValue: [], words: [] };
      return groupRobots(arrangeRobots(robots, all), 'Dealer');
    }, 31),
    refresh: await medianTime(
      () => statuses.forEach((status, index) => refreshRobot(robots[index], status, statusText)),
      31,
    ),
  };
}

export default {
  title: 'fleet',
  async run() {
    const [usual, large] = [await measure(5000), await measure(50_000)];
    const row = (what: string, of: keyof typeof usual, goal?: number) =>
      [
        { count: '5,000', time: usual[of], goal },
        { count: '50,000', time: large[of], goal: goal && goal * 10 },
      ].map(({ count, time, goal }) => ({
        what: `${what} ${count} robots`,
        value: milliseconds(time),
        goal: goal ? milliseconds(goal) : undefined,
      }));
    return [
      ...row('build the records of', 'build'),
      ...row('filter, search, sort and group', 'narrow', 16),
      ...row('sort and group', 'whole', 16),
      ...row('refresh 50 of', 'refresh'),
    ];
  },
} satisfies Benchmark;
