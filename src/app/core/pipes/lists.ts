import { Pipe, type PipeTransform } from '@angular/core';
import { ArrayUtils } from '@app/model';

type List<T> = readonly T[] | null | undefined;

const has =
  (key: string, value: unknown) =>
  (element: unknown): boolean =>
    (element as Record<string, unknown> | null)?.[key] === value;

@Pipe({ name: 'ArrayContentFilter' })
export class ArrayContentFilterPipe implements PipeTransform {
  /** The elements whose member `key` is the value; without a list or a key whatever was given. */
  transform<L extends List<unknown>>(list: L, key: string | null | undefined, value: unknown): L {
    return list && key ? (list.filter(has(key, value)) as unknown as L) : list;
  }
}

@Pipe({ name: 'ArrayContentFind' })
export class ArrayContentFindPipe implements PipeTransform {
  transform<T>(
    list: List<T>,
    key: string | null | undefined,
    value: unknown,
  ): T | null | undefined {
    return list && key ? list.find(has(key, value)) : null;
  }
}

export interface SelectOption {
  Label: unknown;
  Value: unknown;
}

@Pipe({ name: 'PropertySelectEditor' })
export class PropertySelectEditorPipe implements PipeTransform {
  /** Options for a selector; without a label key the value labels itself. */
  transform(list: List<object>, valueKey: string, labelKey?: string | null): SelectOption[] {
    if (ArrayUtils.isEmpty(list)) return [];
    return (list as Record<string, unknown>[]).map((item) => ({
      Label: item[labelKey || valueKey],
      Value: item[valueKey],
    }));
  }
}
