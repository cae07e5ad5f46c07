import { inject, Injectable } from '@angular/core';
import { EmptyError, firstValueFrom, type Observable } from 'rxjs';
import { ApplicationContext } from '../context/application-context';
import { Logger } from '../logger';
import { type failureText, NotTaken, Unanswered } from '../messages/failures';
import { ToastsService } from '../messages/toasts';
import { text } from '../translation/translate';

/**
 * What has become of a write:
 * - `done`: the cloud has it. `answer` is what it has answered, or what `find` has found in place of a lost answer.
 * - `refused`: the cloud doesn't have it. What the screen knew before still holds, and the edits
 *   stay for another attempt.
 *   `status` is that of its answer, if there was one.
 * - `unknown`: nobody knows, and the cloud could not be read either. What the screen knew before may be wrong: it reads
 *   anew before it shows or offers that again.
 */
export type Written<T> =
  { is: 'done'; answer: T } | { is: 'refused'; status?: number } | { is: 'unknown' };

interface Manner<T> {
  /**
   * "Saving" unless something else is said. Without one nobody waits, and the screen takes care to
   * send nothing twice.
   */
  caption?: string | null;
  /**
   * After a lost answer: reads what the cloud has now, for the screen too, and gives what the
   * answer would have said; false when the write is not there. Only what can't be read goes
   * without.
   */
  find?: () => Promise<T | false>;
  /** What a status means on this screen; 0 stands for a write of which nobody knows. */
  reasons?: Parameters<typeof failureText>[1];
}

/**
 * How a screen writes something to the cloud:
 *
 *     const saved = await this.writes.send(this.robots.Update(choice), { find: () => this.readAgain(choice) });
 *     if (saved.is === 'done') this.toast.GenericSuccess();
 *     if (saved.is === 'unknown') this.forget();
 *
 * The user waits meanwhile, nothing is sent twice, and whatever went wrong has been told when it
 * ends. A screen that holds edits says so with `keepEdits`.
 */
@Injectable({ providedIn: 'root' })
export class Writes {
  private readonly context = inject(ApplicationContext);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);

  async send<T>(
    request: Observable<T>,
    { caption = text('global.messages.saving', 'Saving'), ...manner }: Manner<T> = {},
  ): Promise<Written<T>> {
    const { busy, ConnectivityIsEnabled, IsBusy } = this.context;
    // An impatient second tap.
    if (IsBusy.value) return { is: 'refused' };
    if (!ConnectivityIsEnabled) {
      this.toasts.NoNetwork();
      return { is: 'refused' };
    }
    const end = this.settle(request, manner);
    return caption === null ? end : busy.during(caption, end);
  }

  private async settle<T>(
    request: Observable<T>,
    { find, reasons }: Manner<T>,
  ): Promise<Written<T>> {
    const { sessionInfo } = this.context;
    const { HasToken } = sessionInfo;
    try {
      return { is: 'done', answer: await this.answerTo(request, find) };
    } catch (failure) {
      // Cancelled: whoever has sent it has gone.
      if (failure instanceof EmptyError) return { is: 'unknown' };
      this.logger.error(failure as object, 'Writes ');
      // The login page says why a session has ended.
      if (sessionInfo.HasToken === HasToken) this.toasts.Failure(failure, reasons);
      if (failure instanceof Unanswered) return { is: 'unknown' };
      return { is: 'refused', status: (failure as { status?: number }).status };
    }
  }

  private async answerTo<T>(request: Observable<T>, find: Manner<T>['find']): Promise<T> {
    try {
      return await firstValueFrom(request);
    } catch (failure) {
      if (!find || !(failure instanceof Unanswered)) throw failure;
      const found = await find().catch(() => undefined);
      // Without a network the device itself answers, with nothing.
      if (found === undefined || !this.context.ConnectivityIsEnabled) throw failure;
      if (found === false) throw new NotTaken();
      return found;
    }
  }
}
