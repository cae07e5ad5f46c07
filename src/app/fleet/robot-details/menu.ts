/*
 * Builds the overflow menu of one robot from a fixed table, the robot's profile and the user's
 * claims. The table is filtered by feature and then by claim, the labels are translated, and the
 * wake-up call comes last under conditions of its own. Nothing is cached, so the caller has to ask
 * again when the robot's record changes.
 */
import { inject, Injectable } from '@angular/core';
import { ApplicationContext, FeaturesProfilesPipe, text } from '@app/core';
import { ClaimKeys, Features, type FleetRobotItem, RobotDetailsMenuItem } from '@app/model';
import { CommandRight } from '../commands/command-right';

export interface MenuEntry {
  id: RobotDetailsMenuItem;
  /**
   * Already translated. RobotDetailsComponent finds the tapped entry by this text, so the labels
   * within one menu must differ.
   */
  label: string;
}

interface Offer {
  id: RobotDetailsMenuItem;
  key: string;
  english: string;
  feature: Features;
  /**
   * Left out where the feature alone decides.
   */
  claim?: ClaimKeys;
}

/**
 * The order here is the order in the menu. A new entry also needs a handler among the choices of
 * RobotDetailsComponent; without one a tap does nothing.
 */
const offers: Offer[] = [
  {
    id: RobotDetailsMenuItem.ROBOT_CONFIGURATION,
    key: 'fleet.single.dashboard.widget.robot.edit',
    english: 'Parameters',
    feature: Features.RobotConfigurator,
    claim: ClaimKeys.CanSeeMobileConfigurator,
  },
  {
    id: RobotDetailsMenuItem.COMMANDS_LOG,
    key: 'fleet.single.dashboard.navigation.button.title.commands-log',
    english: 'Last Commands',
    feature: Features.RobotActionsLog,
  },
  {
    id: RobotDetailsMenuItem.NOTIFICATION_CONFIGURATION,
    key: 'fleet.single.dashboard.navigation.button.title.notificationConfiguration',
    english: 'Notification Config',
    feature: Features.RobotNotificationConfig,
  },
];

/** Decides what the overflow menu of a robot's page offers. */
@Injectable({ providedIn: 'root' })
export class RobotMenu {
  private readonly context = inject(ApplicationContext);
  private readonly features = inject(FeaturesProfilesPipe);
  private readonly right = inject(CommandRight);

  entriesFor(robot: FleetRobotItem): MenuEntry[] {
    const entries = offers
      .filter(({ feature }) => this.features.transform(robot.DataProfile, feature))
      .filter(({ claim }) => !claim || this.context.verifyClaim(claim))
      .map(({ id, key, english }) => ({ id, label: text(key, english) }));
    // Kept out of the table because it depends on the state of the robot and not on a feature.
    if (this.canWakeUp(robot))
      entries.push({
        id: RobotDetailsMenuItem.WAKE_UP_CALL,
        label: text('wakeup.buttons.wakeup', 'Wake-up call'),
      });
    return entries;
  }

  /** Only a robot that is known to be offline, not one of which nothing is known. */
  private canWakeUp(robot: FleetRobotItem): boolean {
    // The strict comparison matters: a plain negation would also let undefined through.
    return (
      robot.IsOnline === false &&
      robot.HasPhoneNumber &&
      this.context.verifyClaim(ClaimKeys.CanDoWakeup) &&
      this.right.mayCommand(robot)
    );
  }
}
