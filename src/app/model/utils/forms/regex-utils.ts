/** Parts of patterns, to be put between the brackets of a character class. They need `RegexUtils.Create`. */
export class RegexUtils {
  static readonly SPACE = ' ';
  static readonly NEWLINE = '\n';
  static readonly TAB = '\t';
  static readonly LETTERS = '\\p{L}a-zA-Z';
  static readonly NUMBERS = '\\p{N}0-9';
  static readonly BASE = RegexUtils.LETTERS + RegexUtils.NUMBERS + RegexUtils.SPACE;

  static readonly PUNCTUATION = ':;,‚„“”¿?!\'"‘’´`\\-‐_·•°。';
  static readonly BRACKETS = '()\\[\\]{}|';
  static readonly EXOTIC = '#@&€$£¥¢%‰+×÷=<>±≤≥≠«»~™©®';
  static readonly EXOTIC2 = '§¶†‡…^\\\\/*¦';
  static readonly BASE_EXTENDED = RegexUtils.BASE + RegexUtils.BRACKETS + RegexUtils.PUNCTUATION;
  static readonly TITLE = RegexUtils.BASE_EXTENDED + RegexUtils.EXOTIC;
  static readonly CONTENT = RegexUtils.TITLE + RegexUtils.NEWLINE + RegexUtils.TAB;

  /**
   * A pattern text of the cloud or of a robot as a regular expression; none, and a word in the log, when it is no valid
   * one. Nobody should be kept from working by a typing error in a table elsewhere.
   */
  static Create(pattern: string, flags = ''): RegExp | undefined {
    // Letters of all alphabets need the Unicode mode, which refuses some escapes that are fine without it.
    for (const mode of ['u', '']) {
      try {
        return new RegExp(pattern, flags + mode);
      } catch {
        continue;
      }
    }
    console.warn(`Not a valid pattern, so it is left out: ${pattern.slice(0, 200)}`);
    return undefined;
  }
}
