/*
 * Works out a robot's brand, type and model from the letters of its serial number and its option
 * flags, and turns its figures into the pictures, colours and texts that the screens show. A
 * serial leads to a family record, the brand picks one model of that family, and the options may
 * swap it for a variant, which in turn is the key to a picture. The lookup tables are built once
 * when the module loads; the class itself is static and keeps no state. Missing input mostly ends
 * in a fallback, an empty text or zero instead of an exception.
 */
import { ColorService } from '../colors';
import { BrandContext, BrandType } from '../enums/brands';
import { FleetSortKey, RobotColorType, RobotModel, RobotStatus, RobotType } from '../enums/robots';
import { Check } from '../utils/check';
import { DateTimeUtils, type DateValue } from '../utils/dates/date-time-utils';
import { DateUtils } from '../utils/dates/date-utils';
import { StringUtils } from '../utils/string-utils';
import { configurationPaths } from './configuration-paths';
import type { FleetPosition, FleetRobotItem } from './fleet-robot-item';
import {
  brands,
  families,
  pictures,
  rtkVariants,
  unknownFamily,
  vsbVariants,
} from './robot-models';

/** What a model follows from. */
export type RobotIdentity = Partial<
  Pick<FleetRobotItem, 'SerialNumber' | 'RobotBrandType' | 'HasGpsRtk' | 'HasVsb'>
>;

export interface MowedArea {
  /** Whole hectares. */
  ha: number;
  /** Only what is left below a whole hectare. */
  acres: number;
}

/** The family letters are the third and fourth, else the first two: brands put their own in front. */
const familyOf = (serial: string) =>
  (serial.length >= 4 && (families.get(serial.slice(2, 4)) ?? families.get(serial.slice(0, 2)))) ||
  unknownFamily;

/**
 * A numeric enum holds its names as values too, for the way back from number to name; the filter
 * leaves the numbers.
 */
const types = Object.values(RobotType).filter((type) => typeof type === 'number');

/**
 * Keys are in lower case, as `RobotTypeToEnum` lowers the text before it looks. Lumbra, for one,
 * is found as 'lumbra', 'robottype.lumbra' and 'lumbro'; the last two entries have no prefixed
 * form.
 */
const typeNames = new Map<string, RobotType>([
  ...types.flatMap((type): [string, RobotType][] => {
    const name = RobotType[type].toLowerCase();
    return [
      [name, type],
      [`robottype.${name}`, type],
    ];
  }),
  ['lumbro', RobotType.Lumbra],
  ['retri_vo', RobotType.Retrivo],
]);

const performanceColors: Record<RobotColorType, string> = {
  [RobotColorType.Gray]: ColorService.STATUS.Gray,
  [RobotColorType.Green]: ColorService.STATUS.Green,
  [RobotColorType.Orange]: ColorService.STATUS.Orange,
  [RobotColorType.Red]: ColorService.STATUS.Red,
  [RobotColorType.Black]: ColorService.STATUS.Off,
};

/** Square metres mowed on each metre driven. */
const mowedWidths: Record<RobotType, number | undefined> = {
  [RobotType.Unknown]: undefined,
  [RobotType.Vantile]: 1.033,
  [RobotType.Lumbra]: 0.633,
  [RobotType.Retrivo]: undefined,
  [RobotType.Kt500]: 0.633,
};

/**
 * Read in both directions. The way back takes the first match, so a brand type should stand here
 * only once.
 */
const brandTypes = new Map([
  [BrandContext.quelmar, BrandType.Quelmar],
  [BrandContext.tivaro, BrandType.Tivaro],
  [BrandContext.morvane, BrandType.Morvane],
]);

/**
 * Online means heard at most `maxSeconds` ago, the limit included, and not switched off. The tests
 * for missing dates come first because `Difference` can answer 0 for them, which would pass as
 * "heard just now".
 */
const heardWithin = (
  LastConnection: string | undefined,
  status: string | undefined,
  now: DateValue,
  maxSeconds: number,
): boolean =>
  !!LastConnection &&
  !!now &&
  status !== RobotStatus.Off &&
  RobotUtils.GetElapsedTimeSinceLastConnectionInfo({ LastConnection }, now) <= maxSeconds;

const robotPictures = 'assets/images/robots/';

/** Who a robot is, as its serial number and its options tell, and how it is shown. */
export class RobotUtils {
  /**
   * Letter case doesn't matter here, unlike for the family letters: 'ab12' is looked up as 'AB'.
   */
  static SerialToBrand(serial: string | null | undefined): BrandType {
    return brands.get((serial ?? '').slice(0, 2).toUpperCase()) ?? BrandType.Unknown;
  }

  /** Family letters count in upper case only. */
  static SerialToType(
    serial: string | null | undefined,
    fallback: RobotType = RobotType.Unknown,
  ): RobotType {
    // The fallback serves only a missing or too short serial. One of four characters or more with
    // unknown letters gives the type of `unknownFamily` instead.
    return serial && serial.length >= 4 ? familyOf(serial).type : fallback;
  }

  /**
   * The order counts: first the family, then the brand's model in it, then the options, which are
   * looked up by the model found so far. The fallback is for a robot without a serial only.
   */
  static RobotToModel(
    robot: RobotIdentity | null | undefined,
    fallback: RobotModel = RobotModel.Unknown,
  ): RobotModel {
    if (!robot?.SerialNumber) return fallback;
    const family = familyOf(robot.SerialNumber);
    let brand = robot.RobotBrandType ?? BrandType.Unknown;
    // So a new record says until somebody fills it in.
    if (brand === BrandType.Unknown) brand = RobotUtils.SerialToBrand(robot.SerialNumber);
    // This model stays for every brand but the two below, so also when neither the record nor the
    // serial tells the brand.
    let model = family.quelmar;
    if (brand === BrandType.Tivaro) model = family.tivaro;
    if (brand === BrandType.Morvane) model = family.morvane;
    if (robot.HasGpsRtk) model = rtkVariants[model] ?? model;
    // Looked up after the RTK step, so a robot with both options needs an entry under its RTK
    // variant; a model without an entry stays as it is.
    if (robot.HasVsb) model = vsbVariants[model] ?? model;
    return model;
  }

  /** `first` asks for the model's earlier look. */
  static getRobotImageUri(model: RobotModel | string | null | undefined, first = false): string {
    // Tested before the table, so that a robot not yet known gets the neutral picture and only a
    // model without an entry gets 'unknown.png'.
    if (model === RobotModel.Unknown) return 'assets/images/configurator/robot.png';
    const found = pictures.get(model);
    if (!found) return 'assets/images/unknown.png';
    // A model without an earlier look shows its present picture for `first`, too.
    return robotPictures + ((first && found.firstPicture) || found.picture);
  }

  static getMapRobotIconUri(model: RobotModel | string | null | undefined): string {
    return `${robotPictures}map_icons/bigger/${pictures.get(model)?.mapIcon ?? 'vantile.png'}`;
  }

  /** Reads the type texts of the cloud. */
  static RobotTypeToEnum(text: string | null | undefined): RobotType {
    return typeNames.get((text ?? '').toLowerCase()) ?? RobotType.Unknown;
  }

  static RobotStateToStringHex(color: RobotColorType | null | undefined): string {
    // The first `??` covers a missing colour, the second a number that is not in the enum; both
    // end in gray.
    return performanceColors[color ?? RobotColorType.Gray] ?? ColorService.STATUS.Gray;
  }

  /** The name that people see: tidied, short and without the serial number, unless nothing else tells the robot. */
  static CleanFleetRobotName(
    robot: Pick<FleetRobotItem, 'Name' | 'SerialNumber'> | null | undefined,
  ): string {
    if (!robot) return 'No defined name!';
    const serial = robot.SerialNumber?.trim() ?? '';
    let name = robot.Name ?? '';
    // Both sides are raised to upper case so that the serial is found however it was typed:
    // 'Garden ab12' with serial 'AB12' becomes 'GARDEN'. Only the first occurrence goes.
    if (serial && name.toUpperCase().includes(serial.toUpperCase())) {
      name = name.toUpperCase().replace(serial.toUpperCase(), '');
    }
    // A name that was nothing but the serial is blank by now, so the serial comes back as the
    // name.
    name = StringUtils.Cleanup(name.trim() || serial || 'Robot without serial!');
    // Digits alone don't tell robots apart, so '12' becomes '12 AB12'.
    if (/^\d*$/.test(name)) name = `${name} ${serial}`;
    // Trimmed after the cut, which may leave a blank at the end.
    return name.slice(0, 28).toUpperCase().trim();
  }

  /** What the fleet list shows for the field that it is sorted by. */
  static GetMappedValue(field: FleetSortKey, robot: FleetRobotItem): string | number | MowedArea {
    const distance = robot.TotalDistance || 0;
    switch (field) {
      case FleetSortKey.Name:
      case FleetSortKey.LastScore:
        // Sorting by name shows the score as well. It is rounded first and then held within 0 to
        // 20, so 20.7 gives '20/20' and a missing score '0/20'.
        return `${Math.min(Math.max(Math.round(robot.LastScore || 0), 0), 20)}/20`;
      case FleetSortKey.RealAlarmsCount:
        return robot.RealAlarmsCount;
      case FleetSortKey.EstimatedArea: {
        const width = mowedWidths[robot.RobotType];
        // Metres driven times width give square metres: 12,000 m at 1.033 are 12,396 m², shown as
        // 1 ha and 0.6 acres. Types without a width show nothing.
        return width ? RobotUtils.GetDistanceToArea(distance * width) : '';
      }
      case FleetSortKey.TotalDistance:
        // Whole kilometres, rounded down: 12,999 m count as 12.
        return robot.RobotType ? Math.floor(distance / 1000) : 0;
      case FleetSortKey.TotalTime:
        return RobotUtils.hoursToHMS(robot.TotalTime);
      case FleetSortKey.EstimatedBatteryLevel:
        return `${Math.floor(robot.EstimatedBatteryLevel || 0)} %`;
      case FleetSortKey.FirstInstallDate:
        // The record holds seconds since 1970, while dates are made from milliseconds. Zero counts
        // as no date.
        return robot.FirstInstallDate
          ? DateTimeUtils.ToDateTime(robot.FirstInstallDate * 1000).format(
              DateTimeUtils.BASE_DATE_FORMAT,
            )
          : '';
      case FleetSortKey.LastConnection:
        return robot.Delta;
      default:
        return '';
    }
  }

  static GetDistanceToArea(squareMeters: number | null | undefined): MowedArea {
    if (!squareMeters || squareMeters <= 0) return { ha: 0, acres: 0 };
    // 25,000 m² give 2 ha, and the 5,000 m² left over give 1.2 acres.
    return {
      ha: Math.floor(squareMeters / 10_000),
      acres: Number(((squareMeters % 10_000) * 0.000247105).toFixed(1)),
    };
  }

  /** '1y 1mo 20d 16h', '2:30', ':15'. Months have the average length of four centuries. */
  static hoursToHMS(time: number | null | undefined): string {
    // 400 years have 146,097 days and 4,800 months, which makes about 30.44 days a month.
    const daysInMonth = 146_097 / 4800;
    const total = Math.floor(DateUtils.hoursToMilliseconds(time) / 1000);
    const [seconds, minutes, hours] = [
      total % 60,
      Math.floor(total / 60) % 60,
      Math.floor(total / 3600) % 24,
    ];
    const allDays = Math.floor(total / 86_400);
    const allMonths = Math.floor(allDays / daysInMonth);
    // Rounding up takes off whole days only and can't go below zero, since the months were rounded
    // down. 10,000 hours are 416 days and 16 hours: 13 months take 396 days, 20 remain, and the
    // text is '1y 1mo 20d 16h'.
    const days = allDays - Math.ceil(allMonths * daysInMonth);
    const [years, months] = [Math.floor(allMonths / 12), allMonths % 12];

    const twoDigits = (value: number) => `:${String(value).padStart(2, '0')}`;
    // Parts that are zero are left out, so a time of 0 gives an empty text. The 'h' appears only
    // when no minutes follow the hours: '16h', but '2:30'.
    return [
      years ? `${years}y ` : '',
      months ? `${months}mo ` : '',
      days ? `${days}d ` : '',
      hours || '',
      minutes ? twoDigits(minutes) : hours ? 'h' : '',
      seconds ? twoDigits(seconds) : '',
    ].join('');
  }

  /** What the direct link reads of a robot; none for an unknown family. */
  static GetConfigurationPaths(type: RobotType = RobotType.Unknown): string[] | null {
    // The copy lets a caller change its list without changing the shared table.
    return configurationPaths[type]?.slice() ?? null;
  }

  /** Exactly 0 is how a missing position arrives, so it counts as none. */
  static RobotHasValidPosition(
    robot: { Position?: Partial<FleetPosition> | null } | null | undefined,
  ): boolean {
    // `Check` turns a missing coordinate and one out of range into 0 as well, so this one
    // comparison refuses them all: a latitude of 95 makes the position invalid.
    const position = robot?.Position;
    return (
      !!position &&
      Check.longitude(position.Longitude) !== 0 &&
      Check.latitude(position.Latitude) !== 0
    );
  }

  /**
   * Without a serial there is no brand or option to go by, so this gives the base model of the
   * first family with that type.
   */
  static TypeToModel(type: RobotType): RobotModel {
    const family = [...families.values()].find((candidate) => candidate.type === type);
    return (family ?? unknownFamily).quelmar;
  }

  /**
   * Looks at the type alone: a record whose `RobotType` was not filled in fails, whatever its
   * serial says.
   */
  static RobotHasValidSerial(robot: Pick<FleetRobotItem, 'RobotType'> | null | undefined): boolean {
    return !!robot?.RobotType;
  }

  static BrandToBrandType(brand: BrandContext): BrandType {
    return brandTypes.get(brand) ?? BrandType.Unknown;
  }

  /**
   * What has no brand of its own becomes `all`, which `BrandToBrandType` turns into `Unknown`
   * again.
   */
  static BrandTypeToBrand(type: BrandType): BrandContext {
    return [...brandTypes].find(([, brandType]) => brandType === type)?.[0] ?? BrandContext.all;
  }

  static getStationIconUri(
    charge: boolean,
    drop: boolean,
    robot: Pick<FleetRobotItem, 'RobotType'> | null | undefined,
  ): string {
    // Only a Retrivo can drop, so for other types the wish is ignored. With both flags a Retrivo
    // gets 'StationDropCharge.png'.
    const drops = drop && robot?.RobotType === RobotType.Retrivo;
    if (!charge && !drops) return 'assets/images/maps/location-map-icon.png';
    const name = `${drops ? 'Drop' : ''}${charge ? 'Charge' : ''}`;
    return `assets/images/configurator/Station${name}.png`;
  }

  static getRobotAltImageUri(model: RobotModel | string | null | undefined): string {
    return RobotUtils.getRobotImageUri(model, true);
  }

  /** `robot` is the cloud's record, which keeps the status one level deeper than the fleet's. */
  static IsOnline(
    robot: { LastConnection?: string; Status?: { Status?: string } } | null | undefined,
    now: DateValue,
    maxSeconds: number,
  ): boolean {
    return heardWithin(robot?.LastConnection, robot?.Status?.Status, now, maxSeconds);
  }

  /**
   * For the fleet's own record, where the status is a plain text; the rule is the same as in
   * `IsOnline`.
   */
  static IsFleetRobotOnline(
    robot: Pick<FleetRobotItem, 'LastConnection' | 'Status'> | null | undefined,
    now: DateValue,
    maxSeconds: number,
  ): boolean {
    return heardWithin(robot?.LastConnection, robot?.Status, now, maxSeconds);
  }

  /** In seconds. */
  static GetElapsedTimeSinceLastConnectionInfo(
    robot: { LastConnection?: string },
    now: DateValue,
  ): number {
    return DateTimeUtils.Difference(robot.LastConnection, now, 'second');
  }
}
