import { UnitSystem } from '../enums/forms';
import type { ConfigInfos } from './config-infos';
import { copyTree } from './copy-tree';
import type { Descriptor } from './descriptor';
import type { DocumentTree } from './document-tree';
import type {
  Capability,
  DefinedPath,
  FieldRecord,
  ParcelRecord,
  Schedule,
  StationRecord,
} from './elements';
import type { GPSDefinedZone, GPSNoGoZone } from './gps-zones';
import type { DropPoint } from './points';

/**
 * One configuration document while it is viewed or edited: the document and its descriptors, both
 * as they are now and as they were loaded, and the working lists that the screens edit.
 */
export class ConfigData {
  /** What changes are computed against: the document as loaded or as last accepted. */
  InitialData: DocumentTree = {};
  Data: DocumentTree = {};
  InitialDescriptors: Record<string, Descriptor> = {};
  /** By `Path`. */
  Descriptors: Record<string, Descriptor> = {};
  /** The units of `Data`, `Descriptors` and the working lists; the initial copies stay metric. */
  CurrentUnitSystem = UnitSystem.Metric;
  Date = '';
  ConfigId: number | null = null;
  ConfigVersionId: number | null = null;
  IsValidated = false;
  /** Robot-wide values. */
  Infos: ConfigInfos = {};
  Stations: StationRecord[] = [];
  Fields: FieldRecord[] = [];
  Parcels: ParcelRecord[] = [];
  Schedule: Schedule = {} as Schedule;
  Capabilities: Capability[] = [];
  GPSDZones: GPSDefinedZone[] = [];
  GPSDNoGoZones: GPSNoGoZone[] = [];
  Droppoints: DropPoint[] = [];
  /** Absent when the document has none, which is not the same as an empty list. */
  DefinedPaths?: DefinedPath[];
  HasDroppoints = false;
  /** The drop points come from stations. */
  IsStationDroppoints = false;
  /** Whether the robot takes empty lists of GPS zones. */
  IsSupportingEmptyArray = false;

  /** Makes room for loading the same robot's configuration again. */
  Reset(): void {
    this.Data = {};
    this.InitialData = {};
    this.InitialDescriptors = {};
    this.Descriptors = {};
    this.Infos = {};
    this.Schedule = {} as Schedule;
    this.clearContent();
    this.ConfigId = null;
    this.ConfigVersionId = null;
    this.HasDroppoints = false;
    this.IsStationDroppoints = false;
  }

  /** Releases everything at the end. The types leave this state out: nobody reads a cleared holder. */
  ClearAll(): void {
    const none = null as never;
    this.Data = none;
    this.InitialData = none;
    this.InitialDescriptors = none;
    this.Descriptors = none;
    this.Infos = none;
    this.Schedule = none;
    this.clearContent();
  }

  SetDataAsInitialState(document?: DocumentTree | null): void {
    this.InitialData = copyTree(document ?? this.Data, { sharesBorders: true }) as DocumentTree;
  }

  SetDescriptorsAsInitialState(): void {
    this.InitialDescriptors = copyTree(this.Descriptors) as Record<string, Descriptor>;
  }

  private clearContent(): void {
    this.Stations = [];
    this.Fields = [];
    this.Parcels = [];
    this.Capabilities = [];
    this.GPSDZones = [];
    this.GPSDNoGoZones = [];
    this.Droppoints = [];
    this.DefinedPaths = undefined;
    this.Date = '';
    this.IsValidated = false;
  }
}
