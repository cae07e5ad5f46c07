import { inject, Injectable } from '@angular/core';
import {
  filter,
  firstValueFrom,
  from,
  lastValueFrom,
  merge,
  type Observable,
  Subject,
  takeUntil,
} from 'rxjs';
import { type ConfigurationAnswer, RobotConfigService, type RobotOperation } from '@app/cloud';
import { transferTexts } from '@app/config-model';
import { ApplicationContext, text, type Wait, type WayOut } from '@app/core';
import { Check, type DocumentTree } from '@app/model';
import { PageLife } from '@app/platform';
import { followOperation } from './operation';
import { SentDocuments } from './sent-documents';

/** The robot hasn't sent its configuration, for this reason; without one, nobody knows whether it has. */
export class NotRead {
  constructor(
    readonly reason?: string | null,
    readonly cause?: unknown,
  ) {}
}

/**
 * The way of one robot's configuration through the cloud: one transfer at a time, with a caption and a way out. Whoever
 * takes it, or calls `end`, gets null; what is being written goes on without him. While another page covers his, there
 * is no answer: whatever he did with it would happen above another robot.
 */
@Injectable()
export class CloudTransfer {
  isRunning = false;
  /** The robot, or the cloud, is given something: that goes on when nobody waits for it any more. */
  isWriting = false;
  private readonly ends = new Subject<void>();

  private readonly service = inject(RobotConfigService);
  private readonly sent = inject(SentDocuments);
  private readonly busy = inject(ApplicationContext).busy;
  private readonly page = inject(PageLife, { optional: true });

  /** Somebody waits, and sees the page that does. */
  get isThere(): boolean {
    return this.isRunning && this.page?.shown !== false;
  }

  /**
   * The document as the cloud has it, or as the robot sends it when it is to be asked. What is still on its way to the
   * cloud or to the robot arrives first, whoever has sent it.
   */
  read(serial: string, reload: boolean, cancel: () => void): Promise<ConfigurationAnswer | null> {
    return this.run(transferTexts.downloading(), { cancel }, async (wait) => {
      const say = ({ Message }: { Message?: string | null }) => {
        if (Message) wait.say(text(Message));
      };
      let underWay: Promise<true> | null;
      while ((underWay = this.sent.underWay(serial, this))) {
        wait.say(transferTexts.stillSending());
        if (!(await this.hear(from(underWay)))) return null;
        wait.say(transferTexts.downloading());
      }
      let answer = await this.hear(this.service.GetConfig(serial, reload));
      while (answer?.IsInProgress && !answer.IsError) {
        say(answer);
        const end = await this.follow(this.service.GetCurrentReadOperation, serial, 250, say).catch(
          (failure: unknown) => {
            throw new NotRead(null, failure);
          },
        );
        if (end && !end.IsSuccess) throw new NotRead(end.Message);
        answer = end && (await this.hear(this.service.GetConfig(serial)));
      }
      if (answer?.ConfigValidated === false) answer = await this.afterArrival(answer, serial, wait);
      if (Check.IsBoolean(answer?.ConfigValidated)) this.sent.settle(serial);
      return answer;
    });
  }

  private async afterArrival(
    answer: ConfigurationAnswer,
    serial: string,
    wait: Wait,
  ): Promise<ConfigurationAnswer | null> {
    const say = () => wait.say(transferTexts.stillSending());
    try {
      const end = await this.follow(this.service.GetCurrentWriteOperation, serial, 0, say);
      return end && (await this.hear(this.service.GetConfig(serial)));
    } catch {
      // Nobody knows, so nothing is said about it.
      return { ...answer, ConfigValidated: undefined };
    }
  }

  /** The cloud stores the document and hands it on to the robot. */
  write(
    serial: string,
    document: DocumentTree,
    leave: () => void,
  ): Promise<ConfigurationAnswer | null> {
    const work = () => this.sent.send(serial, document, this);
    return this.writing(text('global.messages.saving', 'Saving'), leave, work);
  }

  /** How the robot has taken what was written. */
  arrival(serial: string, leave: () => void): Promise<RobotOperation | null> {
    const work = () => this.hear(from(this.sent.arrival(serial)));
    return this.writing(transferTexts.uploading(), leave, work);
  }

  end(): void {
    this.ends.next();
  }

  private async writing<T>(
    caption: string,
    leave: () => void,
    work: () => Promise<T>,
  ): Promise<T | null> {
    this.isWriting = true;
    try {
      return await this.run(caption, { cancel: leave, label: transferTexts.leave() }, work);
    } finally {
      this.isWriting = false;
    }
  }

  private async run<T>(
    caption: string,
    { cancel, ...way }: WayOut,
    work: (wait: Wait) => Promise<T>,
  ): Promise<T | null> {
    this.isRunning = true;
    const leave = () => {
      this.end();
      cancel();
    };
    const done = this.busy.during(caption, work, { ...way, cancel: leave });
    try {
      return await this.hear(from(done.finally(() => this.uncovered())));
    } finally {
      this.isRunning = false;
    }
  }

  private async uncovered(): Promise<void> {
    const { page } = this;
    if (page?.shown === false) await firstValueFrom(merge(page.shown$, this.ends));
  }

  private hear<T>(answers: Observable<T>): Promise<T | null> {
    return lastValueFrom(answers.pipe(takeUntil(this.ends)), { defaultValue: null });
  }

  private follow(
    ask: (serial: string) => Observable<RobotOperation>,
    serial: string,
    firstPause: number,
    tell: (status: RobotOperation) => void = () => {},
  ): Promise<RobotOperation | null> {
    const isOver = (status: RobotOperation) => {
      if (status.HasOperation) tell(status);
      return !status.HasOperation;
    };
    return this.hear(followOperation(() => ask(serial), firstPause).pipe(filter(isOver)));
  }
}
