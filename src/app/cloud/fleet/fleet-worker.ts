import { inject, Injectable } from '@angular/core';
import { StorageService } from '@app/core';
import { type FleetRobotItem, FleetSortKey } from '@app/model';
import { arrangeRobots } from './list/arrange';
import { groupRobots } from './list/group';
import { GetGroupByMappedValues, headerOf } from './list/labels';
import { FleetHeaderRow, FleetItemRow, type FleetListView } from './list/list-view';
import type { SearchOption } from './list/search-option';

export interface FleetWorkRequest {
  action:
    | 'default'
    | 'refresh'
    | 'search'
    | 'searches'
    | 'sortBy'
    | 'sortOrder'
    | 'groupBy'
    | 'filterBy'
    | 'filterByValue';
  /** The sort key, the order ("ASC" or "DESC") or the group key. */
  type?: string | null;
  filters?: SearchOption[];
  search?: string;
  /** Whether the word is kept, or only tried out. */
  storeSearchEntry?: boolean;
  searches?: string[];
  groupByIndex?: number;
  /** All robots of the fleet. */
  stack: readonly FleetRobotItem[];
}

const startValues = () => ({
  searches: [] as string[],
  filterBy: [] as SearchOption[],
  filterByValue: [] as SearchOption[],
  groupBy: '',
  sortBy: FleetSortKey.LastScore as string,
  sortOrder: 'DESC',
  currentGroupByIndex: 0,
});

type Settings = ReturnType<typeof startValues>;

/** Makes the view of the fleet list. It remembers how the user wants the list, also over a restart. */
@Injectable({ providedIn: 'root' })
export class FleetWorkerService {
  private readonly storage = inject(StorageService);
  private settings = startValues();
  private isRead = false;
  /** A word that is tried out stays in force until one is kept or everything is read again. */
  private storeSearchEntry = true;
  private temporarySearch = '';
  /** The groups among which the index tells one: robots go from one to another at any time. */
  private groupLabels: unknown[] = [];

  /** What the list is before it has robots. */
  static get initValue(): FleetListView {
    return {
      ...startValues(),
      action: 'default',
      sortBy: '',
      data: [],
      total: 0,
      groupByHeaders: [],
      groupByHeadersMapped: null,
      groupByItems: [],
      amountOfGroupBy: 0,
      currentGroupByIndex: null,
    };
  }

  /** Rejects when a word is to be kept that is kept already. */
  async workOn(request: FleetWorkRequest): Promise<FleetListView> {
    this.apply(request);
    const view = this.view(request.stack);
    if (request.action === 'groupBy')
      this.store('currentGroupByIndex', this.settings.currentGroupByIndex);
    return view;
  }

  /** The stored settings stay. */
  clear(): void {
    this.settings = startValues();
    this.isRead = false;
    this.storeSearchEntry = true;
    this.temporarySearch = '';
  }

  private apply({ action, type, filters = [], groupByIndex = 0, ...request }: FleetWorkRequest) {
    switch (action) {
      case 'sortBy':
      case 'sortOrder':
        return this.store(action, type ?? '');
      case 'groupBy':
        if (type !== this.settings.groupBy) this.groupLabels = [];
        this.store('groupBy', type ?? '');
        this.settings.currentGroupByIndex = groupByIndex;
        return;
      case 'filterBy':
      case 'filterByValue':
        return this.store(action, filters);
      case 'search':
        return this.search(request.search?.toLowerCase() ?? '', request.storeSearchEntry ?? true);
      case 'searches':
        if (!Array.isArray(request.searches)) return;
        this.store('searches', [...request.searches]);
        if (request.searches.length) this.showFirstGroup();
        return;
      case 'refresh':
        // Other robots, or the same ones changed: all that is in force stays so.
        if (!this.isRead) this.readSettings();
        return;
      default:
        this.temporarySearch = '';
        this.storeSearchEntry = true;
        this.readSettings();
    }
  }

  private search(word: string, keep: boolean): void {
    const { searches } = this.settings;
    this.storeSearchEntry = keep;
    if (keep && word) {
      if (searches.includes(word)) throw 'Search word is already present!';
      this.store('searches', [...searches, word]);
    } else this.temporarySearch = word;
    this.showFirstGroup();
  }

  /** Words may leave other groups. The store keeps the group that was chosen. */
  private showFirstGroup(): void {
    this.settings.currentGroupByIndex = 0;
    this.groupLabels = [];
  }

  private store<K extends keyof Settings>(key: K, value: Settings[K]): void {
    this.settings[key] = value;
    this.storage.storeString(key, value);
  }

  /** What can't be used is as if it weren't there. */
  private readSettings(): void {
    const settings = startValues();
    for (const [key, usual] of Object.entries(settings)) {
      const value = this.storage.getString(key);
      const isUsable = Array.isArray(usual) ? Array.isArray(value) : typeof value === typeof usual;
      if (isUsable) Object.assign(settings, { [key]: value });
    }
    this.settings = settings;
    this.groupLabels = [];
    this.isRead = true;
  }

  private view(fleet: readonly FleetRobotItem[]): FleetListView {
    const { settings, temporarySearch, storeSearchEntry } = this;
    const { groupBy, sortBy, searches } = settings;
    const words = storeSearchEntry ? searches : [...searches, temporarySearch];
    const robots = arrangeRobots(fleet, { ...settings, words });
    const rows = (shown: FleetRobotItem[]) => shown.map((robot) => new FleetItemRow(robot, sortBy));
    const view = { ...FleetWorkerService.initValue, ...settings, action: '', total: robots.length };
    if (!groupBy.trim()) return { ...view, data: rows(robots), currentGroupByIndex: null };

    const groups = groupRobots(robots, groupBy);
    const labels = groups.map(({ label }) => label);
    const index = this.existingGroup(labels);
    const shown = groups[index];
    return {
      ...view,
      data: shown
        ? [new FleetHeaderRow(groupBy, shown.label, shown.group.length), ...rows(shown.group)]
        : [],
      groupByHeaders: labels.map((label) => (typeof label === 'string' ? headerOf(label) : label)),
      groupByHeadersMapped: GetGroupByMappedValues(groupBy, labels),
      groupByItems: groups,
      amountOfGroupBy: groups.length,
      currentGroupByIndex: index,
    };
  }

  /** The last group stands in for one that there isn't. */
  private existingGroup(labels: unknown[]): number {
    const { settings, groupLabels: before } = this;
    const asked = settings.currentGroupByIndex;
    const found = asked in before ? labels.indexOf(before[asked]) : -1;
    const wanted = found < 0 ? asked : found;
    const exists = wanted >= 0 && wanted < labels.length;
    this.groupLabels = labels;
    return (settings.currentGroupByIndex = exists ? wanted : Math.max(0, labels.length - 1));
  }
}
