import { JsonUtils } from '@app/model';
import type { GPSZoneItem } from '@app/config-model';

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
}

/** One step: a point that was added, or all points after a validation. */
export interface CaptureHistoryEntry {
  action: HistoryAction;
  data: CapturedPoint[];
}

/** One captured point on the map. What is drawn of it belongs to the map of the capture. */
export interface DiscoveryVertex<Marker = unknown, Line = unknown> {
  previous: DiscoveryVertex<Marker, Line> | null;
  next: DiscoveryVertex<Marker, Line> | null;
  input: Line | null;
  output: Line | null;
  marker: Marker | null;
  latitude: number;
  longitude: number;
  captureMode: CaptureMode;
}

/** What the screens of the direct link share about GPS objects. It outlives the page. */
export class MapDiscoveryModel {
  Discovery = {
    vertices: [] as DiscoveryVertex[],
    captureHistory: [] as CaptureHistoryEntry[],
    /** -1 when there is no step. */
    captureHistoryIndex: -1,
    serial: '',
    zoneName: '',
  };
  /** The object that is being captured. */
  GpsZone: GPSZoneItem | null = null;
  /** The zone whose border the robot verifies. */
  GpsZoneChecking: GPSZoneItem | null = null;
  Target?: unknown;
  TargetGhostLine?: unknown;
  LastCamera?: unknown;
}

/** The capture as it is stored, so that it outlives the application. */
export interface DiscoveryHistory {
  currentIndex: number;
  currentHistory: CaptureHistoryEntry[];
  currentRobotSerial: string;
  currentGpsZoneName: string;
}

export const emptyDiscoveryHistory = (): DiscoveryHistory => ({
  currentIndex: -1,
  currentHistory: [],
  currentRobotSerial: '',
  currentGpsZoneName: '',
});

/** Null when nothing is stored that could be continued. */
export function readDiscoveryHistory(stored: string | null): DiscoveryHistory | null {
  const record = JsonUtils.parse(stored ?? '');
  if (!JsonUtils.isObject(record)) return null;
  const { currentIndex, currentHistory, currentRobotSerial, currentGpsZoneName } = record;
  if (typeof currentIndex !== 'number' || currentIndex < 0) return null;
  if (!Array.isArray(currentHistory) || !currentHistory.length) return null;
  return {
    currentIndex,
    currentHistory: currentHistory as CaptureHistoryEntry[],
    currentRobotSerial: String(currentRobotSerial ?? ''),
    currentGpsZoneName: String(currentGpsZoneName ?? ''),
  };
}
