import {
  ArrayUtils,
  Check,
  type ConfigData,
  type Descriptor,
  type DocumentTree,
  type EditedInfos,
  type GeoPoint,
  type GPSDefinedZone,
  GPSZoneUtils,
  isSafeKey,
  JsonUtils,
  type ParcelRecord,
  PropertyEditorType,
  SpecialValues,
  Symbols,
  UnitSystem,
} from '@app/model';
import { type EditedPart, editedParts, nameAt } from './document/edited-parts';
import { ConfigShadowCopy } from './document/plain-copy';
import { IsWiredGps } from './elements/gps-kinds';
import { lineLength, lineMeetsArea, ringArea, ringCrossings } from './geodesy';
import { inImperial } from './parameters/unit-conversion';
import { surroundings } from './surroundings';

export { IsWiredGps };

type Config = ConfigData | null | undefined;

// Descriptors

/** The descriptor that all screens share, unless a clone is asked for. */
export function GetDescriptor(path: string, config: Config, clone = false): Descriptor | undefined {
  const descriptors = config?.Descriptors;
  const descriptor =
    descriptors && Object.hasOwn(descriptors, path) ? descriptors[path] : undefined;
  return clone ? ConfigShadowCopy(descriptor) : descriptor;
}

export function HasDescriptor(path: string, config: Config): boolean {
  return !!GetDescriptor(path, config);
}

export function GetDescriptorLabel(path: string, config: Config): string {
  const descriptor = GetDescriptor(path, config);
  return descriptor ? surroundings.translate(descriptor.Label ?? '') : '[Label not set]';
}

/** What a selector shows for a value; the value itself where there is no such option. */
export function GetDescriptorValueLabel<T>(value: T, path: string, config: Config): T | string {
  const { Editor, Options } = GetDescriptor(path, config)?.ValueContext ?? {};
  if (Editor !== PropertyEditorType.SELECTOR) return value;
  const option = Options?.Items?.find((item) => item.Value === value);
  if (!option) return value;
  return Options?.IsTranslated ? surroundings.translate(option.Label) : option.Label;
}

// Work percentages

const areasOf = (config: Config): (ParcelRecord | GPSDefinedZone)[] => [
  ...(config?.Parcels ?? []),
  ...(config?.GPSDZones ?? []),
];

/** What the areas have of the working time together, without those whose ids are given. */
export function EvaluateWorkPercentageList(config: Config, excluded: number[] = []): number {
  return areasOf(config)
    .filter((area) => !excluded.includes(area.ParcelId) && Object.hasOwn(area, 'Percentage'))
    .reduce((sum, area) => sum + Number(area.Percentage), 0);
}

export function EvaluateWorkPercentage(config: Config, excluded?: number | null): number {
  return EvaluateWorkPercentageList(config, Check.ifValue(excluded) ? [excluded] : []);
}

/** Takes the working time from GPS zones without a border; tells how many had any. */
export function VerifyGPSDZPathPercentage(config: Config): number {
  const idle = (config?.GPSDZones ?? []).filter(
    (zone) => ArrayUtils.isEmpty(zone.Coordinates) && zone.Percentage !== 0,
  );
  for (const zone of idle) zone.Percentage = 0;
  return idle.length;
}

// What the zones inside an area take from it

const zonesInside = (config: Config, parentId: number): GPSDefinedZone[] =>
  (config?.GPSDZones ?? []).filter((zone) => zone._wired && zone.ParentParcelId === parentId);

export function CuttingHeightParcelUpdate(config: Config, parentId: number, height: number): void {
  for (const zone of zonesInside(config, parentId)) {
    if (Check.ifValue(zone.CuttingHeight)) zone.CuttingHeight = height;
  }
}

export function CuttingHeadDisabledParcelUpdate(config: Config, parentId: number): void {
  const parent = GPSZoneUtils.GetParcelOrGPSZoneById(config, parentId);
  if (!parent || !Object.hasOwn(parent, 'CuttingHeadsDisabled')) return;
  for (const zone of zonesInside(config, parentId)) {
    if (Check.ifValue(zone.CuttingHeadsDisabled)) {
      zone.CuttingHeadsDisabled = parent.CuttingHeadsDisabled;
    }
  }
}

// Virtual wire: one GPS zone of each wired area guides the robot along its border

export function SetGPSVirtualWire(zone: GPSDefinedZone, config: Config): void {
  if (!IsWiredGps(zone)) return;
  const zones = config?.GPSDZones ?? [];
  for (const other of zones) {
    if (IsWiredGps(other) && other.ParentParcelId === zone.ParentParcelId) {
      other.VirtualWire = other.ParcelId === zone.ParcelId || zones.length === 1;
    }
  }
}

export function IsGPSVirtualWireByDefault(
  zone: GPSDefinedZone | null | undefined,
  config: Config,
): void {
  if (Check.ifNull(zone?.ParcelId) || Check.ifNull(zone?.ParentParcelId)) return;
  if (!Array.isArray(config?.GPSDZones)) return;
  const hasRival = config.GPSDZones.some(
    (other) =>
      Check.ifValue(other.ParcelId) &&
      other.ParcelId !== zone.ParcelId &&
      IsWiredGps(other) &&
      other.ParentParcelId === zone.ParentParcelId,
  );
  zone.VirtualWire = !IsWiredGps(zone) || (config.Infos.HasGpsRtk === true && !hasRival);
}

/** Whoever leaves an area that he has guided the robot through, leaves that to another zone of it. */
export function HandOnGPSVirtualWire(
  { VirtualWire }: GPSDefinedZone,
  area: GPSDefinedZone['ParentParcelId'],
  config: ConfigData,
): void {
  const next = config.GPSDZones.find((zone) => IsWiredGps(zone) && zone.ParentParcelId === area);
  if (VirtualWire && next) SetGPSVirtualWire(next, config);
}

/** In its new area a zone guides the robot only when no other does, and mows as that area does. */
export function MoveGPSZone(
  zone: GPSDefinedZone,
  before: GPSDefinedZone['ParentParcelId'],
  config: ConfigData,
): void {
  if (before === zone.ParentParcelId) return;
  HandOnGPSVirtualWire(zone, before, config);
  IsGPSVirtualWireByDefault(zone, config);
  const area = config.Parcels.find(({ ParcelId }) => ParcelId === zone.ParentParcelId);
  if (!area) return;
  CuttingHeadDisabledParcelUpdate(config, area.ParcelId);
  if (Check.ifValue(area.CuttingHeight))
    CuttingHeightParcelUpdate(config, area.ParcelId, area.CuttingHeight);
}

// Where a new GPS zone can lie

export function HasWiredParentParcel(config: Config): boolean {
  return !!config && GPSZoneUtils.HasWiredParentParcel(config);
}

export function HasNoWireParentParcel(config: Config): boolean {
  return (config?.GPSDZones ?? []).some(
    (zone) =>
      zone.ParentParcelId === SpecialValues.MaxUInt32 && (zone.Coordinates ?? []).length > 2,
  );
}

// Geometry

export interface PolygonValidity {
  Validity: boolean;
  /** Where the border crosses itself. */
  Intersections: GeoPoint[];
}

export function IsPolygonValid(points: GeoPoint[]): PolygonValidity {
  const Intersections = ringCrossings(points);
  return { Validity: Intersections.length === 0, Intersections };
}

export const PolylineIntersectsPolyGon = lineMeetsArea;
export const ComputeArea2 = ringArea;
export const ComputePathLengthApp = lineLength;

// A configuration that was read from the robot itself

/** Puts the robot's values, as in "Navigation/UserParameters/RobotName", into the document of the holder. */
export function LocalConfigFormatter(flat: unknown, config: Config): ConfigData {
  const where = 'ConfigurationShared LocalConfigFormatter Error';
  if (Check.ifNull(flat) || !config) throw new Error(`${where}: Missing params`);
  config.Date = new Date().toUTCString();
  config.IsValidated = true;
  if (!JsonUtils.isObject(flat)) throw new Error(`${where}: input is not a valid object!`);
  for (const [key, value] of Object.entries(flat)) {
    if (!key || Check.ifNull(value)) continue;
    const [profile, ...names] = key.split('/');
    const path = names.length ? [`${profile}ProfileInstance`, ...names] : [profile];
    // The keys come over an open radio link and must not reach what all objects share.
    if (path.every(isSafeKey)) putAt(config.Data, path, value);
  }
  return config;
}

function putAt(document: DocumentTree, path: string[], value: unknown): void {
  let node = document;
  for (const name of path.slice(0, -1)) {
    if (!Object.hasOwn(node, name) || !JsonUtils.isObject(node[name])) node[name] = {};
    node = node[name];
  }
  node[path[path.length - 1]] = value;
}

// Changes in words

const tellings = new Map<string, { told: string; field?: string; path?: string }>([
  ...Object.entries<EditedPart>(editedParts).map(([field, { kind, path, told = 'value' }]) => {
    return [nameAt(path), { field, path, told: kind === 'list' ? kind : told }] as const;
  }),
  // Robots have these two as well, though nobody edits them here.
  ['DisableSleepMode', { told: 'value' }],
  ['AutoBatteryBalancing', { told: 'value' }],
]);

/** One line about a changed value; `name` is the last part of its key in the change list. */
export function GetConfigElementInfo(name: string, value: unknown, config: Config): string {
  if (Check.ifNull(value) || !config) return name;
  const text = changedValue(name, value, config);
  return Check.ifValue(text) ? `${name}: ${text}` : name;
}

function changedValue(name: string, value: unknown, { Infos, CurrentUnitSystem }: ConfigData) {
  const { told, field, path = '' } = tellings.get(name) ?? {};
  const isImperial = CurrentUnitSystem === UnitSystem.Imperial;
  // It may be somebody else's, too.
  const shown = isImperial ? inImperial(path, value, Infos[field as keyof EditedInfos]) : value;
  switch (told) {
    case 'value':
      return String(shown);
    case 'list':
      return (value as DocumentTree)['_name'] ?? (value as DocumentTree)['FieldId'];
    case 'speed':
      return `${shown} ${isImperial ? Symbols.MileHour : Symbols.MeterSecond}`;
    case 'temperature':
      return `${shown}${isImperial ? Symbols.Fahrenheit : Symbols.Celsius}`;
    case 'secret':
      return `***${String(value).slice(-1)}`;
    case 'minutes':
      return `${Math.round(Number(value) / 60)} ${Symbols.Minute}`;
    default:
      return undefined;
  }
}

/** Corrections over the mobile network need the robot's own uplink. */
export function CheckCapabilities({ Capabilities, Infos }: ConfigData): void {
  const uplink = Capabilities.find(({ Name }) => Name === 'MqttUplink');
  if (uplink?.Enable === false && Infos.RtkConnection === 'Mobile') uplink.Enable = true;
}
