/*
 * Checks two promises of the shared context: who passes `verifyClaim`, and what `toString` leaves
 * out of the debug dump. Each test gets its context from `TestBed` and fills in the session and
 * the claims itself.
 */
import { TestBed } from '@angular/core/testing';
import { ApplicationEnvironment, ClaimKeys } from '@app/model';
import { StorageService } from '../storage-service';
import { ApplicationContext } from './application-context';

describe('ApplicationContext', () => {
  let context: ApplicationContext;

  beforeEach(() => (context = TestBed.inject(ApplicationContext)));

  const granted = (Key: string, ...Roles: string[]) => [{ Key, Roles }];

  // The columns are the case, the roles held, the claim asked for, the claim list and the expected
  // answer. Without roles the answer is no before the list is read; RD passes without the list,
  // except for the claims that need granting by name.
  it.each([
    ['no roles', [], ClaimKeys.Tokenized, granted('Tokenized', 'RD'), false],
    ['RD needs no list', ['RD'], ClaimKeys.CanSeeDocumentation, [], true],
    ['two claims are granted by name', ['RD'], ClaimKeys.CanAccessWarrantyTab, [], false],
    [
      'granted by name to RD',
      ['RD'],
      ClaimKeys.CanAccessWarrantyTab,
      granted('CanAccessWarrantyTab', 'RD'),
      true,
    ],
    [
      'the key in any letter case, with blanks',
      ['Technician'],
      ClaimKeys.CanSeeDocumentation,
      granted(' canseedocumentation ', 'Technician'),
      true,
    ],
    [
      'the role exactly',
      ['Technician'],
      ClaimKeys.CanSeeDocumentation,
      granted('CanSeeDocumentation', 'technician'),
      false,
    ],
    ['a claim list that is none', ['Technician'], ClaimKeys.CanSeeDocumentation, {}, false],
    [
      'a claim list with holes',
      ['Technician'],
      ClaimKeys.CanSeeDocumentation,
      [null, { Roles: ['Technician'] }, ...granted('CanSeeDocumentation', 'Technician')],
      true,
    ],
    ['no claim', ['RD'], undefined, [], false],
  ])('verifies claims: %s', (_case, roles, claim, claims, allowed) => {
    context.sessionInfo.Roles = roles;
    // The cast lets in malformed lists, an object or one with null entries, which must neither
    // throw nor grant anything.
    context.Claims = claims as typeof context.Claims;
    expect(context.verifyClaim(claim)).toBe(allowed);
  });

  it('shows who is signed in, but no token and no key, in the debug dump', () => {
    const secrets = ['the-session-token', 'the-push-token', 'the-maps-key', 'the-payment-key'];
    const [session, push, MapsApiKey, StripeKey] = secrets;
    // `ApplicationEnvironment` is shared by all tests in this file, so its values are kept here
    // and put back before the first `expect`, which could end the test early.
    const environment = { ...ApplicationEnvironment };
    Object.assign(ApplicationEnvironment, { MapsApiKey, StripeKey });
    TestBed.inject(StorageService).setSecureString('pushToken', push);
    Object.assign(context.sessionInfo, { Token: session, Login: 'ann@lawn.example' });

    const dump = context.toString();
    Object.assign(ApplicationEnvironment, environment);

    expect(dump).toContain('\n Login : ann@lawn.example\n');
    expect(dump).toContain('"WebServiceUrl": "/api"');
    // The two keys are set to undefined in a copy, and `JSON.stringify` omits such properties.
    for (const secret of secrets) expect(dump).not.toContain(secret);
  });
});
