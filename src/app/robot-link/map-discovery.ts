import { inject, Injectable } from '@angular/core';
import { Subject, Subscription } from 'rxjs';
import { GpsQuality, GPSZoneType } from '@app/model';
import { Logger, RecordedBorders } from '@app/core';
import { ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import { borderMark, type DiscoveryHistory, MapDiscoveryModel, zoneIdOf } from './capture-record';
import { MqttRobotService } from './mqtt-robot';
import { RecordedObjects } from './recorded-objects';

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
  private readonly objects = inject(RecordedObjects);
  private readonly logger = inject(Logger);
  /** Another tab of the browser waits for the object that is recorded here. */
  readonly wantedElsewhere$ = this.borders.wantedElsewhere$;

  // The capture

  /** Keeps the capture for the next start of the application. False when there is nothing to keep. */
  async MapModelSerialize(): Promise<boolean> {
    const { captureHistory, captureHistoryIndex, isInGap, knownBorders, ...border } =
      this.MapData.Discovery;
    // Points that have only been taken back can still be had.
    if (captureHistoryIndex < 0) return false;
    const record: DiscoveryHistory = {
      currentIndex: captureHistoryIndex,
      currentHistory: captureHistory,
      isInGap,
      currentRobotSerial: border.serial,
      currentGpsZoneName: border.zoneName,
      currentGpsZoneId: border.zoneId,
      knownBorders,
    };
    this.objects.makeRoom(border.zoneId, border.zoneName);
    this.borders.write(record);
    return true;
  }

  /** Nothing is found, or can be kept, before another tab of the browser is done with it. */
  get isRecordedElsewhere(): boolean {
    return this.borders.isRecordedElsewhere;
  }

  /** Its owner has deleted all of it. */
  forgetRecorded(): void {
    const { serial, zoneId, zoneName } = this.MapData.Discovery;
    this.objects.makeRoom(zoneId, zoneName);
    this.borders.forget(serial, zoneId);
  }

  /** False when the device refuses to keep it: it is lost with the application. */
  isKept(): Promise<boolean> {
    const { serial, zoneId } = this.MapData.Discovery;
    return this.borders.isKept(serial, zoneId);
  }

  /** Takes up what this person has recorded last of this object. False when there is nothing. */
  async MapModelDeserialization(): Promise<boolean> {
    this.resetDiscovery();
    this.MapData.Discovery = await this.recorded();
    return this.MapData.Discovery.captureHistoryIndex >= 0;
  }

  /** What this person has recorded last of this object, for who goes on with it `until` then. Without a step when nothing. */
  async recorded(until?: AbortSignal): Promise<MapDiscoveryModel['Discovery']> {
    const begun = this.begin();
    const stored = await this.objects.find(this.MapData.GpsZone, begun.serial, until);
    if (!stored) return begun;
    return {
      ...begun,
      captureHistoryIndex: stored.currentIndex,
      captureHistory: stored.currentHistory,
      isInGap: stored.isInGap,
      zoneName: stored.currentGpsZoneName,
      knownBorders: stored.knownBorders ?? begun.knownBorders,
    };
  }

  /** The object is recorded afresh. What was recorded before stays until there is a new point. */
  resetDiscovery(): void {
    this.MapData.Discovery = this.begin();
  }

  private begin(): MapDiscoveryModel['Discovery'] {
    const { GpsZone } = this.MapData;
    return {
      ...new MapDiscoveryModel().Discovery,
      serial: ConfigurationHandler.GetInstance().GetRobot()?.SerialNumber ?? '',
      zoneName: GpsZone?.label ?? '',
      zoneId: zoneIdOf(GpsZone),
      knownBorders: [borderMark(GpsZone?.data ?? {})],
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
