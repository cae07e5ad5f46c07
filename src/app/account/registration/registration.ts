import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  viewChild,
  viewChildren,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CommonService, type Country, UsersService, type UserTitle } from '@app/cloud';
import { CustomStepperComponent, ModalOpener } from '@app/controls';
import { isOnline, MobileUtils, NsBaseComponent, type Sentence, text, Unanswered } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  DateTimeUtils,
  type FormField,
  HttpStatusCode,
  LanguageUtils,
  StringUtils,
  ToolbarActions,
} from '@app/model';
import { PopupMenu, TapDirective } from '@app/platform';
import { FormButton } from '../form/button';
import { FormChoice } from '../form/choice';
import { FormInput, type InputLook } from '../form/input';
import { zonePosition } from '../form/time-zone';
import { RegistrationForm } from './form';

interface Row {
  field: FormField;
  look: InputLook;
  wide?: boolean;
}

const refused: Sentence = ['registration.labels.error', 'Registration Error!'];
const taken: Sentence = [
  'registration.labels.email.already.exists',
  'Provided email already exists!',
];

/** Three slides: who somebody is, where the robots work, and thanks. The cloud then sends a mail to confirm. */
@Component({
  selector: 'user-registration',
  imports: [
    AppToolbarComponent,
    CustomStepperComponent,
    FormButton,
    FormChoice,
    FormInput,
    TapDirective,
  ],
  templateUrl: './registration.html',
  styleUrls: ['../form/form.scss', './registration.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(click)': 'tapOutside($event)' },
})
export class UserRegistrationComponent extends NsBaseComponent {
  private readonly common = inject(CommonService);
  private readonly users = inject(UsersService);
  private readonly modals = inject(ModalOpener);
  private readonly menu = inject(PopupMenu);
  private readonly device = inject(MobileUtils);
  private readonly stepper = viewChild.required(CustomStepperComponent);
  private readonly headings = viewChildren<ElementRef<HTMLElement>>('heading');

  readonly form = new RegistrationForm();
  readonly Languages = LanguageUtils.languagesInfos;
  readonly Timezones = DateTimeUtils.TimeZones;
  Titles: UserTitle[] = [];
  Countries: Country[] = [];

  // Positions in their lists.
  Title = 0;
  Language = this.firstLanguage();
  TimeZone = zonePosition(this.Timezones, this.ps.timezone());
  Country = 0;

  TitlesMenuOpened = false;
  private registering = false;
  private loading = false;

  protected readonly text = text;
  protected readonly userRows: Row[] = [
    row(this.form.FirstName, 'first-name', 'given-name', { capitals: 'words' }),
    row(this.form.LastName, 'last-name', 'family-name', { capitals: 'words' }),
    row(this.form.Email, 'email', 'username', { keyboard: 'email' }),
    row(this.form.Password, 'password', 'new-password', { secure: true }),
    row(this.form.PasswordConfirmation, 'password-again', 'new-password', { secure: true }),
  ];
  protected readonly siteRows: Row[] = [
    { ...row(this.form.SiteName, 'site', 'organization', { capitals: 'words' }), wide: true },
    row(this.form.StreetName, 'street', 'address-line1', { capitals: 'words' }),
    row(this.form.StreetNumber, 'street-number', 'off'),
    row(this.form.City, 'city', 'address-level2', { capitals: 'words' }),
    row(this.form.ZipCode, 'postal-code', 'postal-code', { capitals: 'characters' }),
    row(this.form.PhoneNumber, 'phone', 'tel', { keyboard: 'phone' }),
  ];

  /** Where to go from here, sentence by sentence. */
  get InfosNext(): string[] {
    const words = StringUtils.CleanHTMLMarkup(text('registration.messages.registrationComplete'));
    return words.split('.').map((sentence) => sentence.trim() && `${sentence.trim()}.`);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.device.dismissSoftKeyboard();
  }

  /** Also comes once after the start. */
  override onConnectivityChange(): void {
    if (this.ctx.ConnectivityIsEnabled) void this.loadLists();
  }

  override onBackPressed(url: string): void {
    if (url.includes('/registration')) this.BackToLogin();
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close) this.BackToLogin();
  }

  BackToLogin(): void {
    this.rs.backToPreviousPage();
  }

  private firstLanguage(): number {
    const { LanguageId } = this.ctx.sessionInfo;
    const id = LanguageUtils.GetLanguageInfosById(LanguageId)?.Id;
    return (id ?? LanguageUtils.GetLanguageInfosByIso(this.ps.languageISOCode()).Id) - 1;
  }

  /** What is there already stays as the user has left it. */
  private async loadLists(): Promise<void> {
    if (this.loading) return;
    this.loading = true;
    try {
      await Promise.all([
        this.Titles.length || this.loadTitles(),
        this.Countries.length || this.loadCountries(),
      ]);
    } catch (error) {
      this.toast.Failure(error);
    } finally {
      this.loading = false;
    }
  }

  private async loadTitles(): Promise<void> {
    this.Titles = (await firstValueFrom(this.common.GetTitles(), { defaultValue: [] })) ?? [];
    this.Title = 1;
  }

  private async loadCountries(): Promise<void> {
    this.Countries = await firstValueFrom(this.common.GetCountries(), { defaultValue: [] });
    const here = await this.ps.country().catch(() => '');
    const position = this.Countries.findIndex(({ ISOCode }) => ISOCode === here);
    this.Country = Math.max(0, position);
  }

  // The selections

  async showTitlesMenu(tap: Event): Promise<void> {
    if (!this.Titles.length) return this.loadLists();
    if (this.TitlesMenuOpened) return;
    this.TitlesMenuOpened = true;
    try {
      const titles = this.Titles.map(({ Title }) => Title);
      const cancel = text('global.messages.modal.buttons.cancel', 'Cancel');
      const chosen = await this.menu.choose(tap, titles, cancel);
      if (chosen >= 0) this.Title = chosen;
    } catch (error) {
      this.logger.debug(JSON.stringify(error));
    } finally {
      this.TitlesMenuOpened = false;
    }
  }

  async showLanguagesMenu(): Promise<void> {
    const chosen = await this.modals.openLanguagePicker(this.Languages[this.Language]);
    if (chosen) this.Language = chosen.Id - 1;
  }

  async showTimezonesMenu(): Promise<void> {
    const chosen = await this.modals.openListPicker({
      title: text('profile.labels.timezone', 'Time zone'),
      items: this.Timezones.map(({ DisplayName }) => DisplayName),
      index: this.TimeZone,
    });
    this.TimeZone = chosen ?? this.TimeZone;
  }

  async showCountriesMenu(): Promise<void> {
    if (!this.Countries.length) return this.loadLists();
    const chosen = await this.modals.openListPicker(
      {
        title: text('registration.labels.country', 'Country'),
        items: this.Countries.map(({ Name }) => Name),
        index: this.Country,
      },
      { cancelable: false },
    );
    this.Country = chosen ?? this.Country;
  }

  // The way through the slides

  /** What is missing is shown, and the first such field is ready to be filled in. */
  protected complete(slide: number): void {
    const { form } = this;
    const isComplete = slide ? form.checkSiteInformation() : form.checkUserInformation();
    if (isComplete) return this.onSlideTap(slide);
    const rows = slide ? this.siteRows : this.userRows;
    const missing = rows.find(({ field }) => field.Error);
    if (missing) document.getElementById(missing.look.id)?.focus();
  }

  /** Checks all fields: nobody has left those that a password manager has filled in, or that still have the focus. */
  onSlideTap(slide: number): void {
    const { form } = this;
    const isUserComplete = form.checkUserInformation();
    if (slide === 0) {
      if (isUserComplete) this.slideTo('left', 1);
    } else if (!isUserComplete) this.slideTo('right', 0);
    else if (form.checkSiteInformation()) void this.Register();
  }

  slideTo(direction: 'left' | 'right', index: number): void {
    this.stepper().slideTo(direction, true, index);
    // Screen readers begin there, and a phone puts its keyboard away.
    this.headings()[index].nativeElement.focus({ preventScroll: true });
  }

  /** Once, however often the button is tapped. Whatever goes wrong, what was typed stays. */
  async Register(): Promise<void> {
    if (this.registering || !isOnline(this)) return;
    this.registering = true;
    const request = this.form.request({
      TitleId: this.Titles[this.Title]?.Id ?? 0,
      LanguageId: this.Languages[this.Language]?.Id ?? 0,
      TimeZone: this.Timezones[this.TimeZone]?.Timezone ?? 0,
      CountryId: this.Countries[this.Country]?.Id ?? 0,
    });
    try {
      const answer = await firstValueFrom(this.users.Registrate2(request), { defaultValue: null });
      if (!answer) throw new Unanswered();
      this.slideTo('left', 2);
    } catch (error) {
      this.onRefusal(error as { status?: number }, request);
    } finally {
      this.registering = false;
    }
  }

  private onRefusal(failure: { status?: number }, request: object): void {
    const { status = 0 } = failure;
    if (failure instanceof Unanswered) {
      this.toast.ErrorTranslated(
        'registration.messages.unanswered',
        null,
        'The cloud has not answered. If you get an e-mail with a link, your account has been created. Otherwise please try again.',
      );
    } else if (status === HttpStatusCode.Conflict) {
      this.toast.ErrorTranslated(taken[0], null, taken[1]);
      this.form.Email.Data = '';
      this.slideTo('left', 0);
    } else {
      const isRefusal = status > 0 && status < HttpStatusCode.InternalServer;
      this.toast.Failure(failure, isRefusal ? { [status]: refused } : {});
      const shown = { ...request, Password: '******', PasswordConfirmation: '******' };
      this.logger.error(
        failure,
        `User: ${this.ctx.sessionInfo.Login} -> UserRegistrationComponent dto: ${JSON.stringify(shown)}`,
      );
    }
  }

  protected tapOutside({ target }: Event): void {
    if (!(target as Element).closest('button, input, label')) this.device.dismissSoftKeyboard();
  }
}

function row(
  field: FormField,
  id: string,
  autocomplete: string,
  look: Omit<InputLook, 'id' | 'autocomplete'> = {},
): Row {
  return { field, look: { id: `registration-${id}`, autocomplete, ...look } };
}
