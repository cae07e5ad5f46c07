/*
 * Turns questions and changes concerning robots into requests to the cloud's `Robot` service and
 * returns the answers to the caller, keeping no state of its own. The path segments choose the
 * endpoint, and several calls share a path and differ only in the verb, as with `version` and
 * `geojson`. Some calls name the robot by its serial number and others by its numeric id, so a
 * caller needs the right one of the two.
 */
import { Injectable } from '@angular/core';
import { type DateValue, type FleetRobotItem, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';
import { dayText } from './bot-data';

const { Robot } = ServiceNames;

/**
 * Sent as it stands by both ways of adding a robot, so the property names are part of the request.
 */
export interface NewRobot {
  ActivationCode: string;
  RobotName: string;
  RobotSerial: string;
  StationId: string;
}

/** A robot as the cloud's books have it: who owns it, what runs on it, what is drawn on its map. */
@Injectable({ providedIn: 'root' })
export class RobotsService extends BaseService {
  /**
   * `T` is the caller's word for the shape of the answer: nothing is checked here.
   */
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
  /** Gives the word of `WakeUp.Statuses` for what became of the call. The cloud waits until the robot has picked up. */
  readonly WakeUp = (serial: string) =>
    this.Post<string | null>(Robot, ['wakeup'], serial, null, 90_000);
  readonly GetInstallDates = <T>(serial: string) => this.Get<T>(Robot, [serial, 'installDates']);
  readonly GetEntityTree = <T>(serial: string) => this.Get<T>(Robot, [serial, 'entitytree']);

  /**
   * Without path segments: the text travels apart from the path, under the name `search`.
   */
  readonly SearchRobot = (search: string) => this.Get(Robot, null, { search });
  readonly GetRobotBySN = (serial: string) => this.Get(Robot, ['SerialNumber', serial]);
  readonly GetFavorites = () => this.Get(Robot, ['favorites']);
  readonly GetAllRobotsForCurrentUser = () => this.Get(Robot, ['self', 'all']);
  readonly GetRobotsInEntity = (entityId: number) => this.Get(Robot, ['entity', entityId]);
  readonly HasPhoneNumber = (serial: string) => this.Get(Robot, [serial, 'HasPhoneNumber']);
  readonly ImportRobots = (record: object) => this.Post(Robot, ['import'], record);
  readonly MoveRobotToEntity = (record: object) => this.Post(Robot, ['MoveToEntity'], record);
  readonly MoveMultipleRobots = (record: object) => this.Post(Robot, ['movemultiple'], record);
  readonly AddGeoJson = (id: number, layer: object) => this.Post(Robot, [id, 'geojson'], layer);
  readonly ClearGeoJson = (id: number) => this.Post(Robot, [id, 'geojson', 'clear']);
  /**
   * The id takes the place in the path where `GetRobot` puts the serial number; the whole record
   * is the body.
   */
  readonly UpdateRobot = (robot: { Id: number }) => this.Put(Robot, [robot.Id], robot);
  readonly UpdateGroup = (serial: string, group: unknown) =>
    this.Put(Robot, [serial, 'changegroup'], group);
  /**
   * Goes to `changeversion`, not to `version` as `UpdateRobotVersion` does, so the two can't stand
   * in for each other.
   */
  readonly UpdateVersion = (serial: string, version: unknown) =>
    this.Put(Robot, [serial, 'changeversion'], version);
  readonly UpdateIsRobotBetaVersion = (serial: string, isBeta: boolean) =>
    this.Put(Robot, [serial, 'IsRobotBetaVersion'], isBeta);
  readonly UpdateCurrentPeriodStartDate = (serial: string, date: unknown) =>
    this.Put(Robot, [serial, 'CurrentPeriodStartDate'], date);
  /**
   * The date is turned into text by `dayText` first, whereas `UpdateCurrentPeriodStartDate` passes
   * on what it is given.
   */
  readonly SetWarrantyDate = (serial: string, date: DateValue) =>
    this.Put(Robot, [serial, 'SetWarrantyDate'], dayText(date));
}
