import { isSafeKey } from '../utils/json-utils';

type Tree = Record<string, unknown>;

export interface CopyRules {
  /** The borders of areas are most of a large document, and always replaced as a whole: copies can share them. */
  sharesBorders?: boolean;
  /** May replace a value or leave a member out (by giving undefined). Elements of a list have their index as key. */
  member?(value: unknown, key: string | number, holder: object): unknown;
  /** Called for each finished copy of a record or list. */
  copied?(copy: object, original: object): void;
}

/**
 * A copy as JSON text would give it, only ten times as fast: what is absent is left out, a number without a finite value
 * becomes null.
 */
export function copyTree(
  value: unknown,
  { sharesBorders, member, copied }: CopyRules = {},
): unknown {
  const copy = (node: unknown, key: string | number, holder: object): unknown => {
    const kept = member ? member(node, key, holder) : node;
    if (typeof kept === 'number') return Number.isFinite(kept) ? kept : null;
    if (typeof kept !== 'object' || kept === null) return kept;
    let result: unknown[] | Tree;
    if (Array.isArray(kept)) {
      result = kept.map((element, index) => copy(element, index, kept) ?? null);
    } else {
      result = {};
      for (const name of Object.keys(kept)) {
        if (!isSafeKey(name)) continue;
        const value = (kept as Tree)[name];
        const inner = sharesBorders && name === 'Coordinates' ? value : copy(value, name, kept);
        if (inner !== undefined) result[name] = inner;
      }
    }
    copied?.(result, kept);
    return result;
  };
  return copy(value, '', {});
}
