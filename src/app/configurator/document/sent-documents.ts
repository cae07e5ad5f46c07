import { inject, Injectable } from '@angular/core';
import { type ConfigurationAnswer, RobotConfigService } from '@app/cloud';
import { ApplicationSessionInfos, Unanswered } from '@app/core';
import { type DocumentTree, JsonUtils } from '@app/model';
import { filter, firstValueFrom } from 'rxjs';

interface Sent {
  document: DocumentTree;
  /** Until the cloud has answered, or won't any more. */
  answer: Promise<unknown> | null;
}

/**
 * Owns what each robot has been sent through the cloud, until the cloud has said what became of it. That goes on when
 * its page has been left, and ends with the session.
 */
@Injectable({ providedIn: 'root' })
export class SentDocuments {
  private readonly service = inject(RobotConfigService);
  private readonly bySerial = new Map<string, Sent>();

  constructor() {
    inject(ApplicationSessionInfos)
      .TokenChanges.pipe(filter((token) => !token))
      .subscribe(() => this.bySerial.clear());
  }

  /** Fails as `Unanswered` when nobody knows whether the cloud has it. */
  async send(serial: string, document: DocumentTree): Promise<ConfigurationAnswer> {
    const answer = firstValueFrom(this.service.SaveConfig(serial, document));
    const sent: Sent = { document, answer };
    this.bySerial.set(serial, sent);
    try {
      const said = await answer;
      if (!said) throw new Unanswered();
      this.bySerial.delete(serial);
      return said;
    } catch (failure) {
      if (failure instanceof Unanswered) sent.answer = null;
      else this.bySerial.delete(serial);
      throw failure;
    }
  }

  /** Resolves when nobody waits for the cloud's answer any more; null when nobody does now. */
  underWay(serial: string): Promise<true> | null {
    const answer = this.bySerial.get(serial)?.answer;
    const isOver = () => true as const;
    return answer?.then(isOver, isOver) ?? null;
  }

  /** The document whose answer was lost: it may still come to the cloud, which has `present` by now. */
  mayStillCome(serial: string, present: DocumentTree): DocumentTree | null {
    const document = this.bySerial.get(serial)?.document;
    if (!document) return null;
    if (!JsonUtils.hasSameValues(document, present).isSame) return document;
    this.bySerial.delete(serial);
    return null;
  }
}
