/*
 * Turns the portal's administrative requests into calls of the verb helpers that BaseService
 * supplies. The first argument picks the service, the second lists the path segments or is null or
 * left out, and a query or body follows where there is one. The requests are arrow functions held
 * in fields, so they keep their this when passed on as callbacks. One pair has an order: in
 * BatchService a CSV download needs a token first.
 */
import { Injectable } from '@angular/core';
import { CacheId, RoleId, ServiceNames } from '@app/model';
import type { Query } from '../http/http-base';
import { BaseService } from '../http/base-service';

// What the web portal asks of the cloud to run it. It shares this folder; no screen of this application calls these.

const { Admin, ArticleMatchRules, Batch, EntityUnit, Pulse, Role, Widget } = ServiceNames;

@Injectable({ providedIn: 'root' })
export class AdminService extends BaseService {
  readonly GetUsers = (query: Query) => this.Get(Admin, ['users'], query);
  readonly GetRobots = (query: Query) => this.Get(Admin, ['robots'], query);
  readonly GetRolesForClaim = (claim: string) => this.Get(Admin, ['RolesForClaim', claim]);
  readonly GetClaimsForRole = (role: string) => this.Get(Admin, ['ClaimsForRole', role]);
  readonly GetRoutes = () => this.Get(Admin, ['routes']);
  readonly SyncDB = () => this.Post(Admin, ['syncdb']);
  /**
   * Shares the 'emails' segment with GetMailsStatus, so only the verb, Post or Get, tells the two
   * requests apart.
   */
  readonly ReloadEmails = () => this.Post(Admin, ['emails']);
  readonly GetMailsStatus = () => this.Get(Admin, ['emails']);
  readonly RunNexilChecker = () => this.Get(Admin, ['nexilchecker']);
  readonly GetNexilChanges = (query: Query) => this.Get(Admin, ['nexilchanges'], query);
  readonly RunConnectAclRecalculate = () => this.Post(Admin, ['connectAclRecalculate']);
}

@Injectable({ providedIn: 'root' })
export class EntityUnitsService extends BaseService {
  readonly GetListEntityUnits = () => this.Get(EntityUnit);
  readonly GetSelfEntityUnit = () => this.Get(EntityUnit, ['self']);
  readonly GetEntityUnit = (id: number) => this.Get(EntityUnit, [id]);
  /**
   * The Id is used twice: it picks the path and stays in the body, since the unit is sent whole. A
   * unit with Id 7 goes to segment 7.
   */
  readonly UpdateEntityUnit = (unit: { Id: number }) => this.Put(EntityUnit, [unit.Id], unit);
  readonly AddNewEntityUnit = (unit: object) => this.Post(EntityUnit, null, unit);
  readonly GetDealers = () => this.Get(EntityUnit, ['dealers']);
  readonly DeleteEntity = (id: number) => this.Delete(EntityUnit, [id]);
  readonly GetEntityForRobot = (serial: string) => this.Get(EntityUnit, ['robot', serial]);
}

@Injectable({ providedIn: 'root' })
export class EntityUnitTypesService extends BaseService {
  readonly GetListEntityUnitTypes = () => this.Get(ServiceNames.EntityUnitType);
}

@Injectable({ providedIn: 'root' })
export class RolesService extends BaseService {
  readonly GetRolesForUser = (userId: number) => this.Get(Role, [userId]);
  readonly UpdateRolesForUser = (UserId: number, RoleIds: number[]) =>
    this.Put(Role, null, { RoleIds, UserId });
  readonly GetAllRoles = () => this.Get(Role, ['all']);

  /**
   * Builds the role list locally from RoleId, without a request; GetAllRoles is the one that asks
   * the cloud.
   */
  GetAllRolesItems() {
    // The spread makes a copy, so RoleId itself does not gain Translator.
    const names = Object.entries({ ...RoleId, Translator: 13 });
    // A numeric enum also lists its members in reverse at run time, number to name; those values
    // are strings, so the filter drops them. ['Translator', 13] passes and becomes Id 13 with the
    // key 'role.translator', since just the first letter is lowered.
    return names
      .filter((entry): entry is [string, number] => typeof entry[1] === 'number')
      .map(([Name, Id]) => ({
        Id,
        Name,
        Description: '',
        ResourceKey: `role.${Name[0].toLowerCase()}${Name.slice(1)}`,
      }));
  }
}

@Injectable({ providedIn: 'root' })
export class PulseService extends BaseService {
  readonly GetServicesStatus = () => this.Get(Pulse, ['ServicesStatus']);
  readonly GetSessions = () => this.Get(Pulse, ['sessions']);
  readonly GetNotificationsStatistics = () => this.Get(Pulse, ['notifications']);
  readonly GetUserRoles = () => this.Get(Pulse, ['userroles']);
  readonly GetUserClaims = (user: string) => this.Get(Pulse, ['userclaims', user]);
}

@Injectable({ providedIn: 'root' })
export class WidgetService extends BaseService {
  readonly GetWidgetForUser = (userId: number) => this.Get(Widget, ['user', '', userId]);
  readonly GetWidgetForSelf = () => this.Get(Widget, ['self']);
  /**
   * Configuration is sent as JSON text inside the body: { a: 1 } becomes '{"a":1}'. It has to come
   * in as a plain value, because text that is already JSON would be encoded a second time. The
   * spread leaves the caller's widget unchanged.
   */
  readonly UpdateConfiguation = (widget: { Configuration: unknown }) =>
    this.Put(Widget, null, { ...widget, Configuration: JSON.stringify(widget.Configuration) });
  readonly AddNewWidget = (widget: object) => this.Post(Widget, null, widget);
  readonly DeleteWidget = (id: number) => this.Delete(Widget, [id]);
  /**
   * The service is named by a literal here, so a change to ServiceNames.Widget does not reach this
   * request.
   */
  readonly GetUpdDownData = () => this.Get('widgets', ['UpDown']);
}

@Injectable({ providedIn: 'root' })
export class ArticleRulesService extends BaseService {
  readonly GetList = () => this.Get(ArticleMatchRules);
  readonly UpdateList = (rules: unknown) => this.Post(ArticleMatchRules, null, rules);
  readonly DeleteRule = (id: number) => this.Delete(ArticleMatchRules, [id]);
  readonly TestRules = (text: string) => this.Get(ArticleMatchRules, ['test', text]);
}

@Injectable({ providedIn: 'root' })
export class BatchService extends BaseService {
  readonly PostBatchAction = (batch: object) => this.Post(Batch, null, batch);
  /**
   * Comes before DownloadCSV: the batch goes up in this body, and the download then carries just
   * the token.
   */
  readonly GetDownloadToken = (batch: object) => this.Post(Batch, ['csv'], batch);
  readonly DownloadCSV = (token: string) => this.Launch(Batch, ['csv', token]);
}

@Injectable({ providedIn: 'root' })
export class ConfigurationService extends BaseService {
  readonly Refresh = () => this.Post(ServiceNames.Config, ['refresh']);
}

@Injectable({ providedIn: 'root' })
export class SearchService extends BaseService {
  readonly Search = (query: Query) => this.Get(ServiceNames.Search, null, query);
}

@Injectable({ providedIn: 'root' })
export class SessionsLogService extends BaseService {
  readonly GetList = () => this.Get(ServiceNames.SessionsLog, ['list']);
  readonly GetFile = (id: number) => this.Launch(ServiceNames.SessionsLog, [id]);
}

@Injectable({ providedIn: 'root' })
export class TestService extends BaseService {
  readonly GetHashedPassword = (body: object) => this.Post(ServiceNames.Test, ['password'], body);
  readonly MongoError = () => this.Get(ServiceNames.Test, ['mongo', 0]);
  /**
   * All four arguments are strings, so the compiler does not notice when two are swapped; their
   * order differs from that of the body's keys.
   */
  readonly TestMongoCommand = (Robot: string, Prefix: string, Operation: string, Command: string) =>
    this.Post(ServiceNames.Mongo, null, { Command, Operation, Prefix, Robot });
}

@Injectable({ providedIn: 'root' })
export class WarrantyRequestStatusService extends BaseService {
  readonly GetAll = () =>
    this.GetCached(ServiceNames.WarrantyRequestStatus, null, CacheId.WARRANTY_REQUEST_STATUS);
}
