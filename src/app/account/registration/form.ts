/*
 * Holds the text fields of a registration, cleans and checks them, and turns them into the request
 * for the cloud. The fields form two groups, the user and the site, which are checked separately.
 * Leaving a field cleans its text before judging it, and checking a group does the same for each
 * of its fields, so a request should be built after both groups have passed. Titles, languages,
 * time zones and countries are not kept here; the caller brings them along.
 */
import {
  atMost,
  equal,
  type FieldRule,
  formField,
  longEnoughPassword,
  notEmpty,
} from '@app/controls';
import { text } from '@app/core';
import { EmailUtils, type FormField, FormFieldType, FormUtils } from '@app/model';
import { isComplete } from '../form/rows';

/** What the cloud makes an account from. */
export interface UserRegistrationRequest {
  /**
   * The ids are those of the entries chosen in the lists. The page sends 0 where a list has no
   * such entry.
   */
  TitleId: number;
  FirstName: string;
  LastName: string;
  Email: string;
  Password: string;
  PasswordConfirmation: string;
  LanguageId: number;
  /**
   * The name of the zone, or the number 0 when none is found at the chosen position.
   */
  TimeZone: string | number;
  /** Of the site. */
  EntityUnitName: string;
  Street: string;
  Number: string;
  City: string;
  ZipCode: string;
  CountryId: number;
  PhoneNumber: string;
}

type Choices = Pick<UserRegistrationRequest, 'TitleId' | 'LanguageId' | 'TimeZone' | 'CountryId'>;

/**
 * A function, so the message is looked up when the rule is called and not when the module loads.
 */
const validEmail = () => ({
  type: FormFieldType.Regex,
  params: { regex: EmailUtils.emailRegex },
  errorMsg: text('global.messages.error.email.format', 'You must provide a valid email!'),
});

/** What a new user has typed, with the rules for it. */
export class RegistrationForm {
  readonly FirstName = field('firstName', 'First name', atMost(50));
  readonly LastName = field('lastName', 'Last name', atMost(50));
  readonly Email = field('email', 'E-mail address', validEmail);
  readonly Password = field('password', 'Password', longEnoughPassword);
  readonly PasswordConfirmation = field(
    'passwordConfirmation',
    'Password (confirmation)',
    longEnoughPassword,
    equal('registration.messages.passwordsMustMatch', 'The passwords must be identical'),
  );
  readonly SiteName = field('siteName', 'Site name', atMost(50));
  readonly StreetName = field('street', 'Street Name', atMost(254));
  readonly StreetNumber = field('number', 'N°', atMost(10));
  readonly City = field('city', 'City', atMost(100));
  readonly ZipCode = field('zipCode', 'Postal code', atMost(10));
  readonly PhoneNumber = field('phoneNumber', 'Phone number');

  private readonly user = [
    this.FirstName,
    this.LastName,
    this.Email,
    this.Password,
    this.PasswordConfirmation,
  ];
  private readonly site = [
    this.SiteName,
    this.StreetName,
    this.StreetNumber,
    this.City,
    this.ZipCode,
    this.PhoneNumber,
  ];

  get hasTexts(): boolean {
    return [...this.user, ...this.site].some(({ Data }) => Data);
  }

  /**
   * Takes the fields as they stand. `checkUserInformation` cleans and checks them first.
   */
  CanConfirmUserInformation(): boolean {
    return isComplete(this.user) && this.Password.Data === this.PasswordConfirmation.Data;
  }

  CanConfirmSiteInformation(): boolean {
    return isComplete(this.site);
  }

  /** Messages about the passwords go as soon as they are no longer true. */
  onTyped(field: FormField): void {
    const passwords = [this.Password, this.PasswordConfirmation];
    // Errors are checked again but no new ones are raised, so nobody is told off in the middle of
    // typing. Either password can settle the message of the other.
    if (passwords.includes(field))
      for (const password of passwords) if (password.Error) this.check(password);
  }

  onLostFocus(field: FormField): void {
    const { Email, Password, PasswordConfirmation } = this;
    if (field === Email) field.Data = field.Data.trim().toLowerCase();
    // Removes blanks inside as well: "grass is green" becomes "grassisgreen", and that is what
    // gets sent.
    if (field === Password || field === PasswordConfirmation)
      field.Data = field.Data.replace(/\s/g, '');
    this.check(field);
    // A new password can make the confirmation wrong or right. While that is still empty, it is
    // left in peace.
    if (field === Password && PasswordConfirmation.Data) this.check(PasswordConfirmation);
  }

  checkUserInformation(): boolean {
    // The confirmation comes after the password, so its last check compares two texts that are
    // both free of blanks.
    for (const field of this.user) this.onLostFocus(field);
    return this.CanConfirmUserInformation();
  }

  checkSiteInformation(): boolean {
    for (const field of this.site) this.onLostFocus(field);
    return this.CanConfirmSiteInformation();
  }

  /**
   * Checks nothing. Some names change on the way: `SiteName` becomes `EntityUnitName`,
   * `StreetName` becomes `Street` and `StreetNumber` becomes `Number`.
   */
  request({ TitleId, LanguageId, TimeZone, CountryId }: Choices): UserRegistrationRequest {
    return {
      TitleId,
      FirstName: this.FirstName.Data,
      LastName: this.LastName.Data,
      Email: this.Email.Data,
      Password: this.Password.Data,
      PasswordConfirmation: this.PasswordConfirmation.Data,
      LanguageId,
      TimeZone,
      EntityUnitName: this.SiteName.Data,
      Street: this.StreetName.Data,
      Number: this.StreetNumber.Data,
      City: this.City.Data,
      ZipCode: this.ZipCode.Data,
      CountryId,
      PhoneNumber: this.PhoneNumber.Data,
    };
  }

  /**
   * The password goes along for each field, as the rule for identical passwords needs it.
   */
  private check(field: FormField): void {
    FormUtils.checkForError(field, this.Password.Data);
  }
}

/**
 * `notEmpty` is added here, so there are no optional fields in this form.
 */
function field(key: string, english: string, ...rules: FieldRule[]): FormField {
  return formField(`registration.labels.${key}`, english, notEmpty, ...rules);
}
