import { ChangeDetectionStrategy, Component, inject, viewChildren } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { AuthenticationService, type PasswordChange } from '@app/cloud';
import { TranslationDirective, TranslationPipe } from '@app/core';
import {
  type FieldValidator,
  type FormField,
  FormFieldType,
  FormUtils,
  HttpStatusCode,
  ModalKey,
} from '@app/model';
import { Keyboard, TapDirective } from '@app/platform';
import { CustomTextfieldComponent } from '../fields/text-field';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { ModalComponent } from './modal';
import type { UserPasswordModel } from './models';

const patience = 30_000;
const shortest = 12;

/**
 * The signed-in user's own password. The current one is compared with what the device has kept since the sign-in; only
 * then can a new one be written. It is kept in turn, for the session to be renewed with it.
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
  private readonly ActualPassword = this.storage.getSecureString('password') ?? '';

  readonly CurrentPassword = field('profile.labels.currentPassword', 'Current password', [
    notEmpty(),
    equal('profile.messages.passwordIncorrect', 'The current password is incorrect!'),
  ]);
  readonly Password = field('profile.labels.newPassword', 'New password', [
    notEmpty(),
    longEnough(),
  ]);
  readonly PasswordConfirmation = field(
    'profile.labels.newPasswordVerification',
    'New password (verification)',
    [
      notEmpty(),
      longEnough(),
      equal(
        'profile.messages.newPasswordMismatch',
        'The new password and its verification do not match',
      ),
    ],
  );

  UnlockNewPasswordEntries = false;
  CanSubmit = false;

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    for (const field of [this.CurrentPassword, this.Password, this.PasswordConfirmation]) {
      field.Data = '';
    }
    this.keyboard.dismiss();
  }

  protected typeCurrent(text: string): void {
    this.CurrentPassword.Data = text;
    this.UnlockNewPasswordEntries = !!text && text === this.ActualPassword;
    if (!this.UnlockNewPasswordEntries) return;
    this.CurrentPassword.Error = '';
    this.focus(1);
  }

  protected type(field: FormField, text: string): void {
    field.Data = text;
    // A message goes as soon as it is no longer true; a new one waits until the field is left.
    if (this.Password.Error) this.check(this.Password);
    if (this.PasswordConfirmation.Error) this.check(this.PasswordConfirmation);
    this.CanSubmit = this.canApply();
  }

  protected leave(field: FormField): void {
    if (field !== this.CurrentPassword) field.Data = field.Data.replace(/\s/g, '');
    this.check(field);
    if (field === this.Password && this.PasswordConfirmation.Data) {
      this.check(this.PasswordConfirmation);
    }
    this.CanSubmit = this.canApply();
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
    const { IsBusy } = this.ctx;
    IsBusy.next(TranslationDirective.Translate('global.messages.saving', null, 'Saving'));
    try {
      await firstValueFrom(this.authentication.ChangePassword(change).pipe(timeout(patience)));
      void this.storage.setSecureString('password', change.NewPassword);
      this.toast.SuccessTranslated(
        'profile.messages.passwordChanged',
        null,
        'Your password has been changed.',
      );
      this.Close(change);
    } catch (error) {
      this.HandleErrorForPasswordChange(error as { status?: HttpStatusCode });
    } finally {
      IsBusy.next(false);
    }
  }

  private HandleErrorForPasswordChange({ status }: { status?: HttpStatusCode }): void {
    const { toast } = this;
    if (status === HttpStatusCode.Unauthorized) {
      toast.Error(this.CurrentPassword.Validators[1].errorMsg);
    } else if (status === HttpStatusCode.UnprocessableEntity) {
      toast.Error(this.PasswordConfirmation.Validators[2].errorMsg);
    } else if (status === HttpStatusCode.Unknown) toast.NoNetwork();
    else toast.GenericError();
  }

  private check(field: FormField): void {
    const isCurrent = field === this.CurrentPassword;
    FormUtils.checkForError(field, isCurrent ? this.ActualPassword : this.Password.Data);
    if (isCurrent) this.UnlockNewPasswordEntries = !field.Error;
  }

  private canApply(): boolean {
    const { Password, PasswordConfirmation } = this;
    const fields = [this.CurrentPassword, Password, PasswordConfirmation];
    return (
      fields.every(({ Data, Error }) => Data && !Error) &&
      Password.Data === PasswordConfirmation.Data
    );
  }
}

function field(key: string, english: string, Validators: FieldValidator[]): FormField {
  const Label = TranslationDirective.Translate(key, null, english);
  return { Data: '', Error: '', Label, Validators };
}

function rule(
  type: FormFieldType,
  key: string,
  english: string,
  params?: FieldValidator['params'],
): FieldValidator {
  const errorMsg = TranslationDirective.Translate(key, [shortest], english);
  return { type, errorMsg, params };
}

const equal = (key: string, english: string) => rule(FormFieldType.Equal, key, english);
const notEmpty = () =>
  rule(
    FormFieldType.NonEmpty,
    'global.messages.textfield.not.empty',
    'This field should not be empty!',
  );
const longEnough = () =>
  rule(
    FormFieldType.MinimumLength,
    'global.messages.password.minimum.length',
    'Minimum size of {0} characters!',
    { minLength: shortest },
  );
