import { inject, Injectable } from '@angular/core';
import { AppBaseService, type ClaimEntry, OldAnswers, type TranslationTable } from '@app/core';
import { CacheId, type DataProfile, type Descriptor } from '@app/model';
import {
  catchError,
  delay,
  EMPTY,
  filter,
  first,
  firstValueFrom,
  merge,
  type Observable,
  Subscription,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { ClaimService } from './account/claims';
import { type UserRole, UsersService } from './account/users';
import { FeaturesProfilesService } from './fleet/features-profiles';
import { FleetDashboardService } from './fleet/fleet-dashboard';
import { BaseService } from './http/base-service';
import { oneForEachPath, RobotConfigService } from './robots/robot-config';
import { TranslationService } from './texts/translation';

/** A cached read of the cloud, and what to do with its answer. */
interface Answer<T> {
  id: number;
  read(force?: boolean): Observable<T>;
  /** Puts it where the screens look for it. */
  hold(answer: T): void;
}

/** In milliseconds: the list of robots stands by then. */
const SHOWN_AFTER = 200;

/** What the cloud has to say before the logged-in area opens. */
@Injectable({ providedIn: 'root' })
export class AreaAnswers extends BaseService {
  private readonly claimService = inject(ClaimService);
  private readonly users = inject(UsersService);
  private readonly features = inject(FeaturesProfilesService);
  private readonly configurations = inject(RobotConfigService);
  private readonly translations = inject(TranslationService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly old = inject(OldAnswers);
  private renewal = Subscription.EMPTY;

  readonly claims: Answer<ClaimEntry[]> = {
    id: CacheId.CLAIM,
    read: (force) => this.claimService.GetList(force),
    hold: (claims) => (this.context.Claims = claims),
  };
  readonly roles: Answer<UserRole[]> = {
    id: CacheId.USER_CURRENT_ROLES,
    read: (force) => this.users.GetCurrentUserRoles(force),
    hold: (roles) => (this.context.sessionInfo.Roles = roles.map(({ Name }) => Name)),
  };
  readonly profiles: Answer<Record<string, DataProfile[]>> = {
    id: CacheId.DATA_PROFILES,
    read: (force) => this.features.GetFeaturesProfiles(force),
    hold: (profiles) => (this.context.RobotDataProfiles = profiles),
  };
  readonly descriptors: Answer<Descriptor[]> = {
    id: CacheId.ROBOT_CONFIG_DESCRIPTORS,
    read: (force) => this.configurations.GetParamsDescriptors(force),
    hold: (descriptors) => (this.context.RobotConfigDescriptors = oneForEachPath(descriptors)),
  };

  /** In the language that the session speaks now. */
  get texts(): Answer<TranslationTable> {
    const { sessionInfo } = this.context;
    const { LanguageId: id } = sessionInfo;
    return {
      id,
      read: (force) => this.translations.GetLanguageData(id, force) as Observable<TranslationTable>,
      hold: (table) => {
        // Somebody may have chosen another one meanwhile.
        if (sessionInfo.LanguageId !== id) return;
        this.translations.Install(table, id);
        AppBaseService.message.next({ target: 'translations', action: 'reload' });
      },
    };
  }

  /** The guards of the area wait for these one after another: here they all set out together. */
  fetchAhead(): void {
    for (const answer of [this.claims, this.roles, this.profiles, this.descriptors]) answer.read();
  }

  /** The session gets the roles that its user has by now. False when the cloud doesn't tell them. */
  async renewRoles(): Promise<boolean> {
    if (!this.context.ConnectivityIsEnabled) return false;
    const roles = await firstValueFrom(this.roles.read(true)).catch(() => null);
    if (!roles?.length) return false;
    this.roles.hold(roles);
    return true;
  }

  /** Those that a silent sign-in has brought hold after a restart, too. */
  keepRoles(): void {
    const roles = this.context.sessionInfo.Roles.map((Name) => ({ Name }));
    if (roles.length) this.storage.storeString(String(this.roles.id), JSON.stringify(roles));
  }

  /** What the device has comes at once, and nothing else is asked for. */
  holdStored<T>({ id, read, hold }: Answer<T>): void {
    if (this.IsInCache(String(id), 'what is stored')) read().subscribe(hold).unsubscribe();
  }

  /**
   * Nobody waits for what is new since an update or a sign-in, and the robots come first. What fails stays old until the
   * next call.
   */
  renewOld(): void {
    if (!this.renewal.closed) return;
    const { claims, roles, profiles, descriptors, texts } = this;
    const renew = <T>({ id, read, hold }: Answer<T>) =>
      this.old.has(id)
        ? read(true).pipe(
            take(1),
            tap((answer) => answer && hold(answer)),
            catchError(() => EMPTY),
          )
        : EMPTY;
    this.renewal = this.fleet.DownloadingRobots.pipe(
      first((isOnTheWay) => !isOnTheWay),
      delay(SHOWN_AFTER),
      // The session may have ended meanwhile.
      filter(() => this.context.sessionInfo.HasToken),
      switchMap(() =>
        merge(renew(claims), renew(roles), renew(profiles), renew(descriptors), renew(texts)),
      ),
      takeUntil(BaseService.cancelled),
    ).subscribe();
  }
}
