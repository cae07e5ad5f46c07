import type { RobotAlarmEntry } from '@app/cloud';
import { type FleetRobotItem, MapShapeType, RobotUtils } from '@app/model';
import type { LatLng, MarkerOptions } from '@app/platform';

export interface PinOptions extends Omit<MarkerOptions, 'userData'> {
  kind: MapShapeType;
  id: string | number;
  /** Kept with the marker, under names of the caller's own: nothing in it can pass for another shape. */
  data?: { readonly vertice?: unknown; readonly alarm?: unknown };
}

export function pin({ kind, id, data, ...options }: PinOptions): MarkerOptions {
  const { MARKER: shape } = MapShapeType;
  return { ...options, userData: { ...data, id, type: kind, shape } };
}

/** Null for a robot that has no position. */
export function robotPin(
  id: string | null,
  robot: FleetRobotItem,
  snippet?: string,
): MarkerOptions | null {
  const { Position, SerialNumber, Name, RobotModel } = robot;
  if (!Position?.Latitude || !Position.Longitude) return null;
  return {
    position: { lat: Position.Latitude, lng: Position.Longitude },
    title: Name,
    snippet: snippet ?? SerialNumber,
    icon: RobotUtils.getMapRobotIconUri(RobotModel),
    userData: {
      id,
      type: 'robot',
      shape: MapShapeType.MARKER,
      index: SerialNumber,
      update: Position.DateTime,
    },
  };
}

export function basePin(id: string | null, position: LatLng): MarkerOptions {
  return {
    position,
    title: 'RTK Base',
    icon: 'assets/images/maps/rtkbase-icon-white-small.png',
    userData: { id, type: 'rtkbase', shape: MapShapeType.MARKER, index: '', update: '' },
  };
}

/** Null for an alarm that has no position. */
export function alarmPin(alarm: RobotAlarmEntry, snippet: string): MarkerOptions | null {
  const { Id, Message, Latitude, Longitude } = alarm;
  if (!isFix(Latitude, Longitude)) return null;
  return {
    position: { lat: Latitude, lng: Longitude },
    title: `${Id}: ${Message}`,
    snippet,
    userData: { id: Id, type: 'alarm', shape: MapShapeType.MARKER },
  };
}

/** Whether the two are a place on earth. A robot that doesn't know where it is reports 0, 0. */
export function isFix(latitude: unknown, longitude: unknown): boolean {
  return isAngle(latitude, 90) && isAngle(longitude, 180);
}

const isAngle = (value: unknown, limit: number) =>
  typeof value === 'number' && value !== 0 && value >= -limit && value <= limit;
