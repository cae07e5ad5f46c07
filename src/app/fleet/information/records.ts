// What the cloud's books hold about one robot. Offline, each of them comes as an empty record.

interface Named {
  Name?: string | null;
}
interface Translatable {
  ResourceKey?: string | null;
}

export interface RobotRecord {
  SerialNumber?: string;
  Name?: string;
  Dealer?: string;
  /** Only for those who may know it. */
  ActivationCode?: string | null;
  StationId?: string | null;
}

export interface VersionRecord {
  Robot?: { SerialNumber?: string } | null;
  LastKnownVersion?: Named | null;
  RobotVersionStatus?: Translatable | null;
  StatusMessage?: string | null;
  /** Set for the robot itself; without it the robot follows its group. */
  ExpectedVersion?: Named | null;
  RobotGroup?:
    | (Named & {
        ExpectedVersion?: Named | null;
        ExpectedBetaVersion?: Named | null;
        VersionStatus?: Translatable | null;
      })
    | null;
  LastUpdateRequest?: string | null;
  /** Nobody knows what the cloud has made of the last choice. */
  isOutdated?: boolean;
}

/** The robot's communication unit. */
export interface UnitRecord {
  NexilId?: string;
  /** Each name is a translation key. */
  Properties?: { Name: string; Value: string }[] | null;
}

/** A period in which the robot was installed; the dates are those of the cloud, or texts to show. */
export interface InstallPeriod {
  Year: number;
  Start: string | null;
  End: string | null;
}

export interface WarrantyRecord {
  InstallationDate?: string | null;
  ComputedInstallationDate?: string | null;
}
