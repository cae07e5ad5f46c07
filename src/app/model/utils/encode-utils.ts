import { sha1 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { TokenUtils } from './forms/input-utils';

export class EncodeUtils {
  /** 40 hexadecimal digits. For keys and names of things, not for secrets. */
  static SHA1(text: string): string {
    return bytesToHex(sha1(utf8ToBytes(text)));
  }
}

export class GuidUtils {
  /** Names elements of documents and screens; nothing secret rests on it. */
  static NewGuid(): string {
    return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (digit) => {
      const random = Math.floor(Math.random() * 16);
      return (digit === 'x' ? random : 8 + (random % 4)).toString(16);
    });
  }

  /** In either letter case, with or without braces. */
  static Validate(text: string | null | undefined): boolean {
    return TokenUtils.Validate(text?.toLowerCase().replace(/^\{(.*)\}$/, '$1'));
  }
}
