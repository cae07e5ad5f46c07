import { ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { AuthenticationService, FirebaseService, Session } from '@app/cloud';
import { CustomTextfieldComponent, ModalOpener } from '@app/controls';
import {
  AppBaseService,
  type BusMessage,
  FootprintService,
  isOnline,
  MobileUtils,
  NsBaseComponent,
  StatusBarUtils,
  text,
  Writes,
} from '@app/core';
// The file itself: the index would bring the drawer and its toolbar into the first page.
import { Questions } from '@app/frame/container/questions';
import {
  ApplicationEnvironment,
  ClaimKeys,
  EmailUtils,
  FieldType,
  type LanguageInfo,
  PasswordUtils,
  RoleId,
  StringUtils,
} from '@app/model';
import { Orientation, pictureUrl, TapDirective } from '@app/platform';
import { InterfaceLanguage } from '../interface-language';
import { SignInService } from './sign-in';

/** The way in. The session that there was is over by now: `Session` sees to it. */
@Component({
  selector: 'app-login',
  imports: [CustomTextfieldComponent, TapDirective],
  providers: [Questions],
  templateUrl: './login.html',
  styleUrl: './login.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(click)': 'tapOutside($event)' },
})
export class LoginComponent extends NsBaseComponent {
  private readonly flow = inject(SignInService);
  private readonly language = inject(InterfaceLanguage);
  private readonly authentication = inject(AuthenticationService);
  private readonly firebase = inject(FirebaseService);
  private readonly footprint = inject(FootprintService);
  private readonly orientation = inject(Orientation);
  private readonly statusBar = inject(StatusBarUtils);
  private readonly device = inject(MobileUtils);
  private readonly modals = inject(ModalOpener);
  private readonly questions = inject(Questions);
  private readonly writes = inject(Writes);

  Email = this.storage.getSecureString('email') ?? '';
  Password = this.storage.getSecureString('password') ?? '';
  /** The one that is filled in may be somebody else's: whoever clears the field sees what he types himself. */
  protected hasTypedPassword = !this.Password;
  emailError = '';
  passwordError = '';
  /** Of the last attempt that was answered. */
  PreviousPassword = '';
  private previousEmail = '';
  DeviceFootprint = this.footprint.GetOrSetDeviceFootprint();
  userHasSelectedAnotherLanguage = false;
  RDRole = false;
  /** What the cloud grants on the way in is for the pages that follow. */
  protected maySeeDirectLink = false;
  version = '';

  protected readonly session = inject(Session);
  protected readonly text = text;
  protected readonly logo = pictureUrl('res://logo_branding');
  protected readonly robot = `url(${pictureUrl('~/assets/images/robots/menu_icons/robot_icon_wifi_white.png')})`;
  protected readonly brand = ApplicationEnvironment.Name;

  /** Once: each may ask the user. */
  private activation?: Promise<unknown>;

  @ViewChild('email') private readonly emailField?: CustomTextfieldComponent;
  @ViewChild('password') private readonly passwordField?: CustomTextfieldComponent;

  get CurrentLanguageInfos(): LanguageInfo {
    return this.language.current;
  }

  get CurrentLanguageImagePath(): string {
    const { ISOCode } = this.CurrentLanguageInfos;
    return pictureUrl(`~/assets/images/countries/flags/square/${ISOCode}.png`);
  }

  /** Nothing here waits for an answer, of the cloud or of the user: the form can be sent at once. */
  override whenShown(): void {
    super.whenShown();
    this.logger.debug('NS LoginComponent whenShown');
    this.PreviousPassword = '';

    const { release, build } = AppBaseService.appInfos;
    this.RDRole = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]);
    this.maySeeDirectLink = this.verifyClaim(ClaimKeys.CanSeeDirectLink);
    this.version = this.RDRole ? `${release} (${build})` : release;

    this.statusBar.hideStatusBar();
    if (!this.isTablet) {
      this.storage.storeBoolean('isRemoteControl', false);
      void this.orientation.lockPortrait();
    }
    isOnline(this);
  }

  override whenHidden(): void {
    super.whenHidden();
    this.logger.debug('NS LoginComponent whenHidden');
    this.device.dismissSoftKeyboard();
  }

  /** Also comes once after the start. What could not be had without a network is fetched when it is back. */
  override onConnectivityChange(): void {
    void this.language.use(this.CurrentLanguageInfos);
    if (this.ctx.ConnectivityIsEnabled) this.activation ??= this.firebase.Activate();
  }

  override onBusMessage({ target, action }: BusMessage): void {
    if (target !== 'translations' || action !== 'reload') return;
    if (this.emailError) this.onBlur(FieldType.Email);
    if (this.passwordError) this.onBlur(FieldType.Password);
  }

  override onBackPressed(): void {
    void this.questions.askToQuit();
  }

  protected typePassword(password: string): void {
    this.Password = password;
    this.hasTypedPassword ||= !password;
  }

  onBlur(field: FieldType): void {
    if (field === FieldType.Email) {
      this.Email = StringUtils.Trim(this.Email).toLowerCase();
      this.emailError = EmailUtils.Validate(this.Email) ? '' : invalidEmail();
    } else {
      this.Password = StringUtils.Trim(this.Password);
      this.passwordError = PasswordUtils.Validate(this.Password)
        ? ''
        : text('login.messages.passwordRequired', 'You must provide a valid password!');
    }
  }

  isFormValid(): boolean {
    return (
      EmailUtils.Validate(this.Email) &&
      PasswordUtils.Validate(this.Password) &&
      !!this.DeviceFootprint
    );
  }

  /** Enter in the first field leads to the second; there it sends the form. */
  protected onReturnPress(event: Event): void {
    if (event.target !== this.emailField?.nativeElement) return;
    event.preventDefault();
    this.passwordField?.nativeElement?.focus();
  }

  async onLogin(): Promise<void> {
    if (!isOnline(this)) return;
    this.device.dismissSoftKeyboard();
    if (this.ctx.IsBusy.value) return;
    // A browser may have filled in the fields without telling.
    this.Email = this.emailField?.nativeElement?.value ?? this.Email;
    this.Password = this.passwordField?.nativeElement?.value ?? this.Password;
    this.onBlur(FieldType.Email);
    this.onBlur(FieldType.Password);
    if (!this.isFormValid()) return;
    // The same once more is taken for an impatient tap; a corrected address is a new attempt.
    if (this.PreviousPassword === this.Password && this.previousEmail === this.Email) {
      this.PreviousPassword = '';
      return;
    }
    const { Email, Password } = this;
    const picked = this.userHasSelectedAnotherLanguage ? this.CurrentLanguageInfos : null;
    if (!(await this.flow.signIn(Email, Password, picked))) return;
    this.PreviousPassword = Password;
    this.previousEmail = Email;
  }

  async ForgotPassword(): Promise<void> {
    if (!isOnline(this)) return;
    if (!EmailUtils.Validate(this.Email)) {
      this.toast.ErrorTranslated('login.messages.emailRequired');
      this.emailError = invalidEmail();
      return;
    }
    const { LanguageCode } = this.ctx.sessionInfo;
    const asked = await this.writes.send(
      this.authentication.AskForNewPassword({ Email: this.Email }, LanguageCode),
      { caption: text('login.messages.resquestNewPassword', 'Requesting a new password') },
    );
    if (asked.is === 'done')
      this.toast.InfoTranslated('login.messages.passwordResetRequestSuccess');
  }

  Register(): void {
    if (!isOnline(this)) return;
    const transition = { name: 'slideLeft', duration: 250, curve: 'easeIn' } as const;
    void this.rs.navigateToRoute('registration', { transition });
  }

  OpenDirectLink(): void {
    void this.rs.navigateToRobotDirectLink();
  }

  /** What is chosen is spoken at once. The account takes it over at the sign-in. */
  async OpenLanguageModal(): Promise<void> {
    if (!isOnline(this)) return;
    const chosen = await this.modals.openLanguagePicker(this.CurrentLanguageInfos);
    if (!chosen || chosen.ISOCode === this.CurrentLanguageInfos.ISOCode) return;
    this.userHasSelectedAnotherLanguage = true;
    await this.language.choose(chosen);
  }

  /** For support staff, and for everybody while developing. */
  DisplayLogger(): void {
    if (this.RDRole || !ApplicationEnvironment.Production) this.logger.DisplayAppLogger = true;
  }

  protected tapOutside({ target }: Event): void {
    if (!(target as Element).closest('button, input, label')) this.device.dismissSoftKeyboard();
  }
}

function invalidEmail(): string {
  return text('global.messages.error.email.format', 'You must provide a valid email!');
}
