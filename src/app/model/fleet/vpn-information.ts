export interface VpnInformation {
  /** Id of the robot's communication unit. */
  NexilId?: string;
  VPNLinkDisplay?: string;
  VPNLink?: string;
  HasVPNLink?: boolean;
}
