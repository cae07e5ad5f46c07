/*
 * Narrows the fleet to the robots that pass every filter and search test, then sorts them into a
 * new array, so the given fleet keeps its order.
 */
import type { FleetRobotItem } from '@app/model';
import { filterTests } from './filter';
import { searchTest } from './search';
import type { SearchOption } from './search-option';
import { sortRobots } from './sort';

export interface ListSettings {
  filterBy: readonly SearchOption[];
  filterByValue: readonly SearchOption[];
  words: readonly string[];
  sortBy: string;
  sortOrder: string;
}

/** The robots that the settings leave over, in their order. */
export function arrangeRobots(
  fleet: readonly FleetRobotItem[],
  { filterBy, filterByValue, words, sortBy, sortOrder }: ListSettings,
): FleetRobotItem[] {
  // The whole fleet is counted, not what the filters leave: if two of six robots pass, the rule
  // for dealers still holds.
  const tests = filterTests(fleet.length, filterBy, filterByValue);
  if (words.length) tests.push(searchTest(words));
  const found = fleet.filter((robot) => tests.every((test) => test(robot)));
  return sortRobots(found, sortBy, sortOrder);
}
