import { Injectable, inject } from '@angular/core';
import { CacheId } from '@app/model';
import { PlainStore } from '@app/platform';
import { Logger } from '../logger';
import { AppBaseService } from './app-base';
import { OldAnswers } from './old-answers';
import { RecordedBorders } from './recorded-borders';
import { ApplicationSessionInfos } from './session-infos';
import { SESSION_KEYS } from './session-keys';

/** Without these nobody gets to a robot on site, where the cloud can't be asked. */
const NEEDED_ON_SITE = [
  CacheId.CLAIM,
  CacheId.USER_CURRENT_ROLES,
  CacheId.DATA_PROFILES,
  CacheId.ROBOT_CONFIG_DESCRIPTORS,
];

/**
 * After an update nothing is left of what the build before has stored, except the session, what it
 * needs on site, and what people have recorded.
 */
@Injectable({ providedIn: 'root' })
export class CacheGuard {
  private readonly store = inject(PlainStore);
  private readonly session = inject(ApplicationSessionInfos);
  private readonly oldAnswers = inject(OldAnswers);
  private readonly borders = inject(RecordedBorders);
  private readonly logger = inject(Logger);

  canActivate(): true {
    const { release, build, description } = AppBaseService.appInfos;
    // What a phone couldn't read is still there.
    if (this.store.isRead) this.tidy(build);
    const details = description ? `${build} - ${description}` : build;
    this.logger.info(`NS Application Version is ${release} (${details})`);
    return true;
  }

  private tidy(build: string): void {
    // An iPhone keeps its keychain, with the token, when the application is deleted, and nothing else of the session.
    if (Number.isNaN(this.session.UserId)) this.session.Token = '';
    const changed = this.session.BuildVersion !== build;
    this.logger.debug(`NS App build version has changes ? Should clear caches -> ${changed}`);
    this.borders.adopt();
    if (changed) this.reset(build);
  }

  private reset(build: string): void {
    const { store, session } = this;
    const entries = SESSION_KEYS.map((key) => [key, store.get(key)] as const);
    this.oldAnswers.carryOver([...NEEDED_ON_SITE, session.LanguageId], () => {
      store.clear();
      for (const [key, text] of entries) if (text !== undefined) store.set(key, text);
    });
    // Last: in a browser each user's store has its own.
    session.BuildVersion = build;
  }
}
