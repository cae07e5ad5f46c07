import { Injectable } from '@angular/core';
import type { FleetRobotItem } from '@app/model';
import { ServiceNames } from '@app/model';
import { BaseService } from '../http/base';

const { Robot } = ServiceNames;

export interface NewRobot {
  ActivationCode: string;
  RobotName: string;
  RobotSerial: string;
  StationId: string;
}

/** A robot as the cloud's books have it: who owns it, what runs on it, what is drawn on its map. */
@Injectable({ providedIn: 'root' })
export class RobotsService extends BaseService {
  readonly GetRobot = <T>(serial: string) => this.Get<T>(Robot, [serial]);
  /** Serial number and code in upper case. */
  readonly GetRobotWithActivationCode = (serial: string, code: string) =>
    this.Get<{ Name: string; EntityUnitName: string }>(Robot, ['Find', serial, code]);
  readonly AddFirstRobot = (robot: NewRobot) => this.Post(Robot, ['AddFirst'], robot);
  readonly AddRobot = (robot: NewRobot) => this.Post(Robot, ['AddRobot'], robot);
  /** Gives the new flag. */
  readonly ToggleRobotFavorite = (robot: FleetRobotItem) =>
    this.Put<boolean>(Robot, [robot.Id!, 'favorite'], robot);
  /** `Value` is GeoJSON text. */
  readonly GetGeoJson = (id: number) => this.Get<{ Value: string }>(Robot, [id, 'geojson']);
  readonly GetVersionInfo = <T>(serial: string) => this.Get<T>(Robot, [serial, 'version']);
  /** Without a version the robot follows its group. */
  readonly UpdateRobotVersion = (serial: string, version: string | null) =>
    this.Put(Robot, [serial, 'version'], version);
  /** Gives the word of `WakeUp.Statuses` for what became of the call. */
  readonly WakeUp = (serial: string) => this.Post<string | null>(Robot, ['wakeup'], serial);
  readonly GetInstallDates = <T>(serial: string) => this.Get<T>(Robot, [serial, 'installDates']);
  readonly GetEntityTree = <T>(serial: string) => this.Get<T>(Robot, [serial, 'entitytree']);

  readonly SearchRobot = (search: string) => this.Get(Robot, null, { search });
  readonly GetRobotsInEntity = (entityId: number) => this.Get(Robot, ['entity', entityId]);
  readonly MoveMultipleRobots = (record: object) => this.Post(Robot, ['movemultiple'], record);
}
