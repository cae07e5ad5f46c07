import { gunzipSync } from 'node:zlib';

/** A payload as text; large ones may come packed. */
function textOf(payload: Buffer): string {
  const isPacked = payload[0] === 0x1f && payload[1] === 0x8b;
  return (isPacked ? gunzipSync(payload) : payload).toString('utf8');
}

/** JSON where it is some, else the plain text; undefined when it cannot be unpacked. */
export function decode(payload: Buffer): unknown {
  let text: string;
  try {
    text = textOf(payload);
  } catch {
    return undefined;
  }
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

export const encode = (value: unknown): string =>
  typeof value === 'string' ? value : JSON.stringify(value);
