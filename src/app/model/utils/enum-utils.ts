export class EnumUtils {
  /** The key itself when the enumeration has it (a member's name, or the value of a numeric one), else the fallback. */
  static ValueIn<T>(key: unknown, enumeration: object, fallback: T): T {
    return Object.hasOwn(enumeration, key as PropertyKey) ? (key as T) : fallback;
  }

  /** The names of a numeric enumeration's members. */
  static GetKeys(enumeration: object): string[] {
    return Object.keys(enumeration).filter((key) => Number.isNaN(Number(key)));
  }

  static GetNames(enumeration: object): string[] {
    return Object.values(enumeration).filter((value) => typeof value === 'string');
  }

  static GetValues(enumeration: object): number[] {
    return Object.values(enumeration).filter((value) => typeof value === 'number');
  }

  static GetNamesAndValues(enumeration: object): { name: string; value: number }[] {
    return EnumUtils.GetValues(enumeration).map((value) => ({
      name: (enumeration as Record<number, string>)[value],
      value,
    }));
  }

  static GetObjValues(enumeration: object): unknown[] {
    return Object.values(enumeration);
  }
}
