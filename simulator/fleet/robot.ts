import type { DataProfile, RobotStatus, RobotType } from '@app/model';
import type { Lawn, Point } from '../life/lawn';
import type { Nature, Phase } from '../life/plan';

/** What tests have set by hand; it holds until it is taken back. */
export interface Forced {
  status?: RobotStatus;
  battery?: number;
  online?: boolean;
  position?: Point | null;
}

/** A robot that does not work: what was heard of it last, if anything, and when (in robots' time). */
export interface Rest {
  readonly status: RobotStatus | null;
  readonly online: boolean;
  readonly battery: number;
  /** 0 when it never reported. */
  readonly since: number;
}

/** One simulated robot. */
export interface Robot extends Nature {
  readonly id: number;
  readonly type: RobotType;
  readonly lawn: Lawn;
  readonly customer: string;
  readonly dealer: string;
  readonly profile: DataProfile;
  readonly hasGpsRtk: boolean;
  readonly hasVsb: boolean;
  readonly hasPhoneNumber: boolean;
  readonly mac: string;
  readonly activationCode: string;
  /** In robots' time; null for one that never was. */
  readonly installed: number | null;
  rest: Rest | null;
  entityId: number;
  name: string;
  stationId: string;
  version: string;
  /** The version wanted for this robot itself; null follows its group. */
  wantedVersion: string | null;
  fieldTypes: number[];

  /** What it does because of a command, in place of its plan. */
  detour: Phase[];
  forced: Forced;
}
