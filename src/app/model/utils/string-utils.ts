export class StringUtils {
  /**
   * Fills '{0}', '{1}' ... with the arguments, each at its first occurrence. A single argument needs no list, except
   * a false-like one ([0] and not 0). What an argument says is never read as a placeholder itself.
   */
  static Format(text: string | null | undefined, args?: unknown): string {
    if (!text) return '';
    if (!args) return text;
    const values: unknown[] = Array.isArray(args) ? args : [args];
    const filled = new Set<string>();
    return text.replace(/\{(0|[1-9]\d*)\}/g, (placeholder, position: string) => {
      if (filled.has(position) || Number(position) >= values.length) return placeholder;
      filled.add(position);
      return String(values[Number(position)] ?? '');
    });
  }

  /** Always `width` characters: the left side is filled or cut by default, else the right one. */
  static Pad(value: unknown, width: number, character: string, left = true): string {
    const filling = character.repeat(width);
    if (!left) return `${value}${filling}`.slice(0, width);
    const text = `${filling}${value}`;
    return text.slice(text.length - width);
  }

  /** For reading, not for safety: an unclosed tag stays, so the result is still shown as text only. */
  static CleanHTMLMarkup<T>(text: T): T | string {
    return typeof text === 'string' ? text.replace(/<[^>]*>/g, '') : text;
  }

  static Contains(needle: string | null | undefined, haystack: string | null | undefined): boolean {
    return !!needle && !!haystack && haystack.includes(needle);
  }

  static isString(value: unknown): value is string {
    return typeof value === 'string';
  }

  static isNotEmpty(value: unknown): value is string {
    return typeof value === 'string' && value.length > 0;
  }

  /** True for whatever is not a text, too. */
  static isEmpty(value: unknown): boolean {
    return !StringUtils.isNotEmpty(value);
  }

  /** Makes a title of a technical name: 'Park (North) - Zone_2!' becomes 'Park North Zone 2'. */
  static Cleanup(text: unknown): string {
    if (!StringUtils.isNotEmpty(text)) return '';
    // Most names are clean.
    if (!/[().*^!_+-]|\s\s|[^\S ]/.test(text)) return text.trim();
    return text
      .replace(/[().*^!]/g, '')
      .replace(/(?:-|_| - | _ | -| \+ )+/g, ' ')
      .replace(/\s+/g, ' ')
      .trim();
  }

  static Capitalize(text: string | null = ''): string {
    return text ? text.charAt(0).toUpperCase() + text.slice(1) : '';
  }

  /** Removes white space inside the text, too: for e-mail addresses and other input that has none. */
  static Trim(text: string | null = ''): string {
    return text ? text.replace(/\s/g, '') : '';
  }

  /** Breaks a text after blanks into lines of at most `width` characters. */
  static WrapWord(text: string, width: number, separator = '<br>'): string {
    return text.replace(new RegExp(`(.{1,${width}} )(?=.)`, 'g'), (line, _, start: number) =>
      text.length - start > width ? line + separator : line,
    );
  }

  static hasMinSize(text: string | null | undefined, size: number): boolean {
    return (text ?? '').length >= size;
  }

  static hasMaxSize(text: string | null | undefined, size: number): boolean {
    return (text ?? '').length <= size;
  }

  /** A missing text equals an empty one. */
  static IsEqual(a: string | null | undefined, b: string | null | undefined): boolean {
    return (a || '') === (b || '');
  }
}
