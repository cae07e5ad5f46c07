/*
 * Shows one cycle out of the days that are already loaded, without any request of its own.
 * `GetCycleData` looks an id up in `CyclesByIdMap` and sets the day, the cycle, the duration rows
 * and the incidents together, so they belong to the same cycle. The id from the route and the
 * steps to a neighbour both go through it. The map and the table of events are opened with the id
 * of the cycle on show.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import {
  type CustomCycle,
  type DayData,
  FleetDashboardService,
  RobotDetailsService,
} from '@app/cloud';
import { AppToolbarComponent, ModalOpener } from '@app/controls';
import { duration, NsBaseComponent, text, zonedDate } from '@app/core';
import {
  CyclesStatus,
  DateTimeUtils,
  type FleetRobotItem,
  ModalKey,
  RobotStatus,
  ToolbarActions,
} from '@app/model';
import { pictureUrl, SwipeDirective, TapDirective } from '@app/platform';
import { CycleSwitch } from '../chart/cycle-switch';
import { DayStrip } from '../chart/day-strip';
import { momentFormat } from '../moment-format';
import type { CyclesEventsListContext } from './events';
import { CycleIncident, type Incident } from './incident';

export interface DurationRow {
  status: string;
  color: string;
  /** Hours. */
  duration: number;
  /** Percent of the cycle. */
  share: number;
}

/** What deserves a bar; by the order in which the states are always listed. */
export function durationRows({ Durations, TotalDuration: total }: CustomCycle): DurationRow[] {
  // Upper and lower case don't matter. A state that isn't listed gets the place behind the last
  // one: it sorts to the end, finds no color there and takes that of `Unknown`, which the list
  // therefore has to contain.
  const place = (name: string) => {
    const index = CyclesStatus.Colors.findIndex(({ Status }) => isSame(Status, name));
    return index < 0 ? CyclesStatus.Colors.length : index;
  };
  const unknown = CyclesStatus.Colors.find(({ Status }) => Status === RobotStatus.Unknown)!;
  // Of 4 hours in total, 1 hour makes a share of 25. A part of 0.001 hours makes 0.025 and is
  // dropped, as is one without a duration. A part longer than the total is held at 100, and a
  // total of 0 leaves no rows at all.
  return Object.entries(Durations)
    .map(([status, part]) => ({ status, duration: part?.Duration || 0, place: place(status) }))
    .sort((a, b) => a.place - b.place)
    .map(({ status, duration, place }) => ({
      status,
      duration,
      color: (CyclesStatus.Colors[place] ?? unknown).Color,
      share: total > 0 && duration > 0 ? Math.min((duration / total) * 100, 100) : 0,
    }))
    .filter(({ share }) => share > 0.05);
}

const isSame = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** One work cycle: when, how long in which state, and what went wrong. It reads what the chart below it has loaded. */
@Component({
  selector: 'cycles-details',
  imports: [
    AppToolbarComponent,
    CycleIncident,
    CycleSwitch,
    DayStrip,
    SwipeDirective,
    TapDirective,
  ],
  templateUrl: './cycle-details.html',
  styleUrl: './cycle-details.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CyclesDetailsComponent extends NsBaseComponent {
  private readonly days = inject(RobotDetailsService);
  private readonly opener = inject(ModalOpener);
  private readonly params = inject(ActivatedRoute).snapshot.paramMap;

  protected readonly text = text;
  protected readonly picture = pictureUrl;
  protected readonly robot: FleetRobotItem | null = inject(FleetDashboardService).getRobotItem(
    this.params.get('serial'),
  );
  protected Day?: DayData;
  protected Cycle?: CustomCycle;
  protected durations: DurationRow[] = [];
  /** The newest first. */
  protected AlarmsWarningsData: Incident[] = [];

  constructor() {
    super();
    // Once: who comes back from the map finds the cycle that was on show.
    this.GetCycleData(Number(this.params.get('cycleId')));
  }

  override onBackPressed(): void {
    this.rs.backToPreviousPage();
  }

  protected setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close)
      this.rs.backToPreviousPage();
  }

  protected dateOf(date: CustomCycle['CycleStartD']): string {
    return zonedDate(date, momentFormat(this.ctx));
  }

  protected textOf(hours: number): string {
    return duration(hours).toText;
  }

  /**
   * The map leads from the id to the day, and the day's `Cycles` to the cycle. If either is
   * missing, this is logged and the fields stay as they were: empty at first, later the cycle
   * shown before.
   */
  GetCycleData(id: number): void {
    const day = this.days.CyclesByIdMap.get(id);
    const cycle = day?.Cycles.get(id);
    if (!cycle) {
      this.logger.error(`NS CyclesDetailsComponent missing Day from CyclesByIdMap using ${id}`);
      return;
    }
    // Turned into milliseconds, so that moments are compared and not the way they are written.
    const timeOf = ({ Timestamp }: Incident) => DateTimeUtils.ToDateTime(Timestamp).valueOf();
    this.Day = day;
    this.Cycle = cycle;
    this.durations = durationRows(cycle);
    // The spread makes a new array, so sorting leaves the cycle's own lists in their order. Of a
    // warning and an alarm at the same moment the warning comes first, since sorting keeps the
    // order of equals.
    this.AlarmsWarningsData = [...cycle.Warnings, ...cycle.Alarms].sort(
      (a, b) => timeOf(b) - timeOf(a),
    );
  }

  /**
   * A neighbour is the cycle whose id is one higher or lower: from 41 a step forward looks for 42.
   * If that isn't loaded, nothing happens; gaps are not skipped.
   */
  protected step(by: 1 | -1): void {
    const id = this.Cycle && this.Cycle.Id + by;
    if (id && this.days.CyclesByIdMap.has(id)) this.GetCycleData(id);
  }

  protected ShowMap(): void {
    const { robot, Cycle } = this;
    if (!robot || !Cycle) return;
    // The payload travels in the address of the page and is therefore text: the id 42 becomes
    // "42".
    const query = { action: 'centerOnCycle', payload: JSON.stringify(Cycle.Id) };
    void this.rs.navigateToRobotMap(robot.SerialNumber, query);
  }

  protected async ShowEventsList(): Promise<void> {
    const { robot, Cycle } = this;
    if (!robot || !Cycle) return;
    // A `cycleId` and no range makes the table ask for the history of this cycle alone.
    const context: CyclesEventsListContext = { serial: robot.SerialNumber, cycleId: Cycle.Id };
    await this.opener.open(
      ModalKey.CyclesEventsListComponent,
      () => import('./events').then((m) => m.CyclesEventsListComponent),
      { context, fullscreen: true },
    );
  }
}
