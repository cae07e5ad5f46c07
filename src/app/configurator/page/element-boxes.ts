/*
 * Turns the elements of a configuration into plain data that a template can draw. `boxesOf`
 * chooses a builder by the type of the element; the builders begin with `plainBox` and add rows
 * from shared helpers, which give an empty list where the robot lacks the descriptor or there is
 * nothing to tell. Boxes point to the records of the configuration itself, while their texts are
 * worked out at the time of the call, so a changed record needs a new call to be seen. The RTK
 * base has a function of its own, which takes the whole configuration instead of an element.
 */
import { ConfigurationShared, type VisualElement } from '@app/config-model';
import { onStep, text, unitText } from '@app/core';
import {
  Check,
  type ConfigData,
  type DefinedPath,
  type FieldRecord,
  type GPSDefinedZone,
  type GPSNoGoZone,
  type ParcelRecord,
  RobotType,
  type StationRecord,
  StringUtils,
  VisualElementType,
} from '@app/model';
import { lookOf } from './kinds';

/** A glyph of the icon font, a picture or a text. */
export interface Part {
  glyph?: string;
  picture?: string;
  text?: string;
  state?: 'success' | 'error';
  /** A channel of the wire is shown by the name that the robot's software gives it. */
  channel?: { value: unknown; element: string };
}

/** A line of a box: a sign in the colour of the box, and what it is about. */
export interface BoxRow {
  sign?: string;
  /** What the sign means. */
  name?: string;
  /** What people come for: it is read at arm's length. */
  isMain?: boolean;
  parts: Part[];
}

export interface ElementBox {
  /** By it a box is known again when the list has been made anew. */
  record: object;
  look: string;
  title: string;
  indent: number;
  /** It belongs to the box above. */
  isChild: boolean;
  rows: BoxRow[];
  /**
   * What the settings editor is opened with: the data is the record itself, not a copy, so edits
   * reach the configuration.
   */
  settings: { type: VisualElementType; data: object };
  /**
   * Left out where there is nothing to plan, as for stations, paths and loops that aren't mowed.
   */
  schedule?: { ParcelId: number };
}

const user = 'NavigationProfileInstance.UserParameters';
/**
 * The `{0}` stays as it is when a descriptor is looked up here, so one answer holds for all
 * fields, whatever their index.
 */
export const coilChannel = `${user}.Fields[{0}].CoilChannel`;
const parcels = `${user}.Parcels[{0}]`;
const zones = `${user}.GpsDefinedZones[{0}]`;
const currentHeight = 'ServoControlProfileInstance.CurrentCuttingHeight';
const pictures = '~/assets/images/configurator';
/** By what a station does. Only ball collectors have stations that don't charge. */
const stationPictures: Record<string, string> = {
  c: `${pictures}/station_charge_s.png`,
  d: `${pictures}/station_drop_s.png`,
  cd: `${pictures}/station_charge_drop_s.png`,
};

/**
 * Taken off their object, these are called without a `this` and must not need one.
 */
const { GetDescriptor, GetDescriptorLabel, HasDescriptor } = ConfigurationShared;
const upper = (name: string | undefined) => (name ?? '').toUpperCase();

/** What the box of an element says; a station brings its busy loop along. Nothing for what has no box. */
export function boxesOf(element: VisualElement, config: ConfigData): ElementBox[] {
  // An element without a depth counts as depth 1, so a parcel is then indented by 12, and one of
  // depth 2 by 24.
  const { Type, Content, DepthLevel = 1 } = element;
  switch (Type) {
    case VisualElementType.Station:
      return stationBoxes(Content as StationRecord, config);
    case VisualElementType.Loop:
    case VisualElementType.MowedLoop:
    case VisualElementType.Parcel:
      return fieldBoxes(Content as FieldRecord, config, 12 * DepthLevel);
    case VisualElementType.GPSDZone:
      return [zoneBox(Content as GPSDefinedZone, config, DepthLevel)];
    case VisualElementType.GPSDNoGoZone:
      return [noGoBox(Content as GPSNoGoZone)];
    case VisualElementType.DefinedPath:
      return [pathBox(Content as DefinedPath)];
    default:
      return [];
  }
}

/** For staff, who alone can do something about the base. */
export function rtkBaseBox({ Infos }: ConfigData): ElementBox | null {
  if (!Infos.HasGpsRtk || !(Infos.RtkConnection || Infos.RtkBaseCoord_X)) return null;
  const title = text('configurator.parameter.rtkBaseParametersEditor.labels.title');
  return {
    ...plainBox(VisualElementType.RtkBase, Infos, title),
    rows: [{ parts: [{ picture: '~/assets/images/maps/rtkbase-icon.png' }] }],
  };
}

/**
 * The common start of each box. Builders spread it first and then name what differs, as a later
 * property wins. The rows are a new array at each call, so `stationBoxes` can push into them
 * without changing another box.
 */
function plainBox(type: VisualElementType, record: object, title: string): ElementBox {
  return {
    record,
    look: lookOf(type),
    title,
    indent: 0,
    isChild: false,
    rows: [],
    settings: { type, data: record },
  };
}

function stationBoxes(station: StationRecord, config: ConfigData): ElementBox[] {
  const { _num, _icon = '', IsDecawaveStation, StationTypeLabel, BusyField } = station;
  const box = plainBox(VisualElementType.Station, station, `STATION #${_num}`);
  if (IsDecawaveStation)
    box.rows.push({ sign: 'fa-microchip', parts: [{ text: StationTypeLabel }] });
  // On other robots than Retrivo only the icon `c` has a picture; there `d` and `cd` give none.
  const isShown = _icon === 'c' || config.Infos.Type === RobotType.Retrivo;
  const picture = isShown ? stationPictures[_icon] : undefined;
  // The row is added even without a picture, and then has no parts.
  box.rows.push({ parts: picture ? [{ picture }] : [] });
  // The busy loop comes directly after its station, so that as a child it belongs to the box
  // above.
  if (!BusyField) return [box];
  const busy = plainBox(VisualElementType.BusyLoop, BusyField, 'BUSY LOOP');
  return [
    box,
    {
      ...busy,
      indent: 24,
      isChild: true,
      rows: wireRow(BusyField, 'BusyLoop', config),
    },
  ];
}

function fieldBoxes(field: FieldRecord, config: ConfigData, indent: number): ElementBox[] {
  const area = field.Parcels?.[0];
  const isLoop = !!(field.IsLoop || field.IsMowedLoop);
  // A field is shown by its first parcel and has no box without one. A busy field that is no loop
  // is left out too: `stationBoxes` makes the box for a station's busy loop.
  if (!area || (!isLoop && field.IsBusyLoop)) return [];
  const { Loop, MowedLoop, Parcel } = VisualElementType;
  // The flags of the field decide, not the type of the element, and a mowed loop goes before a
  // plain one when both are set.
  const type = !isLoop ? Parcel : field.IsMowedLoop ? MowedLoop : Loop;
  const isMowed = type !== Loop;
  // Record, settings and schedule are those of the parcel; only the wire channel is read from the
  // field.
  return [
    {
      ...plainBox(type, area, upper(area._name)),
      indent,
      rows: [
        ...wireRow(field, area._name, config, area),
        ...(isMowed ? shareRow(area, `${parcels}.Percentage`, config) : []),
        ...heightRow(area, isLoop, config),
      ],
      schedule: isMowed ? area : undefined,
    },
  ];
}

function zoneBox(zone: GPSDefinedZone, config: ConfigData, depth: number): ElementBox {
  const path = `${zones}.CuttingHeight`;
  const { CuttingHeight: height, _wired } = zone;
  // A wired zone shows no height, even if its record has one.
  const hasHeight = !_wired && Check.ifValue(height) && HasDescriptor(path, config);
  // The look is set again because `plainBox` knows only the type, not whether the zone is wired.
  // Depth 2 is indented twice as far as its number says: 12 * 2 * 2 = 48.
  return {
    ...plainBox(VisualElementType.GPSDZone, zone, upper(zone._name)),
    look: lookOf(VisualElementType.GPSDZone, _wired),
    indent: 12 * depth * (depth === 2 ? 2 : 1),
    isChild: depth > 1,
    rows: [
      ...shareRow(zone, `${zones}.Percentage`, config),
      ...(hasHeight && isMower(config) ? [cut(heightText(height!, path, path, config))] : []),
    ],
    schedule: zone,
  };
}

function noGoBox(zone: GPSNoGoZone): ElementBox {
  // Only a plain `true` counts as verified; a missing value reads as not verified.
  const isVerified = zone.Validity === true;
  const verified: Part = {
    glyph: isVerified ? 'fa-check' : 'fa-times',
    state: isVerified ? 'success' : 'error',
    text: isVerified
      ? text('configurator.noGoZone.verified', 'Border verified')
      : text('configurator.noGoZone.notVerified', 'Border not verified'),
  };
  return {
    ...plainBox(VisualElementType.GPSDNoGoZone, zone, upper(zone._name)),
    rows: [{ parts: [{ picture: `${pictures}/gps_no_go.png` }, verified] }],
  };
}

function pathBox(path: DefinedPath): ElementBox {
  return {
    ...plainBox(VisualElementType.DefinedPath, path, upper(path.Name)),
    rows: [{ parts: [{ picture: `${pictures}/defined_path.png` }] }],
  };
}

// Lines that several kinds share. Each hangs on the descriptor of its value: robots differ in what they know.

function wireRow(
  field: FieldRecord,
  element: string,
  config: ConfigData,
  area?: ParcelRecord,
): BoxRow[] {
  const hasChannel = HasDescriptor(coilChannel, config);
  // A busy loop is passed without an area and so never shows a direction.
  const way = area && HasDescriptor(`${parcels}.ReturnDirection`, config) ? wayBack(area) : [];
  // The descriptor decides, not the value, so channel 0 is shown like the others.
  const channel = hasChannel ? [{ channel: { value: field.CoilChannel, element } }] : [];
  if (!hasChannel && !way.length) return [];
  // Sign and name belong to the channel; a direction that stands alone has neither.
  const sign = hasChannel
    ? { sign: 'fa-podcast', name: GetDescriptorLabel(coilChannel, config) }
    : {};
  return [{ ...sign, parts: [...channel, ...way] }];
}

function wayBack({ ReturnDirection }: ParcelRecord): Part[] {
  const labels = 'configurator.parameter.fieldsParametersEditor.labels';
  const word =
    ReturnDirection === 'ClockWise'
      ? text(`${labels}.clockWise`, 'ClockWise')
      : text(`${labels}.counterClockWise`, 'CounterClockWise');
  const glyph = ReturnDirection === 'CounterClockWise' ? 'fa-undo' : 'fa-repeat';
  return [{ glyph, text: StringUtils.Capitalize(word) }];
}

function shareRow(area: { Percentage?: number }, path: string, config: ConfigData): BoxRow[] {
  if (!HasDescriptor(path, config)) return [];
  // A missing share is shown as 0%.
  return [
    {
      sign: 'fa-percent',
      name: GetDescriptorLabel(path, config),
      isMain: true,
      parts: [{ text: `${area.Percentage ?? 0}%` }],
    },
  ];
}

const isMower = ({ Infos }: ConfigData) => Infos.Type !== RobotType.Retrivo;
const cut = (height: string): BoxRow => ({
  sign: 'fa-scissors',
  name: text('configurator.parameter.cuttingHeight.label', 'Cutting height'),
  isMain: true,
  parts: [{ text: height }],
});

/** An area without a height of its own is mowed at the height that the robot has. */
function heightRow(area: ParcelRecord, isLoop: boolean, config: ConfigData): BoxRow[] {
  const path = `${parcels}.CuttingHeight`;
  const { CurrentCuttingHeight } = config.Infos;
  if (!isMower(config)) return [];
  if (Check.ifValue(area.CuttingHeight))
    return [cut(heightText(area.CuttingHeight!, path, path, config))];
  if (Check.ifValue(CurrentCuttingHeight))
    return [cut(heightText(CurrentCuttingHeight!, path, currentHeight, config))];
  // With no height at all, a parcel keeps its row with an empty text, while loops, mowed or not,
  // get no row.
  return isLoop ? [] : [cut('')];
}

function heightText(height: number, steps: string, unit: string, config: ConfigData): string {
  // Step and unit may come from different descriptors: the robot's current height is put on the
  // steps of the parcel's height but shown in its own unit. Trimming removes the space that an
  // empty unit would leave.
  const value = onStep(height, GetDescriptor(steps, config));
  return `${value} ${unitText(GetDescriptor(unit, config))}`.trim();
}
