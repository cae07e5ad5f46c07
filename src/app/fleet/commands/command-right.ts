/*
 * Decides from the robot's profile and the user's claims whether commands are allowed. It keeps no
 * state of its own.
 */
import { inject, Injectable } from '@angular/core';
import { ApplicationContext, FeaturesProfilesPipe } from '@app/core';
import { ClaimKeys, Features, type FleetRobotItem } from '@app/model';

/** Knows whether the signed-in user may command a robot. The cloud refuses everybody else. */
@Injectable({ providedIn: 'root' })
export class CommandRight {
  private readonly context = inject(ApplicationContext);
  private readonly features = inject(FeaturesProfilesPipe);

  mayCommand({ DataProfile, IsInCurrentUserEntity }: FleetRobotItem): boolean {
    // The feature comes first: without it in the robot's profile, no claim helps.
    if (!this.features.transform(DataProfile, Features.RobotActions)) return false;
    const { CanSendCommandsToAllRobots, CanSendCommandsToRobotInOwnEntity } = ClaimKeys;
    // The claim for the own entity counts only for a robot in it; the claim for all robots needs
    // no such tie.
    return (
      (IsInCurrentUserEntity && this.context.verifyClaim(CanSendCommandsToRobotInOwnEntity)) ||
      this.context.verifyClaim(CanSendCommandsToAllRobots)
    );
  }
}
