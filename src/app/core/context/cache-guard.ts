import { Injectable, inject } from '@angular/core';
import { PlainStore } from '@app/platform';
import { Logger } from '../logger';
import { AppBaseService } from './app-base';
import { ApplicationSessionInfos } from './session';

/** The session's entries in the plain store. The token lies in the secure one, which nobody clears. */
const SESSION_KEYS = [
  'FirstName',
  'Name',
  'Login',
  'UserId',
  'AmountOfRobots',
  'LanguageId',
  'LanguageCode',
  'TimeFormat',
  'DateFormat',
  'Timezone',
  'UserEntityPathHash',
  'SimMenu',
  'GDPR',
  'HasSeenWelcomeStandardUser',
  'LastGraphType',
  'DiscoveryHistory',
  'IsRobotAccess',
  'MqttInfos',
];

/** After an update nothing is left of what the build before has stored, except the session. */
@Injectable({ providedIn: 'root' })
export class CacheGuard {
  private readonly store = inject(PlainStore);
  private readonly session = inject(ApplicationSessionInfos);
  private readonly logger = inject(Logger);

  canActivate(): true {
    const { release, build, description } = AppBaseService.appInfos;
    const changed = this.session.BuildVersion !== build;
    this.logger.debug(`NS App build version has changes ? Should clear caches -> ${changed}`);
    if (changed) this.reset(build);
    const details = description ? `${build} - ${description}` : build;
    this.logger.info(`NS Application Version is ${release} (${details})`);
    return true;
  }

  private reset(build: string): void {
    const entries = SESSION_KEYS.map((key) => [key, this.store.get(key)] as const);
    this.store.clear();
    this.session.BuildVersion = build;
    for (const [key, text] of entries) if (text !== undefined) this.store.set(key, text);
  }
}
