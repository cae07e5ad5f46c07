/*
 * Pins down how the registration form cleans and judges what was typed, how the page moves between
 * its slides, and what it says when the cloud refuses, stays silent or answers late. The form is
 * tried on its own, without Angular. The page gets real services from the test bed, with single
 * methods spied on, so that no test depends on an answer over HTTP. The last group covers the
 * lookup that turns names of time zones into a position in a list.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideCloud, UsersService } from '@app/cloud';
import { ApplicationContext, ToastsService, Unanswered } from '@app/core';
import { DateTimeUtils } from '@app/model';
import { Subject, throwError } from 'rxjs';
import { zonePosition } from '../form/time-zone';
import { RegistrationForm } from './form';
import { UserRegistrationComponent } from './registration';

describe('registration form', () => {
  // Lengths are tried on both sides of the limit: 254 characters pass for the street, 255 do not.
  // `PhoneNumber` has no rule of its own and still must not be empty, as `field` adds that to each
  // one. Blanks in a password are removed before it is measured: "eleven chars" has 12 characters
  // with its blank and 11 without, so it is too short.
  it.each([
    ['FirstName', 'a'.repeat(51), 'This field should not exceed 50 characters!'],
    ['StreetName', 'a'.repeat(254), ''],
    ['StreetName', 'a'.repeat(255), 'This field should not exceed 254 characters!'],
    ['PhoneNumber', '', 'This field should not be empty!'],
    ['Email', 'ada.example.com', 'You must provide a valid email!'],
    ['Email', ' Ada@Example.COM ', ''],
    ['Password', 'twelve  with blanks', ''],
    ['Password', 'eleven chars', 'Minimum size of 12 characters!'],
  ] as const)('judges %s when it is left: "%s"', (name, typed, message) => {
    const form = new RegistrationForm();
    form[name].Data = typed;
    form.onLostFocus(form[name]);
    expect(form[name].Error).toBe(message);
    // Leaving the field also rewrites it: trimmed and in lower case.
    if (name === 'Email' && !message) expect(form.Email.Data).toBe('ada@example.com');
  });

  it('compares the passwords again while either is corrected', () => {
    const form = new RegistrationForm();
    const { Password, PasswordConfirmation } = form;
    Password.Data = 'grass-is-green';
    PasswordConfirmation.Data = 'grass-is-gray';
    form.onLostFocus(PasswordConfirmation);
    expect(PasswordConfirmation.Error).toBe('The passwords must be identical');
    // `Password` itself has no error at this point. Typing in it must still clear the message of
    // the other field, which was true a moment ago and is not any more.
    Password.Data = 'grass-is-gray';
    form.onTyped(Password);
    expect(PasswordConfirmation.Error).toBe('');
  });
});

it('lets nobody past a field that was filled in without being left', () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const page = TestBed.createComponent(UserRegistrationComponent).componentInstance;
  // The spy keeps the slides still, so that what counts is where the page wants to go.
  const slideTo = vi.spyOn(page, 'slideTo').mockReturnValue();
  const { FirstName, LastName, Email, Password, PasswordConfirmation } = page.form;
  for (const field of [FirstName, LastName, Password, PasswordConfirmation])
    field.Data = 'grass-is-green';
  Email.Data = 'ada.example.com';
  // Nobody has called `onLostFocus`, so the wrong address has no error yet. The tap has to find
  // it.
  page.onSlideTap(0);
  expect(slideTo).not.toHaveBeenCalled();
  expect(Email.Error).toBe('You must provide a valid email!');
  // Found out later, it leads back to where it can be mended.
  page.onSlideTap(1);
  expect(slideTo).toHaveBeenCalledExactlyOnceWith('right', 0);
});

it('tells also somebody who has closed the page that there is an account now', async () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  const answer = new Subject<never>();
  vi.spyOn(TestBed.inject(UsersService), 'Registrate2').mockReturnValue(answer);
  const told = vi.spyOn(TestBed.inject(ToastsService), 'Success');
  const fixture = TestBed.createComponent(UserRegistrationComponent);
  // Not awaited yet: the page must be destroyed while the request is still on its way. `Register`
  // does not check the fields, so the empty form is good enough here.
  const registered = fixture.componentInstance.Register();
  fixture.destroy();
  // One value settles the request; the subject need not complete.
  answer.next({ Id: 7 } as never);
  await registered;
  expect(told).toHaveBeenCalledOnce();
});

it('keeps an address that has an account, when that may be the one just made', async () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  const told = vi.spyOn(TestBed.inject(ToastsService), 'ErrorTranslated').mockReturnValue();
  const send = vi.spyOn(TestBed.inject(UsersService), 'Registrate2');
  const page = TestBed.createComponent(UserRegistrationComponent).componentInstance;
  vi.spyOn(page, 'slideTo').mockReturnValue();
  const { Email } = page.form;
  Email.Data = 'ada@example.com';
  // The order matters. The lost answer makes the page remember the address, and the 409 for the
  // same address then gets the milder message.
  for (const failure of [new Unanswered(), { status: 409 }]) {
    send.mockReturnValue(throwError(() => failure));
    await page.Register();
  }
  expect(told.mock.lastCall?.[2]).toContain('it is the one you have just created');
  expect(Email.Data).toBe('ada@example.com');
  // Another address was never left without an answer, so the same 409 now means that it belongs to
  // somebody, and the field is emptied.
  Email.Data = 'owner@example.com';
  await page.Register();
  expect(told.mock.lastCall?.[2]).toBe('Provided email already exists!');
  expect(Email.Data).toBe('');
});

describe('the position of a time zone', () => {
  // All offsets are equal, so names alone can tell these zones apart.
  const zones = ['Etc/GMT+12', 'Asia/Calcutta', 'Europe/Kiev', 'GMT'].map((Timezone) => ({
    Timezone,
    DisplayName: Timezone,
    Offset: 0,
  }));

  // In turn: an exact name, a newer name for Asia/Calcutta, the city alone, an unknown name
  // followed by one that fits, and an empty name that is passed over.
  it.each([
    [['GMT'], 3],
    [['Asia/Kolkata'], 1],
    [['Kiev'], 2],
    [['Mars/Olympus', 'Europe/Kyiv'], 2],
    [['', 'GMT'], 3],
  ])('of %s is %d', (names, position) => {
    expect(zonePosition(zones, ...names)).toBe(position);
  });

  it('is always one of the list', () => {
    // No list has this name, yet the answer is a valid position and not -1. In the short list it
    // is 3, the entry `GMT`.
    expect(zonePosition(DateTimeUtils.TimeZones, 'Mars/Olympus')).toBe(274);
    expect(zonePosition(zones, 'Mars/Olympus')).toBe(3);
  });
});
