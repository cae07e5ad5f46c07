import { SortDirection } from '../enums/frame';

type ChangeListener = (...args: unknown[]) => void;

const changingOperations = [
  'pop',
  'push',
  'reverse',
  'shift',
  'unshift',
  'splice',
  'sort',
] as const;
const changeListeners = new WeakMap<unknown[], Set<ChangeListener>>();

function reportChanges(list: unknown[], listeners: Set<ChangeListener>): void {
  for (const name of changingOperations) {
    const operation = list[name] as (...args: unknown[]) => unknown;
    Object.defineProperty(list, name, {
      configurable: true,
      writable: true,
      value: (...args: unknown[]) => {
        const result = operation.apply(list, args);
        for (const listener of [...listeners]) listener.apply(list, args);
        return result;
      },
    });
  }
}

/** Blanks and letter case don't count when texts are put in order. */
const comparable = (value: unknown): unknown =>
  typeof value === 'string' ? value.replace(/\s/g, '').toLocaleUpperCase() : value;

/** -1, 0 or 1; values that don't compare (a missing one, a number with a word) count as equal. */
function order(a: unknown, b: unknown): number {
  const [left, right] = [a as number, b as number];
  return left > right ? 1 : left < right ? -1 : 0;
}

export class ArrayUtils {
  static isArray<T>(value: T[] | null | undefined): value is T[];
  static isArray(value: unknown): value is unknown[];
  static isArray(value: unknown): boolean {
    return Array.isArray(value);
  }

  static isNotArray(value: unknown): boolean {
    return !Array.isArray(value);
  }

  /** True for whatever is not a list, too. */
  static isEmpty(value: unknown): boolean {
    return !Array.isArray(value) || value.length === 0;
  }

  static isNotEmpty<T>(value: T[] | null | undefined): value is [T, ...T[]];
  static isNotEmpty(value: unknown): value is [unknown, ...unknown[]];
  static isNotEmpty(value: unknown): boolean {
    return !ArrayUtils.isEmpty(value);
  }

  /** Removes the first element identical to the item; true when there was one. */
  static RemoveItem<T>(list: T[], item: T): boolean {
    const index = list.indexOf(item);
    if (index >= 0) list.splice(index, 1);
    return index >= 0;
  }

  /** Empties the given list itself, so that everybody who holds it sees it empty. */
  static Clear<T>(list: T[] | null | undefined): T[] {
    if (!Array.isArray(list)) return [];
    list.length = 0;
    return list;
  }

  /**
   * Sorts the list in place. What is compared of an element: the item mapper's result, of that the member `key`, of
   * that the value mapper's result, each step only when given.
   */
  static Sort<T>(
    list: T[] = [],
    key?: string | null,
    direction: SortDirection = SortDirection.ASC,
    // The mappers read what the steps before them give, which only the caller can name.
    // eslint-disable-next-line @typescript-eslint/no-explicit-any
    valueMapper?: ((value: any) => unknown) | null,
    itemMapper?: ((item: T) => unknown) | null,
  ): T[] {
    const rows = list.map((item) => {
      let value: unknown = itemMapper ? itemMapper(item) : item;
      if (key) value = (value as Record<string, unknown> | null | undefined)?.[key];
      return { item, value: comparable(valueMapper ? valueMapper(value) : value) };
    });
    const sign = direction === SortDirection.ASC ? 1 : -1;
    rows.sort((a, b) => sign * order(a.value, b.value));
    rows.forEach(({ item }, index) => (list[index] = item));
    return list;
  }

  /**
   * Calls back after each pop, push, reverse, shift, unshift, splice and sort of this one list, with the arguments of
   * the operation. Gives the function that ends it.
   */
  static ListenForChanges(list: unknown[], callback: ChangeListener): () => void {
    let listeners = changeListeners.get(list);
    if (!listeners) {
      listeners = new Set();
      changeListeners.set(list, listeners);
      reportChanges(list, listeners);
    }
    listeners.add(callback);
    return () => void listeners.delete(callback);
  }

  static ReplaceItem<T>(list: T[], item: T, by: T): boolean {
    const index = list.indexOf(item);
    if (index >= 0) list[index] = by;
    return index >= 0;
  }

  static HasItem<T>(list: readonly T[], item: T): boolean {
    return list.includes(item);
  }

  static HasDuplicate(list: readonly unknown[]): boolean {
    return new Set(list).size < list.length;
  }

  /** The elements that stand after an identical one. */
  static FindDuplicates<T>(list: readonly T[]): T[] {
    return list.filter((item, index) => list.indexOf(item) < index);
  }

  /** In place; of identical elements the last one stays. */
  static RemoveDuplicates<T>(list: T[]): T[] {
    for (const item of ArrayUtils.FindDuplicates(list)) ArrayUtils.RemoveItem(list, item);
    return list;
  }

  static Contains<T>(list: readonly T[], value: unknown, key?: keyof T): boolean {
    return list.some((item) => (key === undefined ? item : item[key]) === value);
  }
}
