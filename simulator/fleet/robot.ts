import type { Site } from './sites';

/** One simulated robot. What life changes comes last. */
export interface Robot {
  readonly id: number;
  readonly serial: string;
  readonly family: 'Vantile' | 'Lumbra' | 'Retrivo' | 'Kt500';
  readonly site: Site;
  readonly dealer: string;
  /** A `DataProfile` number. */
  readonly profile: number;
  readonly hasGpsRtk: boolean;
  readonly hasVsb: boolean;
  readonly hasPhoneNumber: boolean;
  readonly mac: string;
  readonly installed: number | null;
  readonly entityId: number;
  name: string;
  version: string;

  status: string;
  battery: number;
  online: boolean;
  lastSeen: number;
  position: { latitude: number; longitude: number } | null;
  readonly statistics: {
    score: number;
    lowestScore: number;
    cyclesShare: number;
    workShare: number;
    distance: number;
    hours: number;
    alarms: number;
    active: number;
    waiting: number;
  };
}
