import { afterNextRender, inject, Injectable, Injector } from '@angular/core';
import type { ConfigurationAnswer, RobotAlarmEntry } from '@app/cloud';
import { ApplicationContext, Logger, text, ToastsService, zonedDate } from '@app/core';
import { MapService } from '@app/map';
import { type FleetRobotItem, StringUtils } from '@app/model';
import type { LatLng, MapMarker } from '@app/platform';
import { momentFormat } from '../moment-format';
import { AlarmsDrawing } from './alarms';
import { BaseDrawing } from './rtk-base';
import { CycleDrawing, type CyclePath } from './cycle';
import { type NavigationPosition, PathDrawing } from './path';
import { RobotDrawing } from './robot';
import { SiteDrawing } from './site';

/** All that is drawn of one robot, and what of it the camera frames. */
@Injectable()
export class RobotPicture {
  robot: FleetRobotItem | null = null;
  /** The robot stays where it was first seen, beside the one alarm that the map is about. */
  isAboutAlarm = false;

  private readonly injector = inject(Injector);
  private readonly map = inject(MapService);
  private readonly ctx = inject(ApplicationContext);
  private readonly logger = inject(Logger);
  private readonly toast = inject(ToastsService);

  readonly place = new RobotDrawing(this.map);
  readonly base = new BaseDrawing(this.map);
  readonly cycle = new CycleDrawing(this.map, (date) => this.dateText(date));
  private readonly alarms = new AlarmsDrawing(this.map, (date) => this.dateText(date));
  private readonly site = new SiteDrawing(this.map);
  private readonly path = new PathDrawing(this.map, (date) => this.dateText(date));
  private isDrawing = false;

  /** There is a map to draw on. */
  begin(): void {
    this.isDrawing = true;
    this.drawRobot();
    if (!this.isAboutAlarm) this.frame();
  }

  /** Takes everything off the map; the next screen finds it empty. */
  clear(): void {
    this.isDrawing = false;
    this.place.forget();
    this.base.forget();
    this.clearPath();
    this.map.ClearMap();
  }

  // The robot and its base

  private drawRobot(): void {
    if (!this.robot) return;
    this.place.draw(this.robot, this.isAboutAlarm);
    this.base.draw();
  }

  /** After a change of its record. The first time that it knows where it is, it comes into view. */
  followRobot(): void {
    if (!this.isDrawing) return;
    const wasNowhere = !this.place.marker;
    this.drawRobot();
    if (wasNowhere && this.place.marker && !this.isAboutAlarm) this.frame();
  }

  drawBase(robot: FleetRobotItem, configuration: ConfigurationAnswer): void {
    this.base.read(robot, configuration);
    if (!this.isDrawing) return;
    this.base.draw();
    // Of a robot that nobody can find, it may be all there is to see.
    if (!this.place.marker && !this.alarms.points.length) this.frame();
  }

  ToggleRobotMarker(): void {
    this.place.marker?.change({ visible: !this.place.isShown });
  }

  showMarkers(): void {
    this.place.marker?.change({ visible: true });
    this.base.marker?.change({ visible: true });
  }

  centerOn(marker: MapMarker, withInfo = true): void {
    this.map.CenterOnMarker(marker);
    if (withInfo) this.map.SetMarkerInfo(marker);
  }

  // Alarms

  drawAlarms(alarms: readonly RobotAlarmEntry[], frames: boolean): void {
    this.alarms.draw(alarms);
    if (frames) this.frame();
  }

  raiseAlarm(alarm: RobotAlarmEntry): void {
    this.alarms.raise(alarm);
  }

  clearAlarms(): void {
    this.alarms.clear();
  }

  selectAlarm(alarm: RobotAlarmEntry): void {
    const marker = this.alarms.select(alarm);
    if (!marker) return;
    if (this.isAboutAlarm) this.framePoints([marker.position]);
    else this.map.CenterOnMarker(marker);
  }

  // The way of some days, and one work cycle

  drawPath(positions: readonly NavigationPosition[] | null | undefined): void {
    const { map, robot } = this;
    this.clearPath();
    if (!positions) return;
    map.forget('lastKnowPosition');
    if (positions.length) return this.path.draw(positions);
    const label = text(
      'robotMap.labels.lastKnownPosition',
      'Last known position\n@ {0}',
      this.dateText(robot?.Position?.DateTime),
    );
    const marker = map.CreateRobotMarker(
      'lastKnowPosition',
      robot,
      StringUtils.CleanHTMLMarkup(label),
    );
    if (marker) map.SetMarkerInfo(map.AddMarkerToMap(marker));
    else this.toast.WarningTranslated('global.messages.noDataFound', null, 'No data found!');
  }

  clearPath(): void {
    this.path.clear();
    this.site.clear();
  }

  drawCycle(cycle: CyclePath): void {
    this.drawSite(cycle.GeoJson);
    this.cycle.draw(cycle);
    if (!cycle.Positions?.length) this.site.clear();
    this.framePoints(this.cycle.points);
  }

  drawSite(geoJson: string | null | undefined): void {
    try {
      this.site.draw(geoJson);
    } catch (error) {
      this.logger.error(error, 'NS RobotMapComponent DrawGeoJson');
      this.toast.ErrorTranslated('myRobots.map.messages.invalidInput');
    }
  }

  // The camera

  /** What is drawn, with the robot; the base where there is nothing else. False when there is not even that. */
  frame(): boolean {
    const { path, cycle, alarms, site, place, base } = this;
    const drawn = [...path.points, ...cycle.points, ...alarms.points];
    const points = drawn.length ? drawn : site.points;
    const marker = place.marker ?? base.marker;
    if (points.length) this.framePoints(points);
    else if (marker) this.centerOn(marker, false);
    return !!points.length || !!marker;
  }

  /** Once the page has drawn what it says about them: its boxes cover a part of the map. */
  private framePoints(points: readonly LatLng[]): void {
    const read = () => this.isDrawing && this.map.CenterOnContent(points);
    afterNextRender({ read }, { injector: this.injector });
  }

  private dateText(date?: string | null): string {
    const { sessionInfo, defaultValues } = this.ctx;
    return zonedDate(
      date,
      momentFormat(this.ctx),
      sessionInfo.Timezone || defaultValues.DefaultTimeZone,
    );
  }
}
