import { BooleanUtils, type ConfigData, copyTree, JsonUtils } from '@app/model';

const textKeys: ReadonlySet<string> = new Set([
  'BrainVersion',
  'ImageVersion',
  'RemoteAPIVersion',
  'ProductionServerAPIAddress',
  'PortalApiUrl',
  'RobotApiUrl',
  'PINCode',
  'RobotName',
  'UnitSystem',
  'DateFormat',
  'Time_Zone',
  'AnticipatedShutdownMinimalSeverity',
  'ReturnDirection',
  '_name',
  'ForParcelName',
  'BaseNavId',
  'BaseVsbId',
  'RtkConnection',
  'StationModel',
  'ReturnStationMode',
  'EntryDirection',
  'ReleaseBranch',
  'RtkBasePwd',
  'RtkBaseSsid',
]);

const booleanKeys: ReadonlySet<string> = new Set([
  'CoilInvertedPhase',
  'AnticipatedShutdownActive',
  'AdaptiveCuttingHeightEnabled',
  'UseTrackBorder',
]);

/** Codes like "0420" and numbers too long for the number type would lose digits. */
const losesDigits = /^(0\d+|\d{16,})$/;

/** Robots and the cloud do not agree on types, so the key under which a value stands decides, wherever it stands. */
export function valueUnderKey(value: unknown, key: string): unknown {
  if (booleanKeys.has(key)) return BooleanUtils.getBoolean(value);
  if (typeof value === 'object' && value !== null) return value;
  if (textKeys.has(key)) return String(value);
  if (key === 'Name') return value === null ? null : String(value);
  return typeof value === 'string' ? numberInText(value) : value;
}

function numberInText(text: string): number | string {
  const number = losesDigits.test(text.trim()) ? NaN : Number(text);
  return Number.isFinite(number) ? number : text;
}

/** Replaces the document by a copy whose values have the types that their keys ask for. */
export function CheckValuesFormat(config: ConfigData | null | undefined): void {
  if (!config?.Data) return;
  config.Data = copyTree(config.Data, (value, key) =>
    value === undefined ? value : valueUnderKey(value, key),
  ) as ConfigData['Data'];
}

type Tree = Record<string, unknown>;

const idOf = ({ ParcelId, Id, FieldId, StationId }: Tree) => ParcelId ?? Id ?? FieldId ?? StationId;

/**
 * Puts back what was received as nothing. While a document is edited, null reads "null" where a text belongs and '' reads
 * 0: harmless there, but nobody wants that for a password or a speed.
 */
export function restoreEmptyValues(received: unknown, document: unknown): void {
  if (Array.isArray(received) && Array.isArray(document)) {
    const byId = new Map(received.filter(JsonUtils.isObject).map((node) => [idOf(node), node]));
    byId.delete(undefined);
    if (!byId.size) return;
    for (const node of document.filter(JsonUtils.isObject)) {
      restoreEmptyValues(byId.get(idOf(node)), node);
    }
  } else if (JsonUtils.isObject(received) && JsonUtils.isObject(document)) {
    for (const [key, value] of Object.entries(received)) {
      if (value === null || value === '') {
        if (document[key] === valueUnderKey(value, key)) document[key] = value;
      } else if (typeof value === 'object') {
        restoreEmptyValues(value, document[key]);
      }
    }
  }
}

/** The number that a value is or, as a text from an input field, reads as. Undefined for anything else, '' included. */
export function finiteNumber(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}
