import { inject } from '@angular/core';
import {
  AppBaseService,
  ApplicationSessionInfos,
  FootprintService,
  Logger,
  StorageService,
} from '@app/core';

/**
 * Runs before the first page. What an earlier build has stored may be out of date or have another form, so after an
 * update only the session is kept.
 */
export function CacheGuard(): true {
  const session = inject(ApplicationSessionInfos);
  const logger = inject(Logger);
  const { release, build, description } = AppBaseService.appInfos;
  const isNew = session.BuildVersion !== build;

  logger.debug(`NS App build version has changes ? Should clear caches -> ${isNew}`);
  if (isNew) {
    const kept = { ...session.toObject(), BuildVersion: build };
    inject(StorageService).clear();
    // Fields that follow from others refuse to be set.
    for (const [name, value] of Object.entries(kept)) Reflect.set(session, name, value);
    inject(FootprintService).GetOrSetDeviceFootprint();
  }
  const version = [build, description].filter(Boolean).join(' - ');
  logger.info(`NS Application Version is ${release} (${version})`);
  return true;
}
