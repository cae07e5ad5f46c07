/*
 * Lists for each feature the data profiles that have it, built from three shared groups and one
 * list of its own. The record type demands an entry for every feature, so a new one without
 * profiles does not compile.
 */
import { DataProfile, Features } from '@app/model';

const { Premium, Basic, Offline, PremiumPlus } = DataProfile;
/**
 * All profiles but Offline: for features that need a robot which reports.
 */
const connected = [Premium, Basic, PremiumPlus];
/**
 * Basic is missing here, which is the whole difference between it and the Premium profiles in most
 * entries.
 */
const full = [Premium, PremiumPlus];
/**
 * The only group with Offline in it, so such a robot keeps just the features listed with it.
 */
const everyone = [Premium, Basic, Offline, PremiumPlus];

/** Which data profiles have which feature. */
export const featuresByProfile: Record<Features, readonly DataProfile[]> = {
  [Features.FleetPerformanceGraph]: full,
  [Features.FleetPerformanceGauges]: full,
  [Features.FleetPerformanceMetaStatus]: connected,
  [Features.FleetGlobalMap]: connected,
  [Features.FleetRobotsAction]: full,
  [Features.RobotRemoteRestart]: full,
  [Features.RobotLastStatus]: connected,
  [Features.RobotSortValue]: full,
  [Features.RobotSummarizeInfos]: connected,
  [Features.RobotAlarmNotification]: connected,
  [Features.RobotOnline]: connected,
  [Features.RobotBattery]: connected,
  [Features.RobotScore]: full,
  [Features.RobotActions]: connected,
  [Features.RobotCycles]: full,
  [Features.RobotCyclesMap]: full,
  [Features.RobotHistoryEventsList]: full,
  [Features.RobotAlarmMap]: connected,
  [Features.RobotNavigationMap]: connected,
  [Features.RobotNavigationPathMap]: full,
  [Features.RobotReportNotes]: full,
  [Features.RobotConfigurator]: connected,
  [Features.RobotWarranty]: everyone,
  [Features.RobotActionsLog]: connected,
  [Features.RobotNotificationConfig]: connected,
  [Features.RobotVpnLink]: full,
  [Features.ConfiguratorFullAccess]: [PremiumPlus],
};
