import type { ConfigurationAnswer } from '@app/cloud';
import { ConfigurationHandler } from '@app/config-model';
import { isFix, type MapService } from '@app/map';
import { ConfigData, type FleetRobotItem } from '@app/model';
import type { LatLng, MapMarker } from '@app/platform';
import { Order } from './order';

/** The base that corrects a robot's position. Where it stands is known once the robot's configuration has come. */
export class BaseDrawing {
  marker: MapMarker | null = null;
  private position: LatLng | null = null;

  constructor(private readonly map: MapService) {}

  /** With a reader of its own: the shared one may hold edits of another robot by then. */
  read(robot: FleetRobotItem, { Data, Descriptors }: ConfigurationAnswer): void {
    if (!Data || !Descriptors?.length) return;
    const config = Object.assign(new ConfigData(), { Data });
    new ConfigurationHandler().SetConfig(robot, config, Descriptors);
    const { HasGpsRtk, HasGpsRtkBasePosition, RtkBaseLatitude, RtkBaseLongitude } = config.Infos;
    if (!HasGpsRtk || !HasGpsRtkBasePosition || !isFix(RtkBaseLatitude, RtkBaseLongitude)) return;
    this.position = { lat: Number(RtkBaseLatitude), lng: Number(RtkBaseLongitude) };
  }

  draw(): void {
    if (!this.position || this.marker) return;
    const marker = this.map.CreateRtkMarker('rtkbase', this.position);
    this.marker = this.map.AddMarkerToMap({ ...marker, zIndex: Order.Base });
  }

  forget(): void {
    this.marker = this.position = null;
  }
}
