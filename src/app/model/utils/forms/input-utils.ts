/**
 * Checks the form of e-mail addresses, passwords, tokens, IP addresses and ports. The patterns are
 * anchored at both ends, so the whole text has to fit. Missing or empty text fails everywhere
 * except in `ValidateComplexity`, and `ExtractIP` splits only what `ValidateIP` accepts.
 */
const localPart = "[a-zA-Z0-9!#$%&'*+/=?^_`{|}~-]+";
const label = '[a-zA-Z0-9](?:[a-zA-Z0-9-]*[a-zA-Z0-9])?';

export class EmailUtils {
  static readonly emailRegex = new RegExp(
    `^${localPart}(?:\\.${localPart})*@(?:${label}\\.)+${label}$`,
  );

  static Validate(text: string | null | undefined): boolean {
    return !!text && EmailUtils.emailRegex.test(text);
  }
}

export class PasswordUtils {
  static Validate(text: string | null | undefined): boolean {
    return !!text && text.length >= 4;
  }

  /** The cloud decides which passwords it takes. */
  static ValidateComplexity(_text?: string | null): boolean {
    return true;
  }
}

export class TokenUtils {
  /** The form of a session token. */
  static Validate(text: string | null = ''): boolean {
    return /^[\da-f]{8}-(?:[\da-f]{4}-){3}[\da-f]{12}$/.test(text ?? '');
  }
}

/**
 * From 0 to 255, leading zeros included: '007' fits, '256' does not.
 */
const ipPart = '(?:25[0-5]|2[0-4]\\d|[01]?\\d?\\d)';

export class UrlUtils {
  static readonly ipRegex = new RegExp(`^${ipPart}(?:\\.${ipPart}){3}$`);

  static ValidateIP(text: string | null | undefined): boolean {
    return !!text && UrlUtils.ipRegex.test(text);
  }

  static ValidatePort(value: string | number | null | undefined): boolean {
    // Five digits could reach 99999, hence the second check: '65535' passes, '65536' fails. 0
    // passes too.
    return /^(?:\d{1,4}|[1-9]\d{4})$/.test(String(value)) && Number(value) <= 65_535;
  }

  static ExtractIP(text: string | null | undefined): string[] | null {
    return text && UrlUtils.ValidateIP(text) ? text.split('.') : null;
  }
}
