/*
 * Reads the claim entries under one cache id, handing force on to GetCached, while Refresh is a
 * plain GET on a path of its own.
 */
import { Injectable } from '@angular/core';
import type { ClaimEntry } from '@app/core';
import { CacheId, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

/** Which roles hold which right. */
@Injectable({ providedIn: 'root' })
export class ClaimService extends BaseService {
  readonly GetList = (force = false) =>
    this.GetCached<ClaimEntry[]>(ServiceNames.Claim, null, CacheId.CLAIM, force);
  readonly Refresh = () => this.Get(ServiceNames.Claim, ['refresh']);
}
