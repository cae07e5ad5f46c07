/*
 * Runs the registration page, from the first field to the answer of the cloud. Lists of titles and
 * countries are fetched as soon as there is a connection, while the texts live in a
 * `RegistrationForm` that the rows of both slides share. A tap on the button checks the fields,
 * then either moves on, leads back to what is wrong, or sends the request. That request can
 * outlive the page, so whatever follows it has to work without the slides. An address whose answer
 * got lost is remembered, because a later conflict may then be the user's own account.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  viewChild,
  viewChildren,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { type Country, UsersService } from '@app/cloud';
import { CustomStepperComponent } from '@app/controls';
import { isOnline, keepEdits, type Sentence, text, Unanswered, UnsavedEdits } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import { HttpStatusCode, LanguageUtils, StringUtils, ToolbarActions } from '@app/model';
import { TapDirective } from '@app/platform';
import { FormButton } from '../form/button';
import { PersonForm } from '../form/person';
import { FormRows, leadToError, type Row, textRow } from '../form/rows';
import { FormSlide } from '../form/slide';
import { zonePosition } from '../form/time-zone';
import { RegistrationForm } from './form';

/**
 * A text key with its English wording. This one replaces the usual message for refusals other than
 * a conflict.
 */
const refused: Sentence = ['registration.labels.error', 'Registration Error!'];
const taken: Sentence = [
  'registration.labels.email.already.exists',
  'Provided email already exists!',
];
/**
 * Takes the place of `taken` when an earlier request for the same address was left without an
 * answer.
 */
const perhapsOwn: Sentence = [
  'registration.messages.perhapsOwn',
  'This address has an account. If you got an e-mail with a link, it is the one you have just created.',
];

/** Three slides: who somebody is, where the robots work, and thanks. The cloud then sends a mail to confirm. */
@Component({
  selector: 'user-registration',
  imports: [
    AppToolbarComponent,
    CustomStepperComponent,
    FormButton,
    FormRows,
    FormSlide,
    TapDirective,
  ],
  templateUrl: './registration.html',
  styleUrls: ['../form/form.scss', './registration.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(click)': 'tapOutside($event)' },
})
export class UserRegistrationComponent extends PersonForm {
  private readonly users = inject(UsersService);
  private readonly life = inject(DestroyRef);
  private readonly edits = inject(UnsavedEdits);
  private readonly stepper = viewChild.required(CustomStepperComponent);
  private readonly slides = viewChildren(FormSlide);

  /**
   * Has to stand above the rows, which take their fields from it as they are created.
   */
  readonly form = new RegistrationForm();
  Countries: Country[] = [];
  /**
   * `Title`, `Language`, `TimeZone` and `Country` are positions in their lists, not ids.
   * `Register` looks up the ids when it sends.
   */
  override Title = 1;
  override Language = this.firstLanguage();
  override TimeZone = zonePosition(this.Timezones, this.ps.timezone());
  /** Its position in the list. */
  Country = 0;

  /**
   * While this is true, further calls of `Register` are turned away and the texts do not count as
   * unsaved.
   */
  protected registering = false;
  /**
   * Stays true once the account exists, so that the thanks can be left without a question about
   * lost edits.
   */
  private isRegistered = false;
  /** An address for which the cloud may have created an account: its answer was lost. */
  private unclear = '';
  private loading = false;

  protected readonly userRows: Row[] = [
    this.titleRow('registration-title'),
    textRow('registration-first-name', this.form.FirstName, 'given-name', { capitals: 'words' }),
    textRow('registration-last-name', this.form.LastName, 'family-name', { capitals: 'words' }),
    textRow('registration-email', this.form.Email, 'username', { keyboard: 'email' }),
    textRow('registration-password', this.form.Password, 'new-password', { secure: true }),
    textRow('registration-password-again', this.form.PasswordConfirmation, 'new-password', {
      secure: true,
    }),
    this.languageRow('registration-language', () => this.showLanguagesMenu()),
    this.timeZoneRow('registration-time-zone', () => this.showTimezonesMenu()),
  ];
  protected readonly siteRows: Row[] = [
    textRow('registration-site', this.form.SiteName, 'organization', {
      capitals: 'words',
      wide: true,
    }),
    textRow('registration-street', this.form.StreetName, 'address-line1', { capitals: 'words' }),
    textRow('registration-street-number', this.form.StreetNumber),
    textRow('registration-city', this.form.City, 'address-level2', { capitals: 'words' }),
    textRow('registration-postal-code', this.form.ZipCode, 'postal-code', {
      capitals: 'characters',
    }),
    textRow('registration-phone', this.form.PhoneNumber, 'tel', { keyboard: 'phone' }),
    {
      id: 'registration-country',
      // The row is built before any country has arrived. These are functions so that they look at
      // `Countries` and `Country` when they are asked.
      label: () => text('registration.labels.country', 'Country'),
      chosen: () => this.Countries[this.Country]?.Name,
      open: () => this.showCountriesMenu(),
    },
  ];

  constructor() {
    super();
    // What has been sent becomes an account also when nobody waits for it.
    keepEdits(() => !this.registering && !this.isRegistered && this.form.hasTexts);
  }

  /** Where to go from here, sentence by sentence. */
  get InfosNext(): string[] {
    const words = StringUtils.CleanHTMLMarkup(text('registration.messages.registrationComplete'));
    // "Done. Check your mail." gives "Done.", "Check your mail." and an empty string for what
    // follows the last full stop.
    return words.split('.').map((sentence) => sentence.trim() && `${sentence.trim()}.`);
  }

  /** Also comes once after the start. */
  override onConnectivityChange(): void {
    if (this.ctx.ConnectivityIsEnabled) void this.loadLists();
  }

  override onBackPressed(): void {
    // Only the slide of the site has one to go back to. From the first one and from the thanks,
    // the way leads out of the page.
    if (this.stepper().Slide() === 1) this.slideTo('right', 0);
    else void this.BackToLogin();
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close)
      void this.BackToLogin();
  }

  async BackToLogin(): Promise<void> {
    if (await this.edits.mayLeave()) this.rs.backToPreviousPage();
  }

  private firstLanguage(): number {
    const { LanguageId } = this.ctx.sessionInfo;
    const id = LanguageUtils.GetLanguageInfosById(LanguageId)?.Id;
    // Turns an id into a position: id 3 is position 2. This holds as long as `Languages` is sorted
    // by id, starting at 1 and without gaps. If the session has no known language, that of the
    // device decides.
    return (id ?? LanguageUtils.GetLanguageInfosByIso(this.ps.languageISOCode()).Id) - 1;
  }

  /** What is there already stays as the user has left it. */
  private async loadLists(): Promise<void> {
    // The connection may change, or the list of countries be tapped, while a request is still
    // running.
    if (this.loading) return;
    this.loading = true;
    try {
      // A list that has entries gives its length here, which counts as done, so only an empty one
      // is fetched. After a failure it is still empty and gets another try the next time.
      await Promise.all([
        this.Titles.length || this.titlesOfCloud().then((titles) => (this.Titles = titles)),
        this.Countries.length || this.loadCountries(),
      ]);
    } catch (error) {
      this.toast.Failure(error);
    } finally {
      this.loading = false;
    }
  }

  private async loadCountries(): Promise<void> {
    this.Countries = await firstValueFrom(this.common.GetCountries(), { defaultValue: [] });
    // Not knowing the country of the device is no reason to fail: the list is there, and one can
    // choose from it.
    const here = await this.ps.country().catch(() => '');
    const position = this.Countries.findIndex(({ ISOCode }) => ISOCode === here);
    // Without a match `findIndex` gives -1, which becomes 0, the first country.
    this.Country = Math.max(0, position);
  }

  // The selections

  showLanguagesMenu(): Promise<void> {
    return this.chooseLanguage();
  }

  showTimezonesMenu(): Promise<void> {
    return this.chooseTimeZone();
  }

  async showCountriesMenu(): Promise<void> {
    // With nothing to choose from, the tap fetches the lists instead. The picker opens with the
    // next tap.
    if (!this.Countries.length) return this.loadLists();
    const chosen = await this.modals.openListPicker(
      {
        title: text('registration.labels.country', 'Country'),
        items: this.Countries.map(({ Name }) => Name),
        index: this.Country,
      },
      { cancelable: false },
    );
    // `??` and not `||`, as 0 is a proper choice: the first country.
    this.Country = chosen ?? this.Country;
  }

  // The way through the slides

  /** What is missing is shown, and the first such field is ready to be filled in. */
  protected complete(slide: number): void {
    const { form } = this;
    // Looks at one slide only. `onSlideTap` then checks again, and for the site it includes the
    // user's fields.
    const isComplete = slide ? form.checkSiteInformation() : form.checkUserInformation();
    if (isComplete) return this.onSlideTap(slide);
    leadToError(slide ? this.siteRows : this.userRows);
  }

  /** Checks all fields: nobody has left those that a password manager has filled in, or that still have the focus. */
  onSlideTap(slide: number): void {
    const { form } = this;
    // Needed for both slides: the request carries the passwords and the address too, and these may
    // have changed since the first slide was passed.
    const isUserComplete = form.checkUserInformation();
    if (slide === 0) {
      if (isUserComplete) this.slideTo('left', 1);
    } else if (!isUserComplete) this.slideTo('right', 0);
    else if (form.checkSiteInformation()) void this.Register();
  }

  slideTo(direction: 'left' | 'right', index: number): void {
    // `Register` may come back after the page was closed, and then there is nothing left to slide.
    if (this.life.destroyed) return;
    this.stepper().slideTo(direction, true, index);
    this.slides()[index].begin();
  }

  /** Once, however often the button is tapped. Whatever goes wrong, what was typed stays. */
  async Register(): Promise<void> {
    if (this.registering || !isOnline(this)) return;
    this.registering = true;
    // Taken before the wait, so later typing does not change what is sent or logged. A list that
    // has not been loaded gives 0 as its id.
    const request = this.form.request({
      TitleId: this.Titles[this.Title]?.Id ?? 0,
      LanguageId: this.Languages[this.Language]?.Id ?? 0,
      TimeZone: this.Timezones[this.TimeZone]?.Timezone ?? 0,
      CountryId: this.Countries[this.Country]?.Id ?? 0,
    });
    try {
      const answer = await firstValueFrom(this.users.Registrate2(request), { defaultValue: null });
      // An end without a value becomes null through the default, and is treated as a lost answer
      // rather than as a success.
      if (!answer) throw new Unanswered();
      this.isRegistered = true;
      // Who has closed the page meanwhile has an account all the same.
      if (this.life.destroyed) this.toast.Success(this.InfosNext.join(' '), false);
      this.slideTo('left', 2);
    } catch (error) {
      // Also catches the `Unanswered` thrown above, so all failures are told in one place.
      this.onRefusal(error as { status?: number }, request);
    } finally {
      this.registering = false;
    }
  }

  private onRefusal(failure: { status?: number }, request: object): void {
    const { status = 0 } = failure;
    const { Email } = this.form;
    const isUnclear = this.unclear === Email.Data;
    if (failure instanceof Unanswered) {
      this.unclear = Email.Data;
      this.toast.ErrorTranslated(
        'registration.messages.unanswered',
        null,
        'The cloud has not answered. If you get an e-mail with a link, your account has been created. Otherwise please try again.',
      );
    } else if (status === HttpStatusCode.Conflict) {
      const [key, english] = isUnclear ? perhapsOwn : taken;
      this.toast.ErrorTranslated(key, null, english);
      // The address stays and so does the slide: the account is probably the user's own, and the
      // mail will tell.
      if (isUnclear) return;
      Email.Data = '';
      this.slideTo('left', 0);
    } else {
      // From 1 to 499 the cloud has said no, so 400 is shown as a registration error. With 503, or
      // without a status, `Failure` gets no wording of ours.
      const isRefusal = status > 0 && status < HttpStatusCode.InternalServer;
      this.toast.Failure(failure, isRefusal ? { [status]: refused } : {});
      // The masks must follow the spread. Before it, the passwords of the request would overwrite
      // them and end up in the log.
      const shown = { ...request, Password: '******', PasswordConfirmation: '******' };
      this.logger.error(
        failure,
        `User: ${this.ctx.sessionInfo.Login} -> UserRegistrationComponent dto: ${JSON.stringify(shown)}`,
      );
    }
  }

  protected tapOutside({ target }: Event): void {
    // `closest` also looks at the parents, so a tap on an icon inside a button counts as the
    // button and leaves the keyboard open.
    if (!(target as Element).closest('button, input, label')) this.device.dismissSoftKeyboard();
  }
}
