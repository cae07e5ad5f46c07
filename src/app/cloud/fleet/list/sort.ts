import type { FleetRobotItem } from '@app/model';

type Key = string | number;

const withoutBlanks = (text: string) => text.replace(/\s/g, '');
const upperCase = (text: string) => text.toLocaleUpperCase();

/**
 * Robots whose keys are the same, or can't be compared, stay in the order in which they came,
 * upwards as downwards.
 */
export function sortRobots(
  robots: readonly FleetRobotItem[],
  sortBy: string,
  sortOrder: string,
): FleetRobotItem[] {
  const name = sortBy.trim() || 'LastScore';
  const [field, toKey] = name === 'Name' ? ['CleanedName', withoutBlanks] : [name, upperCase];

  // Scores, dealers, versions and the names of sites come again and again: each is compared once.
  const byValue = new Map<unknown, FleetRobotItem[]>();
  const byKey = new Map<Key, FleetRobotItem[]>();
  for (const robot of robots) {
    const value = robot[field as keyof FleetRobotItem];
    let same = byValue.get(value);
    if (!same) {
      const key = typeof value === 'string' ? toKey(value) : Number(value) || 0;
      same = byKey.get(key) ?? [];
      byKey.set(key, same);
      byValue.set(value, same);
    }
    same.push(robot);
  }

  const [before, after] = sortOrder === 'ASC' ? [-1, 1] : [1, -1];
  const lists = [...byKey].sort(([a], [b]) => (a < b ? before : a > b ? after : 0));
  // Its length is known: a large array that grows is copied again and again.
  const sorted = new Array<FleetRobotItem>(robots.length);
  let at = 0;
  for (const [, same] of lists) for (const robot of same) sorted[at++] = robot;
  return sorted;
}
