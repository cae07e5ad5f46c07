import { DestroyRef, inject, Injectable, type Provider } from '@angular/core';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  type GPSZoneItem,
  nameOf,
} from '@app/config-model';
import { ownDialogs, text, ToastsService } from '@app/core';
import { GPSZoneType } from '@app/model';
import {
  ConfigurationSending,
  ConnectedRobot,
  otherRobot,
  RobotDirectLinkService,
  type SaveResult,
  withPresentNumber,
} from '@app/robot-link';
import { WorkShares } from './work-shares';

const nothingSent: SaveResult = { OK: null, KO: null, TOAST: null };

export interface GpsChange {
  /** The object as it is known here; null for one that the robot has never been sent. */
  known: GPSZoneItem | null;
  /** As an attempt has left it of which nobody knows whether it has reached the robot. */
  sent?: GPSZoneItem | null;
  /**
   * Writes the change into the configuration that the robot has now. `isThere` tells whether that still has the object,
   * `known` which of the two it is, under the number that it has by now. With false nothing is sent.
   */
  write: (isThere: boolean, known: GPSZoneItem | null) => boolean | void;
  /**
   * Asks about what somebody else has stored and would lose, if there is anything. Who has agreed to that isn't asked
   * about the same again; with false nothing is sent.
   */
  mayReplace?: (present: AnyGPSObject) => Promise<boolean> | null;
  /** It holds all of the object: one that is gone can be made anew with it. */
  isWhole?: boolean;
  /** It takes the object away: one of the same name that others have made anew stays. */
  isDeletion?: boolean;
  /** Who sees what the robot has written. */
  readers?: string[];
}

/** Whether the robot has it. With nothing left to send, that is so since an attempt whose answer was lost. */
export const isStored = ({ OK, TOAST }: SaveResult): boolean => !!OK || !!TOAST;

/**
 * The one way in which GPS objects of a robot change. It is sent whole lists, and another phone may have stored something
 * since they were read: so each change is written into what the robot has now, and a robot that doesn't say it gets none.
 */
@Injectable()
export class GpsObjects {
  private readonly service = inject(RobotDirectLinkService);
  private readonly sending = inject(ConfigurationSending);
  private readonly robot = inject(ConnectedRobot);
  private readonly shares = inject(WorkShares);
  private readonly dialogs = ownDialogs();
  private readonly toasts = inject(ToastsService);
  private readonly page = inject(DestroyRef);

  /** Whatever the user is asked on the way takes its time, in which others store something: then all begins anew. */
  async change(change: GpsChange): Promise<SaveResult> {
    const { sent, write, isWhole, isDeletion } = change;
    const handler = ConfigurationHandler.GetInstance();
    // One that has just come back may not have said yet who it is. Without that, it is not read.
    if (this.robot.isOther(handler.GetRobot()?.SerialNumber)) {
      this.toasts.Error(otherRobot());
      return nothingSent;
    }
    const isRead = await this.read();
    // Of a document that nobody could read, the user has been told.
    if (this.page.destroyed || !handler.IsPrepared) return nothingSent;
    if (!isRead) {
      this.toasts.Error(unanswered());
      return nothingSent;
    }
    const hasArrived = !!sent && nameOf(presentOf(sent) ?? {}) === sent.label;
    const original = change.known && !isDeletion ? withPresentNumber(change.known) : change.known;
    const known = hasArrived ? sent : original;
    const present = known && presentOf(known);
    const label = present && nameOf(present);
    if (label && label !== known.label) {
      const answer = await this.askIfSame(known.label, label);
      if (answer === 'yes') return this.change({ ...change, known: { ...known, label } });
      // Whoever closes the question, or leaves, has not said that it is another one.
      const isWanted = isWhole && answer === 'no' && (await this.isWantedAnew(known.label));
      return isWanted ? this.change({ ...change, known: null }) : nothingSent;
    }
    const answer = present && change.mayReplace?.(present);
    if (answer) return (await answer) ? this.change(change) : nothingSent;
    if (write(!!present, known) === false) {
      handler.DropEdits();
      return nothingSent;
    }
    if (this.shares.areComplete) return this.send(change);
    const correct = await this.shares.correct();
    handler.DropEdits();
    return correct ? this.changeWith(correct, change) : nothingSent;
  }

  /** What the user has corrected is written into what the robot has by then. */
  private changeWith(correct: () => void, change: GpsChange): Promise<SaveResult> {
    const write: GpsChange['write'] = (...there) => {
      if (change.write(...there) === false) return false;
      correct();
      return true;
    };
    return this.change({ ...change, write });
  }

  private async send(change: GpsChange): Promise<SaveResult> {
    let correct: (() => void) | null = null;
    let isRead: boolean | null | undefined;
    const result = await this.sending.sendChange({
      readers: change.readers,
      mend: async (refusal) => !!(correct = await this.mendShares(refusal)),
      read: async () => (isRead = await this.read()),
      tellBroken: (failure) => this.ask(title(), failure, { ok: ok() }),
    });
    if (correct) return this.changeWith(correct, change);
    if (!result.KO || result.wasTaken) return result;
    if (isRead === undefined) isRead = await this.read();
    if (isRead === false) this.toasts.Warning(unrefreshed(), false);
    return result;
  }

  /** Null when the connection has ended meanwhile, which is told elsewhere. */
  private read(): Promise<boolean | null> {
    return new Promise((resolve) => this.service.reloadConfiguration(resolve, () => resolve(null)));
  }

  /** The number of an object that was deleted goes to the next one. */
  private askIfSame(known: string, present: string) {
    const question = text(
      'robot.direct.link.gps.object.other.name.msg',
      'You have chosen "{0}". Under its number the robot now has "{1}". Is that the same object?',
      [known, present],
    );
    return this.ask(changed(), question, { no: no(), yes: yes() });
  }

  /** The one that was chosen has been deleted, then. */
  private async isWantedAnew(name: string): Promise<boolean> {
    const question = text(
      'robot.direct.link.gps.object.anew.msg',
      'Then the robot no longer has "{0}". Make it anew, with what you have recorded?',
      name,
    );
    const actions = { no: no(), yes: yes() };
    return (await this.ask(changed(), question, actions, 'yes')) === 'yes';
  }

  private async mendShares(refusal: string): Promise<(() => void) | null> {
    const hasWrongShares = refusal.toLowerCase().includes('parcel percentage are invalid');
    return hasWrongShares ? this.shares.distribute() : null;
  }

  private ask<Action extends string>(
    title: string,
    message: string,
    actions: Record<Action, string>,
    main?: NoInfer<Action>,
  ) {
    return this.dialogs.askAnyway({ title, message, actions, main, cancelable: true });
  }
}

/** For each component that changes GPS objects: what it is asked about them ends with it. */
export const gpsObjects: Provider[] = [GpsObjects, WorkShares];

function presentOf({ id, type }: GPSZoneItem): AnyGPSObject | undefined {
  const handler = ConfigurationHandler.GetInstance();
  return type ? handler.hasGpsZone(Number(id), type, handler.GetConfigData()) : undefined;
}

/** The next one for an object that the robot doesn't have. Areas and no-go zones share their numbers. */
export function giveNumber(record: AnyGPSObject, type: GPSZoneType, number?: number): number {
  const handler = ConfigurationHandler.GetInstance();
  const isPath = type === GPSZoneType.GPSDEFINEDPATH;
  const id = number ?? (isPath ? handler.GetNextDefinedPathId() : handler.GetNextGpsZoneId());
  if (isPath || type === GPSZoneType.GPSNOGOZ) return (record.Id = id);
  return (record.ParcelId = id);
}

const ok = () => text('global.messages.modal.buttons.ok', 'Ok');
const yes = () => text('global.messages.modal.buttons.yes', 'Yes');
const no = () => text('global.messages.modal.buttons.no', 'No');
const changed = () => text('robot.direct.link.changed.meanwhile.title', 'Changed meanwhile');
const title = () => text('global.messages.error.title', 'Oops something went wrong...');
const unanswered = () =>
  text(
    'robot.direct.link.unanswered',
    'The robot has not answered. Nothing has been sent, and nothing is lost.',
  );
const unrefreshed = () =>
  text(
    'robot.direct.link.configuration.error.after.reload',
    'The robot has not sent back its last updated configuration. The data may not have been correctly refreshed! You should retry manually...',
  );
