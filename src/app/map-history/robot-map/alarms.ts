import type { RobotAlarmEntry } from '@app/cloud';
import type { MapService } from '@app/map';
import type { LatLng, MapMarker } from '@app/platform';
import { Order } from './order';

/** A robot's alarms on the map, where they happened. */
export class AlarmsDrawing {
  constructor(
    private readonly map: MapService,
    private readonly dateText: (date: string) => string,
  ) {}

  get points(): LatLng[] {
    return this.map.AlarmsMarkers.map(({ position }) => position);
  }

  draw(alarms: readonly RobotAlarmEntry[]): void {
    const { map } = this;
    const read = map.AlarmsMarkers.find((marker) => marker === map.Map?.openWindow);
    this.clear();
    for (const alarm of alarms) this.add(alarm);
    if (read) map.SetMarkerInfo(this.markerOf(read.userData.id));
  }

  /** The robot stands in this one now. */
  raise({ Id }: RobotAlarmEntry): void {
    this.markerOf(Id)?.change({ zIndex: Order.AlarmNow });
  }

  /** The marker with its window open; nothing for an alarm without a position. */
  select(alarm: RobotAlarmEntry): MapMarker | null {
    const marker = this.markerOf(alarm.Id) ?? this.add(alarm);
    this.map.SetMarkerInfo(marker);
    return marker;
  }

  clear(): void {
    this.map.RemoveAlarmsFromMap();
  }

  private markerOf(id: unknown): MapMarker | null {
    return this.map.AlarmsMarkers.find(({ userData }) => userData.id === id) ?? null;
  }

  private add(alarm: RobotAlarmEntry): MapMarker | null {
    const pin = this.map.CreateAlarmMarker(alarm, this.dateText(alarm.Date));
    const marker = pin && this.map.AddMarkerToMap({ ...pin, zIndex: Order.Alarms });
    if (marker) this.map.AlarmsMarkers.push(marker);
    return marker;
  }
}

/**
 * The alarm that the address of the page carries. Anybody can write an address, so nothing but these five members is
 * taken, and each only when it is what it should be.
 */
export function alarmOfAddress(payload: string | null): RobotAlarmEntry | null {
  let given: unknown;
  try {
    given = JSON.parse(payload ?? '');
  } catch {
    return null;
  }
  if (typeof given !== 'object' || given === null) return null;
  const { Id, Message, Date, Latitude, Longitude } = given as Record<string, unknown>;
  if (typeof Latitude !== 'number' || typeof Longitude !== 'number') return null;
  return {
    Id: typeof Id === 'number' ? Id : 0,
    Message: typeof Message === 'string' ? Message : '',
    Date: typeof Date === 'string' ? Date : '',
    Latitude,
    Longitude,
  } as RobotAlarmEntry;
}
