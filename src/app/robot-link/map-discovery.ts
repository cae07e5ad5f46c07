import { inject, Injectable } from '@angular/core';
import { Subject, Subscription } from 'rxjs';
import { GpsQuality, GPSZoneType } from '@app/model';
import { Logger, RecordedBorders } from '@app/core';
import { type AnyGPSObject, ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import {
  type DiscoveryHistory,
  MapDiscoveryModel,
  readDiscoveryHistory,
  zoneIdOf,
} from './capture-record';
import { MqttRobotService } from './mqtt-robot';

/**
 * What the screens of the direct link share about GPS objects: the one that is recorded, and the
 * one that the robot verifies.
 */
@Injectable({ providedIn: 'root' })
export class MapDiscovery {
  MapData = new MapDiscoveryModel();
  /** The robot has started to verify the border of another zone. */
  readonly BorderChecking = new Subject<GPSZoneItem>();
  private BorderCheckingIdSub = Subscription.EMPTY;

  private readonly link = inject(MqttRobotService);
  private readonly borders = inject(RecordedBorders);
  private readonly logger = inject(Logger);
  /** Another tab of the browser waits for the object that is recorded here. */
  readonly wantedElsewhere$ = this.borders.wantedElsewhere$;

  // The capture

  /** Keeps the capture for the next start of the application. False when there is nothing to keep. */
  async MapModelSerialize(): Promise<boolean> {
    const { captureHistory, captureHistoryIndex, isInGap, ...border } = this.MapData.Discovery;
    // Points that have only been taken back can still be had.
    if (captureHistoryIndex < 0) return false;
    const record: DiscoveryHistory = {
      currentIndex: captureHistoryIndex,
      currentHistory: captureHistory,
      isInGap,
      currentRobotSerial: border.serial,
      currentGpsZoneName: border.zoneName,
      currentGpsZoneId: border.zoneId,
    };
    this.borders.write(record);
    return true;
  }

  /** Nothing is found, or can be kept, before another tab of the browser is done with it. */
  get isRecordedElsewhere(): boolean {
    return this.borders.isRecordedElsewhere;
  }

  /** Its owner has deleted all of it. */
  forgetRecorded(): void {
    const { serial, zoneId } = this.MapData.Discovery;
    this.borders.forget(serial, zoneId);
  }

  /** False when the device refuses to keep it: it is lost with the application. */
  isKept(): Promise<boolean> {
    const { serial, zoneId } = this.MapData.Discovery;
    return this.borders.isKept(serial, zoneId);
  }

  /** Takes up what this person has recorded last of this object, for `until` then. False when there is nothing. */
  async MapModelDeserialization(until?: AbortSignal): Promise<boolean> {
    this.resetDiscovery();
    const { Discovery, GpsZone } = this.MapData;
    const { serial, zoneId } = Discovery;
    const own = readDiscoveryHistory(await this.borders.read(serial, zoneId, until));
    const stored = own ?? (GpsZone && (await this.takeOver(GpsZone, serial)));
    if (!stored) return false;
    Discovery.captureHistoryIndex = stored.currentIndex;
    Discovery.captureHistory = stored.currentHistory;
    Discovery.isInGap = stored.isInGap;
    Discovery.zoneName = stored.currentGpsZoneName;
    return true;
  }

  /**
   * An area that becomes a no-go zone keeps its number, and so does a no-go zone; the version before even had one place
   * for both. What lies at the other kind's place belongs to this object when the robot has no such other one, or when it
   * was recorded under the name of this one alone.
   */
  private async takeOver(zone: GPSZoneItem, serial: string): Promise<DiscoveryHistory | null> {
    const { GPSDEFINEDPATH, GPSDZ_NO_WIRE, GPSNOGOZ } = GPSZoneType;
    if (zone.type === GPSDEFINEDPATH) return null;
    const type = zone.type === GPSNOGOZ ? GPSDZ_NO_WIRE : GPSNOGOZ;
    const [place, otherPlace] = [zoneIdOf(zone), zoneIdOf({ ...zone, type })];
    const { borders } = this;
    const border = readDiscoveryHistory(await borders.read(serial, otherPlace));
    const handler = ConfigurationHandler.GetInstance();
    const other: AnyGPSObject | undefined = handler.hasGpsZone(
      Number(zone.id),
      type,
      handler.GetConfigData(),
    );
    const name = border?.currentGpsZoneName;
    if (!border || (other && (name !== zone.label || name === other._name))) return null;
    borders.write({ ...border, currentGpsZoneId: place });
    if (await borders.isKept(serial, place)) borders.forget(serial, otherPlace);
    return border;
  }

  /** The object is recorded afresh. What was recorded before stays until there is a new point. */
  resetDiscovery(): void {
    const { GpsZone } = this.MapData;
    this.MapData.Discovery = {
      ...new MapDiscoveryModel().Discovery,
      serial: ConfigurationHandler.GetInstance().GetRobot()?.SerialNumber ?? '',
      zoneName: GpsZone?.label ?? '',
      zoneId: zoneIdOf(GpsZone),
    };
  }

  /** Calls the one function that fits the robot's trust in its position, which must not be rounded. */
  hasGpsTrustiness<T>(
    isNewer: boolean,
    trust: number,
    mode: string,
    normal: (quality: GpsQuality) => T,
    degraded: (quality: GpsQuality) => T,
    unavailable: (quality: GpsQuality) => T,
  ): T {
    const kind = this.MapData.GpsZone?.type;
    const isWireless = kind === GPSZoneType.GPSDZ_NO_WIRE || kind === GPSZoneType.GPSNOGOZ;
    const enough = mode === 'verification' ? 1.2 : isWireless && isNewer ? 2 : 1.6;
    const isKnownMode = mode === 'verification' || mode === 'discovery';
    if (isKnownMode && trust >= enough) return normal(GpsQuality.NORMAL);
    if (isKnownMode && trust >= 1.2) return degraded(GpsQuality.DEGRADED);
    return unavailable(GpsQuality.UNAVAILABLE);
  }

  // The zone that the robot verifies

  setGlobalTopicsListener(): void {
    this.logger.debug('NS MapDiscovery setGlobalTopicsListener');
    const configuration = ConfigurationHandler.GetInstance();
    this.BorderCheckingIdSub.unsubscribe();
    this.BorderCheckingIdSub = this.link.robotBorderCheckingId().subscribe((word) => {
      const zone = word && zoneOf(word, configuration.GetGPSZoneItems());
      if (!zone || this.IsSameCurrentBorder(zone)) return;
      this.MapData.GpsZoneChecking = zone;
      this.BorderChecking.next(zone);
    });
  }

  IsSameCurrentBorder(
    item: GPSZoneItem | null | undefined,
    current: GPSZoneItem | null = this.MapData.GpsZoneChecking,
  ): boolean {
    if (!item) return true;
    return !!current && `${item.label}${item.id}` === `${current.label}${current.id}`;
  }

  setGpsZoneCheckingNull(): void {
    this.MapData.GpsZoneChecking = null;
  }

  endGlobalTopicsListener(): void {
    this.BorderCheckingIdSub.unsubscribe();
  }
}

/** The robot names a zone by its kind and its id, as in "GpsNoGoZone/7". */
function zoneOf(word: string, items: GPSZoneItem[]): GPSZoneItem | undefined {
  const [kind, number] = word.split('/');
  const id = number ? Number(number) : NaN;
  const isNoGo = kind === 'GpsNoGoZone';
  return items.find(({ type, data }) => {
    const record = data as { Id?: number; ParcelId?: number } | null;
    if (type === GPSZoneType.GPSNOGOZ) return isNoGo && record?.Id === id;
    return !isNoGo && record?.ParcelId === id;
  });
}
