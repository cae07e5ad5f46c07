import type { FormFieldUnit, PropertyEditorType } from '../enums/forms';
import type { FieldValidator } from '../utils/forms/form-utils';

/** Describes one editable value of a configuration document; the names are the cloud's. */
export interface Descriptor {
  /**
   * Where the value stands in the document; "[{0}]" stands for the index in a list. Descriptors that
   * the application makes for its own editors may do without.
   */
  Path?: string | null;
  /** Translation key. */
  Label?: string;
  Description?: string | null;
  /** "String", "Integer", "Float", "Boolean", "Array", "number", "Unknown" or "Null". */
  Type?: string;
  CanEdit?: boolean;
  DefaultValue?: unknown;
  Validators?: FieldValidator[];
  ValueContext?: ValueContext;
  /** What the editor shows at the moment, and what is wrong with it. */
  Data?: unknown;
  Error?: string | null;
  HasValueContext?: boolean;
  IsValueContextValid?: boolean;
}

/** Which editor shows a value, and within which limits the value is valid. */
export interface ValueContext {
  Editor?: PropertyEditorType;
  /** In the unit of `Unit`, like `Max`. */
  Min?: number;
  Max?: number;
  Step?: number;
  /** How far plus and minus go, where what is typed may be finer than what the robot stores. */
  ButtonStep?: number;
  Decimals?: number;
  Unit?: FormFieldUnit;
  DisplayUnit?: FormFieldUnit;
  /** The conversion to `DisplayUnit` runs the other way. */
  Inverse?: boolean;
  /** The range that holds the current value gives the step and the decimals. */
  RangeList?: ValueRange[];
  Options?: ValueOptions;
  /** The largest number of elements of a list, or the sizes that it may grow to in turn. */
  Occurences?: number | ValueSize[];
  Required?: boolean;
  /** Pattern of the characters that may be typed. */
  RestrictedSymbols?: string;
  Regex?: string;
  MinLength?: number;
  MaxLength?: number;
  /** A value that passes whatever the limits say. */
  IgnoreCheckForValue?: number;
  DisplayTimeFormat?: string;
  DefaultLabel?: string;
}

export interface ValueRange {
  Min: number;
  Max: number;
  Step: number;
  DecimalNb: number;
}

/** A size of a list, with the rights and defaults of its elements by position. */
export interface ValueSize {
  Size: number;
  CanEdit?: boolean[];
  DefaultValue?: unknown[];
}

export interface ValueOptions {
  /** Labels are translation keys. */
  IsTranslated?: boolean;
  Items: ValueOption[];
  Exclusions?: ValueExclusion[];
}

export interface ValueOption {
  Label: string;
  Value: unknown;
}

/** Removes the option `ItemRef` while the editor value `Key` of the element `From` is `Value`. */
export interface ValueExclusion {
  ItemRef: unknown;
  From: string;
  Key: string;
  Value: unknown;
}
