/*
 * Draws one work cycle through MapService and keeps track of what the viewer has hidden of it.
 * Positions without a fix are dropped first; the rest give the two end pins and go to cycleRuns,
 * whose runs become one coloured line each. Pins, dates and hidden names are changed in place and
 * shared with the legend, which reads them from the same object. Drawing starts by clearing, so a
 * drawing holds one cycle at a time.
 */
import { text } from '@app/core';
import { isFix, type MapService } from '@app/map';
import { CycleAlarm, CyclesStatus, MapShapeType } from '@app/model';
import type { LatLng, MapLine, MapMarker } from '@app/platform';
import { Order } from './order';

/**
 * Without a Status a position adds nothing to the coloured lines, but with a fix it can still hold
 * a pin.
 */
export interface CyclePosition {
  Latitude: number;
  Longitude: number;
  Status?: string | null;
  DateTime: string;
}

/** Where a robot went in one work cycle, oldest first. */
export interface CyclePath {
  CycleId: number;
  From: string;
  To: string;
  Positions?: CyclePosition[] | null;
  Alarms?: CycleAlarm[] | null;
  GeoJson?: string | null;
}

export interface CycleRun {
  status: string;
  points: LatLng[];
}

export type PinName = 'start' | 'end' | 'alarm';

const pictures: Record<PinName, string> = {
  start: 'assets/images/maps/pins/pin-blue.png',
  end: 'assets/images/maps/pins/pin-black.png',
  alarm: 'assets/images/maps/pins/pin-red.png',
};
const placeOf = (fix: { Latitude: number; Longitude: number }): LatLng => ({
  lat: fix.Latitude,
  lng: fix.Longitude,
});

/** One work cycle on the map: its path in the colours of the robot's states, and pins at start, end and alarm. */
export class CycleDrawing {
  /**
   * Set even for a cycle without positions, so the page can tell which cycle is shown.
   */
  path: CyclePath | null = null;
  /** Where it went. */
  points: LatLng[] = [];
  /** The states that occur, with their colours. */
  statuses: typeof CyclesStatus.Colors = [];
  /** When the robot was at each of the pins. */
  readonly dates: Partial<Record<PinName, string>> = {};
  /**
   * Emptied by clear, so a new cycle starts with its states in view.
   */
  readonly hiddenStatuses = new Set<string>();
  /** Holds for the next cycle as well. */
  readonly hiddenPins = new Set<PinName>();

  private readonly pins: Partial<Record<PinName, MapMarker>> = {};
  private runs: MapLine[] = [];

  constructor(
    private readonly map: MapService,
    private readonly dateText: (date: string) => string,
  ) {}

  draw(path: CyclePath): void {
    this.clear();
    this.path = path;
    const positions = path.Positions ?? [];
    if (!positions.length) return;
    const fixes = positions.filter(hasFix);
    // cycleRuns pairs fixes and points by index, so both must come from the same filtered list.
    const points = (this.points = fixes.map(placeOf));
    if (fixes.length) {
      // With a single fix, both pins stand on it.
      const [first, last] = [fixes[0], fixes[fixes.length - 1]];
      this.setPin('start', first, first.DateTime, text('global.messages.start', 'Start'));
      this.setPin('end', last, last.DateTime, text('global.messages.end', 'End'));
    }
    this.drawAlarm((path.Alarms ?? []).filter(CycleAlarm.FilterAlarm));
    // The status goes along as data of the line, by which toggleStatus finds it again. Where the
    // map returns no line, nothing is added to the runs.
    this.runs = cycleRuns(fixes, points).flatMap(
      ({ status, points }) =>
        this.map.SetPolyline('cycle', points, 3, 20, colorOf(status), status, 'edged') ?? [],
    );
    // Looks at positions, not fixes, so a state met only without a fix is listed too.
    const present = new Set<unknown>(positions.map(({ Status }) => Status));
    this.statuses = CyclesStatus.Colors.filter(({ Status }) => present.has(Status));
  }

  clear(): void {
    // The keys are copied before the loop, so deleting inside it does no harm. A pin that got no
    // marker still has its key, and so its date goes as well.
    for (const name of Object.keys(this.pins) as PinName[]) {
      this.map.RemoveMarker(this.pins[name]);
      delete this.pins[name];
      delete this.dates[name];
    }
    this.map.forget('cycle');
    this.runs = [];
    this.points = [];
    this.statuses = [];
    this.hiddenStatuses.clear();
    this.path = null;
  }

  /**
   * Works without such a pin too: the choice is kept, and setPin applies it when the pin comes.
   */
  togglePin(name: PinName): void {
    toggle(this.hiddenPins, name);
    this.pins[name]?.change({ visible: !this.hiddenPins.has(name) });
  }

  /**
   * One state may have several runs, as in Work, Charge, Work, and they change together.
   */
  toggleStatus(status: string): void {
    toggle(this.hiddenStatuses, status);
    const visible = !this.hiddenStatuses.has(status);
    for (const run of this.runs) if (run.userData['status'] === status) run.change({ visible });
  }

  /** The robot stands in it now. */
  raiseAlarm(): void {
    this.pins.alarm?.change({ zIndex: Order.AlarmNow });
  }

  /**
   * Only the first alarm gives the place and date of the pin; its text has a line for each of
   * them. An empty list ends at the missing place.
   */
  private drawAlarm(alarms: CycleAlarm[]): void {
    const [first] = alarms;
    const { GPSPosition: place, Category, Timestamp = '' } = first ?? {};
    if (!place || !isFix(place.Latitude, place.Longitude)) return;
    const title = Category || text('robotMap.labels.alarm', 'Alarm');
    const where = `Lat: ${place.Latitude} - Lng: ${place.Longitude}`;
    this.setPin('alarm', place, Timestamp, title, `${alarmText(alarms)}\n${where}`);
  }

  private setPin(
    name: PinName,
    place: { Latitude: number; Longitude: number },
    date: string,
    title: string,
    snippet?: string,
  ): void {
    const { map, pins, dates } = this;
    // Start and end hand over this function as their snippet. The alarm's snippet is taken by its
    // text, so there the date goes into the title.
    const when = () => this.dateText(date);
    const marker = map.CreateMarker({
      kind: kinds[name],
      id: `cycle${name}`,
      position: placeOf(place),
      title: snippet === undefined ? title : `${title}: ${when()}`,
      snippet: snippet ?? when,
      icon: pictures[name],
      zIndex: name === 'alarm' ? Order.Alarms : Order.Ends,
    });
    pins[name] = map.AddMarkerToMap(marker, !this.hiddenPins.has(name)) ?? undefined;
    dates[name] = date;
  }
}

const kinds: Record<PinName, MapShapeType> = {
  start: MapShapeType.CYCLESTART,
  end: MapShapeType.CYCLEEND,
  alarm: MapShapeType.CYCLEALARM,
};

export const hasFix = ({ Latitude, Longitude }: CyclePosition) => isFix(Latitude, Longitude);

/**
 * The path cut where the state changes. The way between two positions belongs to the state at its end, which the robot
 * was in by then. All of them have a fix.
 */
export function cycleRuns(
  positions: readonly CyclePosition[],
  places = positions.map(placeOf),
): CycleRun[] {
  const runs: CycleRun[] = [];
  let run: CycleRun | undefined;
  let before: LatLng | undefined;
  // Work 1, Charge 2, Work 3 gives Charge from 1 to 2 and Work from 2 to 3: a new run begins at
  // the place before it, which leaves no gap between the colours.
  positions.forEach(({ Status }, index) => {
    // The place before stays as it was, so Work 1, no state 2, Work 3 gives one run from 1 to 3.
    if (typeof Status !== 'string') return;
    const place = places[index];
    if (run && isSame(run.status, Status)) run.points.push(place);
    else if (before) runs.push((run = { status: Status, points: [before, place] }));
    before = place;
  });
  return runs;
}

const isSame = (a: string, b: string) => a === b || a.toLowerCase() === b.toLowerCase();

/**
 * Keys are in lower case, and colorOf must look them up likewise; an unknown state is drawn black.
 */
const colors = new Map(
  CyclesStatus.Colors.map(({ Status, Color }) => [Status.toLowerCase(), Color.toLowerCase()]),
);
const colorOf = (status: string) => colors.get(status.toLowerCase()) ?? '#000000';

/** A line for each alarm: what it was, and what the robot was doing. */
export function alarmText(alarms: readonly CycleAlarm[]): string {
  return alarms
    .map(({ Type = '', SubType, StateBefore }) => {
      // TaskFailureBlocked with LeftWheel becomes "Blocked LeftWheel"; without a SubType the
      // filter keeps a stray space away.
      const kind = [Type.replace('TaskFailure', ''), SubType].filter(Boolean).join(' ');
      return StateBefore ? `${kind} after ${StateBefore}` : kind;
    })
    .join('\n');
}

function toggle<T>(set: Set<T>, member: T): void {
  // delete tells whether the member was there, so one call both tests and removes.
  if (!set.delete(member)) set.add(member);
}
