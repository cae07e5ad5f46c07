import { inject, Injectable, type OnDestroy } from '@angular/core';
import { Subscription } from 'rxjs';
import { nameOf } from '@app/config-model';
import { ApplicationContext, text } from '@app/core';
import { GPSZoneType, MapType, Severity } from '@app/model';
import { MapService } from '@app/map';
import { type LatLng, type MapMarker, type MapView } from '@app/platform';
import { type CapturedPoint, CaptureMode, MapDiscovery } from '@app/robot-link';
import { RemoteControlSession } from '../session/remote-control-session';
import { CaptureMap } from './capture-map';
import * as history from './history';
import { Keeping } from './keeping';
import { RobotPosition } from './position';
import { CaptureQuestions } from './questions';
import { type Bounds, isSamePlace, metresWithoutGps, type Refusal, refusalOf } from './ring';
import { CaptureSettings } from './settings';
import { type Answer, type Question, questions } from './texts';
import { Warnings } from './warnings';

/**
 * The border of a GPS object, or the course of a path, as far as it is recorded. The history of the capture is the one
 * truth: the points follow from it, the map shows them, and it outlives the application.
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

  private bounds: Bounds = { parent: null, noGo: [], safe: [] };
  private readonly life = new Subscription();
  private view: MapView | null = null;
  private isFollowing = false;

  private readonly position = inject(RobotPosition);
  private readonly map = inject(CaptureMap);
  private readonly maps = inject(MapService);
  private readonly session = inject(RemoteControlSession);
  private readonly discovery = inject(MapDiscovery);
  private readonly keeping = inject(Keeping);
  private readonly dialogs = inject(CaptureQuestions);
  private readonly warnings = inject(Warnings);
  private readonly context = inject(ApplicationContext);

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
    return nameOf(this.zone?.data ?? {});
  }

  /** The page is there. What the robot answers later has nobody to tell. */
  get isOpen(): boolean {
    return !this.life.closed;
  }

  // What can be done now

  /** What was recorded here last has been decided about: new points may come. */
  get isBegun(): boolean {
    return this.keeping.isBegun;
  }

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

  /** From the last point on, the signal has been too poor for any other. */
  get isInGap(): boolean {
    return this.steps.isInGap;
  }

  get metresWithoutGps(): number {
    return metresWithoutGps(this.points, { isRing: !this.isPath, isInGap: this.steps.isInGap });
  }

  get CanSave(): boolean {
    return this.isFinished && this.points.length > 2 && !!this.zone?.data;
  }

  // From the first sight of the map to the end of the page

  /** Looks for what was recorded here last. It is offered once the robot is on the map. */
  open(): void {
    // The page was covered, perhaps by one whose map has taken everything off this one.
    if (this.view) this.drawAll(this.view);
    if (this.isFollowing) return;
    this.isFollowing = true;
    this.keeping.open();
    this.life.add(
      this.keeping.back$.subscribe(() => this.isRobotShown && void this.askRebuildHistory()),
    );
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
    this.life.unsubscribe();
    this.map.clear();
  }

  // The robot

  get isRobotShown(): boolean {
    return this.map.isRobotShown;
  }

  showRobot(): void {
    const { map, settings } = this;
    const { pose } = this.position;
    if (!pose) return;
    map.showRobot(pose, settings.NavigationIsFixed, settings.AutoCaptureMode);
    this.showGhost();
  }

  private showGhost(): void {
    const last = this.isFinished ? undefined : this.points.at(-1);
    this.map.showGhost(last, this.settings.AutoCaptureMode);
  }

  /** Offers what was recorded here last. */
  async askRebuildHistory(): Promise<void> {
    if (!(await this.keeping.offer(this.name))) return;
    this.show();
    this.setCurrentNavigationMode();
  }

  // Changing what there is

  /** Why this place can't be the next point. */
  refusalOf(place: LatLng, auto: boolean): Refusal | null {
    const least = auto ? null : this.settings.filter.DistanceMinBetweenPoints;
    return refusalOf(this.points.at(-1), place, least, this.bounds);
  }

  /** False where there is a point already. */
  createVertice(place: LatLng, auto: boolean): boolean {
    const { points } = this;
    // The same place twice is one point. They may be thousands, and a `for` over them would leave garbage for each.
    let index = points.length;
    while (index > 0) if (isSamePlace(points[--index], place)) return false;
    const { lat, lng } = place;
    const mode = auto ? CaptureMode.AUTO : CaptureMode.MANUAL;
    this.show([...points, history.addPoint(this.steps, { lat, lng, mode })]);
    return true;
  }

  beginGap(): void {
    this.steps.isInGap = true;
    // Who starts the application again meanwhile is still in it.
    this.keeping.keep();
  }

  /** After each change: the map follows, and the device keeps it. */
  private show(points = history.pointsOf(this.steps)): void {
    this.points = points;
    this.map.showPoints(this.points, this.PolygonIsComplete, this.SelectedPoints);
    this.showGhost();
    this.keeping.keep();
  }

  rebuildHistory(direction: 'undo' | 'redo'): void {
    const isPossible = direction === 'undo' ? history.canUndo : history.canRedo;
    if (this.session.AwaitingUserAction || !this.isBegun || !isPossible(this.steps)) return;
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
    history.movePoint(this.steps, point, { ...point, ...position });
    this.SelectedPoints.clear();
    this.show();
    this.setCurrentNavigationMode();
  }

  async onRemovePositions(): Promise<void> {
    const hasSelected = this.SelectedPoints.size > 0;
    const choices: Answer[] = hasSelected ? ['removeSelected'] : ['removeAll', 'removeLast'];
    const destroys: Answer[] = ['removeSelected', 'removeAll'];
    const question: Question = { ...questions.remove(), destroys, main: 'cancel' };
    const answer = await this.dialogs.ask(question, [...choices, 'cancel'], true);
    if (answer === 'removeLast') return this.rebuildHistory('undo');
    if (answer === 'removeSelected') history.removePoints(this.steps, [...this.SelectedPoints]);
    else if (answer === 'removeAll') history.forget(this.steps);
    else return;
    if (!this.steps.captureHistory.length) this.keeping.forget();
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
}
