import { type ConfigData, copyTree } from '@app/model';
import { finiteNumber, valueUnderKey } from './value-types';

/**
 * Where a value of the document reads otherwise than it came ("1.10", '' for a number, null for a text), its record or
 * list remembers both. All copies take that along, and nobody who goes through the record sees it. What still reads the
 * same when it is stored goes back as it came.
 */
const asReceived = Symbol('as received');

interface Reading {
  received: unknown;
  reads: unknown;
}

type Holder = Record<string | number, unknown> & {
  [asReceived]?: Record<string | number, Reading>;
};

/** For copies of edited records. */
export function copyReadings(copy: object, original: object): void {
  const readings = (original as Holder)[asReceived];
  if (readings) (copy as Holder)[asReceived] = readings;
}

/** Replaces the document by a copy whose values have the types that their keys ask for. */
export function CheckValuesFormat(config: ConfigData | null | undefined): void {
  if (!config?.Data) return;
  const readings = new Map<object, Record<string | number, Reading>>();
  config.Data = copyTree(config.Data, {
    member(received, key, holder) {
      if (received === undefined) return received;
      const reads = valueUnderKey(received, key);
      if (reads !== received) {
        if (!readings.has(holder)) readings.set(holder, {});
        (readings.get(holder) as Record<string | number, Reading>)[key] = { received, reads };
      }
      return reads;
    },
    copied(copy, original) {
      if (readings.size && readings.has(original)) {
        (copy as Holder)[asReceived] = readings.get(original);
      }
    },
  }) as ConfigData['Data'];
}

/** The same for an edited document that is to be stored. */
export function CheckStoredValuesFormat(config: ConfigData): void {
  config.Data = copyTree(config.Data, {
    member(value, key, holder) {
      if (value === undefined) return value;
      const reads = valueUnderKey(value, key);
      const reading = (holder as Holder)[asReceived]?.[key];
      return reading && reading.reads === reads ? reading.received : reads;
    },
  }) as ConfigData['Data'];
}

/** For numbers that loading or storing may round: untouched, they go back exactly as they came. */
export function rememberNumber(record: Record<string, unknown>, field: string): void {
  const received = record[field];
  const readings = (record as Holder)[asReceived];
  if (finiteNumber(received) === undefined || readings?.[field]) return;
  (record as Holder)[asReceived] = { ...readings, [field]: { received, reads: received } };
}

/** Changes a number for all of the document, to other units for example: that is no edit. */
export function changeNumber(
  record: Record<string, unknown>,
  field: string,
  change: (value: number) => number,
): void {
  const before = record[field];
  const number = finiteNumber(before);
  if (number === undefined) return;
  record[field] = change(number);
  const readings = (record as Holder)[asReceived];
  const reading = readings?.[field];
  if (!reading) return;
  // Other copies of the record share the readings. What has been edited must never look untouched again.
  const reads = reading.reads === before ? record[field] : NaN;
  (record as Holder)[asReceived] = { ...readings, [field]: { ...reading, reads } };
}

/** Nobody has edited it since it came. */
export function isUntouched(record: object, field: string): boolean {
  const reading = (record as Holder)[asReceived]?.[field];
  return !!reading && reading.reads === (record as Holder)[field];
}

/** Gives a record the value of another one. It is stored as that one's, to the last digit. */
export function takeOver(record: object, field: string, from: object): void {
  const [holder, other] = [record, from] as Holder[];
  holder[field] = other[field];
  const reading = other[asReceived]?.[field];
  if (reading) holder[asReceived] = { ...holder[asReceived], [field]: reading };
}
