import type { FleetRobotItem } from '@app/model';

type Key = string | number;

function keyOf(field: string): (robot: FleetRobotItem) => Key {
  if (field === 'Name') return ({ CleanedName }) => CleanedName.replace(/\s/g, '');
  return (robot) => {
    const value = robot[field as keyof FleetRobotItem];
    return typeof value === 'string' ? value.toLocaleUpperCase() : Number(value) || 0;
  };
}

/** Robots whose keys are the same, or can't be compared, stay in the order in which they came, upwards as downwards. */
export function sortRobots(
  robots: readonly FleetRobotItem[],
  sortBy: string,
  sortOrder: string,
): FleetRobotItem[] {
  const key = keyOf(sortBy.trim() || 'LastScore');
  const [before, after] = sortOrder === 'ASC' ? [-1, 1] : [1, -1];
  return robots
    .map((robot) => ({ robot, key: key(robot) }))
    .sort((a, b) => (a.key < b.key ? before : a.key > b.key ? after : 0))
    .map(({ robot }) => robot);
}
