import type { DescriptorGroup } from '@app/config-model';
import type { ConfigData, DocumentTree, FleetRobotItem } from '@app/model';

/** What rows may ask about the element under edit, and about the person who edits it. */
export interface Settings<Element = unknown> {
  /** The descriptors that the element's rows need, by name. */
  readonly Param: DescriptorGroup;
  /** The element itself, as the configuration holds it. */
  readonly DataSource: Element;
  readonly ConfigData: ConfigData;
  readonly Robot: FleetRobotItem | null;
  readonly RDRole: boolean;
  readonly TechnicianRole: boolean;
  readonly CanEditGPSPattern: boolean;
  // What a path says about itself in words
  readonly fromParcel: string;
  readonly toParcels: readonly string[];
  readonly pathLength: number;
}

/** The key of a text and what it says in English. */
export type Text = readonly [key: string, english: string];

/** Drawn beside a value, for those who look for it rather than read. */
export type Sign = 'temperature' | 'speed' | 'robot' | 'grass' | 'direction';

/**
 * One value and how it is edited. Its kind, limits, unit and label come from a descriptor; the robots that have no
 * descriptor for it get no row. `Edited` is the record that has the value, `Element` what the settings are about.
 */
export interface Row<Edited extends object, Element extends object = Edited> {
  field?: keyof Edited & string;
  /** The descriptor's name, where it isn't the field's. */
  descriptor?: string;
  /** The label in English, for want of a translation; "" for a row whose group says it all. */
  label?: string;
  /** The key of the label of a switch that has no descriptor. */
  switch?: string;
  /** The record that has the field, where it isn't the element itself. */
  record?(settings: Settings<Element>): object | null | undefined;
  /** In the place of a field: something to look at. */
  shows?(settings: Settings<Element>): unknown;

  /** What must be there for the row: the field, were it null; something in it; or nothing at all. */
  needs?: 'field' | 'something' | 'nothing';
  when?(settings: Settings<Element>): boolean;
  locked?(settings: Settings<Element>): boolean;
  /** Called when the record has the new value. */
  changed?(settings: Settings<Element>, before: unknown): void;

  /** What stands around the editor: another unit, a choice of options, a list. */
  around?: 'converter' | 'wrapper' | 'array';
  sign?: Sign;
  /** The number of a cutting head. */
  head?: number;
  /** Two of them share a line. */
  half?: true;

  /** Fields that the value has to stay above or below, and whether it may equal them. */
  above?: keyof Edited & string;
  below?: keyof Edited & string;
  mayEqual?: true;
  required?(settings: Settings<Element>): boolean;
  /** Inputs of the editor of the same names. */
  inputs?: {
    Required?: true;
    RestrictedSymbols?: string;
    IgnoreCheckForValue?: number;
    ShowIncrementBtn?: false;
    Masked?: true;
    PublishId?: string;
  };
}

/** Words about the element. It shows nothing without a text. */
export interface Words<Element extends object> {
  title: Text;
  /** A key in the place of the title's, where a descriptor has it. */
  descriptor?: string;
  words(settings: Settings<Element>): string | number | readonly string[] | null | undefined;
  when?(settings: Settings<Element>): boolean;
  /** At the end of the line of the row before it, or in the middle of its own. */
  place?: 'aside' | 'centre';
}

/** What belongs together stands on one card. */
export interface Group<Element extends object> {
  title?: Text;
  /** A descriptor that has the key of the title. */
  titleOf?: string;
  /** Whether the title is there when no row is. */
  isTitled?(settings: Settings<Element>): boolean;
  when?(settings: Settings<Element>): boolean;
  /** The robot's language and time zone. */
  hasLanguage?: true;
  rows: readonly (Row<Element> | Words<Element>)[];
  /** Rows that depend on what the configuration lists. */
  more?(settings: Settings<Element>): Row<Element>[];
}

/** Takes rows of another record into a table of the element. */
export const of = <Edited extends object, Element extends object>(
  record: (settings: Settings<Element>) => Edited | null | undefined,
  rows: readonly Row<Edited, Element>[],
): Row<Element>[] => rows.map((row) => ({ ...row, record }) as Row<DocumentTree> as Row<Element>);

// What many rows ask for

export const names = { Required: true, RestrictedSymbols: '[A-Za-z0-9-_ ]' } as const;
export const whole = { Required: true, RestrictedSymbols: '[0-9]' } as const;
export const decimal = { Required: true, RestrictedSymbols: '[0-9.]' } as const;
export const required = { Required: true } as const;

export const always = () => true;
