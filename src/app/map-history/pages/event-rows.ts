import { ArrayUtils, CyclesStatus, SortDirection } from '@app/model';

/** What the table can be sorted by; the value is the field of a row. */
export enum HeaderType {
  TIMES = 'TimeStamp',
  DURATIONS = 'FullDuration',
  STATES = 'StateServer',
  EVENTS = 'StartEvent',
}

/** A change of state, as the history of a cycle tells it. */
export interface CycleHistoryEvent {
  Details?: string | null;
  FullDuration?: string | null;
  StartEvent?: string | null;
  StateServer?: string | null;
  TimeStamp: string;
}

export interface CycleHistory {
  HistoryEvents?: CycleHistoryEvent[] | null;
}

/** The same in the history of some days. */
export interface HistoryListEntry {
  D?: string | null;
  FD?: string | null;
  SE?: string | null;
  SS?: string | null;
  TS: string;
}

export interface HistoryEventRow {
  Details: string;
  FullDuration: string;
  StartEvent: string;
  StateServer: string;
  TimeStamp: string;
  /** The colour of the state. */
  Class: string;
}

export interface HistoryFilterEntry {
  label: string;
  value: string;
  checked: boolean;
}

/** How people want to see the table; kept on the device for all robots. */
export interface EventListSettings {
  sort: { label: HeaderType; direction: SortDirection };
  states: HistoryFilterEntry[];
  events: HistoryFilterEntry[];
}

export type FilterKind = 'states' | 'events';
export const filterFields = { states: HeaderType.STATES, events: HeaderType.EVENTS } as const;

/** Stands for all the others, and filters nothing itself. */
export const ALL = 'All';

const noState = '#151515';
const colors = new Map<string, string>(
  CyclesStatus.Colors.map(({ Status, Color }) => [Status, Color]),
);

export const eventOf = ({ D, FD, SE, SS, TS }: HistoryListEntry): CycleHistoryEvent => ({
  Details: D,
  FullDuration: FD,
  StartEvent: SE,
  StateServer: SS,
  TimeStamp: TS,
});

/** At midnight the cloud cuts what goes on: nothing has happened then. */
export const rowsOf = (events: readonly CycleHistoryEvent[]): HistoryEventRow[] =>
  events
    .filter(({ StartEvent }) => StartEvent !== 'DaySplit')
    .map(({ Details, FullDuration, StartEvent, StateServer, TimeStamp }) => ({
      Details: Details ?? '',
      // Days, if any, and the clock; fractions of seconds are nobody's concern.
      FullDuration: /^(\d*.)?\d\d:\d\d:\d\d/.exec(FullDuration ?? '')?.[0] ?? '',
      StartEvent: StartEvent ?? '',
      StateServer: StateServer ?? '',
      TimeStamp,
      Class: colors.get(StateServer ?? '') ?? noState,
    }));

/** What was stored, or the newest first and nothing filtered. */
export function settingsOf(stored: unknown): EventListSettings {
  const { sort, states, events } = (stored ?? {}) as Partial<EventListSettings>;
  if (!sort)
    return {
      sort: { label: HeaderType.TIMES, direction: SortDirection.DESC },
      states: [],
      events: [],
    };
  return { sort, states: listOf(states), events: listOf(events) };
}

const listOf = (entries: unknown): HistoryFilterEntry[] => (Array.isArray(entries) ? entries : []);

/** What nobody has seen before arrives ticked, at the end. */
export function addValues(
  entries: HistoryFilterEntry[],
  values: readonly string[],
  allLabel: string,
): void {
  const known = new Set(entries.map(({ value }) => value));
  for (const value of [ALL, ...[...values].sort(inCharacterOrder)]) {
    if (!known.has(value)) entries.push({ label: value, value, checked: true });
    known.add(value);
  }
  // What is remembered may come from another language.
  entries.find(({ value }) => value === ALL)!.label = allLabel;
}

const inCharacterOrder = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

/** Ticks or unticks one; "All" takes the others along, and follows them. */
export function tick(entries: HistoryFilterEntry[], entry: HistoryFilterEntry): void {
  entry.checked = !entry.checked;
  const others = entries.filter(({ value }) => value !== ALL);
  if (entry.value === ALL) for (const other of others) other.checked = entry.checked;
  const all = entries.find(({ value }) => value === ALL);
  if (all) all.checked = others.every(({ checked }) => checked);
}

/** The first tap on a column shows its greatest first, the next one its smallest. */
export function sortBy({ sort }: EventListSettings, label: HeaderType): void {
  const turns = sort.label === label && sort.direction === SortDirection.DESC;
  sort.label = label;
  sort.direction = turns ? SortDirection.ASC : SortDirection.DESC;
}

/** The rows that the ticks of one column let through. */
export function ticked(
  rows: readonly HistoryEventRow[],
  settings: EventListSettings,
  kind: FilterKind,
): HistoryEventRow[] {
  const entries = settings[kind].filter(({ checked }) => checked);
  const values = new Set(entries.map(({ value }) => value));
  return rows.filter((row) => values.has(row[filterFields[kind]]));
}

/** The rows that the settings let through, in their order. */
export function arrange(
  rows: readonly HistoryEventRow[],
  settings: EventListSettings,
): HistoryEventRow[] {
  const wanted = ticked(ticked(rows, settings, 'states'), settings, 'events');
  return ArrayUtils.Sort(wanted, settings.sort.label, settings.sort.direction);
}
