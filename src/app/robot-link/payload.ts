import { gzipSync } from 'fflate';
import { JsonUtils } from '@app/model';

/** Records as JSON, everything else as its plain text; compressed for robots that can read it. */
export function prepareData(value: unknown, gzip = false): Uint8Array {
  const text = typeof value === 'object' ? JSON.stringify(value) : String(value);
  const bytes = new TextEncoder().encode(text);
  return gzip ? gzipSync(bytes) : bytes;
}

/** A robot also writes "True" and "False", and words without quotes. */
export function readPayload(payload: Uint8Array): unknown {
  const text = new TextDecoder().decode(payload);
  if (text === 'True') return true;
  if (text === 'False') return false;
  return JsonUtils.parse(text) ?? text;
}
