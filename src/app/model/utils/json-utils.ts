type Tree = Record<string, unknown>;

/** Keys that come from outside must never reach what all objects share. */
export const isSafeKey = (key: string): boolean =>
  key !== '__proto__' && key !== 'prototype' && key !== 'constructor';

/** Own members only; whatever has none gives undefined. */
const member = (node: unknown, key: string): unknown =>
  node !== null && node !== undefined && Object.hasOwn(Object(node) as object, key)
    ? (node as Tree)[key]
    : undefined;

const definedKeys = (node: object): string[] =>
  Object.keys(node).filter((key) => (node as Tree)[key] !== undefined);

/**
 * Whether two trees have the same JSON text, to which the order of members belongs. Writing the texts of a large
 * document at each of its levels takes ten times as long.
 */
function sameText(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((element, index) => sameText(element, b[index]));
  }
  if (JsonUtils.isObject(a) && JsonUtils.isObject(b)) {
    const [keys, others] = [definedKeys(a), definedKeys(b)];
    return (
      keys.length === others.length &&
      keys.every((key, index) => key === others[index] && sameText(a[key], b[key]))
    );
  }
  return JSON.stringify(a) === JSON.stringify(b);
}

const isPlainValue = (value: unknown): boolean =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';

/** Functions on document trees, as JSON text gives them. */
export class JsonUtils {
  /** The end of a segment that takes one element of a list, as in 'Fields[{0}]'. */
  static readonly HasIndexedArrayPattern = /\[\{(\d+)\}\]$/;

  /**
   * The node at the path, null when the way to it breaks off. An index beyond the end of its list reads element 0: the
   * paths of descriptors name no element, they stand for all of them.
   */
  static getNodeFromPath<T = unknown>(
    tree: unknown,
    path: string | null | undefined,
    delimiter = '.',
    pattern: RegExp = JsonUtils.HasIndexedArrayPattern,
  ): T | null | undefined {
    if (tree === null || tree === undefined || path === null || path === undefined) {
      throw new Error('JsonUtils.getNodeValueFromPath missing parameters!');
    }
    const [first, ...further] = path.split(delimiter);
    if (!first) throw new Error('JsonUtils.getNodeValueFromPath initialPath is empty!');

    let node = member(tree, first);
    if (!node) return null;
    for (const segment of further) {
      if (!segment || node === null || node === undefined) return null;
      const index = pattern.exec(segment);
      if (index) {
        const list = member(node, segment.slice(0, index.index));
        if (!Array.isArray(list) || list.length === 0) return null;
        node = list[Number(index[1])] ?? list[0];
      } else {
        node = member(node, segment);
      }
    }
    return node as T | null | undefined;
  }

  /** Sets the value at the path and creates the records on the way. A path with an unsafe key changes nothing. */
  static upsertNode(
    tree: object | null | undefined,
    value: unknown,
    path: string,
    delimiter = '.',
  ): Tree {
    const root = (tree ?? {}) as Tree;
    const segments = path.split(delimiter);
    if (!segments.every(isSafeKey)) return root;
    const last = segments.pop() as string;
    let node = root;
    for (const segment of segments) {
      node = (member(node, segment) ?? (node[segment] = {})) as Tree;
    }
    node[last] = value;
    return root;
  }

  /**
   * What of the new tree differs from the old one, under the keys of the new tree; what only the old tree has is not
   * reported. Lists are compared position by position, and equal positions stay in the result as empty records, so
   * that the others keep their index.
   */
  static diff(before: unknown, after: unknown): Tree {
    if (before === null || before === undefined || after === null || after === undefined) return {};
    try {
      if (sameText(before, after)) return {};
      if (isPlainValue(after)) {
        return typeof before === typeof after ? { [typeof after]: after } : {};
      }
      if (Array.isArray(before) && Array.isArray(after) && before.length !== after.length) {
        return { 'Array length has changed to': after.length };
      }
      const differences: Tree = {};
      for (const key of Object.keys(after).filter(isSafeKey)) {
        const [old, now] = [member(before, key), member(after, key)];
        if (Array.isArray(old) && Array.isArray(now)) {
          if (old.length || now.length) {
            differences[key] = now.map((element, index) => JsonUtils.diff(old[index], element));
          }
        } else if (JsonUtils.isObject(old) && JsonUtils.isObject(now)) {
          const inside = JsonUtils.diff(old, now);
          if (!JsonUtils.isEmptyObject(inside)) differences[key] = inside;
        } else if (!sameText(old, now)) {
          differences[key] = now;
        }
      }
      return differences;
    } catch {
      return { [typeof after]: after };
    }
  }

  static hasSameValues(before: unknown, after: unknown): { isSame: boolean; differences: Tree } {
    const differences = JsonUtils.diff(before, after);
    const isSame = JsonUtils.isEmptyObject(differences);
    // The differences hold pieces of the new tree itself, and tidying them must not tidy the tree.
    return {
      isSame,
      differences: isSame ? {} : JsonUtils.removeEmptyObject(structuredClone(differences)),
    };
  }

  /** Removes every record and list that holds nothing, in place. Other elements of a list keep their index. */
  static removeEmptyObject<T>(tree: T): T {
    for (const [key, value] of Object.entries(tree ?? {})) {
      if (typeof value !== 'object' || value === null) continue;
      if (JsonUtils.isEmptyObject(JsonUtils.removeEmptyObject(value))) delete (tree as Tree)[key];
    }
    return tree;
  }

  /**
   * The leaves of a tree under their paths, as in 'a.b[2].c'; a plain value gives itself. An empty list is a leaf with
   * the text '[]'.
   */
  static inspect(tree: object, path?: string, found?: Tree): Tree;
  static inspect(tree: unknown, path?: string, found?: Tree): unknown;
  static inspect(tree: unknown, path = '', found: Tree = {}): unknown {
    if (repeatsItself(path)) return {};
    if (Array.isArray(tree)) {
      if (tree.length === 0) found[path] = '[]';
      tree.forEach((element, index) => JsonUtils.inspect(element, `${path}[${index}]`, found));
    } else if (JsonUtils.isObject(tree)) {
      for (const key of Object.keys(tree)) {
        if (key && isSafeKey(key)) {
          JsonUtils.inspect(tree[key], path ? `${path}.${key}` : key, found);
        }
      }
    } else if (path) {
      found[path] = tree;
    } else {
      return tree;
    }
    return found;
  }

  /** A record, and not a list. */
  static isObject(value: unknown): value is Tree {
    return typeof value === 'object' && value !== null && !Array.isArray(value);
  }

  static isArray(value: unknown): value is unknown[] {
    return Array.isArray(value);
  }

  /** Nothing to enumerate: true for null, numbers and empty lists, too. */
  static isEmptyObject(value: unknown): boolean {
    for (const key in Object(value)) if (key !== '') return false;
    return true;
  }

  static getNode(tree: unknown, path?: string | null, delimiter = '.'): unknown {
    return path ? path.split(delimiter).reduce(member, tree) : tree;
  }

  /** One level deep, in place. */
  static removeNull<T extends object>(record: T): T {
    for (const key of Object.keys(record) as (keyof T)[]) {
      if (record[key] === null || record[key] === undefined) delete record[key];
    }
    return record;
  }

  /** The text itself when it is no JSON. */
  static parse(text: string): unknown {
    try {
      return JSON.parse(text) as unknown;
    } catch {
      return text;
    }
  }

  /** By the member `key` when both have it, else as a whole. */
  static isEqual(a: unknown, b: unknown, key?: string): boolean {
    if (!a || !b) return !a && !b;
    const [left, right] = [member(a, key ?? ''), member(b, key ?? '')];
    return (left !== undefined && left === right) || JSON.stringify(a) === JSON.stringify(b);
  }
}

/** An object that holds its own parent would be followed for ever; its path shows it by repeating its names. */
function repeatsItself(path: string): boolean {
  const segments = path.split('.');
  const last = segments.pop();
  const previous = segments.pop();
  const rest = segments.join('.');
  return (
    !!last &&
    !!previous &&
    !!rest &&
    [`${previous}.${last}`, `${previous}.${previous}`, `${segments[0]}.${previous}`].some((pair) =>
      rest.includes(pair),
    )
  );
}
