const everyone = [
  'StandardUser',
  'EntityAdministrator',
  'Technician',
  'BetaTester',
  'RobotControl',
];
const professionals = ['EntityAdministrator', 'Technician'];
const technicians = ['Technician'];

/** Which roles hold which right; role RD holds every one of them besides. */
const holders: Record<string, readonly string[]> = {
  CanSeeMyRobotMenu: everyone,
  CanSeeAddFirstRobotMenu: ['NewUser', ...everyone],
  CanAddFirstRobot: ['NewUser', ...everyone],
  CanSeeNotificationsMenu: everyone,
  CanSeeAdminMenu: technicians,
  CanSendCommandsToRobotInOwnEntity: everyone,
  CanSendCommandsToAllRobots: ['RobotControl', 'Technician'],
  CanSeeActivationCode: professionals,
  CanModifyRobotVersion: technicians,
  CanSeeVPNLink: technicians,
  CanSeeNexilInformation: technicians,
  CanSeeSoftwareVersionInformation: professionals,
  CanSaveConfiguration: everyone,
  CanSeeHistoryList: everyone,
  CanDoWakeup: professionals,
  CanSeeColorPerfOnListRobotItem: professionals,
  CanSeeMobileConfigurator: everyone,
  CanEditMobileConfigurator: everyone,
  CanEditGPSPatternMapEditor: technicians,
  CanSeeDocumentation: ['NewUser', ...everyone],
  CanManageTypeOfField: professionals,
  CanSeeDirectLink: professionals,
  CanChangeGetBetaSW: ['BetaTester', 'Technician'],
  CanEditGPSDZInsideWired: professionals,
  CanEditGPSDZNoWire: technicians,
  CanEditGPSDZNoWireChild: technicians,
  CanEditGPSNoGoZone: professionals,
};

export const claimList = Object.entries(holders).map(([Key, roles]) => ({
  Key,
  Roles: ['RD', ...roles],
}));

const byKey = new Map(claimList.map((claim) => [claim.Key, claim.Roles]));

export const rolesHaveClaim = (roles: readonly string[], claim: string): boolean =>
  roles.some((role) => byKey.get(claim)?.includes(role));
