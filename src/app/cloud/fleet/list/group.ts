import {
  DataProfile,
  type FleetRobotItem,
  MetaStatus,
  RobotColorType,
  RobotType,
} from '@app/model';

export interface FleetGroup {
  /** What the robots have in common. */
  label: unknown;
  group: FleetRobotItem[];
}

/** The order of groups that have one of their own. What is not listed comes first. */
const orders = new Map<string, readonly unknown[]>([
  [
    'Color',
    [RobotColorType.Green, RobotColorType.Orange, RobotColorType.Red, RobotColorType.Black],
  ],
  ['MetaStatus', [MetaStatus.Active, MetaStatus.Waiting, MetaStatus.Off]],
  [
    'RobotType',
    [RobotType.Vantile, RobotType.Lumbra, RobotType.Retrivo, RobotType.Kt500, RobotType.Unknown],
  ],
  [
    'DataProfile',
    [DataProfile.Premium, DataProfile.PremiumPlus, DataProfile.Basic, DataProfile.Offline],
  ],
]);

/** Gathers the robots by a field of theirs. In a group they keep the order in which they come. */
export function groupRobots(robots: readonly FleetRobotItem[], groupBy: string): FleetGroup[] {
  const groups = new Map<unknown, FleetRobotItem[]>();
  for (const robot of robots) {
    const label = robot[groupBy as keyof FleetRobotItem];
    const group = groups.get(label);
    if (group) group.push(robot);
    else groups.set(label, [robot]);
  }
  const order = orders.get(groupBy);
  const rank = (label: unknown) =>
    order ? order.indexOf(label) : typeof label === 'string' ? label.toLowerCase() : Number(label);
  return [...groups]
    .map(([label, group]) => ({ label, group, rank: rank(label) }))
    .sort((a, b) => (a.rank < b.rank ? -1 : a.rank > b.rank ? 1 : 0))
    .map(({ label, group }) => ({ label, group }));
}
