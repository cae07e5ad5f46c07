import {
  ConfigData,
  type Descriptor,
  type DocumentTree,
  type FieldRecord,
  type FleetRobotItem,
  type GPSDefinedZone,
  type GPSNoGoZone,
  type GPSZoneType,
  type ParcelRecord,
  RobotModel,
  RobotType,
  RobotUtils,
  SpecialValues,
  UnitSystem,
} from '@app/model';
import { BuildConfigurationChanges } from './changes';
import { ConfigShadowCopy } from './document/plain-copy';
import { getGpsType, type GPSZoneItem } from './elements/gps-kinds';
import * as creation from './elements/gps-creation';
import * as gps from './elements/gps-objects';
import { type ElementIndex, ProcessData } from './elements/process-elements';
import { SchemaHandler } from './elements/schema-handler';
import { PreUpdateConfigState, SetDescriptors } from './load';
import { GetConfig, GetConfigDataJson, type SaveError, tellWhatStays } from './save';
import { OtherCopy } from './other-copy';
import { removeParcelScheduleId } from './schedule/scheduler-shared';
import { heldConfiguration } from './surroundings';
import { Signal, ValueStream } from './value-stream';

/**
 * Owns the one configuration that is being viewed or edited. What happens to it stands in the modules beside this one;
 * this class only knows which robot and which document are meant. Take it from `GetInstance` each time: `ClearAll` ends
 * it, and the next one is another object.
 */
export class ConfigurationHandler {
  private static instance?: ConfigurationHandler;

  static {
    heldConfiguration.end = () => ConfigurationHandler.instance?.ClearAll();
  }

  static GetInstance(): ConfigurationHandler {
    return (ConfigurationHandler.instance ??= new ConfigurationHandler());
  }

  /** While its page is covered: others may begin a configuration of their own, and don't end this one. */
  SetAside(): void {
    if (ConfigurationHandler.instance === this) ConfigurationHandler.instance = undefined;
  }

  /** Its page is back on screen. */
  TakeUp(): void {
    if (ConfigurationHandler.instance !== this) ConfigurationHandler.instance?.ClearAll();
    ConfigurationHandler.instance = this;
  }

  robotType = RobotType.Unknown;
  robotModel = RobotModel.Unknown;
  private robot: FleetRobotItem | null = null;
  private config = new ConfigData();
  private descriptors: readonly Descriptor[] = [];
  private index?: ElementIndex;
  private hasToldWhatStays = false;
  /** What is known of the robot's own copy. */
  otherCopy = new OtherCopy(RobotType.Unknown);
  private schemaHandler = new SchemaHandler();
  private readonly configDataChanges = new Signal();
  private readonly paramEditorSharedStore = new Map<string, ValueStream<unknown>>();

  GetConfigData(): ConfigData {
    return this.config;
  }

  GetRobot(): FleetRobotItem | null {
    return this.robot;
  }

  /** False before the first document, and after one that could not be read. */
  get IsPrepared(): boolean {
    return !!this.index;
  }

  GetSchemaHandler(): SchemaHandler {
    return this.schemaHandler;
  }

  /** Fired by the direct link alone, after each attempt to read the configuration from the robot. */
  ConfigHasChanged(): Signal {
    return this.configDataChanges;
  }

  // From the document to the working state, and back

  /** After a failure the handler holds the new robot and what there is of its configuration. */
  SetConfig(robot: FleetRobotItem, config: ConfigData, descriptors: readonly Descriptor[]): void {
    if (!robot) throw new Error('SetConfig: robot is missing!');
    if (!config) throw new Error('SetConfig: config is missing!');
    if (!Array.isArray(descriptors) || !descriptors.length) {
      throw new Error('SetConfig: descriptors are missing!');
    }
    this.config = config;
    this.descriptors = descriptors;
    config.CurrentUnitSystem = UnitSystem.Metric;
    this.robot = robot;
    this.robotType = RobotUtils.SerialToType(robot.SerialNumber);
    this.robotModel = RobotUtils.RobotToModel(robot);
    this.index = undefined;
    this.hasToldWhatStays = false;
    this.otherCopy = new OtherCopy(this.robotType);
    this.endEditorValues();
    config.SetDataAsInitialState();
    SetDescriptors(descriptors, config);
    this.index = PreUpdateConfigState(robot, config, this.robotType, this.robotModel);
  }

  /** To be run again after each edit that adds, removes or links elements. */
  ProcessData(config: ConfigData | null | undefined): void {
    if (config) this.index = ProcessData(config);
  }

  GetConfig(config: ConfigData, onError?: (error: SaveError) => void): ConfigData | null {
    return GetConfig(config, this.robotType, onError);
  }

  GetConfigDataJson(
    config: ConfigData,
    onError?: (error: SaveError) => void,
    keepInitial = false,
  ): string | undefined {
    return GetConfigDataJson(config, this.robotType, onError, keepInitial);
  }

  /** The robot or the cloud has taken this document: from now on, changes are what differs from it. */
  AcceptStored(stored: DocumentTree): void {
    if (!this.hasToldWhatStays) this.hasToldWhatStays = tellWhatStays(this.config, stored);
    this.config.SetDataAsInitialState(stored);
    this.otherCopy.accept();
  }

  /** Takes back all edits: the document is again the one that was read or accepted last. Its records are new ones. */
  DropEdits(): void {
    const { config, robot, descriptors } = this;
    if (!robot || !this.IsPrepared) return;
    const { InitialData } = config;
    config.Reset();
    config.Data = InitialData;
    this.SetConfig(robot, config, descriptors);
  }

  readonly BuildConfigurationChanges = BuildConfigurationChanges;
  readonly ConfigShadowCopy = ConfigShadowCopy;

  // Elements by their ids: null without an id or before the first load

  GetParcelById(id: number | null | undefined): ParcelRecord | null | undefined {
    return find(this.index?.parcelsById, id);
  }

  GetFieldById(id: number | null | undefined): FieldRecord | null | undefined {
    return find(this.index?.fieldsById, id);
  }

  GetGPSDZById(id: number | null | undefined): GPSDefinedZone | null | undefined {
    return find(this.index?.gpsdzById, id);
  }

  GetGPSNOGOById(id: number | null | undefined): GPSNoGoZone | null | undefined {
    return find(this.index?.gpsnogoById, id);
  }

  GetGPSZoneItems(): GPSZoneItem[] {
    return this.index?.GPSZoneItems ?? [];
  }

  // GPS objects of this configuration

  readonly getGpsType = getGpsType;
  readonly isCreationOptionVisible = creation.isCreationOptionVisible;
  readonly returnLabel = creation.returnLabel;
  readonly hasGpsZone = gps.hasGpsZone;
  readonly removeGpsZone = gps.removeGpsZone;
  readonly takeOutZone = gps.takeOutZone;
  readonly presentParent = gps.presentParent;
  readonly dropLostNeighbors = gps.dropLostNeighbors;
  readonly removeDroppoint = gps.removeDroppoint;
  readonly addNeighborParcel = gps.addNeighborParcel;
  readonly removeNeighborParcel = gps.removeNeighborParcel;
  readonly CopyGPSDZAttributesFromParent = gps.CopyGPSDZAttributesFromParent;
  readonly SetGPSDZAttributesFromParent = gps.SetGPSDZAttributesFromParent;
  readonly SetGPSDZAttributesFromNoWireParent = gps.SetGPSDZAttributesFromNoWireParent;

  setAvailableGPSTypes(kinds: GPSZoneType[]): GPSZoneItem[] {
    return creation.setAvailableGPSTypes(this.config, kinds);
  }

  isAvailableZone(kind: GPSZoneType): boolean {
    return creation.isAvailableZone(this.config, kind);
  }

  hasCapability(name: string, ignoreVersion = false): boolean {
    return creation.hasCapability(this.config, name, ignoreVersion);
  }

  checkForMissingGpsZoneDefaultAttributes(
    kind: GPSZoneType | null | undefined,
    record: object | null | undefined,
    patternDefault = false,
  ): void {
    creation.checkForMissingGpsZoneDefaultAttributes(this.config, kind, record, patternDefault);
  }

  onBuildPartialGPSZone(
    previous: GPSZoneItem | null | undefined,
    chosen: GPSZoneItem,
    pattern = false,
    maxSpeed?: number | string | null,
  ): GPSZoneItem {
    return creation.onBuildPartialGPSZone(this.config, previous, chosen, pattern, maxSpeed);
  }

  SetGPSDZAttributesFromNeighbor(
    zone: GPSDefinedZone,
    neighbor: Parameters<typeof gps.SetGPSDZAttributesFromNeighbor>[2],
  ): GPSDefinedZone {
    return gps.SetGPSDZAttributesFromNeighbor(this.config, zone, neighbor);
  }

  GetNextGpsZoneId(): number {
    return creation.GetNextGpsZoneId(this.config);
  }

  GetNextDefinedPathId(): number {
    return creation.GetNextDefinedPathId(this.config);
  }

  GetNextParcelId(): number {
    return creation.GetNextParcelId(this.config);
  }

  async removeParcelScheduleId(id: number, config: ConfigData): Promise<void> {
    removeParcelScheduleId(id, config);
  }

  hasInvalidGPSBorders(): GPSZoneItem[] {
    return gps.hasInvalidGPSBorders(this.GetGPSZoneItems());
  }

  // Values that the open parameter editors tell one another

  PublishEditorValue(key: string, value: unknown): void {
    const stream = this.paramEditorSharedStore.get(key);
    if (stream) stream.next(value);
    else this.paramEditorSharedStore.set(key, new ValueStream(value));
  }

  /** Capabilities have a value before any editor shows them; the uplink's depends on the list alone. */
  GetEditorValue(key: string, source?: string | null): ValueStream<unknown> | undefined {
    if (key && source === 'Capabilities') {
      const isUplink = key.toLowerCase().includes('mqttuplink');
      // A save may have switched the uplink on since an editor has told that it is off.
      if (isUplink || !this.paramEditorSharedStore.has(key))
        this.PublishEditorValue(key, this.hasCapability(key, isUplink));
    }
    return this.paramEditorSharedStore.get(key);
  }

  /** What editors said about one document must not steer the editors of the next. */
  private endEditorValues(): void {
    for (const stream of this.paramEditorSharedStore.values()) stream.complete();
    this.paramEditorSharedStore.clear();
  }

  /** Ends this configuration. Who still holds this handler finds it empty. */
  ClearAll(): void {
    this.robotType = RobotType.Unknown;
    this.robotModel = RobotModel.Unknown;
    this.robot = null;
    this.index = undefined;
    this.schemaHandler.Clear();
    this.schemaHandler = new SchemaHandler();
    this.config.ClearAll();
    this.config = new ConfigData();
    this.descriptors = [];
    this.endEditorValues();
    SpecialValues.ForgetClaims();
    if (ConfigurationHandler.instance === this) ConfigurationHandler.instance = undefined;
  }
}

const find = <T>(
  records: Map<number, T> | undefined,
  id: number | null | undefined,
): T | null | undefined => (records && id !== null && id !== undefined ? records.get(id) : null);
