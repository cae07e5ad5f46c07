import { ConfigurationHandler } from '@app/config-model';
import { isFix, type MapService } from '@app/map';
import { type FleetRobotItem, RobotUtils } from '@app/model';
import type { MapMarker } from '@app/platform';

/** The robot on the map, and the base that corrects its position. */
export class RobotDrawing {
  marker: MapMarker | null = null;
  base: MapMarker | null = null;

  constructor(private readonly map: MapService) {}

  get isShown(): boolean {
    return this.marker?.visible === true;
  }

  /** With `stays`, only the first position counts. */
  draw(robot: FleetRobotItem, stays: boolean): void {
    const { map } = this;
    if (!RobotUtils.RobotHasValidPosition(robot)) return;
    const { Latitude: lat, Longitude: lng } = robot.Position!;
    if (this.marker) {
      if (stays) return;
      map.SetMarkerPosition(this.marker, lat, lng);
    } else {
      const marker = map.CreateRobotMarker('robot', robot);
      this.marker = map.AddMarkerToMap(marker && { ...marker, zIndex: 100 });
    }
    map.positionRobotMarker = { lat, lng };
  }

  /** As the configuration that was loaded last says. */
  drawBase(): void {
    const { map } = this;
    const { Infos } = ConfigurationHandler.GetInstance().GetConfigData();
    const { HasGpsRtk, HasGpsRtkBasePosition, RtkBaseLatitude, RtkBaseLongitude } = Infos;
    if (!HasGpsRtk || !HasGpsRtkBasePosition || !isFix(RtkBaseLatitude, RtkBaseLongitude)) return;
    const position = { lat: Number(RtkBaseLatitude), lng: Number(RtkBaseLongitude) };
    if (this.base) this.base.change({ position });
    else {
      const marker = map.CreateRtkMarker('rtkbase', position);
      this.base = map.AddMarkerToMap({ ...marker, zIndex: 100 });
    }
  }

  forget(): void {
    this.marker = this.base = null;
  }
}
