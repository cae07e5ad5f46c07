const premium = 0;
const basic = 1;
const offline = 2;
const premiumPlus = 3;
const full = [premium, premiumPlus];
const connected = [premium, basic, premiumPlus];

/** Which data profiles have which feature, as numbers. */
export const featuresByProfile: Record<string, readonly number[]> = {
  FleetPerformanceGraph: full,
  FleetPerformanceGauges: full,
  FleetPerformanceMetaStatus: connected,
  FleetGlobalMap: connected,
  FleetRobotsAction: full,
  RobotRemoteRestart: full,
  RobotLastStatus: connected,
  RobotSortValue: full,
  RobotSummarizeInfos: connected,
  RobotAlarmNotification: connected,
  RobotOnline: connected,
  RobotBattery: connected,
  RobotScore: full,
  RobotActions: connected,
  RobotCycles: full,
  RobotCyclesMap: full,
  RobotHistoryEventsList: full,
  RobotAlarmMap: connected,
  RobotNavigationMap: connected,
  RobotNavigationPathMap: full,
  RobotReportNotes: full,
  RobotConfigurator: connected,
  RobotWarranty: [premium, basic, offline, premiumPlus],
  RobotActionsLog: connected,
  RobotNotificationConfig: connected,
  RobotVpnLink: full,
  ConfiguratorFullAccess: [premiumPlus],
};
