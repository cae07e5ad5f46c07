import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { DateTimeUtils, TokenUtils } from '@app/model';
import { StoredRecord } from './stored-record';

type Optional<T> = T | null | undefined;

/**
 * The session of the signed-in user. It lives in the device's stores, so the session of the last run is simply there;
 * only the roles are held in memory and loaded again in each run.
 */
@Injectable({ providedIn: 'root' })
export class ApplicationSessionInfos extends StoredRecord {
  /** The token of each new session, and the empty text when a session has ended. */
  readonly TokenChanges = new Subject<string>();

  private roleNames: string[] = [];

  /** The empty text ends the session. */
  get Token(): string | null {
    return this.storage.getSecureString('UserToken');
  }
  set Token(token: Optional<string>) {
    if (token == null || token === this.Token) return;
    this.storage.setSecureString('UserToken', token);
    this.TokenChanges.next(token);
  }

  get AmountOfRobots(): number {
    return this.number('AmountOfRobots') || 0;
  }
  set AmountOfRobots(count: Optional<number>) {
    this.write('AmountOfRobots', count);
  }

  get Name(): string | null {
    return this.text('Name');
  }
  set Name(name: Optional<string>) {
    this.write('Name', name);
  }

  get UserId(): number {
    return this.number('UserId');
  }
  set UserId(id: Optional<number>) {
    this.write('UserId', id);
  }

  get FirstName(): string | null {
    return this.text('FirstName');
  }
  set FirstName(name: Optional<string>) {
    this.write('FirstName', name);
  }

  /** The user's e-mail address. */
  get Login(): string | null {
    return this.text('Login');
  }
  set Login(address: Optional<string>) {
    this.write('Login', address);
  }

  get LanguageId(): number {
    return this.number('LanguageId');
  }
  set LanguageId(id: Optional<number>) {
    this.write('LanguageId', id);
  }

  /** Three letters. */
  get LanguageCode(): string | null {
    return this.text('LanguageCode');
  }
  set LanguageCode(code: Optional<string>) {
    this.write('LanguageCode', code);
  }

  get UserEntityPathHash(): string | null {
    return this.text('UserEntityPathHash');
  }
  set UserEntityPathHash(hash: Optional<string>) {
    this.write('UserEntityPathHash', hash);
  }

  get TimeFormat(): string | null {
    return this.text('TimeFormat');
  }
  set TimeFormat(format: Optional<string>) {
    this.write('TimeFormat', format);
  }

  get DateFormat(): string | null {
    return this.text('DateFormat');
  }
  set DateFormat(format: Optional<string>) {
    this.write('DateFormat', format);
  }

  get Timezone(): string | null {
    return this.text('Timezone');
  }
  set Timezone(name: Optional<string>) {
    this.write('Timezone', name);
  }

  get HasAcceptedGDPR(): boolean {
    return this.flag('GDPR');
  }
  set HasAcceptedGDPR(accepted: Optional<boolean>) {
    this.write('GDPR', accepted);
  }

  get HasSeenWelcomeStandardUser(): boolean {
    return this.flag('HasSeenWelcomeStandardUser');
  }
  set HasSeenWelcomeStandardUser(seen: Optional<boolean>) {
    this.write('HasSeenWelcomeStandardUser', seen);
  }

  /** "History", "Cycles" or "List". */
  get LastGraphType(): string {
    return this.text('LastGraphType') ?? 'History';
  }
  set LastGraphType(type: Optional<string>) {
    this.write('LastGraphType', type);
  }

  get SimMenu(): boolean {
    return this.flag('SimMenu');
  }
  set SimMenu(shown: Optional<boolean>) {
    this.write('SimMenu', shown);
  }

  /** The build that last ran with this store. */
  get BuildVersion(): string | null {
    return this.text('BuildVersion');
  }
  set BuildVersion(build: Optional<string>) {
    this.write('BuildVersion', build);
  }

  /** True while the direct link to a robot is open; a restart then leads back to it. */
  get IsRobotAccess(): boolean {
    return this.flag('IsRobotAccess');
  }
  set IsRobotAccess(open: Optional<boolean>) {
    this.write('IsRobotAccess', open);
  }

  /** Why the last session has ended, unless its user signed out. */
  get EndReason(): string | null {
    return this.text('EndReason');
  }
  set EndReason(reason: Optional<string>) {
    this.write('EndReason', reason);
  }

  /** The MQTT client's record, read as its JSON text. That text may be written back as it is. */
  get MqttInfos(): string | null {
    return jsonText(this.storage.getString('MqttInfos'));
  }
  set MqttInfos(infos: Optional<object | string>) {
    if (infos != null) this.storage.storeString('MqttInfos', infos);
  }

  get Roles(): string[] {
    return this.roleNames;
  }
  set Roles(names: Optional<string[]>) {
    if (names != null) this.roleNames = names;
  }

  get HasToken(): boolean {
    return TokenUtils.Validate(this.Token);
  }

  get HasRoles(): boolean {
    return this.roleNames.length > 0;
  }

  get FullName(): string {
    return [this.FirstName, this.Name].filter(Boolean).join(' ');
  }

  /** Minutes between the user's clock and UTC, now. */
  get TimezoneOffset(): number {
    return DateTimeUtils.GetTimezoneOffsetInMinutes(this.Timezone);
  }

  hasRole(name: string): boolean {
    return this.roleNames.includes(name);
  }

  /** Carries the session over a reset of the store. It holds the token: never show, log or send it. */
  toObject() {
    return {
      BuildVersion: this.BuildVersion,
      Token: this.Token,
      FullName: this.FullName,
      FirstName: this.FirstName,
      Name: this.Name,
      Login: this.Login,
      UserId: this.UserId,
      Roles: this.Roles,
      AmountOfRobots: this.AmountOfRobots,
      LanguageId: this.LanguageId,
      LanguageCode: this.LanguageCode,
      TimeFormat: this.TimeFormat,
      DateFormat: this.DateFormat,
      Timezone: this.Timezone,
      TimezoneOffset: this.TimezoneOffset,
      UserEntityPathHash: this.UserEntityPathHash,
      SimMenu: this.SimMenu,
      LastGraphType: this.LastGraphType,
      HasAcceptedGDPR: this.HasAcceptedGDPR,
      HasSeenWelcomeStandardUser: this.HasSeenWelcomeStandardUser,
      IsRobotAccess: this.IsRobotAccess,
      MqttInfos: this.MqttInfos,
    };
  }

  /** The session's part of the debug dump: no token in it. */
  override toString(): string {
    const shown = [
      'AmountOfRobots',
      'FullName',
      'Login',
      'UserId',
      'Roles',
      'LanguageId',
      'LanguageCode',
      'TimeFormat',
      'DateFormat',
      'Timezone',
      'TimezoneOffset',
      'HasAcceptedGDPR',
      'SimMenu',
      'UserEntityPathHash',
    ] as const;
    const isMissing = (value: unknown) => value == null || Number.isNaN(value);
    return shown.map((name) => ` ${name} : ${isMissing(this[name]) ? '' : this[name]}`).join('\n');
  }

  hasSessionValues(): boolean {
    return (
      [
        this.Token,
        this.Name,
        this.FirstName,
        this.Login,
        this.Timezone,
        this.UserEntityPathHash,
        this.LanguageCode,
      ].every(Boolean) && ![this.UserId, this.LanguageId].some(Number.isNaN)
    );
  }

  Clear(): void {
    this.roleNames = [];
    this.storage.clear();
    this.Token = '';
  }
}

/** What was written as text is that text already. */
function jsonText(value: unknown): string | null {
  if (value == null) return null;
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}
