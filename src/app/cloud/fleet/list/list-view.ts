import { type FleetRobotItem, FleetSortKey, RobotUtils } from '@app/model';
import type { FleetGroup } from './group';
import { GetDisplayLabel, SortMapValue } from './labels';
import type { SearchOption } from './search-option';

/** A robot in the list. Its texts are made when they are read: few rows are ever seen, and robots change. */
export class FleetItemRow {
  readonly type = 'item';

  constructor(
    readonly data: FleetRobotItem,
    private readonly sortBy: string,
  ) {}

  get sortByMappedValue(): string {
    return SortMapValue(this.sortBy, this.data);
  }

  get displayScoreLabel(): string {
    return String(RobotUtils.GetMappedValue(FleetSortKey.LastScore, this.data));
  }
}

/** Heads the group that is shown. */
export class FleetHeaderRow {
  readonly type = 'header';
  readonly data = null;
  readonly sortByMappedValue = '';
  readonly displayLabel: string;

  constructor(
    groupBy: string,
    readonly label: unknown,
    /** How many robots the group has. */
    readonly length: number,
  ) {
    this.displayLabel = GetDisplayLabel(groupBy, label);
  }
}

export type FleetListRow = FleetItemRow | FleetHeaderRow;

/** The fleet as the list shows it, with the settings that have led to it. */
export interface FleetListView {
  /** What was asked for last. */
  action: string;
  /** The stored words. */
  searches: string[];
  filterBy: SearchOption[];
  filterByValue: SearchOption[];
  /** The field that the robots are grouped by; the empty text for none. */
  groupBy: string;
  sortBy: string;
  sortOrder: string;
  /** All robots, or the header and the robots of the group that is shown. */
  data: FleetListRow[];
  /** The robots of all groups. */
  total: number;
  groupByHeaders: unknown[];
  /** The same headers translated; null when there is nothing to translate. */
  groupByHeadersMapped: string[] | null;
  groupByItems: FleetGroup[];
  amountOfGroupBy: number;
  currentGroupByIndex: number | null;
}
