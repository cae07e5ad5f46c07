/*
 * Works out which filters, sort keys and groupings to offer for given rights and a given fleet.
 * One set of definitions supplies the base lists, and the rights add entries to them. Each
 * addition makes a new list, so the definitions' own lists stay as they are.
 */
import type { SearchOption } from '@app/cloud';
import { SearchDefinitions } from './search-definitions';

export interface SearchRights {
  /** Of the maker's staff. */
  isStaff: boolean;
  canSeeUnits: boolean;
  canAdministrate: boolean;
  fleetSize: number;
  /** No robot of the fleet ever reports. */
  onlyOfflineRobots: boolean;
}

export interface SearchMenus {
  definitions: SearchDefinitions;
  filterBy: SearchOption[];
  sortBy: SearchOption[];
  groupBy: SearchOption[];
}

/** What somebody may search by. */
export function searchMenus(rights: SearchRights): SearchMenus {
  const { isStaff, canSeeUnits, canAdministrate, fleetSize, onlyOfflineRobots } = rights;
  // Offline mode disables entries instead of removing them. Staff never get it, so silent robots
  // disable nothing in their menus.
  const definitions = new SearchDefinitions(onlyOfflineRobots && !isStaff);
  let { filterByArray: filterBy, sortByArray: sortBy, groupByArray: groupBy } = definitions;
  if (fleetSize >= 2 && (isStaff || canSeeUnits || canAdministrate))
    groupBy = definitions.getAdvancedGroupByArray(groupBy);
  if (isStaff && canAdministrate) {
    filterBy = definitions.getAdvancedFilterByArray(filterBy);
    sortBy = definitions.getAdvancedSortByArray(sortBy);
    groupBy = definitions.getAdvancedRDGroupByArray(groupBy);
  }
  return { definitions, filterBy, sortBy, groupBy };
}
