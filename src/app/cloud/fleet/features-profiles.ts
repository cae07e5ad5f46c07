import { Injectable } from '@angular/core';
import { CacheId, type DataProfile, ServiceNames } from '@app/model';
import { BaseService } from '../http/base';

/** Which data profiles have which features. */
@Injectable({ providedIn: 'root' })
export class FeaturesProfilesService extends BaseService {
  readonly GetFeaturesProfiles = (force = false) =>
    this.GetCached<Record<string, DataProfile[]>>(
      ServiceNames.FeaturesProfiles,
      null,
      CacheId.DATA_PROFILES,
      force,
    );
}
