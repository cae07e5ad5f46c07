import { ChangeDetectionStrategy, Component, inject, viewChildren } from '@angular/core';
import { defer, firstValueFrom } from 'rxjs';
import { AuthenticationService, type PasswordChange, UsersService } from '@app/cloud';
import { keepEdits, NetworkDown, TranslationPipe, Writes } from '@app/core';
import { type FormField, FormUtils, HttpStatusCode, ModalKey } from '@app/model';
import { Keyboard, TapDirective } from '@app/platform';
import { equal, formField, longEnoughPassword, notEmpty } from '../fields/form-field';
import { CustomTextfieldComponent } from '../fields/text-field';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { ModalComponent } from './modal';
import type { UserPasswordModel } from './models';

const incorrect = [
  'profile.messages.passwordIncorrect',
  'The current password is incorrect!',
] as const;
const mismatch = [
  'profile.messages.newPasswordMismatch',
  'The new password and its verification do not match',
] as const;
const reasons = {
  [HttpStatusCode.Unauthorized]: incorrect,
  [HttpStatusCode.UnprocessableEntity]: mismatch,
  [HttpStatusCode.Unknown]: [
    'profile.messages.passwordUnknown',
    'The cloud has not answered. Nobody knows which password holds now: the old one or the new one.',
  ],
} as const;

/** New passwords have none: what is typed loses them when the field is left. */
const withoutBlanks = (text: string): string => text.replace(/\s/g, '');

/**
 * The signed-in user's own password. Who has typed the current one as the device has kept it since the sign-in sees that at
 * once. Another one may be right all the same, changed on another device: only the cloud calls it incorrect. The new one
 * is kept in turn, for the session to be renewed with it.
 */
@Component({
  selector: 'user-password',
  imports: [AppToolbarComponent, CustomTextfieldComponent, TapDirective, TranslationPipe],
  templateUrl: './password.html',
  styleUrls: ['./modal.scss', './password.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UserPasswordComponent extends ModalComponent<UserPasswordModel, PasswordChange> {
  protected readonly key = ModalKey.UserPasswordComponent;
  protected readonly keyboard = inject(Keyboard);
  private readonly authentication = inject(AuthenticationService);
  private readonly fields = viewChildren(CustomTextfieldComponent);
  private readonly users = inject(UsersService);
  private readonly writes = inject(Writes);
  /** Empty when the device doesn't know it. */
  protected ActualPassword = this.storage.getSecureString('password') ?? '';

  readonly CurrentPassword = formField(
    'profile.labels.currentPassword',
    'Current password',
    notEmpty,
  );
  readonly Password = formField(
    'profile.labels.newPassword',
    'New password',
    notEmpty,
    longEnoughPassword,
  );
  readonly PasswordConfirmation = formField(
    'profile.labels.newPasswordVerification',
    'New password (verification)',
    notEmpty,
    longEnoughPassword,
    equal(...mismatch),
  );

  /** The current password is the one that the device knows. */
  protected get isKnown(): boolean {
    return !!this.ActualPassword && this.CurrentPassword.Data === this.ActualPassword;
  }

  UnlockNewPasswordEntries = false;
  CanSubmit = false;

  constructor() {
    super();
    keepEdits(() => !!this.Password.Data);
  }

  override whenHidden(): void {
    super.whenHidden();
    for (const field of [this.CurrentPassword, this.Password, this.PasswordConfirmation]) {
      field.Data = '';
    }
  }

  protected typeCurrent(text: string): void {
    this.CurrentPassword.Data = text;
    this.check(this.CurrentPassword);
    this.CanSubmit = this.canApply();
    if (this.isKnown) this.focus(1);
  }

  protected type(field: FormField, text: string): void {
    field.Data = text;
    // A message goes as soon as it is no longer true; a new one waits until the field is left.
    if (this.Password.Error) this.check(this.Password);
    if (this.PasswordConfirmation.Error) this.check(this.PasswordConfirmation);
    this.CanSubmit = this.canApply();
  }

  protected leave(field: FormField): void {
    if (field !== this.CurrentPassword) field.Data = withoutBlanks(field.Data);
    this.check(field);
    if (field === this.Password && this.PasswordConfirmation.Data) {
      this.check(this.PasswordConfirmation);
    }
    this.CanSubmit = this.canApply();
  }

  /** The return key leads on; only the button ends this. */
  protected stay(event: Event): void {
    if (event.target instanceof HTMLInputElement) event.preventDefault();
  }

  /** Once the field can be written in. */
  protected focus(index: number): void {
    setTimeout(() => this.fields().at(index)?.nativeElement?.focus(), 50);
  }

  async ChangePassword(): Promise<void> {
    this.keyboard.dismiss();
    this.leave(this.Password);
    this.leave(this.PasswordConfirmation);
    if (!this.CanSubmit) return;
    const change: PasswordChange = {
      OldPassword: this.CurrentPassword.Data,
      NewPassword: this.Password.Data,
      NewPasswordVerification: this.PasswordConfirmation.Data,
    };
    const changed = await this.writes.send(
      defer(() => this.send(change)),
      { reasons },
    );
    if (changed.is === 'done') {
      void this.storage.setSecureString('password', change.NewPassword);
      this.toast.SuccessTranslated(
        'profile.messages.passwordChanged',
        null,
        'Your password has been changed.',
      );
      this.Close(change);
    } else if (changed.is === 'unknown' || changed.status === HttpStatusCode.Unauthorized) {
      // What the device has kept is out of date, or may be.
      this.ActualPassword = '';
    }
  }

  /**
   * The cloud refuses a wrong password and an ended session alike. A read tells them apart: it brings a new session in the
   * place of one that has ended, and the change is sent once more.
   */
  private async send(change: PasswordChange, isRepeated = false): Promise<void> {
    const { ctx } = this;
    const { Token } = ctx.sessionInfo;
    try {
      await firstValueFrom(this.authentication.ChangePassword(change));
    } catch (failure) {
      const { status } = failure as { status?: HttpStatusCode };
      if (status !== HttpStatusCode.Unauthorized || isRepeated) throw failure;
      await firstValueFrom(this.users.GetCurrentUserInfo());
      if (!ctx.ConnectivityIsEnabled) throw new NetworkDown();
      if (ctx.sessionInfo.Token === Token) throw failure;
      await this.send(change, true);
    }
  }

  private check(field: FormField): void {
    if (field === this.CurrentPassword) {
      FormUtils.checkForError(field);
      this.UnlockNewPasswordEntries = !field.Error;
      return;
    }
    const meant = { ...field, Data: withoutBlanks(field.Data) };
    FormUtils.checkForError(meant, withoutBlanks(this.Password.Data));
    field.Error = meant.Error;
  }

  private canApply(): boolean {
    const { Password, PasswordConfirmation } = this;
    const fields = [this.CurrentPassword, Password, PasswordConfirmation];
    return (
      fields.every(({ Data, Error }) => Data && !Error) &&
      withoutBlanks(Password.Data) === withoutBlanks(PasswordConfirmation.Data)
    );
  }
}
