import { inject } from '@angular/core';
import {
  EMPTY,
  filter,
  merge,
  type Observable,
  of,
  retry,
  skip,
  startWith,
  type Subscription,
  switchMap,
  takeUntil,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { Logger, NetworkDown, OldAnswers, StorageService } from '@app/core';
import { CacheId, HttpStatusCode } from '@app/model';
import { Foreground, openUrl } from '@app/platform';
import { CachedAnswer } from './cached-answer';
import { HttpBaseService, type Query, type Segments } from './http-base';

const RETRIES = 3;
const RETRY_AFTER = 1000;

/** Stored answers of these reads count only while they have the right form. */
const LISTS = new Set([
  CacheId.CLAIM,
  CacheId.COUNTRIES,
  CacheId.LANGUAGES,
  CacheId.TITLES,
  CacheId.CHANNELS,
  CacheId.SENDERTYPES,
  CacheId.NOTIFICATIONTYPES,
  CacheId.USER_CURRENT_ROLES,
  CacheId.ROBOT_CONFIG_DESCRIPTORS,
  CacheId.ROBOT_FIELD_TYPES,
]);

const nameOf = (id: number): string => CacheId[id] ?? `Language id ${id}`;

/**
 * What every service of the cloud stands on. Lists that rarely change are read through `GetCached`: from memory, else
 * from the device's store, else from the cloud.
 */
export abstract class BaseService extends HttpBaseService {
  protected readonly storage = inject(StorageService);
  protected readonly logger = inject(Logger);
  private readonly foreground = inject(Foreground);
  private readonly oldAnswers = inject(OldAnswers);

  /**
   * Every call gives the stored answer once more to readers that are still there: take the first value. `id` is a
   * `CacheId`, or the id of a language for its table of texts.
   */
  GetCached<T>(
    controller: string,
    segments: Segments | undefined,
    id: number,
    force = false,
  ): Observable<T> {
    const stored = force ? undefined : this.readStored(id, controller);
    const { cachedResponses } = HttpBaseService;
    let answer = cachedResponses.get(id);
    // An answer that is in memory but no longer in the store belongs to the past, perhaps to another user.
    if (!answer || force || (stored === undefined && answer.hasValue)) {
      answer = new CachedAnswer();
      cachedResponses.set(id, answer);
    }
    if (stored !== undefined) {
      this.logger.debug(`NS GET MOBILE STORAGE ID ${id} -> ${nameOf(id)}`);
      // Whoever waits for a fresh one must not take this for it.
      if (!answer.download.closed) return of(stored as T);
      answer.next(stored);
    } else if (answer.download.closed) {
      answer.download = this.download(answer, controller, segments, id, force);
    }
    return answer.asObservable() as Observable<T>;
  }

  IsInCache(key: string, controller: string): boolean {
    return this.readStored(Number(key), controller) !== undefined;
  }

  /** Opens the address outside of the application. */
  Launch(controller: string, segments?: Segments, query?: Query): void {
    openUrl(this.address(controller, segments, query));
  }

  HandleError(error: unknown): Observable<never> {
    return throwError(() => error);
  }

  HandleMsg(text: string): void {
    this.logger.info(text);
  }

  HandleHttpActivity(active = false): void {
    this.context.IsHttpBusy.next(active);
  }

  /** For what a screen can't do without: a read that fails, or is answered by the device itself, is tried again. */
  protected insist<T>(read: Observable<T>, purpose: string): Observable<T> {
    return read.pipe(
      tap(() => {
        if (!this.context.ConnectivityIsEnabled) throw new NetworkDown();
      }),
      retry({
        count: RETRIES,
        delay: (failure, attempt) => {
          this.logger.debug(
            `NS Retry ${attempt}/${RETRIES} to ${purpose}! Following: ${JSON.stringify(failure)}`,
          );
          return timer(RETRY_AFTER).pipe(
            tap(() => {
              // The session may have ended for good meanwhile.
              const isRefused = failure.status === HttpStatusCode.Unauthorized;
              if (isRefused && !this.context.sessionInfo.HasToken) throw failure;
            }),
          );
        },
      }),
      takeUntil(HttpBaseService.cancelled),
    );
  }

  /** What asks the cloud by itself begins anew with each session and ends with it. */
  protected eachSession<T>(work: () => Observable<T>): Observable<T> {
    const { sessionInfo } = this.context;
    return sessionInfo.TokenChanges.pipe(
      startWith(sessionInfo.Token),
      switchMap(() => (sessionInfo.HasToken ? work() : EMPTY)),
    );
  }

  /** There is a network again, or somebody looks again: what was known before is old by then. */
  protected comesBack(): Observable<unknown> {
    const online = this.context.AppHasConnectivity.pipe(
      skip(1),
      filter((connectivity) => !!connectivity?.state),
    );
    return merge(online, this.foreground.changes$.pipe(filter(Boolean)));
  }

  private download(
    answer: CachedAnswer,
    controller: string,
    segments: Segments | undefined,
    id: number,
    force: boolean,
  ): Subscription {
    const { cachedResponses } = HttpBaseService;
    const isCurrent = () => cachedResponses.get(id) === answer;
    this.logger.debug(
      `NS ${force ? 'RE-DOWNLOAD' : 'DOWNLOAD'} MOBILE CACHE ID ${id} for service ${controller}`,
    );
    return this.insist(this.Get(controller, segments), `download service ${controller}`).subscribe({
      next: (value) => {
        if (isCurrent()) {
          this.storage.storeString(String(id), JSON.stringify(value));
          this.oldAnswers.replaced(id);
        }
        answer.next(value);
      },
      error: (failure) => {
        if (isCurrent()) cachedResponses.delete(id);
        answer.error(failure);
      },
    });
  }

  private readStored(id: number, controller: string): unknown {
    const key = String(id);
    if (!this.storage.hasKey(key)) {
      this.logger.debug(`NS StorageService.hasKey(${nameOf(id)}) ? false !!!`);
      return undefined;
    }
    let value: unknown;
    try {
      value = JSON.parse(String(this.storage.getString(key)));
    } catch {
      return undefined;
    }
    if (value == null || (typeof value === 'object' && Object.keys(value).length === 0)) {
      this.logger.debug(
        `NS StorageService Oops -> CacheId.${nameOf(id)} from  ${controller} needs a refresh!!!`,
      );
      return undefined;
    }
    if (LISTS.has(id)) return Array.isArray(value) ? value : undefined;
    // A number without a name is a language.
    if (id in CacheId && id !== CacheId.DATA_PROFILES)
      this.logger.error(
        `NS StorageService has cacheId: ${key} but no CacheID defined -> Check IsInCache from BaseService and add it !!!`,
      );
    return value;
  }
}
