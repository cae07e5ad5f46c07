export class Alarm {}

/** An alarm on the path of a cycle, as the cloud sends it. */
export class CycleAlarm extends Alarm {
  BasicMessageParams: unknown[] = [];
  IntermediateMessageParams: unknown[] = [];
  declare Type?: string;
  declare SubType?: string;
  declare StateBefore?: string;
  declare Category?: string;
  declare Timestamp?: string;
  declare GPSPosition?: { Latitude: number; Longitude: number } | null;

  /** Whether the alarm can be shown on a map; a coordinate of exactly 0 means that there was no fix. */
  static FilterAlarm(alarm: Pick<CycleAlarm, 'GPSPosition'>): boolean {
    const position = alarm.GPSPosition;
    return isFix(position?.Latitude) && isFix(position?.Longitude);
  }
}

function isFix(coordinate: unknown): boolean {
  return Number.isFinite(coordinate) && coordinate !== 0;
}
