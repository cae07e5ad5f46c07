import { credentials } from '@app/core';
import { JsonUtils } from '@app/model';

const secret = new Set<string>(credentials);

/** The value as people may see it; `name` is its key, or the robot's path to it. */
export function maskedValue(name: string, value: unknown): unknown {
  return secret.has(name.slice(name.lastIndexOf('/') + 1)) && value != null && value !== ''
    ? `***${String(value).slice(-1)}`
    : value;
}

/** A copy of a document that may be shown. */
export function withoutSecrets<T>(tree: T): T {
  if (Array.isArray(tree)) return tree.map(withoutSecrets) as T;
  if (!JsonUtils.isObject(tree)) return tree;
  // The robot's word on a written value has the name beside it.
  const path = typeof tree['path'] === 'string' ? tree['path'] : '';
  const entries = Object.entries(tree).map(([key, value]) => {
    const shown = maskedValue(key === 'value' ? path : key, value);
    return [key, shown === value ? withoutSecrets(value) : shown];
  });
  return Object.fromEntries(entries) as T;
}
