import { inject, Injectable } from '@angular/core';
import { Subject, Subscription } from 'rxjs';
import { GpsQuality, GPSZoneType } from '@app/model';
import { ApplicationContext, Logger } from '@app/core';
import { ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import {
  type DiscoveryHistory,
  emptyDiscoveryHistory,
  MapDiscoveryModel,
  readDiscoveryHistory,
  zoneIdOf,
} from './capture-record';
import { MqttRobotService } from './mqtt-robot';

/** What the screens of the direct link share about GPS objects: the one that is recorded, and the one that the robot verifies. */
@Injectable({ providedIn: 'root' })
export class MapDiscovery {
  MapData = new MapDiscoveryModel();
  /** The robot has started to verify the border of another zone. */
  readonly BorderChecking = new Subject<GPSZoneItem>();
  private BorderCheckingIdSub = Subscription.EMPTY;
  /** Whose capture lies in memory. */
  private owner = NaN;

  private readonly link = inject(MqttRobotService);
  private readonly context = inject(ApplicationContext);
  private readonly logger = inject(Logger);

  // The capture

  /**
   * Keeps the capture for the next start of the application. False when there is nothing to keep: points that have been
   * deleted stay away, those that have only been taken back can still be had.
   */
  async MapModelSerialize(): Promise<boolean> {
    const { Discovery, GpsZone } = this.MapData;
    const { captureHistory, captureHistoryIndex } = Discovery;
    const robot = ConfigurationHandler.GetInstance().GetRobot();
    if (!captureHistory.length) this.context.sessionInfo.DiscoveryHistory = emptyDiscoveryHistory();
    if (!robot || !captureHistory.length || captureHistoryIndex < 0) return false;
    const zone = GpsZone?.data as { _name?: string; Name?: string } | null | undefined;
    const history: DiscoveryHistory = {
      ...emptyDiscoveryHistory(),
      currentIndex: captureHistoryIndex,
      currentHistory: captureHistory,
      currentRobotSerial: robot.SerialNumber,
      currentGpsZoneName: zone?._name ?? zone?.Name ?? '',
      currentGpsZoneId: zoneIdOf(GpsZone),
    };
    this.context.sessionInfo.DiscoveryHistory = history;
    Discovery.serial = history.currentRobotSerial;
    Discovery.zoneName = history.currentGpsZoneName;
    Discovery.zoneId = history.currentGpsZoneId;
    return true;
  }

  /** Takes the stored capture up again. False when there is none. */
  async MapModelDeserialization(): Promise<boolean> {
    const { DiscoveryHistory, UserId } = this.context.sessionInfo;
    // Somebody else has signed in since.
    if (!Object.is(UserId, this.owner)) this.MapData.Discovery = new MapDiscoveryModel().Discovery;
    this.owner = UserId;
    const stored = readDiscoveryHistory(DiscoveryHistory);
    if (!stored) return false;
    Object.assign(this.MapData.Discovery, {
      captureHistoryIndex: stored.currentIndex,
      captureHistory: stored.currentHistory,
      serial: stored.currentRobotSerial,
      zoneName: stored.currentGpsZoneName,
      zoneId: stored.currentGpsZoneId,
    });
    return true;
  }

  /** The next capture starts afresh, here and after a restart. */
  resetDiscovery(): void {
    this.MapData.Discovery = new MapDiscoveryModel().Discovery;
    this.context.sessionInfo.DiscoveryHistory = emptyDiscoveryHistory();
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
