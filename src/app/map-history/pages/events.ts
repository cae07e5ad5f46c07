/*
 * Shows the events of one cycle or of a range of days in a table that can be sorted and filtered.
 * `Refresh` chooses the request by the context, `load` turns the answer into rows and adds their
 * values to the filters, and `show` works out what is seen. `InitialHistoryList` keeps all rows,
 * so sorting and filtering need no new request. Whatever changes `headerValues` has to call `show`
 * afterwards, which also stores them. Hiding the table cuts a request off; showing it or regaining
 * the connection asks again as long as there is no answer.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { DBHistoryService } from '@app/cloud';
import {
  AppToolbarComponent,
  CustomActivityIndicatorComponent,
  DateTimeComponent,
  ModalComponent,
} from '@app/controls';
import { isOnline, text } from '@app/core';
import { ModalKey, SortDirection } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import type { DayRange } from '../day-range';
import { LatestRequests } from '../latest-requests';
import { dayFormat } from '../moment-format';
import { EventFilter } from './event-filter';
import {
  addValues,
  arrange,
  type CycleHistory,
  type CycleHistoryEvent,
  eventOf,
  type FilterKind,
  filterFields,
  HeaderType,
  type HistoryEventRow,
  type HistoryFilterEntry,
  type HistoryListEntry,
  rowsOf,
  settingsOf,
  sortBy,
  ticked,
} from './event-rows';
import { NothingHere } from './nothing-here';

/** One cycle, or a range of days. */
export interface CyclesEventsListContext {
  serial: string;
  /**
   * A number here wins over `range`. With neither of the two nothing is loaded.
   */
  cycleId?: number | null;
  range?: DayRange;
}

const SETTINGS = 'CyclesEventList';
/** So many rows are made at once, and more when their end comes near. */
const PORTION = 100;
const kinds = ['states', 'events'] as const satisfies readonly FilterKind[];

/** The table of a robot's events. How it is sorted and filtered is remembered, for all robots. */
@Component({
  selector: 'cycles-events-list',
  imports: [
    AppToolbarComponent,
    CustomActivityIndicatorComponent,
    DateTimeComponent,
    EventFilter,
    NothingHere,
    TapDirective,
  ],
  templateUrl: './events.html',
  styleUrl: './events.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CyclesEventsListComponent extends ModalComponent<CyclesEventsListContext> {
  protected readonly key = ModalKey.CyclesEventsListComponent;
  private readonly history = inject(DBHistoryService);

  protected readonly text = text;
  protected readonly timeFormat = `${dayFormat(this.ctx)} HH:mm:ss`;
  protected readonly picture = pictureUrl;
  protected readonly SortDirection = SortDirection;
  protected readonly columns: { label: HeaderType; title: string; filter?: FilterKind }[] = [
    { label: HeaderType.TIMES, title: text('global.labels.time', 'Time') },
    { label: HeaderType.DURATIONS, title: text('global.labels.duration', 'Duration') },
    { label: HeaderType.STATES, title: text('global.labels.states', 'States'), filter: 'states' },
    { label: HeaderType.EVENTS, title: text('global.labels.events', 'Events'), filter: 'events' },
  ];
  /**
   * A single object for as long as the table lives: sorting, filtering and loading change it in
   * place.
   */
  protected readonly headerValues = settingsOf(this.getStorageValue(SETTINGS));
  /** All of the last answer; null until there is one. */
  private InitialHistoryList: HistoryEventRow[] | null = null;
  protected HistoryList: HistoryEventRow[] = [];
  /**
   * How many rows from the top of `HistoryList` may be made so far.
   */
  protected count = PORTION;
  /** The columns whose ticks keep a row from being seen. */
  protected readonly hiding = new Set<FilterKind>();
  protected DisplayFilters: { kind: FilterKind; title: string } | null = null;
  /**
   * The kind of a request also names the service in the log and in the message to the user.
   */
  private readonly requests = new LatestRequests<'History/list' | 'History/cycle'>(
    (service, error) => {
      this.logger.error(error, `NS CyclesEventsListComponent ${service}`);
      if (this.ctx.sessionInfo.HasToken) this.toast.FailureOf(service, error);
    },
  );

  protected get isLoading(): boolean {
    return this.requests.isAsking('History/list', 'History/cycle');
  }
  protected get isKnown(): boolean {
    return this.InitialHistoryList !== null;
  }
  /**
   * Of 120 rows with 90 on show, 30 are hidden. Before the first answer both lists count 0.
   */
  protected get hidden(): number {
    return (this.InitialHistoryList?.length ?? 0) - this.HistoryList.length;
  }
  protected get BelowTitle(): string | null {
    const { cycleId } = this.context ?? {};
    return cycleId ? `${text('robot.cycle.id', 'Cycle Id')}: ${cycleId}` : null;
  }

  override whenShown(): void {
    super.whenShown();
    // Nothing is registered as wanted here, so the table checks for itself that no answer is there
    // or on its way.
    if (!this.InitialHistoryList && !this.isLoading) this.Refresh();
  }

  override whenHidden(): void {
    super.whenHidden();
    this.requests.end();
  }

  override onConnectivityChange(): void {
    // An empty answer is an answer, too: the list is then `[]` and not null, and isn't asked for
    // again.
    if (!this.isKnown && this.ctx.ConnectivityIsEnabled && !this.isLoading) this.Refresh();
  }

  Refresh(): void {
    const { serial, cycleId, range } = this.context ?? {};
    if (!serial || !isOnline(this)) return;
    if (typeof cycleId === 'number') {
      const cycle = this.history.GetCycleHistory<CycleHistory>(serial, cycleId);
      this.load('History/cycle', cycle.pipe(map((answer) => answer?.HistoryEvents)));
    } else if (range) {
      const shown = range.now;
      // Today's: on those days the clocks may have stood otherwise.
      const { TimezoneOffset: offset } = this.ctx.sessionInfo;
      // One offset is compared with the device's at both ends. If it is 60 and the device has 60
      // at both, the range stays. If the device has 120 at one of them, 20 to 27 March is asked
      // for as 19 to 28.
      const { from, to } = shown.readAt(() => offset);
      // The range ends at 23:59 sharp; this takes in the rest of the last minute.
      const end = to.endOf('day');
      const list = this.history.GetHistoryList<HistoryListEntry>(serial, from, end, offset);
      // Takes out what the wider request brought from outside the days on show, hence `shown` and
      // not `from` and `to`. It comes before `eventOf`, which renames `TS`. A null answer turns
      // into undefined, which `load` reads as no events.
      const ofThoseDays = (answer: HistoryListEntry[] | null) =>
        answer?.filter(({ TS }) => shown.mayHold(TS)).map(eventOf);
      this.load('History/list', list.pipe(map(ofThoseDays)));
    }
  }

  Sort(label: HeaderType): void {
    sortBy(this.headerValues, label);
    this.show();
  }

  protected openFilter(kind: FilterKind, title: string): void {
    // "All" is an entry itself, so a single one means that there is nothing to choose from.
    if (this.headerValues[kind].length > 1) this.DisplayFilters = { kind, title };
  }

  /** A load may have brought new values meanwhile: they keep their ticks. */
  Filter(kind: FilterKind, chosen: readonly HistoryFilterEntry[]): void {
    // Matched by value, as the entries may have grown since the filter was opened. If "Alarm" was
    // added meanwhile, `get` finds nothing and its tick stays; `??` lets a chosen `false` count.
    const ticks = new Map(chosen.map(({ value, checked }) => [value, checked]));
    for (const entry of this.headerValues[kind])
      entry.checked = ticks.get(entry.value) ?? entry.checked;
    this.DisplayFilters = null;
    this.show();
  }

  protected showAll(): void {
    for (const kind of kinds) for (const entry of this.headerValues[kind]) entry.checked = true;
    this.show();
  }

  protected onScroll({ scrollTop, scrollHeight, clientHeight }: HTMLElement): void {
    // True when less than two screens are left below the visible one: with a height of 600 and
    // 4000 in all, from a `scrollTop` above 2200. For 250 rows `count` goes from 100 to 200 and
    // 300, then stops.
    const isNearEnd = scrollTop + 3 * clientHeight > scrollHeight;
    if (isNearEnd && this.count < this.HistoryList.length) this.count += PORTION;
  }

  private load(
    service: 'History/list' | 'History/cycle',
    request: Observable<CycleHistoryEvent[] | null | undefined>,
  ): void {
    this.requests.ask(service, request, (events) => {
      const rows = rowsOf(events ?? []);
      const all = text('global.messages.all', 'All');
      // Has to happen before `show`: only values with a ticked entry are let through, so rows with
      // a value that no entry knows would vanish.
      for (const kind of kinds) {
        const values = rows.map((row) => row[filterFields[kind]]);
        addValues(this.headerValues[kind], values, all);
      }
      this.InitialHistoryList = rows;
      this.show();
    });
  }

  private show(): void {
    // Runs after a load as well, so newly met values are remembered with their ticks.
    this.setStorageValue(SETTINGS, this.headerValues);
    const { headerValues, hiding, InitialHistoryList: all } = this;
    const rows = all ?? [];
    this.HistoryList = arrange(rows, headerValues);
    // Each column is judged alone against all rows. If the states let 8 of 10 through and the
    // events all 10, only the states are marked as hiding something.
    for (const kind of kinds)
      if (ticked(rows, headerValues, kind).length < rows.length) hiding.add(kind);
      else hiding.delete(kind);
    // The list is a new one, so the rows start again with the first portion.
    this.count = PORTION;
  }
}
