import { inject, Injectable, NgZone, type OnDestroy } from '@angular/core';
import { fromEvent, merge, Subscription } from 'rxjs';
import { ApplicationContext, DialogService, text } from '@app/core';
import { ConfigurationHandler } from '@app/config-model';
import { GpsQuality, GPSZoneType, MapType, Severity, TimeTrackerId } from '@app/model';
import { MapService } from '@app/map';
import { type LatLng, type MapMarker, type MapView } from '@app/platform';
import {
  type CapturedPoint,
  CaptureMode,
  type GeneralStatus,
  MapDiscovery,
  zoneIdOf,
} from '@app/robot-link';
import { Driving } from '../driving/driving';
import { RemoteControlSession } from '../session/session';
import { CaptureMap } from './capture-map';
import * as history from './history';
import { RobotPosition } from './position';
import { type Bounds, isSamePlace, isWorthPoint, type Pose, refusalOf } from './ring';
import { CaptureSettings } from './settings';
import { answers, type Question, questions, refusalText } from './texts';
import { Warnings } from './warnings';

/** All of the capture is stored each time: so soon after a change, but only so often. In milliseconds. */
const STORE_AFTER = 100;
const STORE_EVERY = 1000;
/** The id of its questions. */
const QUESTION = 'capture';

/**
 * Records the border of a GPS object, or the course of a path, while the robot is driven along it. The history of the
 * capture is the one truth: the points follow from it, the map shows them, and it outlives the application.
 */
@Injectable()
export class Capture implements OnDestroy {
  readonly settings = new CaptureSettings();
  /** The points that count now, without the repeated first one of a closed ring. */
  points: CapturedPoint[] = [];
  readonly SelectedPoints = new Set<CapturedPoint>();
  private onReady!: () => void;
  /** Never without a map: nobody drives along a border without seeing where it goes. */
  readonly mapIsReady = new Promise<void>((resolve) => (this.onReady = resolve));

  /** Where the robot is, and where it was at the last point of the automatic capture. */
  private pose: Pose | null = null;
  private reference: Pose | null = null;
  private bounds: Bounds = { parent: null, noGo: [], safe: [] };
  private ContinueWithDegradedGps = false;
  /** The points of the last time have been taken up or given up. */
  private isBegun = false;
  private isAsking = false;
  private storing?: ReturnType<typeof setTimeout>;
  private storedAt = -STORE_EVERY;
  private readonly life = new Subscription();
  private view: MapView | null = null;
  private isFollowing = false;

  readonly position = inject(RobotPosition);
  private readonly map = inject(CaptureMap);
  private readonly maps = inject(MapService);
  private readonly driving = inject(Driving);
  private readonly session = inject(RemoteControlSession);
  private readonly discovery = inject(MapDiscovery);
  private readonly dialogs = inject(DialogService);
  private readonly warnings = inject(Warnings);
  private readonly context = inject(ApplicationContext);
  private readonly ngZone = inject(NgZone);

  private get steps() {
    return this.discovery.MapData.Discovery;
  }

  private get zone() {
    return this.discovery.MapData.GpsZone;
  }

  get isPath(): boolean {
    return this.zone?.type === GPSZoneType.GPSDEFINEDPATH;
  }

  get name(): string {
    const record = this.zone?.data as { _name?: string; Name?: string } | null | undefined;
    return record?._name ?? record?.Name ?? '';
  }

  /** The page is there. What the robot answers later has nobody to tell. */
  get isOpen(): boolean {
    return !this.life.closed;
  }

  // What can be done now

  get VerticesSize(): number {
    return this.points.length;
  }

  /** The robot has checked exactly what is on the map. Any change reopens the capture. */
  get isFinished(): boolean {
    return this.isBegun && history.isValidated(this.steps);
  }

  get PolygonIsComplete(): boolean {
    return this.isFinished && !this.isPath;
  }

  get CanUndo(): boolean {
    return this.points.length > 0 && history.canUndo(this.steps);
  }

  get CanRedo(): boolean {
    return this.isBegun && history.canRedo(this.steps);
  }

  get CanSave(): boolean {
    return this.isFinished && this.points.length > 2 && !!this.zone?.data;
  }

  // From the first sight of the map to the end of the page

  /** Takes up what was stored. It is shown once the robot is on the map, if it belongs here. */
  open(): void {
    // The page was covered, perhaps by one whose map has taken everything off this one.
    if (this.view) this.drawAll(this.view);
    if (this.isFollowing) return;
    this.isFollowing = true;
    void this.discovery.MapModelDeserialization();
    const { life, session, driving } = this;
    life.add(session.status$.subscribe(({ Pose: pose }) => this.onGpsPoseChange(pose)));
    life.add(
      driving.stopped$.subscribe(() => {
        if (this.settings.AutoCaptureMode) this.reference = this.pose;
      }),
    );
    // Nobody knows whether there will be a later, and without a connection there soon is no robot to store it for.
    life.add(merge(session.taken$, fromEvent(window, 'pagehide')).subscribe(() => this.store()));
  }

  onMapReady(view: MapView): void {
    const { life } = this;
    this.view = view;
    this.drawAll(view);
    life.add(view.mapTap$.subscribe(() => this.onCoordinateTapped()));
    life.add(view.shapeTap$.subscribe(({ userData }) => this.onMarkerSelect(userData.id)));
    life.add(view.dragEnd$.subscribe((marker) => this.onMarkerEndDragging(marker)));
    life.add(view.cameraChange$.subscribe(({ zoom }) => (this.maps.zoom = zoom)));
    this.onReady();
  }

  private drawAll(view: MapView): void {
    const { map, settings } = this;
    const { sessionInfo } = this.context;
    map.isDraggable = sessionInfo.hasRole('RD') || sessionInfo.hasRole('Technician');
    map.open(view);
    this.onChangeMapLoadTilesMode(settings.MapTilesAreLoaded);
    this.onChangeMapAnimation(settings.MapAnimationsEnabled);
    if (this.zone) this.bounds = map.drawObjects(this.zone);
    map.showPoints(this.points, this.PolygonIsComplete, this.SelectedPoints);
  }

  /** It is tried again when the network is back; the way out stays open. */
  onMapFailed(): void {
    this.warnings.tell(
      text('robot.direct.link.discovery.map.failed', 'The map cannot be shown on this device.'),
      Severity.Error,
      0,
    );
  }

  ngOnDestroy(): void {
    this.store();
    this.life.unsubscribe();
    this.dialogs.RemoveCustomOptionsDialogId.next(QUESTION);
    this.map.clear();
  }

  // The robot moves

  onGpsPoseChange(received: GeneralStatus['Pose']): void {
    const pose = this.position.read(received);
    if (!pose) return;
    const before = this.reference;
    const isNews = !before || !isSamePlace(before, pose) || before.heading !== pose.heading;
    if (this.map.isRobotShown && !isNews) return;
    this.pose = pose;
    this.showRobot();
    if (!this.map.isRobotShown) return;
    if (!this.settings.AutoCaptureMode || !before) this.reference = pose;
    if (!this.isBegun) void this.askRebuildHistory();
    else if (before) this.onAutoCaptureHandler(before.heading, pose);
  }

  private showRobot(): void {
    const { pose, map, settings } = this;
    if (!pose) return;
    map.showRobot(pose, settings.NavigationIsFixed, settings.AutoCaptureMode);
    this.showGhost();
  }

  private showGhost(): void {
    const last = this.isFinished ? undefined : this.points.at(-1);
    this.map.showGhost(last, this.settings.AutoCaptureMode);
  }

  private onAutoCaptureHandler(headingBefore: number, pose: Pose): void {
    const { driving, settings, position } = this;
    const { AutoCaptureMode, AutoCaptureSnapIntervalSensitivity: sensitivity, filter } = settings;
    if (!AutoCaptureMode || !driving.RobotIsMoving || this.isFinished) return;
    const speed = driving.SpeedRealBS.value;
    const how = { speed, sensitivity, step: filter.DistanceMinBetweenPoints };
    if (!position.PoseTrustIsValid) return;
    if (!isWorthPoint(this.points.at(-1), headingBefore, pose, how)) return;
    this.reference = pose;
    void this.onStoreCurrentPosition(true);
  }

  // Storing a point

  /** `auto`: nobody has asked for this point. */
  async onStoreCurrentPosition(auto = false): Promise<void> {
    const { pose, points, settings } = this;
    if (!pose || !this.isBegun || this.isFinished || this.session.AwaitingUserAction) return;
    const least = auto ? null : settings.filter.DistanceMinBetweenPoints;
    const refusal = refusalOf(points.at(-1), pose, least, this.bounds);
    if (refusal) return this.warnings.tell(refusalText(refusal));
    if (await this.isGoodEnough(auto)) this.createVertice(this.pose ?? pose, auto);
  }

  private async isGoodEnough(auto: boolean): Promise<boolean> {
    const { GpsQuality: quality } = this.position;
    if (quality === GpsQuality.NORMAL) return true;
    if (quality === GpsQuality.UNAVAILABLE) {
      return this.refuse(TimeTrackerId.LOSSGPSSIGNAL, auto, questions.noSignal());
    }
    if (this.zone?.type === GPSZoneType.GPSNOGOZ) {
      return this.refuse(TimeTrackerId.GPSDEGRADED, auto, questions.tooInexact());
    }
    this.ContinueWithDegradedGps ||= await this.confirm(questions.inexact());
    return this.ContinueWithDegradedGps;
  }

  /** Whoever pressed the button is always told why nothing came of it. */
  private refuse(id: TimeTrackerId, auto: boolean, question: Question): false {
    if (this.warnings.isDue(id)) void this.ask(question, [answers.ok()]);
    else if (!auto) this.warnings.tell(question.message);
    return false;
  }

  private createVertice(place: LatLng, auto: boolean): void {
    const { points } = this;
    // The same place twice is one point. They may be thousands, and a `for` over them would leave garbage for each.
    let index = points.length;
    while (index > 0) if (isSamePlace(points[--index], place)) return;
    const { lat, lng } = place;
    const point = { lat, lng, mode: auto ? CaptureMode.AUTO : CaptureMode.MANUAL };
    history.addPoint(this.steps, point);
    this.show([...points, point]);
  }

  // Changing what there is

  /** After each change: the map follows, and the device keeps it. */
  private show(points = history.pointsOf(this.steps)): void {
    this.points = points;
    this.map.showPoints(this.points, this.PolygonIsComplete, this.SelectedPoints);
    this.showGhost();
    const wait = this.storedAt + STORE_EVERY - performance.now();
    // Nothing on the screen changes with it.
    this.storing ??= this.ngZone.runOutsideAngular(() =>
      setTimeout(() => this.store(), Math.max(wait, STORE_AFTER)),
    );
  }

  rebuildHistory(direction: 'undo' | 'redo'): void {
    if (this.session.AwaitingUserAction || !this.isBegun) return;
    history[direction](this.steps);
    this.SelectedPoints.clear();
    this.show();
    this.setCurrentNavigationMode();
  }

  /** The map follows the robot again; a finished capture is shown whole, north up. */
  private setCurrentNavigationMode(): void {
    this.settings.NavigationIsFixed = !this.isFinished;
    if (this.isFinished) this.map.fit(this.points);
    else this.showRobot();
  }

  private onMarkerSelect(id: string | number | null): void {
    const point = typeof id === 'number' && this.points[id];
    if (!point || this.isFinished) return;
    if (!this.SelectedPoints.delete(point)) this.SelectedPoints.add(point);
    this.map.showPoints(this.points, false, this.SelectedPoints);
  }

  private onCoordinateTapped(): void {
    if (!this.SelectedPoints.size) return;
    this.SelectedPoints.clear();
    this.map.showPoints(this.points, this.PolygonIsComplete, this.SelectedPoints);
  }

  private onMarkerEndDragging(marker: MapMarker): void {
    const { userData, position } = marker;
    const point = typeof userData.id === 'number' && this.points[userData.id];
    if (!point) return;
    // A question has come up meanwhile: nothing moves until it is answered.
    if (this.session.AwaitingUserAction) {
      return marker.change({ position: { lat: point.lat, lng: point.lng } });
    }
    history.movePoint(this.steps, point, { ...position, mode: point.mode });
    this.SelectedPoints.clear();
    this.show();
    this.setCurrentNavigationMode();
  }

  async onRemovePositions(): Promise<void> {
    const { removeSelected, removeAll, removeLast, cancel } = answers;
    const choices = this.SelectedPoints.size ? [removeSelected()] : [removeAll(), removeLast()];
    const answer = await this.ask(questions.remove(), [...choices, cancel()], true);
    if (answer === removeLast()) return this.rebuildHistory('undo');
    if (answer === removeSelected()) history.removePoints(this.steps, [...this.SelectedPoints]);
    else if (answer === removeAll()) history.forget(this.steps);
    else return;
    this.SelectedPoints.clear();
    this.show();
    this.setCurrentNavigationMode();
  }

  /** The robot has agreed to these points, which may be fewer than before. */
  accept(points: CapturedPoint[]): void {
    history.addSnapshot(this.steps, points);
    this.SelectedPoints.clear();
    this.show();
    this.setCurrentNavigationMode();
  }

  // What outlives the page

  /** Offers the points that were recorded here last. Until that is answered, no new ones come. */
  private async askRebuildHistory(): Promise<void> {
    if (this.isAsking) return;
    const { serial, zoneName, zoneId } = this.steps;
    const robot = ConfigurationHandler.GetInstance().GetRobot();
    const isSameZone = zoneName === this.name && (!zoneId || zoneId === zoneIdOf(this.zone));
    const isOurs = !!robot && serial === robot.SerialNumber && isSameZone;
    const { ok, cancel } = answers;
    let answer: string | null = cancel();
    if (isOurs && history.canUndo(this.steps)) {
      this.isAsking = true;
      answer = await this.ask(questions.recover(), [cancel(), ok()]);
      this.isAsking = false;
      // Withdrawn: the next position asks again.
      if (answer === null) return;
    }
    this.isBegun = true;
    if (answer !== ok()) return this.discovery.resetDiscovery();
    this.show();
    this.setCurrentNavigationMode();
  }

  /** At once, when anything has changed since the last time. */
  store(): void {
    if (!this.storing) return;
    clearTimeout(this.storing);
    this.storing = undefined;
    this.storedAt = performance.now();
    this.discovery.MapModelSerialize().catch((error: unknown) => {
      if (!this.warnings.isDue(TimeTrackerId.FAULTMESSAGEAPI)) return;
      this.ngZone.run(() => this.warnings.tell(String(error), Severity.Error, 0));
    });
  }

  // The settings

  onChangeNavigationMode(isFixed: boolean): void {
    this.settings.NavigationIsFixed = isFixed;
    this.showRobot();
  }

  onChangeCaptureMode(isAuto: boolean): void {
    this.settings.AutoCaptureMode = isAuto;
    this.showGhost();
  }

  onChangeMapLoadTilesMode(isLoaded: boolean): void {
    this.settings.MapTilesAreLoaded = isLoaded;
    this.maps.SetMapType(isLoaded ? MapType.SATELLITE : MapType.MAP_TYPE_NONE);
  }

  onChangeMapAnimation(isAnimated: boolean): void {
    this.settings.MapAnimationsEnabled = this.maps.mapAnimationsEnabled = isAnimated;
  }

  // Questions

  /** On top of whatever is open: nobody drives until it is answered. Null when it was withdrawn, as it is with the page. */
  async ask(question: Question, actions: string[], cancelable = false): Promise<string | null> {
    if (!this.isOpen) return null;
    return this.session.whileAwaiting(() =>
      this.dialogs.askAnyway({ id: QUESTION, ...question, actions, cancelable }),
    );
  }

  async confirm(question: Question): Promise<boolean> {
    return (await this.ask(question, [answers.ok(), answers.cancel()], true)) === answers.ok();
  }
}
