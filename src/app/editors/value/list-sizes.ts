import { type Descriptor, JsonUtils, type ValueSize } from '@app/model';

const emptyValues: Partial<Record<string, () => unknown>> = {
  Unknown: () => '',
  String: () => '',
  Boolean: () => false,
  Integer: () => 0,
  Float: () => 0,
  number: () => 0,
  Null: () => null,
  Array: () => [],
};

/** The sizes that a list may have; empty when it may have any up to some number. */
export function sizesOf(descriptor: Descriptor): readonly ValueSize[] {
  const { Occurences } = descriptor.ValueContext ?? {};
  return Array.isArray(Occurences) ? Occurences : [];
}

/** A list that grows or shrinks has these at its places. */
function defaultsOf(descriptor: Descriptor, size: number): unknown[] {
  const own = sizesOf(descriptor).find(({ Size }) => Size === size)?.DefaultValue ?? [];
  return Array.from({ length: size }, (_, place) => own[place] ?? defaultAt(descriptor, place));
}

/** The descriptor's default is one for all places, or a list of them, which may be too short. */
function defaultAt({ DefaultValue, Type = '' }: Descriptor, place: number): unknown {
  const value = typeof DefaultValue === 'string' ? JsonUtils.parse(DefaultValue) : DefaultValue;
  const atPlace = Array.isArray(value) ? value[place] : value;
  return atPlace ?? emptyValues[Type]?.();
}

/**
 * Brings a list to one of its sizes, in place. New values are the defaults of their places. Whoever still has a default
 * of the old or of the new size gets the one of the new size for its place; what a person has set stays.
 */
export function resize(values: unknown[], size: number, descriptor: Descriptor): void {
  const ofSize = (wanted: number) =>
    sizesOf(descriptor).find(({ Size }) => Size === wanted)?.DefaultValue ?? [];
  const untouched = size > values.length ? ofSize(size) : ofSize(values.length);
  const defaults = defaultsOf(descriptor, size);
  values.length = Math.min(values.length, size);
  defaults.forEach((value, place) => {
    if (place >= values.length || untouched.includes(values[place])) values[place] = value;
  });
}

/** The descriptor of each element, with the rights and defaults that the list's size gives to its place. */
export function elementDescriptors(descriptor: Descriptor, length: number): Descriptor[] {
  const size = sizesOf(descriptor).find(({ Size }) => Size === length);
  const defaults = size?.DefaultValue?.length ? defaultsOf(descriptor, length) : undefined;
  return Array.from({ length }, (_, place) => ({
    ...descriptor,
    ...(size?.CanEdit?.length && { CanEdit: size.CanEdit[place] }),
    ...(defaults && { DefaultValue: defaults[place] }),
  }));
}
