import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { AuthenticationService, provideCloud } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { MODAL_CONTEXT, ModalRef } from '@app/platform';
import { UserPasswordComponent } from './password';

it('keeps the button out of reach while a password is changed', () => {
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      { provide: MODAL_CONTEXT, useValue: {} },
      { provide: ModalRef, useValue: new ModalRef(() => undefined) },
    ],
  });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  const send = vi
    .spyOn(TestBed.inject(AuthenticationService), 'ChangePassword')
    .mockReturnValue(NEVER);
  const modal = TestBed.createComponent(UserPasswordComponent).componentInstance;
  modal.CurrentPassword.Data = 'robots';
  modal.Password.Data = modal.PasswordConfirmation.Data = 'twelveletters';
  void modal.ChangePassword();
  expect(send).toHaveBeenCalledOnce();
  expect(TestBed.inject(ApplicationContext).IsBusy.value).toBeTruthy();
});
