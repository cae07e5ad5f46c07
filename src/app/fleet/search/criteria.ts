import type { FleetListView, SearchOption } from '@app/cloud';
import type { SearchDefinitions } from './search-definitions';

/** What a view of the fleet has in force, each criterion as the user knows it, in the order of the alphabet. */
export function criteriaOf(view: FleetListView, definitions: SearchDefinitions): SearchOption[] {
  const flags = definitions.getAllFilterByArray();
  const values = definitions.getAllFilterByValuesArray();
  const options = [
    ...view.searches.filter((word) => word).map(wordOption),
    ...view.filterBy.map((filter) => definitions.searchBySearchOption(flags, filter)),
    ...view.filterByValue.map((filter) => definitions.searchBySearchOption(values, filter)),
    definitions.searchByString(definitions.getAllSortByArray(), view.sortBy),
    definitions.searchByString(definitions.getAllGroupByArray(), view.groupBy),
  ];
  return options
    .filter((option) => option !== null && option.default !== false)
    .map((option) => ({ option: option!, label: option!.label!.toLowerCase() }))
    .sort((a, b) => (a.label < b.label ? -1 : a.label > b.label ? 1 : 0))
    .map(({ option }) => option);
}

const wordOption = (word: string): SearchOption => ({
  from: 'filterBySearch',
  type: 'Search',
  value: word,
  label: word.toUpperCase(),
});

const isSame = (a: SearchOption, b: SearchOption) => a.type === b.type && a.value === b.value;

/** With one criterion more, which takes the place of another of its group. Null when it is in force already. */
export function withCriterion(
  active: readonly SearchOption[],
  option: SearchOption,
): SearchOption[] | null {
  if (active.some((other) => isSame(other, option))) return null;
  const replaced = active.find(({ group }) => group && group === option.group);
  return [...active.filter((other) => other !== replaced), option];
}

export function withoutCriterion(
  active: readonly SearchOption[],
  option: SearchOption,
): SearchOption[] {
  return active.filter((other) => !isSame(other, option));
}
