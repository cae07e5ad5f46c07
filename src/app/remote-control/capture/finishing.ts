import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { ApplicationContext, type Wait } from '@app/core';
import { ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import { GPSZoneType, Severity } from '@app/model';
import { GpsObjects, isStored } from '@app/gps-zones/gps-objects';
import { MapDiscovery, MqttRobotService, type SaveResult } from '@app/robot-link';
import { RemoteControlSession } from '../session/remote-control-session';
import { Capture } from './capture';
import { KnownBorder } from './known-border';
import { CaptureQuestions } from './questions';
import { toGeoPoint } from './ring';
import { checkPoints } from './robot-check';
import { makeAnew, storeCoordinates } from './saving';
import { checkFailure, questions } from './texts';
import { Warnings } from './warnings';

/**
 * Milliseconds. A long border takes the robot minutes, and it may never answer: from then on its
 * check can be called off, but not by the second tap of somebody impatient.
 */
const SLOW = 10_000;

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

/** From recorded points to a zone that the robot works with: it checks them first, and nothing else is ever saved. */
@Injectable()
export class Finishing {
  /** The page has done its work. A zone comes with it whose border the robot shall verify. */
  readonly done$ = new Subject<GPSZoneItem | null>();

  private readonly capture = inject(Capture);
  private readonly known = inject(KnownBorder);
  private readonly dialogs = inject(CaptureQuestions);
  private readonly session = inject(RemoteControlSession);
  private readonly discovery = inject(MapDiscovery);
  private readonly link = inject(MqttRobotService);
  private readonly warnings = inject(Warnings);
  private readonly objects = inject(GpsObjects);
  private readonly context = inject(ApplicationContext);

  // The robot's word on it

  async onValidateElement(): Promise<void> {
    const { capture, session } = this;
    const { isPath } = capture;
    if (capture.isFinished || session.AwaitingUserAction) return;
    if (capture.VerticesSize < (isPath ? 2 : 3)) return;
    const metres = Math.round(capture.metresWithoutGps);
    if (metres && !(await this.dialogs.confirm(questions.gaps(metres)))) return;
    const { busy } = this.context;
    const check = () => busy.during(true, (wait) => this.validate(wait));
    if (!(await session.whileAwaiting(check))) return;
    await this.dialogs.ask(isPath ? questions.pathIsValid() : questions.zoneIsValid(), ['ok']);
  }

  private async validate(wait: Wait): Promise<boolean> {
    const { capture, link, session } = this;
    const robot = ConfigurationHandler.GetInstance().GetRobot();
    let isCalledOff = false;
    const cancel = () => {
      isCalledOff = true;
      link.renew();
    };
    const slow = session.later(SLOW, () => wait.offer({ cancel }));
    try {
      const points = await checkPoints(capture.points, {
        isArea: !capture.isPath,
        name: capture.name,
        filter: capture.settings.filter,
        ask: (samples, kind, filter) =>
          link.robotCoordinatesValidation(robot, samples, kind, filter),
        tell: (step) => wait.say(step),
      });
      // Meanwhile another object may be recorded, and this is not its border.
      if (!capture.isOpen) return false;
      capture.accept(points);
      return true;
    } catch (error) {
      if (isCalledOff) return false;
      const failure = checkFailure(capture.isPath, messageOf(error));
      this.warnings.tell(failure, Severity.Error, 0);
      return false;
    } finally {
      slow.unsubscribe();
    }
  }

  // Into the robot's configuration

  async onSaveCoordinates(): Promise<void> {
    const { capture, session, discovery } = this;
    const zone = discovery.MapData.GpsZone;
    if (!zone || !capture.CanSave || session.AwaitingUserAction) return;
    const saved = await session.whileAwaiting(() => this.save(zone));
    if (!saved) return;
    if (discovery.MapData.GpsZone === zone) discovery.MapData.GpsZone = null;
    const mustBeVerified = await this.shallVerify(zone);
    if (capture.isOpen) this.done$.next(mustBeVerified ? zone : null);
  }

  /** Null when the robot doesn't have it. */
  private async save(zone: GPSZoneItem): Promise<SaveResult | null> {
    const { points, isPath } = this.capture;
    const ring = (isPath ? points : [...points, points[0]]).map(toGeoPoint);
    const result = await this.objects.change({
      // As it was called when the recording began.
      known: { ...zone, label: this.discovery.MapData.Discovery.zoneName },
      readers: ['RD', 'Technician'],
      isWhole: true,
      mayReplace: (present) => this.known.mayReplace(present),
      write: (isThere, known) => {
        if (isThere) Object.assign(zone, { id: known!.id, data: known!.data });
        else makeAnew(zone);
        storeCoordinates(zone, ring);
        this.known.send(ring);
      },
    });
    if (result.TOAST) this.warnings.show(result.TOAST);
    if (!isStored(result)) return null;
    // Meanwhile another object may be recorded.
    if (this.capture.isOpen) this.known.noteSaved(zone);
    return result;
  }

  /** Where no wire is, the robot has to drive along the new border once. */
  private async shallVerify({ type }: GPSZoneItem): Promise<boolean> {
    const { sessionInfo } = this.context;
    const isStaff = sessionInfo.hasRole('RD') || sessionInfo.hasRole('Technician');
    if (!isStaff || (type !== GPSZoneType.GPSDZ_NO_WIRE && type !== GPSZoneType.GPSNOGOZ)) {
      return false;
    }
    return (await this.dialogs.ask(questions.verify(), ['verify', 'quit'])) === 'verify';
  }

  /** True when the page may be left now: nothing finished is lost without a question. */
  async mayLeave(): Promise<boolean> {
    const { capture } = this;
    if (!capture.CanSave) return true;
    const unsaved = capture.isPath ? questions.pathIsUnsaved() : questions.zoneIsUnsaved();
    if (!(await this.dialogs.confirm(unsaved))) return true;
    await this.onSaveCoordinates();
    return false;
  }
}
