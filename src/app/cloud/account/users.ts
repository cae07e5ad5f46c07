/*
 * Turns calls about accounts into requests on the one User service, where the path segments pick
 * the action. Paths that begin with self carry no user id; elsewhere the user is named by an id in
 * the path or by a field in the body. Only the roles are read through the cache.
 */
import { Injectable } from '@angular/core';
import { CacheId, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';
import { withKey } from '../http/with-key';

const { User } = ServiceNames;

export interface UserRole {
  Name: string;
}

/** The account of the signed-in user, and the accounts that an administrator sees. */
@Injectable({ providedIn: 'root' })
export class UsersService extends BaseService {
  /**
   * SignInService calls this right after a sign-in, so that later readers find the roles under the
   * same cache id.
   */
  readonly GetCurrentUserRoles = (force = false) =>
    this.GetCached<UserRole[]>(User, ['self', 'roles'], CacheId.USER_CURRENT_ROLES, force);

  /**
   * T is the word of the caller and isn't checked here; without it the answer is unknown and has
   * to be narrowed.
   */
  readonly GetCurrentUserInfo = <T = unknown>() => this.Get<T>(User, ['self', 'info']);
  readonly Registrate2 = (registration: object) => this.Post(User, ['createuser'], registration);
  readonly RegenerateActivationRequest = (record: { UserFootprint: string }) =>
    this.Post(User, ['RegenerateActivationRequest'], record);
  /**
   * Takes any object with an Id, such as a LanguageInfo, and sends nothing else of it: user 12 and
   * { Id: 6, … } become { UserId: 12, LanguageId: 6 }.
   */
  readonly ChangeLanguage = (UserId: number, { Id }: { Id: number }) =>
    this.Put(User, ['language'], { UserId, LanguageId: Id });
  readonly ApproveGDPR = () => this.Post(User, ['approvegdpr']);
  readonly HasSeenStandardUserHelp = () => this.Post(User, ['hasseenstandarduserhelp']);
  readonly DeleteSelf = () => this.Delete(User, ['self']);

  /** Gives the user as the cloud has it now. */
  readonly UpdateUser = <T extends { Id?: number }>(user: T) =>
    withKey(user.Id, 'MISSING user.Id in UpdateUser Service', (id) =>
      this.Put<T>(User, [id], user),
    );

  readonly GetUser = (id: number) => this.Get(User, [id]);
  readonly GetUsers = () => this.Get(User, ['list']);
  readonly Activate = (record: object) => this.Post(User, ['activate'], record);
  readonly GetUsersForEntity = (entityId: number) => this.Get(User, ['Entity', entityId]);
  readonly GetNeverActivatedUsers = () => this.Get(User, ['NeverActivated']);
  readonly AddNewUserToEntity = (record: object) => this.Post(User, ['new'], record);
  readonly ValidateUser = (record: object) => this.Post(User, ['validate'], record);
  readonly RegenerateValidationRequest = (record: object) =>
    this.Post(User, ['RegenerateValidationRequest'], record);
  readonly MoveUserToEntity = (UserId: number, EntityId: number) =>
    this.Put(User, ['Move'], { UserId, EntityId });
  /**
   * Names the user by email address, where MoveUserToEntity takes an id.
   */
  readonly MoveNewUserToEntity = (EmailAddress: string, EntityId: number) =>
    this.Put(User, ['Move', 'new'], { EmailAddress, EntityId });
  readonly DeleteUser = (id: number) => this.Delete(User, [id]);
  readonly GetBrandings = () => this.Get(User, ['brandings']);
  readonly ChangeBranding = (id: number, branding: unknown) =>
    this.Put(User, [id, 'branding'], branding);
  readonly GetUserActivationLink = (id: number) => this.Get(User, [id, 'activationLink']);
}
