/*
 * Lets the user view and change his own account: name, title, language, time zone and the formats
 * of date and time. Loading binds user and settings to the fields and remembers them in
 * initialDataset, and whatever differs from that later is an edit. Saving sends the user first and
 * the settings second, and each part is remembered as soon as the cloud has taken it. If an answer
 * gets lost, the page reads the account anew, puts the edits back on top and compares. Choices are
 * kept as positions in their lists, so a list has to be there before a position in it is looked
 * up.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { defer, Subscription } from 'rxjs';
import type { UserSettingsDTO, UserTitle } from '@app/cloud';
import { atMost, formField, notEmpty } from '@app/controls';
import { AppToolbarService, type BusMessage, isOnline, keepEdits, text, Writes } from '@app/core';
import { AppContainerComponent } from '@app/frame';
import {
  DateUtils,
  type FormField,
  FormUtils,
  LanguageUtils,
  RoleId,
  ToolbarIcon,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { FormButton } from '../form/button';
import { PersonForm } from '../form/person';
import { FormRows, isComplete, leadToError, type Row, textRow } from '../form/rows';
import { zonePosition } from '../form/time-zone';
import { AccountDeletion } from './deletion';
import { PushSelfTest } from './push-self-test';
import { AccountRecord, type CurrentUser } from './record';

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

/** The user's own account: who he is, how he reads dates, his password, and the end of it all. */
@Component({
  selector: 'user-profile',
  imports: [AppContainerComponent, FormButton, FormRows, TapDirective],
  templateUrl: './profile.html',
  styleUrls: ['../form/form.scss', './profile.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UserProfileComponent extends PersonForm {
  private readonly toolbar = inject(AppToolbarService);
  private readonly record = inject(AccountRecord);
  private readonly writes = inject(Writes);
  private readonly pushTest = inject(PushSelfTest);
  protected readonly deletion = inject(AccountDeletion);
  private icons = Subscription.EMPTY;

  readonly FirstName = formField('profile.labels.firstName', 'First name', notEmpty, atMost(50));
  readonly LastName = formField('profile.labels.lastName', 'Last name', notEmpty, atMost(50));
  readonly Email = formField('profile.labels.email', 'E-mail address');
  Date = 0;
  Time = 0;

  readonly DateFormats = DateUtils.DateFormats;
  readonly TimeFormats = DateUtils.TimeFormats;

  /**
   * Stays null until a user with an id has been bound, and nothing is saved before that.
   */
  UserId: number | null = null;
  /** As last loaded or saved. */
  initialDataset: Partial<Dataset> = {};
  /**
   * Keeps a second load from starting while one is running, for instance when the connectivity
   * changes again.
   */
  protected fetching = false;
  /** The answer to what was sent last got lost: the cloud may have other values than those. */
  private isUnclear = false;

  /**
   * Must stand below the three fields: initialisers run from top to bottom, and the rows take the
   * field objects as they are at that moment.
   */
  protected readonly userRows: Row[] = [
    this.titleRow('profile-title'),
    textRow('profile-first-name', this.FirstName, 'given-name', { capitals: 'words' }),
    textRow('profile-last-name', this.LastName, 'family-name', { capitals: 'words' }),
    textRow('profile-email', this.Email, 'username', { keyboard: 'email', fixed: true }),
  ];
  protected readonly settingsRows: Row[] = [
    this.languageRow('profile-language', () => this.openLanguageSelectionModal()),
    this.timeZoneRow('profile-time-zone', () => this.openTimeZoneSelectionModal()),
    {
      id: 'profile-date',
      // Labels and chosen values are functions, so they follow a change of language or of choice
      // without the rows being built again.
      label: () => text('profile.labels.dateFormat', 'Date format'),
      chosen: () => this.DateFormats[this.Date]?.Display,
      open: (tap) => this.showDateMenu(tap),
    },
    {
      id: 'profile-time',
      label: () => text('profile.labels.timeFormat', 'Time format'),
      chosen: () => this.TimeFormats[this.Time]?.Display,
      open: (tap) => this.showTimeMenu(tap),
    },
  ];

  constructor() {
    super();
    // Asks for changes rather than for whether saving is possible. A half-filled form thus counts
    // as an edit, and a language that merely has yet to come into force does not.
    keepEdits(() => this.isLoaded && this.hasChanged());
  }

  override whenShown(): void {
    super.whenShown();
    this.showToolbar();
    // Drops the subscription of an earlier showing, so one tap on the icon is not answered twice.
    // The first time this is the empty subscription, where it has no effect.
    this.icons.unsubscribe();
    this.icons = this.toolbar.onClickToolbarIcon.subscribe((icon) => {
      // Looking up the enum by its own value gives the member's name, which is what hasRole gets.
      const isOwner = this.ctx.sessionInfo.hasRole(RoleId[RoleId.StandardUser]);
      if (icon === ToolbarIcon.notification_test && isOwner)
        void this.pushTest.confirmSelfNotificationTest();
    });
  }

  override whenHidden(): void {
    super.whenHidden();
    this.icons.unsubscribe();
    this.toolbar.setActionIcons([]);
  }

  /** Also comes once after the start. */
  override onConnectivityChange(): void {
    // Loads only as long as something is missing. Once loaded, a returning connection does not
    // write over edits.
    if (this.ctx.ConnectivityIsEnabled && !this.isLoaded) void this.FetchData();
  }

  /** The language has changed. */
  override onBusMessage({ target, action }: BusMessage): void {
    if (target !== 'translations' || action !== 'reload') return;
    this.showToolbar();
    // Only fields that already show an error are checked again, so a change of language brings up
    // no errors in the others.
    for (const field of [this.FirstName, this.LastName]) if (field.Error) this.onLostFocus(field);
  }

  private showToolbar(): void {
    const { notifications, notification_test } = ToolbarIcon;
    this.toolbar.showPage(text('menu.myProfile', 'My profile'), notifications, notification_test);
  }

  // Loading

  /** Whoever the user is, and how he reads dates: without either, saving would overwrite it. */
  protected get isLoaded(): boolean {
    // Date is compared with undefined because 0 is a valid position, the first format. It gets a
    // value only when the settings have been bound.
    return this.UserId !== null && this.initialDataset.Date !== undefined;
  }

  async FetchData(): Promise<void> {
    if (this.fetching) return;
    this.fetching = true;
    const caption = text('global.messages.fetching', 'Fetching {0}', [aboutTheUser()]);
    try {
      const answers = await this.ctx.busy.during(caption, this.record.load());
      // Without an answer everything stays as it was, and a later call can try again.
      if (!answers) return;
      // Set before the user is bound, since binding looks up the position of his title in this
      // list.
      this.Titles = answers.titles ?? [];
      this.BindUserData(answers.user);
      this.BindUserSettings(answers.settings);
    } catch (error) {
      this.HandleError(error);
    } finally {
      this.fetching = false;
    }
  }

  BindUserData(user: CurrentUser | null): void {
    if (!user?.Id) return this.tellMissing();
    this.record.hold(user);
    this.UserId = user.Id;
    this.FirstName.Data = user.FirstName ?? '';
    this.LastName.Data = user.LastName ?? '';
    this.Email.Data = user.Email ?? '';
    // Nobody loses his title because the list of them is empty.
    if (!this.Titles.length && user.Title?.Title) this.Titles = [user.Title as UserTitle];
    this.Title = this.positionOfTitle(user.Title?.Id);
    this.Language = this.positionOfLanguage(user.Language?.Id);
    this.TimeZone = zonePosition(this.Timezones, user.TimeZone ?? '', this.ps.timezone());
    // Comes after all the assignments, so the values just bound become the ones that edits are
    // measured against. Date and time are left out, as the settings bring them.
    this.remember('Title', 'FirstName', 'LastName', 'Email', 'Language', 'TimeZone');
  }

  BindUserSettings(settings: UserSettingsDTO | null): void {
    if (!settings) return this.tellMissing();
    this.record.hold(null, settings);
    // A format that is not in the list gives -1, which is raised to 0, so that the position always
    // points at an entry.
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
    // Searched by id because of the gaps: among titles with the ids 1, 3 and 4, id 3 is at
    // position 1, not 2.
    const position = this.Titles.findIndex(({ Id }) => Id === id);
    return position < 0 ? id - 1 : position;
  }

  private positionOfLanguage(id?: number): number {
    // Tries the user's own language, then the session's, then the one that belongs to the ISO code
    // from `ps`. The position returned is the Id less one, so the languages have to be listed by
    // Id from 1 on without gaps.
    const known =
      LanguageUtils.GetLanguageInfosById(id) ??
      LanguageUtils.GetLanguageInfosById(this.ctx.sessionInfo.LanguageId) ??
      LanguageUtils.GetLanguageInfosByIso(this.ps.languageISOCode());
    return known.Id - 1;
  }

  // Changing

  onLostFocus(field: FormField): void {
    // Trimmed before the check, so a name made of spaces alone counts as empty.
    field.Data = field.Data.trim();
    FormUtils.checkForError(field);
  }

  CanSaveUserInformation(): boolean {
    const { FirstName, LastName, Email } = this;
    // A language that was chosen on another device is no edit, but comes into force here in the same way.
    const isSpoken = this.record.speaks(this.Languages[this.Language]);
    const hasWork = this.hasChanged() || !isSpoken;
    return this.isLoaded && isComplete([FirstName, LastName, Email]) && hasWork;
  }

  private hasChanged(): boolean {
    // While the outcome of a save is unknown, the remembered values prove nothing. Even a form
    // that equals them must be open to saving again, or an edit could not be taken back.
    if (this.isUnclear) return true;
    const now = this.dataset();
    // A value that was never remembered is undefined and therefore differs, which is why the
    // callers also ask whether the page is loaded.
    return Object.entries(now).some(([name, value]) => {
      return value !== this.initialDataset[name as keyof Dataset];
    });
  }

  private dataset(): Dataset {
    // Within this method Date is the chosen position and hides the global Date.
    const { Title, FirstName, LastName, Email, Language, TimeZone, Date, Time } = this;
    return {
      ...{ Title, Language, TimeZone, Date, Time },
      ...{ FirstName: FirstName.Data, LastName: LastName.Data, Email: Email.Data },
    };
  }

  private remember(...names: (keyof Dataset)[]): void {
    // Takes over the named values alone. After the user has been saved, a changed date format thus
    // remains an edit until the settings are saved as well.
    const now = this.dataset();
    for (const name of names) Object.assign(this.initialDataset, { [name]: now[name] });
  }

  async showDateMenu(tap: Event): Promise<void> {
    // Must keep the order of DateFormats, because the answer is used as a position in that list.
    const formats = this.DateFormats.map(({ Display }) => Display);
    this.Date = await this.chooseFrom(formats, this.Date, tap);
  }

  async showTimeMenu(tap: Event): Promise<void> {
    const formats = this.TimeFormats.map(({ Display }) => Display);
    this.Time = await this.chooseFrom(formats, this.Time, tap);
  }

  openLanguageSelectionModal(): Promise<void> {
    return this.chooseLanguage();
  }

  openTimeZoneSelectionModal(): Promise<void> {
    return this.chooseTimeZone();
  }

  openPasswordModificationModal(): void {
    if (isOnline(this)) void this.modals.openPasswordChange();
  }

  // Saving

  /** Nobody has left a field in which he still was a moment ago. What is wrong is ready to be corrected. */
  protected complete(): void {
    for (const field of [this.FirstName, this.LastName]) this.onLostFocus(field);
    if (this.CanSaveUserInformation()) void this.Save();
    else leadToError(this.userRows);
  }

  async Save(): Promise<void> {
    if (!this.CanSaveUserInformation())
      return this.toast.WarningTranslated(
        'profile.messages.allFieldsRequired',
        null,
        'Please fill in every field.',
      );
    if (this.UserId === null) return this.tellMissing();
    const { UserId } = this;
    // Deferred, so saveAll starts only when the request is subscribed to. A promise made here
    // would already be on its way before `send` had decided anything.
    const saved = await this.writes.send(
      defer(() => this.saveAll(UserId)),
      { find: () => this.findSaved() },
    );
    // The edits stay on screen and can be sent again. The flag falls when a later save succeeds or
    // the account could be read for comparison.
    if (saved.is === 'unknown') this.isUnclear = true;
    if (saved.is !== 'done') return;
    this.isUnclear = false;
    this.toast.SuccessTranslated(
      'profile.messages.updateSuccessful',
      null,
      'Your profile has been saved.',
    );
  }

  private async saveAll(UserId: number): Promise<unknown> {
    // If this fails, neither the settings are sent nor the language changed. The language spoken
    // afterwards is the one in the cloud's answer, not the one on the form.
    const { Language } = await this.saveUser(UserId);
    try {
      // The await matters: without it the finally block would start before the settings were
      // answered. If they are refused, the language is still changed and the error then goes on to
      // the caller.
      return await this.saveSettings();
    } finally {
      // It is saved, so there may be nothing left with which to try again.
      await this.record.speak(Language?.Id);
    }
  }

  /** Puts what the cloud has now below the same edits. Whether nothing is left of them. */
  private async findSaved(): Promise<boolean> {
    // The three texts live inside field objects and have to be put back one by one, while the
    // choices are plain members that can be assigned together.
    const { FirstName, LastName, Email, ...choices } = this.dataset();
    const { user, settings } = (await this.record.load()) ?? {};
    // Thrown before anything is bound, so the edits and the remembered values stay untouched when
    // there is nothing to compare with.
    if (!user?.Id || !settings) throw new Error('nothing to compare with');
    // Binding overwrites both the form and the remembered values, and the edits are then laid on
    // top again. If the time zone was changed from position 3 to 5 and the cloud now has 5, no
    // difference is left and the save counts as found.
    this.BindUserData(user);
    this.BindUserSettings(settings);
    // Has to fall before the comparison at the end, because hasChanged answers yes for as long as
    // it is set.
    this.isUnclear = false;
    Object.assign(this, choices);
    this.FirstName.Data = FirstName;
    this.LastName.Data = LastName;
    this.Email.Data = Email;
    await this.record.speak(user.Language?.Id);
    return !this.hasChanged();
  }

  /** What the cloud has taken counts as saved, whatever becomes of the rest. */
  private async saveUser(Id: number): Promise<CurrentUser> {
    // Turns positions back into the entries that they stand for. If the cloud refuses, the error
    // leaves the method here and nothing is remembered, so the edits stay edits.
    const user = await this.record.saveUser({
      Id,
      Title: this.Titles[this.Title],
      FirstName: this.FirstName.Data,
      LastName: this.LastName.Data,
      Email: this.Email.Data,
      Language: this.Languages[this.Language],
      TimeZone: this.Timezones[this.TimeZone]?.Timezone,
    });
    this.remember('Title', 'FirstName', 'LastName', 'Email', 'Language', 'TimeZone');
    return user;
  }

  private async saveSettings(): Promise<void> {
    const { Format: DateFormat } = this.DateFormats[this.Date];
    const { Format: TimeFormat } = this.TimeFormats[this.Time];
    await this.record.saveSettings({ DateFormat, TimeFormat, LengthUnit: null });
    // Reached only when the settings were taken. After a failure a changed format still differs
    // and can be saved again.
    this.remember('Date', 'Time');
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

/**
 * A function rather than a constant text, so each message uses the language spoken at that moment.
 */
const aboutTheUser = () => text('profile.headers.information', 'User information').toLowerCase();
