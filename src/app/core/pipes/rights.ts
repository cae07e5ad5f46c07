import { inject, Injectable, Pipe, type PipeTransform } from '@angular/core';
import { ClaimKeys, type DataProfile, type Features, RoleId } from '@app/model';
import { ApplicationContext } from '../context/application-context';

@Pipe({ name: 'HasClaim' })
export class HasClaimPipe implements PipeTransform {
  private readonly context = inject(ApplicationContext);

  /** Takes the claim or its name. */
  transform(claim: ClaimKeys | keyof typeof ClaimKeys): boolean {
    return this.context.verifyClaim(typeof claim === 'string' ? ClaimKeys[claim] : claim);
  }
}

/** Whether robots of a data profile have a feature for the signed-in user. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'FeaturesProfiles' })
export class FeaturesProfilesPipe implements PipeTransform {
  private readonly context = inject(ApplicationContext);

  /** Nobody has any feature until the cloud's table of them has arrived. */
  transform(
    profile: DataProfile | null | undefined,
    feature: Features | null | undefined,
  ): boolean {
    const { RobotDataProfiles: profiles, sessionInfo } = this.context;
    if (!feature || !profiles) return false;
    const isGranted =
      Object.hasOwn(profiles, feature) && profiles[feature].includes(profile as DataProfile);
    return (
      isGranted || (sessionInfo.hasRole(RoleId[RoleId.RD]) && Object.keys(profiles).length > 0)
    );
  }
}
