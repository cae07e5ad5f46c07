import { inject, Injectable } from '@angular/core';
import { type ConfigurationAnswer, RobotConfigService, type RobotOperation } from '@app/cloud';
import {
  ApplicationContext,
  ApplicationSessionInfos,
  failureText,
  text,
  ToastsService,
  Unanswered,
  UnsavedEdits,
} from '@app/core';
import { type DocumentTree, JsonUtils } from '@app/model';
import {
  EmptyError,
  filter,
  firstValueFrom,
  lastValueFrom,
  retry,
  Subject,
  takeUntil,
  takeWhile,
  timer,
} from 'rxjs';
import { followOperation } from './operation';

const savingError = 'configurator.messages.savingError';

/** Whoever waits for word of a robot. He isn't there once he has left, or looks at another page. */
interface Waiting {
  readonly isThere: boolean;
}

interface Sent {
  document: DocumentTree;
  /** Until the cloud has answered, or won't any more. */
  answer: Promise<unknown> | null;
}

interface Arrival {
  /** For who waits: it fails as soon as nobody can tell him. */
  end: Promise<RobotOperation | null>;
  isOver: boolean;
  waiting: Waiting[];
}

/**
 * Owns what each robot has been sent through the cloud, until the cloud has said what became of it. That goes on when
 * its page has been left, and ends with the session. Who isn't there for a failure hears of it where he is.
 */
@Injectable({ providedIn: 'root' })
export class SentDocuments {
  private readonly service = inject(RobotConfigService);
  private readonly toasts = inject(ToastsService);
  private readonly context = inject(ApplicationContext);
  private readonly edits = inject(UnsavedEdits);
  private readonly bySerial = new Map<string, Sent>();
  private readonly arrivals = new Map<string, Arrival>();
  private readonly sessionEnds = inject(ApplicationSessionInfos).TokenChanges.pipe(
    filter((token) => !token),
  );

  constructor() {
    this.sessionEnds.subscribe(() => {
      this.bySerial.clear();
      this.arrivals.clear();
    });
  }

  /** Fails as `Unanswered` when nobody knows whether the cloud has it. */
  async send(
    serial: string,
    document: DocumentTree,
    sender: Waiting,
  ): Promise<ConfigurationAnswer> {
    const answer = firstValueFrom(this.service.SaveConfig(serial, document));
    const sent: Sent = { document, answer };
    this.bySerial.set(serial, sent);
    this.edits.followSending(answer.then((said) => !!said && !said.IsError));
    try {
      const said = await answer;
      if (!said) throw new Unanswered();
      this.bySerial.delete(serial);
      if (said.IsError) this.tell(serial, text(said.Message || savingError), [sender]);
      else if (said.IsInProgress) this.follow(serial, sender);
      return said;
    } catch (cause) {
      // Empty when whoever has sent it has signed out, or has left for a robot on site: only then it is still here.
      const isDropped = cause instanceof EmptyError && this.bySerial.get(serial) === sent;
      const failure = isDropped ? new Unanswered() : cause;
      const isUnknown = failure instanceof Unanswered;
      if (isUnknown) sent.answer = null;
      else this.bySerial.delete(serial);
      if (!(failure instanceof EmptyError))
        this.tell(serial, isUnknown ? failureText(failure) : text(savingError), [sender]);
      throw failure;
    }
  }

  /** How the robot has taken what it was sent last; null when the session has ended. */
  async arrival(serial: string): Promise<RobotOperation | null> {
    return this.arrivals.get(serial)?.end ?? null;
  }

  /** Resolves when there is news of what is on its way to the cloud or to the robot; null when nothing is. */
  underWay(serial: string, reader: Waiting): Promise<true> | null {
    const arrival = this.arrivals.get(serial);
    const isOver = () => true as const;
    arrival?.waiting.push(reader);
    if (!arrival || arrival.isOver)
      return this.bySerial.get(serial)?.answer?.then(isOver, isOver) ?? null;
    return arrival.end.then(isOver, isOver);
  }

  /** Its reader has heard from the cloud itself how the robot has taken it. */
  settle(serial: string): void {
    this.arrivals.delete(serial);
  }

  /** The document whose answer was lost: it may still come to the cloud, which has `present` by now. */
  mayStillCome(serial: string, present: DocumentTree): DocumentTree | null {
    const document = this.bySerial.get(serial)?.document;
    if (!document) return null;
    if (!JsonUtils.hasSameValues(document, present).isSame) return document;
    this.bySerial.delete(serial);
    return null;
  }

  private follow(serial: string, sender: Waiting): void {
    const waiting = [sender];
    const silence = new Subject<null>();
    const isNews = () => this.arrivals.get(serial) === arrival;
    const status = followOperation(() => this.service.GetCurrentWriteOperation(serial), 2000).pipe(
      // A phone that goes back into a pocket loses its network for a while, and in a robot's Wi-Fi for as long as its
      // owner works there. Who waits is told at once, and waits no more; but a refusal is still news for him.
      retry({
        count: 60,
        delay: (failure) => {
          if (isAnyThere(waiting)) silence.error(failure);
          return timer(3000, 3000).pipe(
            takeWhile(isNews),
            filter(() => this.context.ConnectivityIsEnabled || isAnyThere(waiting)),
          );
        },
      }),
      takeWhile(isNews),
      filter(({ HasOperation }) => !HasOperation),
      takeUntil(this.sessionEnds),
    );
    const outcome = lastValueFrom(status, { defaultValue: null });
    const end = Promise.race([outcome, firstValueFrom(silence)]);
    const arrival: Arrival = { end, isOver: false, waiting };
    this.arrivals.set(serial, arrival);
    const isOver = () => (arrival.isOver = true);
    end.then(isOver, isOver);
    outcome.then(
      (operation) => {
        if (operation && !operation.IsSuccess)
          this.tell(serial, text(operation.Message || savingError), waiting);
      },
      // Nobody knows, so nothing is said about it.
      () => {},
    );
  }

  /** Another robot may be on screen. */
  private tell(serial: string, sentence: string, waiting: readonly Waiting[]): void {
    if (!isAnyThere(waiting)) this.toasts.Error(`${serial}: ${sentence}`);
  }
}

const isAnyThere = (waiting: readonly Waiting[]) => waiting.some(({ isThere }) => isThere);
