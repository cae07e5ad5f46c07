import { finiteNumber } from '@app/config-model';
import type { Descriptor } from '@app/model';

const numberTypes = ['number', 'Integer', 'Float'];

/**
 * Puts the value of an editor into the record that it edits. Every host does it here, for a number that stayed text
 * would turn 25 + 1 into 251. What the descriptor calls a text stays one: "0042" is a PIN.
 */
export function writeValue<Value extends object, Field extends keyof Value>(
  record: Value,
  field: Field,
  value: unknown,
  descriptor?: Descriptor | null,
): void {
  const isNumber = value != null && numberTypes.includes(descriptor?.Type ?? '');
  const written = isNumber ? finiteNumber(value) : value;
  // A text that is no number has no place where one belongs.
  if (!isNumber || written !== undefined) record[field] = written as Value[Field];
}
