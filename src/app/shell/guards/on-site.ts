import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import type { Observable } from 'rxjs';
import {
  ClaimService,
  oneForEachPath,
  RobotConfigService,
  TranslationService,
  UsersService,
} from '@app/cloud';
import { ApplicationContext, TranslationStoreService } from '@app/core';
import { CacheId, ServiceNames } from '@app/model';

/**
 * Whoever starts the application beside a robot hasn't come through the gate, which needs the cloud. What the device has
 * stored of rights, texts and parameters serves, and nothing is asked for. Who isn't signed in gets no rights.
 */
export const withWhatIsStored: CanActivateFn = () => {
  const context = inject(ApplicationContext);
  const { sessionInfo: session } = context;
  const users = inject(UsersService);
  const claims = inject(ClaimService);
  const texts = inject(TranslationService);
  const configurations = inject(RobotConfigService);

  /** A stored answer comes at once. */
  function take<T>(
    id: number,
    controller: string,
    read: () => Observable<T>,
    use: (value: T) => void,
  ) {
    if (configurations.IsInCache(String(id), controller)) read().subscribe(use).unsubscribe();
  }

  if (session.HasToken && !session.HasRoles) {
    take(CacheId.USER_CURRENT_ROLES, ServiceNames.User, users.GetCurrentUserRoles, (roles) => {
      session.Roles = roles.map(({ Name }) => Name);
    });
  }
  if (!context.Claims.length) {
    take(CacheId.CLAIM, ServiceNames.Claim, claims.GetList, (list) => (context.Claims = list));
  }
  if (!context.RobotConfigDescriptors.length) {
    const { GetParamsDescriptors } = configurations;
    take(
      CacheId.ROBOT_CONFIG_DESCRIPTORS,
      ServiceNames.RobotConfig,
      GetParamsDescriptors,
      (list) => {
        context.RobotConfigDescriptors = oneForEachPath(list);
      },
    );
  }
  const { LanguageId } = session;
  if (!TranslationStoreService.TranslationValues && LanguageId) {
    take(
      LanguageId,
      ServiceNames.Translation,
      () => texts.ChangeLanguageData(LanguageId),
      () => {},
    );
  }
  return true;
};
