import { Directive, ElementRef, inject, Input, type OnChanges } from '@angular/core';
import { StringUtils } from '@app/model';
import { TranslationStoreService, type TranslationTable } from './store';

/** One value, or one for each of "{0}", "{1}" ... A list also shows a single 0 or empty text. */
export type TranslationParameters = unknown;

/** Looks texts up; as an attribute it writes the text into its element. */
@Directive({ selector: '[tr]' })
export class TranslationDirective implements OnChanges {
  @Input({ required: true }) tr!: string;
  @Input() parameters?: TranslationParameters;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The text for the key, in any letter case; else the default; else the key itself. */
  static Translate(
    key: string | null | undefined,
    params?: TranslationParameters,
    defaultText?: string | null,
  ): string {
    if (!key) return 'Missing translation key param!';
    const text = lookUp(key) || defaultText;
    return text ? StringUtils.Format(text, params) : key;
  }

  ngOnChanges(): void {
    const text = TranslationDirective.Translate(this.tr, this.parameters);
    this.element.textContent = text || `[${this.tr}]`;
    this.element.style.color = text ? '' : 'var(--error)';
    this.element.style.fontWeight = text ? '' : 'bold';
  }
}

/** The user's text for a key, with the English one for want of a better. */
export const text = (key: string, english?: string, params?: TranslationParameters): string =>
  TranslationDirective.Translate(key, params, english);

function lookUp(key: string): string | undefined {
  const table = TranslationStoreService.TranslationValues;
  if (!table) return undefined;
  return (Object.hasOwn(table, key) && table[key]) || inAnyCase(table).get(key.toLowerCase());
}

const indexes = new WeakMap<TranslationTable, Map<string, string>>();

/** The first text of each key in lower case. Missing keys are asked for at every refresh, so it is made once a table. */
function inAnyCase(table: TranslationTable): Map<string, string> {
  let index = indexes.get(table);
  if (!index) {
    index = new Map();
    for (const [key, text] of Object.entries(table)) {
      const lower = key.toLowerCase();
      if (!index.has(lower)) index.set(lower, text);
    }
    indexes.set(table, index);
  }
  return index;
}
