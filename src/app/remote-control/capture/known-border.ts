import { inject, Injectable } from '@angular/core';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  type GPSZoneItem,
  nameOf,
} from '@app/config-model';
import type { GeoPoint } from '@app/model';
import { borderMark, MapDiscovery } from '@app/robot-link';
import * as history from './history';
import { Keeping } from './keeping';
import { CaptureQuestions } from './questions';
import { type Question, questions } from './texts';

/**
 * Nobody else's border is replaced unseen. Known is the one that the robot had when the recording began, and whatever was
 * sent from here; it is kept with the record.
 */
@Injectable()
export class KnownBorder {
  private readonly discovery = inject(MapDiscovery);
  private readonly keeping = inject(Keeping);
  private readonly dialogs = inject(CaptureQuestions);

  private get recorded() {
    return this.discovery.MapData.Discovery;
  }

  /** Null when there is nothing to ask. */
  mayReplace(present: AnyGPSObject): Promise<boolean> | null {
    const border = borderMark(present);
    return !border || this.recorded.knownBorders.includes(border) ? null : this.ask(border);
  }

  private async ask(border: string): Promise<boolean> {
    const question: Question = {
      ...questions.drawnAnew(this.recorded.zoneName),
      destroys: ['replace'],
      main: 'cancel',
    };
    const isAgreed = (await this.dialogs.ask(question, ['replace', 'cancel'], true)) === 'replace';
    if (isAgreed) this.know(border);
    return isAgreed;
  }

  /** The robot may have it from now on, although its answer is lost and the application ends. */
  send(border: GeoPoint[]): void {
    this.know(borderMark({ Coordinates: border }));
  }

  /** The robot has it, perhaps with coordinates of its own. */
  noteSaved({ id, type }: GPSZoneItem): void {
    const handler = ConfigurationHandler.GetInstance();
    const present = type && handler.hasGpsZone(Number(id), type, handler.GetConfigData());
    if (!present) return;
    this.recorded.zoneName = nameOf(present);
    history.markSaved(this.recorded);
    this.know(borderMark(present));
  }

  private know(border: string): void {
    const { knownBorders } = this.recorded;
    if (!knownBorders.includes(border)) knownBorders.push(border);
    this.keeping.keep();
  }
}
