import { Check, EncodeUtils, GPSZoneType, JsonUtils } from '@app/model';
import type { AnyGPSObject, GPSZoneItem } from '@app/config-model';

export enum CaptureMode {
  /** Stored by the user. */
  MANUAL = 1,
  /** Stored by the automatic capture. */
  AUTO = 2,
}

export enum HistoryAction {
  ADD = 'ADD',
  DEL = 'DEL',
  MOV = 'MOV',
  FULL = 'FULL',
}

export interface CapturedPoint {
  lat: number;
  lng: number;
  mode: CaptureMode;
  /** On the way from the point before, the GPS was too poor for any other. */
  gap?: true;
}

/** One step: a point that was added, or all points after a validation. */
export interface CaptureHistoryEntry {
  action: HistoryAction;
  data: CapturedPoint[];
  /** The robot has taken it as the border. */
  saved?: true;
}

/** What the screens of the direct link share about GPS objects. It outlives the page. */
export class MapDiscoveryModel {
  Discovery = {
    captureHistory: [] as CaptureHistoryEntry[],
    /** -1 when there is no step. */
    captureHistoryIndex: -1,
    /** From the last point on, the GPS has been too poor for any other. */
    isInGap: false,
    /** Of the robot whose object it is. */
    serial: '',
    /** As the object was called when the first point was recorded. */
    zoneName: '',
    zoneId: '',
    /** Marks of those that are no news on the robot: the one at the beginning, what was sent, what may be replaced. */
    knownBorders: [] as string[],
  };
  /** The object that is being captured. */
  GpsZone: GPSZoneItem | null = null;
  /** The zone whose border the robot verifies. */
  GpsZoneChecking: GPSZoneItem | null = null;
}

/** The capture as it is stored, so that it outlives the application. */
export interface DiscoveryHistory {
  currentIndex: number;
  currentHistory: CaptureHistoryEntry[];
  isInGap: boolean;
  currentRobotSerial: string;
  currentGpsZoneName: string;
  currentGpsZoneId: string;
  /** Not known of what a version before has recorded. */
  knownBorders?: string[];
}

const kinds: Partial<Record<GPSZoneType, string>> = {
  [GPSZoneType.GPSDEFINEDPATH]: 'path',
  [GPSZoneType.GPSNOGOZ]: 'no-go',
};

/** Several objects may have the same name, and those of different kinds the same number. */
export const zoneIdOf = (zone: Pick<GPSZoneItem, 'id' | 'type'> | null): string =>
  zone ? `${(zone.type && kinds[zone.type]) ?? 'area'}/${zone.id}` : '';

/** Another border has another mark. Empty where there is none. */
export function borderMark({ Points, Coordinates }: AnyGPSObject): string {
  const border = Points ?? Coordinates ?? [];
  const places = border.map(({ Latitude, Longitude }) => [Latitude, Longitude]);
  return border.length ? EncodeUtils.SHA1(JSON.stringify(places)) : '';
}

const isPoint = (point: unknown): point is CapturedPoint =>
  JsonUtils.isObject(point) &&
  Check.IsNumber(point['lat']) &&
  Check.IsNumber(point['lng']) &&
  (point['mode'] === CaptureMode.MANUAL || point['mode'] === CaptureMode.AUTO);

const isStep = (step: unknown): step is CaptureHistoryEntry =>
  JsonUtils.isObject(step) &&
  (step['action'] === HistoryAction.ADD || step['action'] === HistoryAction.FULL) &&
  Array.isArray(step['data']) &&
  step['data'].every(isPoint);

/** Null when nothing is stored that could be continued. */
export function readDiscoveryHistory(record: unknown): DiscoveryHistory | null {
  if (!JsonUtils.isObject(record)) return null;
  const { currentIndex, currentHistory: steps, currentRobotSerial } = record;
  const { currentGpsZoneName, currentGpsZoneId, knownBorders } = record;
  if (typeof currentIndex !== 'number' || currentIndex < 0) return null;
  if (!Array.isArray(steps) || !steps.length || !steps.every(isStep)) return null;
  return {
    currentIndex: Math.min(Math.floor(currentIndex), steps.length - 1),
    currentHistory: steps,
    isInGap: record['isInGap'] === true,
    currentRobotSerial: String(currentRobotSerial ?? ''),
    currentGpsZoneName: String(currentGpsZoneName ?? ''),
    currentGpsZoneId: String(currentGpsZoneId ?? ''),
    ...(Array.isArray(knownBorders) && { knownBorders: knownBorders.map(String) }),
  };
}
