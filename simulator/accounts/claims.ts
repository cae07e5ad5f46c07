/*
 * Decides which role has which right. The table of holders is turned into one list with an entry
 * for each claim, which the application can fetch as it is, and into a map by claim name for the
 * checks on the server. Both come from the same list, so what the application shows and what the
 * server allows agree. A claim that is missing from the table belongs to RD alone.
 */
import { ClaimKeys, type RoleId } from '@app/model';

type Role = keyof typeof RoleId;

const owners: Role[] = ['StandardUser', 'BetaTester'];
const dealers: Role[] = ['EntityAdministrator', 'Technician'];
const users: Role[] = [...owners, ...dealers, 'RobotControl'];
const technicians: Role[] = ['Technician'];

/** Who besides the maker's staff (role RD) has which right; what is not listed is theirs alone. */
const holders: Partial<Record<keyof typeof ClaimKeys, Role[]>> = {
  CanSeeMyRobotMenu: users,
  CanSeeNotificationsMenu: users,
  CanSeeStatusAndCommandsMenu: users,
  CanSeeFleetMenu: users,
  CanSeeAddFirstRobotMenu: ['NewUser', ...users],
  CanAddFirstRobot: ['NewUser', ...users],
  CanSeeDocumentation: ['NewUser', ...users],
  CanSendCommandsToRobotInOwnEntity: users,
  CanSendCommandsToAllRobots: ['RobotControl', 'Technician'],
  CanSeeRobotCycles: users,
  CanSeeHistoryList: users,
  CanSeeRobotConfigurationTab: users,
  CanSeeMobileConfigurator: users,
  CanEditMobileConfigurator: ['StandardUser', ...dealers, 'WarrantyRequester'],
  CanSaveConfiguration: ['StandardUser', ...dealers],
  CanLoadParametersFromRobot: dealers,
  CanSendParametersToRobot: dealers,
  CanSeeManagementMenu: dealers,
  CanSeeActivationCode: dealers,
  CanSeeSoftwareVersionInformation: dealers,
  CanSeeColorPerfOnListRobotItem: dealers,
  CanDoWakeup: dealers,
  CanManageTypeOfField: dealers,
  CanSeeDirectLink: dealers,
  CanEditGPSDZInsideWired: dealers,
  CanEditGPSNoGoZone: dealers,
  CanSeeAdminMenu: technicians,
  CanModifyRobotVersion: technicians,
  CanSeeVPNLink: technicians,
  CanSeeNexilInformation: technicians,
  CanEditGPSPatternMapEditor: technicians,
  CanEditGPSDZNoWire: technicians,
  CanEditGPSDZNoWireChild: technicians,
  CanChangeGetBetaSW: ['BetaTester', 'Technician'],
  CanAccessWarrantyTab: ['VDRWarranty', 'WarrantyRequester'],
  CanDoSimManagerActions: ['EntityPaymentsResponsible'],
  CanSeeSimMenu: ['EntityPaymentsResponsible'],
};

/** Matters of money, which the staff leave to others. */
const notForStaff: readonly string[] = ['CanAccessWarrantyTab', 'CanDoSimManagerActions'];

export const claimList = Object.keys(ClaimKeys)
  .filter((key): key is keyof typeof ClaimKeys => isNaN(Number(key)))
  .map((Key) => {
    const staff: Role[] = notForStaff.includes(Key) ? [] : ['RD'];
    // CanDoWakeup gives RD, EntityAdministrator and Technician; CanAccessWarrantyTab gives
    // VDRWarranty and WarrantyRequester without RD.
    return { Key, Roles: [...staff, ...(holders[Key] ?? [])] as string[] };
  });

const rolesByClaim = new Map(claimList.map(({ Key, Roles }) => [Key, Roles]));

/**
 * One matching role is enough, and no roles means no rights. The claim arrives as a number, so the
 * enum first turns it into the name that the map uses. Every name is in the map, even those
 * without holders.
 */
export const rolesHaveClaim = (roles: readonly string[], claim: ClaimKeys): boolean =>
  roles.some((role) =>
    rolesByClaim.get(ClaimKeys[claim] as keyof typeof ClaimKeys)!.includes(role),
  );
