export class EnumUtils {
  /** The key itself when the enumeration has it (a member's name, or the value of a numeric one), else the fallback. */
  static ValueIn<T>(key: unknown, enumeration: object, fallback: T): T {
    return Object.hasOwn(enumeration, key as PropertyKey) ? (key as T) : fallback;
  }
}
