import { RobotStatus } from '@app/model';
import type { Phase } from './plan';

export interface Point {
  readonly latitude: number;
  readonly longitude: number;
}

/** A rectangle of grass around the station, turned by an angle; lengths in metres. */
export interface Lawn {
  readonly station: Point;
  readonly length: number;
  readonly width: number;
  readonly angle: number;
}

const METRES_IN_DEGREE = 111_320;
const SPEED = 0.6;
const STRIPE = 0.45;

const inField: readonly RobotStatus[] = [RobotStatus.Work, RobotStatus.Border];
const onTheWay: readonly RobotStatus[] = [
  RobotStatus.LeaveStation,
  RobotStatus.GoStation,
  RobotStatus.GoChargeStation,
  RobotStatus.GoUnloadStation,
];

/** A point given in metres along and across the lawn, seen from its station. */
export function onLawn({ station, angle }: Lawn, along: number, across: number): Point {
  const east = along * Math.cos(angle) - across * Math.sin(angle);
  const north = along * Math.sin(angle) + across * Math.cos(angle);
  const shrink = Math.cos((station.latitude * Math.PI) / 180);
  return {
    latitude: round(station.latitude + north / METRES_IN_DEGREE),
    longitude: round(station.longitude + east / (METRES_IN_DEGREE * shrink)),
  };
}

/** Where a robot is: at its station, or somewhere on its stripes up and down the lawn. */
export function whereabouts(lawn: Lawn, phase: Phase, time: number): Point {
  const { standsSince, status } = phase;
  const seconds = (standsSince ?? time) / 1000;
  const driven = (seconds * SPEED) % ((lawn.length * lawn.width) / STRIPE);
  const stripe = Math.floor(driven / lawn.length);
  const rest = driven % lawn.length;
  const along = 2 + (stripe % 2 ? lawn.length - rest : rest);
  const across = 1 + stripe * STRIPE;
  if (standsSince !== undefined || inField.includes(status)) return onLawn(lawn, along, across);
  if (onTheWay.includes(status)) return onLawn(lawn, along / 2, across / 2);
  return lawn.station;
}

const round = (degrees: number) => Math.round(degrees * 1e7) / 1e7;
