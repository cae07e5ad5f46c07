/*
 * Keeps one robot marker on the map, with the date of the position it shows. The first valid
 * position adds the marker, later ones move it, and `forget` only drops the references, leaving
 * the map untouched.
 */
import type { MapService } from '@app/map';
import { type FleetRobotItem, RobotUtils } from '@app/model';
import type { MapMarker } from '@app/platform';
import { Order } from './order';

/** The robot on the map. */
export class RobotDrawing {
  marker: MapMarker | null = null;
  /** When it was there. */
  date: string | null = null;

  constructor(private readonly map: MapService) {}

  get isShown(): boolean {
    return this.marker?.visible === true;
  }

  /** With `stays`, only the first position counts. */
  draw(robot: FleetRobotItem, stays: boolean): void {
    const { map } = this;
    if (!RobotUtils.RobotHasValidPosition(robot)) return;
    const { Latitude: lat, Longitude: lng, DateTime } = robot.Position!;
    if (this.marker) {
      // The date and `positionRobotMarker` then stay at the first position too.
      if (stays) return;
      map.SetMarkerPosition(this.marker, lat, lng);
    } else {
      const marker = map.CreateRobotMarker('robot', robot);
      // Null without a view, so a later call tries again.
      this.marker = map.AddMarkerToMap(marker && { ...marker, zIndex: Order.Robot });
    }
    this.date = DateTime;
    map.positionRobotMarker = { lat, lng };
  }

  forget(): void {
    this.marker = this.date = null;
  }
}
