import type { FleetRobotItem } from '@app/model';

type Key = string | number;

function keyOf(field: string): (robot: FleetRobotItem) => Key {
  const [textOf, toKey] =
    field === 'Name'
      ? [
          ({ CleanedName }: FleetRobotItem) => CleanedName,
          (text: string) => text.replace(/\s/g, ''),
        ]
      : [
          (robot: FleetRobotItem) => robot[field as keyof FleetRobotItem],
          (text: string) => text.toLocaleUpperCase(),
        ];
  // Many robots share a text: sites have several, and dealers and versions come again and again.
  const keys = new Map<string, string>();
  return (robot) => {
    const value = textOf(robot);
    if (typeof value !== 'string') return Number(value) || 0;
    let key = keys.get(value);
    if (key === undefined) keys.set(value, (key = toKey(value)));
    return key;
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
