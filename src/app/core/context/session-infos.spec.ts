/*
 * Checks what the session gives back for values that are missing, empty, malformed or restored.
 * The storage is cleared before the session is injected, so each test begins with nothing stored.
 */
import { TestBed } from '@angular/core/testing';
import { StorageService } from '../storage-service';
import { ApplicationSessionInfos } from './session-infos';

describe('ApplicationSessionInfos', () => {
  let session: ApplicationSessionInfos;
  let storage: StorageService;

  beforeEach(() => {
    storage = TestBed.inject(StorageService);
    storage.clear();
    session = TestBed.inject(ApplicationSessionInfos);
  });

  it('reads a fresh installation without inventing anything', () => {
    // `toMatchObject` takes NaN as equal to NaN, so the missing ids can be compared directly.
    expect(session).toMatchObject({
      AmountOfRobots: 0,
      UserId: NaN,
      LanguageId: NaN,
      Login: null,
      LastGraphType: 'History',
      HasAcceptedGDPR: false,
      Roles: [],
      FullName: '',
    });
  });

  it('keeps what is stored when nothing is written', () => {
    Object.assign(session, { UserId: 7, Login: 'ann@lawn.example', SimMenu: true, Token: 'abc' });
    // None of these counts as a value, so each write leaves the stored one. Ending a session
    // therefore takes an empty string, as below.
    Object.assign(session, { UserId: NaN, Login: undefined, SimMenu: null, Token: null });
    expect(session).toMatchObject({
      UserId: 7,
      Login: 'ann@lawn.example',
      SimMenu: true,
      Token: 'abc',
    });

    session.Token = '';
    expect(session.Token).toBe('');
  });

  // Only the lower-case form with hyphens and without braces passes.
  it.each([
    ['0f8fad5b-d9cb-469f-a165-70867728950e', true],
    ['0F8FAD5B-D9CB-469F-A165-70867728950E', false],
    ['{0f8fad5b-d9cb-469f-a165-70867728950e}', false],
    ['', false],
  ])('takes "%s" for a session: %s', (token, valid) => {
    session.Token = token;
    expect(session.HasToken).toBe(valid);
  });

  it.each([
    ['Ann', 'Lee', 'Ann Lee'],
    ['', 'Lee', 'Lee'],
    ['Ann', '', 'Ann'],
  ])('joins "%s" and "%s"', (first, last, full) => {
    // A missing part must leave no stray space beside the other.
    session.FirstName = first;
    session.Name = last;
    expect(session.FullName).toBe(full);
  });

  it('survives a reset of the store through its snapshot, records included', () => {
    // The quote in `clientId` would break the JSON if it weren't escaped, and the empty `path`
    // must not get lost.
    const infos = { clientId: 'a"b', host: '192.168.105.1', port: 1885, path: '' };
    Object.assign(session, { BuildVersion: '10000070', UserId: 7, HasAcceptedGDPR: true });
    session.MqttInfos = infos;
    const { BuildVersion, UserId, HasAcceptedGDPR, MqttInfos } = session.toObject();

    storage.clear();
    // MqttInfos was given as an object but goes back as the text from the snapshot. Encoded a
    // second time, it would parse to a string below and not to the record.
    Object.assign(session, { BuildVersion, UserId, HasAcceptedGDPR, MqttInfos });

    expect(session).toMatchObject({ BuildVersion: '10000070', UserId: 7, HasAcceptedGDPR: true });
    expect(JSON.parse(session.MqttInfos ?? '')).toEqual(infos);
  });
});
