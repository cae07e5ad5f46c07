import { Injectable } from '@angular/core';
import { CacheId, type Descriptor, ServiceNames } from '@app/model';
import { BaseService } from '../http/base';

/** The configuration documents of the robots and what describes their parameters. */
@Injectable({ providedIn: 'root' })
export class RobotConfigService extends BaseService {
  readonly GetParamsDescriptors = (force = false) =>
    this.GetCached<Descriptor[]>(
      ServiceNames.RobotConfig,
      ['GetParamDescriptorsByRole'],
      CacheId.ROBOT_CONFIG_DESCRIPTORS,
      force,
    );
}
