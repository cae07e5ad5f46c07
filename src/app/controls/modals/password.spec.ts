/*
 * Tries the password modal without an opener, so `open` provides by hand the context and the
 * reference that a modal injects. It also puts a spy in the place of the call to the cloud; the
 * tests fill the three fields and look at what reaches it.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { AuthenticationService, provideCloud } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { MODAL_CONTEXT, ModalRef } from '@app/platform';
import { UserPasswordComponent } from './password';

function open() {
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      { provide: MODAL_CONTEXT, useValue: {} },
      { provide: ModalRef, useValue: new ModalRef(() => undefined) },
    ],
  });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  // Never answers, so the change stays under way and the busy state can be seen.
  const send = vi
    .spyOn(TestBed.inject(AuthenticationService), 'ChangePassword')
    .mockReturnValue(NEVER);
  return { fixture: TestBed.createComponent(UserPasswordComponent), send };
}

it('keeps the button out of reach while a password is changed', () => {
  const { fixture, send } = open();
  const modal = fixture.componentInstance;
  modal.CurrentPassword.Data = 'robots';
  modal.Password.Data = modal.PasswordConfirmation.Data = 'twelveletters';
  void modal.ChangePassword();
  expect(send).toHaveBeenCalledOnce();
  expect(TestBed.inject(ApplicationContext).IsBusy.value).toBeTruthy();
});

it('applies a new password with the first tap, though blanks were typed and the first try was wrong', () => {
  const { fixture, send } = open();
  fixture.detectChanges();
  const page: HTMLElement = fixture.nativeElement;
  const write = (index: number, text: string) => {
    // Hidden inputs are left out, so 0 is the current password, 1 the new one and 2 its
    // verification.
    const field = page.querySelectorAll<HTMLInputElement>('input:not([hidden])')[index];
    field.value = text;
    field.dispatchEvent(new Event('input'));
    fixture.detectChanges();
    return field;
  };
  write(0, 'robots');
  write(1, 'Twelve letters 1!').dispatchEvent(new Event('blur'));
  write(2, 'Twelve').dispatchEvent(new Event('blur'));
  // Leaving the field with `Twelve` has set an error. No blur follows here: typing alone has to
  // clear it and enable the button, with blanks ignored in the comparison.
  write(2, 'Twelve letters 1!');
  page.querySelector<HTMLButtonElement>('button[type=submit]')!.click();
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ NewPassword: 'Twelveletters1!' }));
});
