/*
 * Turns values, lists and enumerations into what templates show, each pipe on its own and without
 * shared state. Angular runs such pure pipes again only when an argument changes by identity, so a
 * list that is altered in place is not worked through anew. Two of them write to what they are
 * given: DateOrderPipe sorts the caller's array, and ArrayValueReplacerPipe fills the caller's
 * items unless it is asked for a copy.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import {
  Check,
  DateTimeUtils,
  type DateValue,
  EnumUtils,
  isSafeKey,
  MathUtils,
  RobotUtils,
  type RobotType,
  StringUtils,
} from '@app/model';
import { TranslationDirective } from '../translation/translate';

// Small pipes for the screens of the web portal; the phone's screens do without them.

type Row = Record<string, unknown>;
type List<T> = T[] | null | undefined;

@Pipe({ name: 'ArrayMappingSort' })
export class ArrayMappingSortPipe implements PipeTransform {
  transform<T>(list: List<T>, rank: (item: T) => number): T[] {
    // Sorted as a copy, because sort would reorder the caller's list. Lowest rank first; equal
    // ranks keep their order.
    return [...(list ?? [])].sort((a, b) => rank(a) - rank(b));
  }
}

@Pipe({ name: 'ArraySearchFilter' })
export class ArraySearchFilterPipe implements PipeTransform {
  /** A number must be equal, a text may be any part in any letter case. */
  transform<T>(
    list: List<T>,
    search: string | number | null | undefined,
    field?: keyof T,
  ): List<T> {
    // Without a search the same list goes back, so the template sees no change.
    if (!list || Check.ifNull(search) || search === '') return list;
    return list.filter((item) => {
      // Without a field the items themselves are compared, as in a list of plain numbers.
      const value: unknown = field === undefined ? item : item[field];
      // A number 1 finds 1 but not 12, while the text '1' finds both. Null and undefined count as
      // empty text and so never match.
      return typeof search === 'number'
        ? value === search
        : String(value ?? '')
            .toLowerCase()
            .includes(search.toLowerCase());
    });
  }
}

@Pipe({ name: 'ArrayValueReplacer' })
export class ArrayValueReplacerPipe implements PipeTransform {
  /**
   * Writes each item's source member to its target member, translated on request. With copy the
   * caller's items stay as they are.
   */
  transform<T extends object>(
    list: List<T>,
    source: string,
    target: string,
    translate = false,
    copy = false,
  ): List<T> {
    // The clone is deep and must consist of data: structuredClone throws on functions. Clones of
    // frozen items are no longer frozen, so they are filled too.
    const items = copy ? structuredClone(list) : list;
    for (const item of (items ?? []) as Row[]) {
      const value = item?.[source];
      // Empty values, 0 included, leave the target as it was. Writing to a frozen item would throw
      // and end the loop halfway.
      if (!value || !isSafeKey(target) || Object.isFrozen(item)) continue;
      item[target] = translate ? TranslationDirective.Translate(String(value)) : value;
    }
    return items;
  }
}

@Pipe({ name: 'CustomPercent' })
export class CustomPercentPipe implements PipeTransform {
  transform(fraction: number): string {
    return `${Math.round(fraction * 100)}%`;
  }
}

@Pipe({ name: 'orderByDate' })
export class DateOrderPipe implements PipeTransform {
  /** Newest first, in place. */
  transform<T>(list: T[], field: keyof T): T[] {
    const time = (item: T): number => {
      // Thrown from within the comparison, so a list with a single item is not checked.
      if (!item[field]) throw new Error('Incorrect orderByDate property');
      return DateTimeUtils.ToDateTime(item[field] as DateValue).valueOf();
    };
    // The returned array is the one passed in, now reordered.
    return list.sort((a, b) => time(b) - time(a));
  }
}

@Pipe({ name: 'dictionaryToArrayOfKeyValuePair' })
export class DictionaryToArrayOfKeyValuePairPipe implements PipeTransform {
  transform<T>(record: Record<string, T> | null | undefined): { Key: string; Value: T }[] {
    // Object.entries puts keys that look like whole numbers first, in ascending order, and the
    // others in the order they were added.
    return Object.entries(record ?? {}).map(([Key, Value]) => ({ Key, Value }));
  }
}

@Pipe({ name: 'KeyValue' })
export class ObjectKeyValuePipe implements PipeTransform {
  transform<T>(record: Record<string, T> | null | undefined): { key: string; value: T }[] {
    return Object.entries(record ?? {}).map(([key, value]) => ({ key, value }));
  }
}

@Pipe({ name: 'enumToArray' })
export class EnumToArrayPipe implements PipeTransform {
  transform(enumeration: object): { index: number; name: string }[] {
    return EnumUtils.GetNamesAndValues(enumeration).map(({ name, value }) => ({
      index: value,
      name,
    }));
  }
}

@Pipe({ name: 'enumToNameValue' })
export class EnumToNameValuePipe implements PipeTransform {
  /** Takes a name or a number. */
  transform(value: string | number, enumeration: object): { name: unknown; value: unknown } {
    // A numeric enumeration holds both directions: 'Lumbra' leads to 2 and 2 to 'Lumbra'. What it
    // doesn't hold gives undefined for the other half.
    const other = (enumeration as Row)[value];
    return typeof value === 'number' ? { name: other, value } : { name: value, value: other };
  }
}

@Pipe({ name: 'FilterByBranding' })
export class FilterByBrandingPipe implements PipeTransform {
  transform<T extends { BrandingId?: number }>(list: List<T>, id: number): T[] {
    // The match is strict, so an id given as text finds nothing.
    return (list ?? []).filter(({ BrandingId }) => BrandingId === id);
  }
}

@Pipe({ name: 'HasError' })
export class HasErrorPipe implements PipeTransform {
  transform<T, D>(value: T, fallback: D): T | D {
    return value instanceof Error ? fallback : value;
  }
}

@Pipe({ name: 'IsValueDefined' })
export class IsValueDefinedPipe implements PipeTransform {
  transform(value: unknown, fallback: unknown = false): unknown {
    // Gives the outcome of the check, not the value itself; the fallback replaces an outcome that
    // is falsy.
    return Check.ifValue(value) || fallback;
  }
}

@Pipe({ name: 'MarkdownCleaner' })
export class MarkdownCleanerPipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    // Marks go first, so that the gaps they leave close as well: 'a * b' becomes 'a b'. Hyphens
    // and slashes inside words go too, and a space at the start stays.
    return (text ?? '').replace(/[#*~\-<>[\]!()\\/]/g, '').replace(/\s+/g, ' ');
  }
}

@Pipe({ name: 'Math' })
export class MathPipe implements PipeTransform {
  transform(value: number, operation: string): number {
    if (operation === 'RadToDeg') return MathUtils.RadToDeg(value);
    // An unknown operation leaves the value unchanged.
    return operation === 'DegToRad' ? MathUtils.DegToRad(value) : value;
  }
}

@Pipe({ name: 'robotTypeToModel' })
export class RobotTypeToModelPipe implements PipeTransform {
  transform(type: RobotType, translate = false): string {
    const model = RobotUtils.TypeToModel(type);
    // The model is part of the translation key, as in 'global.robot.model.VL-500'.
    return translate
      ? TranslationDirective.Translate(`global.robot.model.${model}`, null, model)
      : model;
  }
}

@Pipe({ name: 'safehtml' })
export class SafeHtmlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  /** For frames. Only a page of another site can be embedded, never a script. */
  transform(address: string): SafeResourceUrl | null {
    // The bypass switches off Angular's own check of the address, so this pattern alone decides.
    // It is tied to the start: 'javascript:', 'http:' and relative addresses give null.
    return /^https:\/\//i.test(address)
      ? this.sanitizer.bypassSecurityTrustResourceUrl(address)
      : null;
  }
}

@Pipe({ name: 'StringCleaner' })
export class StringCleanerPipe implements PipeTransform {
  transform(
    text: string | null | undefined,
    characters: string,
    replacement = '',
    flags = 'g',
  ): string {
    // Escapes what has a meaning inside brackets; otherwise 'a-z' would remove every small letter
    // instead of 'a', '-' and 'z'.
    const set = characters.replace(/[\\\]^-]/g, '\\$&');
    // The replacement is a function because a plain text would have '$&' read as a pattern. Flags
    // without 'g' replace the first match only.
    return text && set
      ? text.replace(new RegExp(`[${set}]`, flags), () => replacement)
      : (text ?? '');
  }
}

@Pipe({ name: 'TranslationDefaultFromKey' })
export class TranslationDefaultFromKeyPipe implements PipeTransform {
  transform(key: string | null | undefined): string {
    // 'global.buttons.cancel' gives 'Cancel'. Capitals within the last part are lost.
    return StringUtils.Capitalize((key ?? '').split('.').pop()?.toLowerCase());
  }
}

@Pipe({ name: 'trim' })
export class TrimPipe implements PipeTransform {
  transform(value: unknown): string {
    return String(value ?? '').trim();
  }
}
