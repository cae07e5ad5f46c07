import { Directive, inject, type OnDestroy, type OnInit } from '@angular/core';
import { Subscription } from 'rxjs';
import {
  ClaimKeys,
  ConnectivityTypes,
  DataProfile,
  Features,
  FieldType,
  type FormField,
  FormFieldType,
  FormUtils,
  RobotType,
  RoleId,
  ToolbarIcon,
} from '@app/model';
import { ApplicationContext } from '../context/application-context';
import { ToastsService } from '../messages/toasts';

/**
 * The root of all screens: the busy state, the enumerations for templates, rights, field checks and small waits.
 * What is private here has names with "#", so that screens are free to use the same.
 */
@Directive()
export abstract class BaseComponent implements OnInit, OnDestroy {
  readonly ctx = inject(ApplicationContext);
  readonly toast = inject(ToastsService);

  readonly RoleId = RoleId;
  readonly ClaimKeys = ClaimKeys;
  readonly DataProfile = DataProfile;
  readonly Features = Features;
  readonly ToolbarIcon = ToolbarIcon;
  readonly FieldType = FieldType;
  readonly FormFieldType = FormFieldType;
  readonly RobotType = RobotType;
  readonly ConnectivityTypes = ConnectivityTypes;

  HasError = false;
  ErrorText = '';
  HasInfo = false;
  InfoText = '';

  /** Mirrors of the context's states of the same names. */
  IsBusy = false;
  IsBusyUI = false;
  IsHttpBusy = false;

  #busyStates = Subscription.EMPTY;
  #wait?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    this.#busyStates.unsubscribe();
    this.#busyStates = this.ctx.IsBusy.subscribe((state) => (this.IsBusy = !!state));
    this.#busyStates.add(this.ctx.IsBusyUI.subscribe((busy) => (this.IsBusyUI = !!busy)));
    this.#busyStates.add(this.ctx.IsHttpBusy.subscribe((busy) => (this.IsHttpBusy = !!busy)));
  }

  ngOnDestroy(): void {
    this.#busyStates.unsubscribe();
    clearTimeout(this.#wait);
  }

  /** Through JSON text: callbacks are lost and dates become texts. */
  deepClone<T>(value: T): T {
    return value === undefined ? value : JSON.parse(JSON.stringify(value));
  }

  verifyClaim(claim: ClaimKeys | null | undefined): boolean {
    return this.ctx.verifyClaim(claim);
  }

  /** Called after each field check; a screen refreshes its error texts here. */
  validationFeedback(): void {}

  /** Puts the error text of the first rule that fails into the field, or "" when all pass. */
  validateField(field: FormField<unknown>, other?: FormField<unknown>): void {
    const value = String(field.Data ?? '');
    const compared = String(other?.Data ?? '');
    const failed = field.Validators?.find(
      ({ type, params }) => !FormUtils.FieldValidation(type, params, value, compared),
    );
    if (field.Validators?.length) field.Error = failed?.errorMsg ?? '';
    this.validationFeedback();
  }

  clearSubscription(subscription: Subscription | null | undefined): null {
    subscription?.unsubscribe();
    return null;
  }

  /**
   * Tests the condition now and then after each interval, so many times in all. A screen has one such wait: a new one
   * replaces the old one, whose callbacks then never come.
   */
  busyWaiting(
    condition: (() => boolean) | null | undefined,
    done?: (() => void) | null,
    waiting?: ((busy: boolean) => void) | null,
    timeOut?: (() => void) | null,
    interval = 50,
    tries = 100,
  ): void {
    clearTimeout(this.#wait);
    const holds = tries > 0 && !!condition?.();
    const goesOn = tries > 0 && !holds;
    waiting?.(goesOn);
    if (goesOn) {
      const again = () => this.busyWaiting(condition, done, waiting, timeOut, interval, tries - 1);
      this.#wait = setTimeout(again, interval);
    } else if (holds) done?.();
    else timeOut?.();
  }

  /** Fails, without a value, when the tries run out. */
  waitForCondition(
    condition: (() => boolean) | null | undefined,
    interval = 50,
    tries = 100,
  ): Promise<void> {
    return new Promise((resolve, reject) =>
      this.busyWaiting(condition, resolve, null, reject, interval, tries),
    );
  }

  delay(milliseconds: number): Promise<void> {
    return new Promise((resolve) => setTimeout(resolve, milliseconds));
  }
}
