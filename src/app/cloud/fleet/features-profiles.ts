/*
 * Fetches the table of features and their profiles through the cache of the base class, and counts
 * a fleet by profile. The last count stays in a subject, from which `IsOnlyOfflineRobots` answers
 * without seeing the robots again.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CacheId, DataProfile, type FleetRobotItem, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

export interface FeaturesProfilesStatus {
  total: number;
  offlineNum: number;
  basicNum: number;
  premiumNum: number;
  premiumPlusNum: number;
}

/** Which data profiles have which features, and how many robots of the fleet have which profile. */
@Injectable({ providedIn: 'root' })
export class FeaturesProfilesService extends BaseService {
  /**
   * Null until a fleet has been counted.
   */
  readonly FeaturesProfilesStatusBS = new BehaviorSubject<FeaturesProfilesStatus | null>(null);

  readonly GetFeaturesProfiles = (force = false) =>
    this.GetCached<Record<string, DataProfile[]>>(
      ServiceNames.FeaturesProfiles,
      null,
      CacheId.DATA_PROFILES,
      force,
    );

  SendFeaturesProfiles(robots: readonly FleetRobotItem[]): void {
    // A robot with another profile than these four counts in `total` only, so the parts may add up
    // to less.
    const count = (profile: DataProfile) =>
      robots.filter((robot) => robot.DataProfile === profile).length;
    this.FeaturesProfilesStatusBS.next({
      total: robots.length,
      offlineNum: count(DataProfile.Offline),
      basicNum: count(DataProfile.Basic),
      premiumNum: count(DataProfile.Premium),
      premiumPlusNum: count(DataProfile.PremiumPlus),
    });
  }

  /**
   * False before the first count and for an empty fleet; 4 of 4 offline gives true, 3 of 4 false.
   */
  IsOnlyOfflineRobots(): boolean {
    const { total = 0, offlineNum = 0 } = this.FeaturesProfilesStatusBS.value ?? {};
    return total > 0 && offlineNum === total;
  }
}
