import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { firstValueFrom, forkJoin, Subscription, take, tap } from 'rxjs';
import {
  AuthenticationService,
  CommonService,
  FirebaseService,
  NotificationsService,
  Session,
  type UserSettingsDTO,
  UserSettingsService,
  UsersService,
  type UserTitle,
} from '@app/cloud';
import { atMost, formField, ModalOpener, notEmpty } from '@app/controls';
import {
  AppToolbarService,
  type BusMessage,
  DialogService,
  isBlocking,
  isOnline,
  MobileUtils,
  NetworkDown,
  NsBaseComponent,
  text,
} from '@app/core';
import { AppContainerComponent } from '@app/frame';
import {
  DateTimeUtils,
  DateUtils,
  type FormField,
  FormUtils,
  type LanguageInfo,
  LanguageUtils,
  RoleId,
  StringUtils,
  ToolbarIcon,
} from '@app/model';
import { PopupMenu, TapDirective } from '@app/platform';
import { FormButton } from '../form/button';
import { FormChoice } from '../form/choice';
import { FormInput, type InputLook } from '../form/input';
import { zonePosition } from '../form/time-zone';
import { InterfaceLanguage } from '../interface-language';

/** As the cloud has them. */
export interface CurrentUser {
  Id: number;
  FirstName: string;
  LastName: string;
  Email: string;
  Title?: Partial<UserTitle> | null;
  Language?: Partial<LanguageInfo> | null;
  TimeZone?: string | null;
}

/** What can be changed here; choices are positions in their lists. */
interface Dataset {
  Title: number;
  FirstName: string;
  LastName: string;
  Email: string;
  Language: number;
  TimeZone: number;
  Date: number;
  Time: number;
}

type Choice = 'Title' | 'Date' | 'Time';

/** The user's own account: who he is, how he reads dates, his password, and the end of it all. */
@Component({
  selector: 'user-profile',
  imports: [AppContainerComponent, FormButton, FormChoice, FormInput, TapDirective],
  templateUrl: './profile.html',
  styleUrls: ['../form/form.scss', './profile.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UserProfileComponent extends NsBaseComponent {
  private readonly toolbar = inject(AppToolbarService);
  private readonly common = inject(CommonService);
  private readonly users = inject(UsersService);
  private readonly settings = inject(UserSettingsService);
  private readonly notifications = inject(NotificationsService);
  private readonly authentication = inject(AuthenticationService);
  private readonly firebase = inject(FirebaseService);
  private readonly session = inject(Session);
  private readonly language = inject(InterfaceLanguage);
  private readonly modals = inject(ModalOpener);
  private readonly menu = inject(PopupMenu);
  private readonly dialogs = inject(DialogService);
  private readonly device = inject(MobileUtils);
  private icons = Subscription.EMPTY;

  readonly FirstName = formField('profile.labels.firstName', 'First name', notEmpty, atMost(50));
  readonly LastName = formField('profile.labels.lastName', 'Last name', notEmpty, atMost(50));
  readonly Email = formField('profile.labels.email', 'E-mail address');
  Title = 0;
  Language = 0;
  TimeZone = 0;
  Date = 0;
  Time = 0;

  Titles: UserTitle[] = [];
  readonly Languages = LanguageUtils.languagesInfos;
  readonly Timezones = DateTimeUtils.TimeZones;
  readonly DateFormats = DateUtils.DateFormats;
  readonly TimeFormats = DateUtils.TimeFormats;

  UserId: number | null = null;
  /** As last loaded or saved. */
  initialDataset: Partial<Dataset> = {};
  private fetching = false;

  protected readonly text = text;
  protected readonly looks: Record<'first' | 'last' | 'email', InputLook> = {
    first: { id: 'profile-first-name', autocomplete: 'given-name', capitals: 'words' },
    last: { id: 'profile-last-name', autocomplete: 'family-name', capitals: 'words' },
    email: { id: 'profile-email', autocomplete: 'username', keyboard: 'email' },
  };

  override ngOnInit(): void {
    super.ngOnInit();
    this.showToolbar();
    this.icons.unsubscribe();
    this.icons = this.toolbar.onClickToolbarIcon.subscribe((icon) => {
      const isOwner = this.ctx.sessionInfo.hasRole(RoleId[RoleId.StandardUser]);
      if (icon === ToolbarIcon.notification_test && isOwner)
        void this.confirmSelfNotificationTest();
    });
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.icons.unsubscribe();
    this.toolbar.setActionIcons([]);
    this.device.dismissSoftKeyboard();
  }

  /** Also comes once after the start. */
  override onConnectivityChange(): void {
    if (this.ctx.ConnectivityIsEnabled && this.UserId === null) void this.FetchData();
  }

  /** The language has changed. */
  override onBusMessage({ target, action }: BusMessage): void {
    if (target !== 'translations' || action !== 'reload') return;
    this.showToolbar();
    for (const field of [this.FirstName, this.LastName]) if (field.Error) this.onLostFocus(field);
  }

  private showToolbar(): void {
    const { notifications, notification_test } = ToolbarIcon;
    this.toolbar.showPage(text('menu.myProfile', 'My profile'), notifications, notification_test);
  }

  // Loading

  async FetchData(): Promise<void> {
    if (this.fetching) return;
    this.fetching = true;
    const { IsBusy } = this.ctx;
    IsBusy.next(text('global.messages.fetching', 'Fetching {0}', [aboutTheUser()]));
    try {
      const answers = await firstValueFrom(
        forkJoin({
          titles: this.common.GetTitles().pipe(take(1)),
          user: this.users.GetCurrentUserInfo<CurrentUser | null>(),
          settings: this.settings.GetCurrentUserSettings(),
        }).pipe(
          // Without a network the device itself answers, with nothing.
          tap(() => {
            if (!this.ctx.ConnectivityIsEnabled) throw new NetworkDown();
          }),
        ),
        { defaultValue: null },
      );
      if (!answers) return;
      this.Titles = answers.titles ?? [];
      this.BindUserData(answers.user);
      this.BindUserSettings(answers.settings);
    } catch (error) {
      this.HandleError(error);
    } finally {
      this.fetching = false;
      IsBusy.next(false);
    }
  }

  BindUserData(user: CurrentUser | null): void {
    if (!user?.Id) return this.tellMissing();
    this.UserId = user.Id;
    this.FirstName.Data = user.FirstName ?? '';
    this.LastName.Data = user.LastName ?? '';
    this.Email.Data = user.Email ?? '';
    this.Title = this.positionOfTitle(user.Title?.Id);
    this.Language = this.positionOfLanguage(user.Language?.Id);
    if (user.TimeZone)
      this.TimeZone = zonePosition(this.Timezones, user.TimeZone, this.ps.timezone());
    this.remember('Title', 'FirstName', 'LastName', 'Email', 'Language', 'TimeZone');
  }

  BindUserSettings(settings: UserSettingsDTO | null): void {
    if (!settings) return this.tellMissing();
    const positionOf = (formats: typeof this.DateFormats, format = '') =>
      Math.max(
        0,
        formats.findIndex(({ Format }) => Format.includes(format)),
      );
    this.Date = positionOf(this.DateFormats, settings.DateFormat);
    this.Time = positionOf(this.TimeFormats, settings.TimeFormat);
    this.remember('Date', 'Time');
  }

  /** The cloud numbers its titles from 1 on, but may leave some out. */
  private positionOfTitle(id?: number): number {
    if (!id) return 1;
    const position = this.Titles.findIndex(({ Id }) => Id === id);
    return position < 0 ? id - 1 : position;
  }

  private positionOfLanguage(id?: number): number {
    const known =
      LanguageUtils.GetLanguageInfosById(id) ??
      LanguageUtils.GetLanguageInfosById(this.ctx.sessionInfo.LanguageId) ??
      LanguageUtils.GetLanguageInfosByIso(this.ps.languageISOCode());
    return known.Id - 1;
  }

  // Changing

  onLostFocus(field: FormField): void {
    field.Data = field.Data.trim();
    FormUtils.checkForError(field);
  }

  CanSaveUserInformation(): boolean {
    const { FirstName, LastName, Email } = this;
    const isComplete = [FirstName, LastName, Email].every(({ Data, Error }) => Data && !Error);
    return isComplete && this.hasChanged();
  }

  private hasChanged(): boolean {
    const now = this.dataset();
    return Object.entries(now).some(([name, value]) => {
      return value !== this.initialDataset[name as keyof Dataset];
    });
  }

  private dataset(): Dataset {
    const { Title, FirstName, LastName, Email, Language, TimeZone, Date, Time } = this;
    return {
      ...{ Title, Language, TimeZone, Date, Time },
      ...{ FirstName: FirstName.Data, LastName: LastName.Data, Email: Email.Data },
    };
  }

  private remember(...names: (keyof Dataset)[]): void {
    const now = this.dataset();
    for (const name of names) Object.assign(this.initialDataset, { [name]: now[name] });
  }

  protected async choose(name: Choice, tap: Event, labels: string[]): Promise<void> {
    if (!labels.length) return;
    const cancel = text('global.messages.modal.buttons.cancel', 'Cancel');
    const chosen = await this.menu.choose(tap, labels, cancel);
    if (chosen >= 0) this[name] = chosen;
  }

  showTitlesMenu(tap: Event): Promise<void> {
    return this.choose(
      'Title',
      tap,
      this.Titles.map(({ Title }) => Title),
    );
  }

  showDateMenu(tap: Event): Promise<void> {
    return this.choose(
      'Date',
      tap,
      this.DateFormats.map(({ Display }) => Display),
    );
  }

  showTimeMenu(tap: Event): Promise<void> {
    return this.choose(
      'Time',
      tap,
      this.TimeFormats.map(({ Display }) => Display),
    );
  }

  async openLanguageSelectionModal(): Promise<void> {
    const chosen = await this.modals.openLanguagePicker(this.Languages[this.Language]);
    if (chosen) this.Language = chosen.Id - 1;
  }

  async openTimeZoneSelectionModal(): Promise<void> {
    const chosen = await this.modals.openListPicker({
      title: text('profile.labels.timezone', 'Time zone'),
      items: this.Timezones.map(({ DisplayName }) => DisplayName),
      index: this.TimeZone,
    });
    this.TimeZone = chosen ?? this.TimeZone;
  }

  openPasswordModificationModal(): void {
    if (isOnline(this)) void this.modals.openPasswordChange();
  }

  // Saving

  /** Somebody has tapped the greyed button: perhaps the name that he has just corrected was all that was wrong. */
  protected complete(): void {
    for (const field of [this.FirstName, this.LastName]) this.onLostFocus(field);
    if (this.UserId !== null && this.hasChanged()) void this.Save();
  }

  async Save(): Promise<void> {
    const { IsBusy } = this.ctx;
    if (!this.CanSaveUserInformation())
      return this.toast.WarningTranslated(
        'profile.messages.allFieldsRequired',
        null,
        'Please fill in every field.',
      );
    if (this.UserId === null) return this.tellMissing();
    if (isBlocking(IsBusy.value) || !isOnline(this)) return;
    IsBusy.next(text('global.messages.saving', 'Saving'));
    try {
      const user = await this.saveUser(this.UserId);
      try {
        await this.saveSettings();
      } finally {
        // It is saved, so there may be nothing left with which to try again.
        await this.speak(user.Language?.Id);
      }
      this.toast.SuccessTranslated(
        'profile.messages.updateSuccessful',
        null,
        'Your profile has been saved.',
      );
    } catch (error) {
      this.HandleError(error);
    } finally {
      IsBusy.next(false);
    }
  }

  /** What the cloud has taken counts as saved, whatever becomes of the rest. */
  private async saveUser(Id: number): Promise<CurrentUser> {
    const user = await firstValueFrom(
      this.users.UpdateUser<CurrentUser>({
        Id,
        Title: this.Titles[this.Title],
        FirstName: this.FirstName.Data,
        LastName: this.LastName.Data,
        Email: this.Email.Data,
        Language: this.Languages[this.Language],
        TimeZone: this.Timezones[this.TimeZone]?.Timezone,
      }),
    );
    this.remember('Title', 'FirstName', 'LastName', 'Email', 'Language', 'TimeZone');
    const { FirstName, LastName: Name, Email: Login, Language, TimeZone: Timezone } = user;
    Object.assign(this.ctx.sessionInfo, {
      ...{ FirstName, Name, Login, Timezone, LanguageCode: Language?.ISOCode },
    });
    if (Login) void this.storage.setSecureString('email', Login);
    return user;
  }

  private async saveSettings(): Promise<void> {
    const { Format: DateFormat } = this.DateFormats[this.Date];
    const { Format: TimeFormat } = this.TimeFormats[this.Time];
    const request = { DateFormat, TimeFormat, LengthUnit: null };
    await firstValueFrom(this.settings.UpdateCurrentUserSettings(request));
    Object.assign(this.ctx.sessionInfo, { DateFormat, TimeFormat });
    this.remember('Date', 'Time');
  }

  /** In the language of the account, if it is another one now. */
  private async speak(languageId?: number): Promise<void> {
    const language = LanguageUtils.GetLanguageInfosById(languageId);
    if (!language || language.Id === this.ctx.sessionInfo.LanguageId) return;
    this.ctx.IsBusy.next(`${text('global.messages.downloading', 'Downloading')} ${language.Name}`);
    await this.language.use(language, true);
  }

  // The end of the account

  async confirmAccountDeletion(): Promise<void> {
    if (!isOnline(this)) return;
    const agree = text('global.messages.modal.buttons.delete', 'Delete');
    const answer = await this.dialogs.ask({
      title: text('deleteAccount.labels.title', 'Delete your account?'),
      message: StringUtils.CleanHTMLMarkup(
        text('deleteAccount.labels.content', 'Your account will be deleted for good.'),
      ).replace(/([.?!])\s*/g, '$1\n'),
      actions: [agree, text('global.messages.modal.buttons.cancel', 'Cancel')],
      cancelable: true,
    });
    if (answer !== agree) return;
    const { IsBusy } = this.ctx;
    IsBusy.next(true);
    try {
      await firstValueFrom(this.users.DeleteSelf());
    } catch (error) {
      return this.HandleError(error);
    } finally {
      IsBusy.next(false);
    }
    this.session.accountDeleted();
    this.toast.SuccessTranslated(
      'deleteAccount.message.success',
      null,
      'Your account has been deleted.',
    );
  }

  // The push self test

  async confirmSelfNotificationTest(): Promise<void> {
    const send = text('global.messages.modal.buttons.send', 'Send');
    const answer = await this.dialogs.ask({
      title: text('notification.confirm.self.test.title', 'Send notification test?'),
      message: text(
        'notification.confirm.self.test.content',
        'Confirm you want to send a push notification for testing purpose?',
      ),
      actions: [send, text('global.messages.modal.buttons.cancel', 'Cancel')],
      cancelable: true,
    });
    if (answer === send && isOnline(this)) await this.onSelfNotificationTest();
  }

  /** The message shows on the home screen, so that is where this leads. */
  async onSelfNotificationTest(): Promise<void> {
    try {
      await firstValueFrom(this.notifications.NotificationSelfTest());
    } catch {
      await this.dialogs.askAnyway({
        title: text('global.messages.title.error', 'Error'),
        message: text(
          'notification.self.test.result.error',
          'Oops! The push notification has probably encountered a problem... Retry or contact support',
        ),
        actions: [text('global.messages.modal.buttons.ok', 'Ok')],
        cancelable: true,
        error: true,
      });
      return this.ActivateFirebase();
    }
    if (!(await this.device.putAppInBackground()))
      this.toast.InfoTranslated(
        'notification.self.test.sent',
        null,
        'The notification is on its way to this device.',
      );
  }

  /** The cloud may have lost the address of this device. */
  async ActivateFirebase(): Promise<void> {
    const PushNotificationToken = await this.firebase.Activate();
    const DeviceFootprint = this.storage.getSecureString('deviceFootprint');
    if (!PushNotificationToken || !DeviceFootprint)
      return this.logger.debug('NS UserProfileComponent: no push token or no footprint');
    const device = { DeviceFootprint, PushNotificationToken };
    await firstValueFrom(this.authentication.AuthenticateFirebase(device)).catch((error: object) =>
      this.logger.debug(error),
    );
  }

  // What goes wrong

  HandleError(error: unknown): void {
    this.logger.error(error as object, 'UserProfileComponent ');
    this.toast.Failure(error);
  }

  private tellMissing(): void {
    this.toast.ErrorTranslated('global.messages.error', [aboutTheUser()], 'Error with {0}!');
  }
}

const aboutTheUser = () => text('profile.headers.information', 'User information').toLowerCase();
