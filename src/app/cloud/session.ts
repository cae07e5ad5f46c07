import { inject, Injectable } from '@angular/core';
// The file itself: its folder's index would bring the whole configuration model into the first page.
import { heldConfiguration } from '@app/config-model/surroundings';
import {
  ApplicationContext,
  AppToolbarService,
  DialogService,
  Logger,
  OldAnswers,
  RecordedBorders,
  RouterService,
  StorageService,
  text,
  ToastsService,
  UnsavedEdits,
} from '@app/core';
import { NotificationSenderType, ServiceNames, SpecialValues } from '@app/model';
import { Modals, PopupMenu, type PushData, PushMessages } from '@app/platform';
import { BehaviorSubject, filter } from 'rxjs';
import type { LoginRequest, LoginResponse } from './account/sign-in-records';
import { AreaAnswers } from './area-answers';
import { FleetDashboardService } from './fleet/fleet-dashboard';
import { HttpBaseService } from './http/http-base';
import { HttpService } from './http/http-service';
import { NotificationsService } from './notifications/notifications';
import { FirebaseService } from './push/firebase';
import { LiveUpdates } from './push/live-updates';
import { RobotActionsService } from './robots/robot-actions';
import { RobotCommands } from './robots/robot-commands';
import { RobotConfigService } from './robots/robot-config';

const OWNERS = ['StandardUser', 'RD', 'BetaTester'];

export const mayHaveFleet = (roles: readonly string[]) =>
  roles.some((name) => OWNERS.includes(name));

/** "Retry" must lead neither back to where somebody got stuck nor past the gate, which decides about these. */
const onTheWay = /^\/(oops|unavailable|reload|login|registration|gdpr|congrats)\b/;

/** What the login page says to who did not sign out: a key with its English text. */
const reasons = {
  expired: ['login.messages.sessionExpired', 'Your session has ended. Please sign in again.'],
  unreachable: [
    'login.messages.sessionNotRenewed',
    'Your session has ended and the cloud could not be reached. Please sign in again.',
  ],
  unavailable: [
    'login.messages.accountNotLoaded',
    'Your account could not be loaded. Please sign in again.',
  ],
} as const;

export type EndReason = keyof typeof reasons;

/** An address that waits until the area is there, and who was signed in when it was asked for. */
interface Asked {
  url: string;
  by: string | null;
  isMessage: boolean;
}

/**
 * The life of a session. What begins, goes on and ends with it stands here: whoever adds something that must not outlive
 * its user adds a line to this file.
 *
 *     begin         somebody has signed in
 *     renew         the cloud has given the same user another token
 *     admit         the gate of the logged-in area has decided
 *     arrive        another page is on screen: the area comes to life, the login page finds nothing left
 *     signOut, end  the user leaves; or the cloud doesn't know the session any more
 *     accountDeleted  the user leaves for good
 *
 * With it live the gate's answer, the last and the asked address, the stored lists and roles, the
 * fleet and the robots looked at, their commands, notifications, a configuration that is being
 * edited, and whatever lies above the pages. `startAfresh`, `leaveNothing` and `forget` end them.
 *
 * Who is signed in is written in `ApplicationSessionInfos`, which outlives a restart. Two kinds of things end by
 * themselves when its token does: what asks the cloud again and again runs in `eachSession` of the REST base (the live
 * channel, the count of notifications, a robot's command), and what a higher folder keeps hears `TokenChanges` (the
 * windows of notifications, configurations on their way to a robot).
 */
@Injectable({ providedIn: 'root' })
export class Session {
  private readonly context = inject(ApplicationContext);
  private readonly storage = inject(StorageService);
  private readonly router = inject(RouterService);
  private readonly http = inject(HttpService);
  private readonly borders = inject(RecordedBorders);
  private readonly oldAnswers = inject(OldAnswers);
  private readonly answers = inject(AreaAnswers);
  private readonly fleet = inject(FleetDashboardService);
  private readonly notifications = inject(NotificationsService);
  private readonly actions = inject(RobotActionsService);
  private readonly commands = inject(RobotCommands);
  private readonly live = inject(LiveUpdates);
  private readonly push = inject(FirebaseService);
  private readonly device = inject(PushMessages);
  private readonly menu = inject(PopupMenu);
  private readonly dialogs = inject(DialogService);
  private readonly modals = inject(Modals);
  private readonly edits = inject(UnsavedEdits);
  private readonly toasts = inject(ToastsService);
  private readonly toolbar = inject(AppToolbarService);
  private readonly logger = inject(Logger);

  private admitted = false;
  /** They came with the sign-in, and the first list opens with them. */
  private hasNewRoles = false;
  private readonly asked$ = new BehaviorSubject<Asked | null>(null);
  /** Somebody has tapped a message, whose robot waits until the area is there. */
  readonly messageWaits$ = this.asked$.pipe(filter((asked) => !!asked?.isMessage));

  constructor() {
    this.device.opened$.subscribe((message) => this.openRobotOf(message));
    // A question that is open is answered first.
    this.dialogs.Stack$.pipe(filter(({ length }) => !length)).subscribe(() => this.openAsked());
  }

  private get asked(): Asked | null {
    return this.asked$.value;
  }
  private set asked(asked: Asked | null) {
    this.asked$.next(asked);
  }

  /** The gate has let this session into the logged-in area. */
  get isInside(): boolean {
    return this.admitted && this.context.sessionInfo.HasToken;
  }

  /** Why the last session has ended, for its user, until the next one begins. */
  get endReason(): string {
    const reason = reasons[this.context.sessionInfo.EndReason as EndReason];
    return reason ? text(reason[0], reason[1]) : '';
  }

  private get isAreaOnScreen(): boolean {
    return !!this.router.Router.onScreen?.route.snapshot.data['startsHistory'];
  }

  /** Or below a page that may be covered: nobody is taken away from a robot on site. */
  private get isAreaThere(): boolean {
    const [lowest] = this.router.Router.history;
    return (
      !!lowest?.route.snapshot.data['startsHistory'] && !this.context.sessionInfo.IsRobotAccess
    );
  }

  // It begins

  /** Nothing of the user before is left, neither on the device nor in memory. */
  begin(credentials: LoginRequest, answer: LoginResponse): void {
    const { context, storage } = this;
    const { sessionInfo: session, defaultValues } = context;
    // First: in a browser, what is stored from now on belongs to this user.
    this.startAfresh(answer.UserId);
    const { DefaultAddressTypeId, DefaultCountryId, DefaultLanguageId, DefaultTimeZone } = answer;
    Object.assign(defaultValues, {
      ...{ DefaultAddressTypeId, DefaultCountryId, DefaultLanguageId, DefaultTimeZone },
    });
    session.HasSeenWelcomeStandardUser = answer.HasSeenWelcomeStandardUser;
    this.takeFormats(answer);
    // For a silent sign-in when the cloud has dropped the session.
    void storage.setSecureString('email', credentials.Email);
    void storage.setSecureString('password', credentials.Password);
    void storage.setSecureString('deviceFootprint', credentials.DeviceFootprint ?? '');
    this.write(answer);
    this.hasNewRoles = session.HasRoles;
  }

  /**
   * Nothing of a user stays but the language that the application speaks, with its texts, and for
   * himself the borders he has driven.
   */
  private startAfresh(nextUser?: number): void {
    const { context, storage } = this;
    const { sessionInfo: session } = context;
    const { LanguageId, LanguageCode, BuildVersion } = session;
    this.http.CancelPendingRequests();
    this.forget();
    context.Errors.length = 0;
    HttpBaseService.InvalidateAllCache();
    this.oldAnswers.carryOver([LanguageId], () => {
      storage.clear();
      session.UserId = nextUser;
    });
    this.toasts.Collection = [];
    Object.assign(context, { Claims: [], RobotDataProfiles: {}, RobotConfigDescriptors: [] });
    Object.assign(session, { LanguageId, LanguageCode, BuildVersion, Roles: [] });
  }

  /** Everything goes on as it was, unless the terms have changed: then the gate decides anew. */
  renew(answer: LoginResponse): void {
    // A phone that couldn't read its store has none. Those that are known may have just been changed here.
    if (!this.context.sessionInfo.DateFormat) this.takeFormats(answer);
    this.write(answer);
    this.answers.keepRoles();
    this.admitted &&= this.context.sessionInfo.HasAcceptedGDPR;
  }

  private takeFormats({ UserSettings }: LoginResponse): void {
    if (!UserSettings) return;
    const { sessionInfo: session } = this.context;
    session.DateFormat = UserSettings.DateFormat ?? '';
    session.TimeFormat = UserSettings.TimeFormat ?? '';
  }

  /** The token last: with it begins what asks the cloud by itself. */
  private write(answer: LoginResponse): void {
    const { Token, AmountOfRobots, FirstName, UserId, Timezone, Roles } = answer;
    const { HasAcceptedGDPR, SimMenu, UserEntityPathHash, LastName: Name, Email: Login } = answer;
    Object.assign(this.context.sessionInfo, {
      ...{ AmountOfRobots, Name, FirstName, UserId, Login, Timezone, Roles },
      ...{ HasAcceptedGDPR, SimMenu, UserEntityPathHash, Token },
    });
  }

  // It goes on

  admit(allowed: boolean): void {
    this.admitted = allowed;
    // Who has a fleet waits for it, too.
    if (allowed) this.context.IsFullyLoaded = true;
  }

  /** Each page that comes on screen. */
  arrive(url: string): void {
    if (url.startsWith('/login')) return this.leaveNothing();
    // Whoever has started there fills in a form, which nothing that comes later may take away.
    if (url.startsWith('/registration')) this.context.IsFullyLoaded = true;
    if (!onTheWay.test(url)) this.context.LastRoute = url;
    // Whoever is there may go on before the fleet comes.
    if (this.asked?.url === url) this.asked = null;
    if (!this.isAreaOnScreen) return;
    this.live.start();
    void this.push.listenAgain();
    this.answers.renewOld();
    this.openAsked();
  }

  /** Opens the address once the area and the fleet are there, perhaps after signing in. The first one asked for counts. */
  ask(url: string, isMessage = false): void {
    const { HasToken, Login } = this.context.sessionInfo;
    this.asked ??= { url, by: HasToken ? Login : null, isMessage };
  }

  /** Somebody has tapped a message of the phone. It counts more than what was asked for before. */
  private openRobotOf({ senderName, senderType }: PushData): void {
    if (!senderName || Number(senderType) !== NotificationSenderType.Robot) return;
    this.asked = null;
    this.ask(`/robot/${encodeURIComponent(senderName as string)}`, true);
    this.openAsked();
  }

  private openAsked(): void {
    const { asked } = this;
    if (!asked || !this.isAreaThere || !this.context.IsFullyLoaded || this.dialogs.IsAsking) return;
    this.asked = null;
    // Somebody else may have signed in meanwhile.
    const isMeant = asked.by === null || asked.by === this.context.sessionInfo.Login;
    if (isMeant) void this.leaveFor(asked.url);
  }

  /** Whoever has tapped a message wants to see its robot, not what lay open before; but what was edited is his, too. */
  private async leaveFor(url: string): Promise<void> {
    const hasEdits = this.edits.any;
    if (!(await this.edits.mayLeave())) return;
    this.menu.cancel();
    this.modals.dismissAll();
    // Without them, the pages that hold them have nothing to come back to.
    if (hasEdits) await this.router.navigateToHome({ animated: false });
    if (url !== this.router.url) await this.router.navigateByUrl(url, { animated: false });
  }

  /** Who has accepted the terms gets the robots while the gate is still asking for the rest. */
  sendForFleet(): void {
    const { HasAcceptedGDPR, Roles } = this.context.sessionInfo;
    if (HasAcceptedGDPR && mayHaveFleet(Roles)) this.fleet.sendAhead();
  }

  /**
   * Fetches the fleet of who has one, unless it is in memory. What the network has kept back comes when it is there again.
   *
   * Who has no robot may have got one: the answer was lost, or it was added elsewhere. With the first robot comes another
   * role, so that is asked for before. When the cloud doesn't tell it, the one that is known counts.
   */
  async loadRobots(): Promise<number> {
    const { context } = this;
    const { sessionInfo } = context;
    context.IsFullyLoaded = false;
    // Whoever has one is no longer new, though the device may have stored him so.
    const hasRobot = sessionInfo.AmountOfRobots > 0 && !sessionInfo.hasRole('NewUser');
    const isKnown = hasRobot || this.hasNewRoles || (await this.answers.renewRoles());
    this.hasNewRoles = false;
    // The session may have ended meanwhile: the login page waits for nothing.
    if (!sessionInfo.HasToken) return 0;
    const count = mayHaveFleet(sessionInfo.Roles) ? await this.fleet.GetAllFleetMobileData() : 0;
    context.IsFullyLoaded = isKnown || count > 0;
    this.openAsked();
    return count;
  }

  /** There is a network again, and something that the area needs has not come yet. */
  catchUp(): void {
    if (this.isInside && this.isAreaOnScreen) {
      this.loadRobots().catch(() => this.logger.debug('The fleet could not be fetched yet'));
      this.answers.renewOld();
      return;
    }
    this.context.Errors.length = 0;
    void this.router.navigateToRoute(this.context.LastRoute);
  }

  // It ends

  /** The cloud is told, but not waited for: its answer might come when somebody has signed in again. */
  signOut(): void {
    this.leaveDevice();
    // With the token, which is gone afterwards.
    if (this.context.sessionInfo.HasToken)
      this.http.Get(ServiceNames.Deauthentification).subscribe({ error: () => undefined });
    this.end(null);
  }

  /** The cloud has deleted the account: the device keeps nothing of it either, and there is nobody to sign out. */
  accountDeleted(): void {
    this.leaveDevice();
    this.forgetCredentials();
    void this.borders.forgetAll();
    this.end(null);
    this.startAfresh();
  }

  /** There is no account any more that they would open. */
  forgetCredentials(): void {
    void this.storage.setSecureString('email', '');
    void this.storage.setSecureString('password', '');
  }

  private leaveDevice(): void {
    this.storage.storeString('currentRoute', '');
    this.toasts.Collection = [];
    this.asked = null;
    // What the cloud would send to this device arrives no more, whether or not it hears of the end.
    void this.storage.setSecureString('pushToken', '');
    void this.storage.setSecureString('deviceFootprint', '');
    this.device.forget();
    // Of who has left already only the farewell is on its way.
    if (this.context.sessionInfo.HasToken) this.http.CancelPendingRequests();
  }

  /** Over at once; what is on screen stays until the login page has come. That page tells the reason. */
  end(reason: EndReason | null): void {
    const { sessionInfo } = this.context;
    // One trouble may end it twice: the first to come knows why.
    if (sessionInfo.HasToken) sessionInfo.EndReason = reason ?? '';
    sessionInfo.Token = '';
    this.admitted = false;
    this.fleet.stopRobotStatusTimer();
    this.notifications.stopNotificationCountTimer();
    this.actions.stopActionTimer();
    void this.router.navigateToLogin();
  }

  /**
   * The login page is on screen, however somebody got there. Name, roles and claims stay until the next session begins:
   * the way to a robot on site is open to who was signed in.
   */
  private leaveNothing(): void {
    const { sessionInfo: session } = this.context;
    session.Token = '';
    session.HasAcceptedGDPR = false;
    session.HasSeenWelcomeStandardUser = false;
    this.forget();
    // Nothing here waits for the network.
    this.context.IsFullyLoaded = true;

    // From the top, so that nothing comes to light again on the way.
    this.menu.cancel();
    this.dialogs.dismissAll();
    this.logger.DisplayAppLogger = false;
    this.modals.dismissAll();
    this.clearToolbar();
    // Both hold a robot's configuration, with its PIN.
    heldConfiguration.end();
    RobotConfigService.CurrentSchedulerContext = null;
    SpecialValues.ForgetClaims();
  }

  /** What memory holds for who was signed in. */
  private forget(): void {
    this.admitted = false;
    this.context.LastRoute = '';
    this.fleet.forget();
    this.commands.forget();
    this.notifications.ResetNotifications();
  }

  private clearToolbar(): void {
    const { toolbar } = this;
    toolbar.ngOnInit();
    for (const line of [toolbar.title, toolbar.subtitle, toolbar.belowtitle]) line.next(null);
    toolbar.setActionIcon(null);
    toolbar.setActionIcons([]);
    toolbar.setAlarmsIcon(null);
    toolbar.setOverflowMenuItems([]);
  }
}
