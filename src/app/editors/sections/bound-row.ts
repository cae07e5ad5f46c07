/*
 * Joins the plain tables of rows and groups with the settings of the open element, for a view to
 * draw. BoundGroup wraps its entries in BoundRow or BoundWords and filters them by isShown.
 * Labels, units and looks are worked out once in the constructors, whereas values, locks, limits
 * and visibility are read afresh through getters, so an edit in one row shows in the others. New
 * values go through write, which stores them and then lets the row react.
 */
import { text, unitText } from '@app/core';
import {
  type Descriptor,
  type DocumentTree,
  type FleetRobotItem,
  PropertyEditorType,
  UnitSystem,
} from '@app/model';
import { writeValue } from '../value/write-value';
import type { Group, Row, Settings, Words } from './row';

const { SLIDER, TIME, TOGGLE, BUTTON } = PropertyEditorType;

/** A row of a table together with the element that is open: what it shows now, and where a new value goes. */
export class BoundRow {
  /**
   * Undefined for a switch, and where the robot's settings do not have this parameter; in the
   * latter case the row stays hidden.
   */
  readonly descriptor: Descriptor | undefined;
  readonly label: string;
  /** The heads stand side by side under one label. */
  readonly name: string | null;
  /** Sliders and wheels draw no label, and sliders no value either. */
  readonly isBare: boolean;
  readonly isSlider: boolean;
  readonly unit: string;
  /** The classes of its element. */
  readonly look: string;
  readonly robot: FleetRobotItem | null;
  /** Speeds are shown on a dial that ends at one metre a second. */
  readonly dialEnd: number;

  constructor(
    readonly row: Row<DocumentTree>,
    private readonly settings: Settings<DocumentTree>,
  ) {
    // A row without a descriptor of its own is described by the one named like its field.
    const { descriptor = row.field ?? '', label, sign } = row;
    this.descriptor = row.switch ? undefined : settings.Param[descriptor];
    const kind = this.descriptor?.ValueContext?.Editor;
    this.isSlider = kind === SLIDER;
    this.isBare = this.isSlider || kind === TIME || row.around === 'array';
    this.label = text(this.descriptor?.Label ?? '', label);
    // A slider draws no label or value itself, so the label has to say that it cannot be moved.
    if (row.shows && this.isSlider && !this.descriptor?.CanEdit) {
      this.label += ` (${text('configurator.parameter.read-only', 'read-only')})`;
    }
    this.name = row.head ? `${this.label} ${row.head}` : null;
    this.unit = unitText(this.descriptor) || (sign === 'robot' ? '%' : '');
    this.robot = settings.Robot;
    // One metre a second is about 2.237 miles an hour.
    this.dialEnd = settings.ConfigData.CurrentUnitSystem === UnitSystem.Imperial ? 2.237 : 1;
    // Nothing can be wrong with it, so it keeps no room for an error.
    const isSafe = !!row.switch || [SLIDER, TIME, TOGGLE, BUTTON].includes(kind!);
    const looks = { bare: this.isBare, safe: isSafe, half: row.half, head: row.head };
    // Joins the names of the looks that hold: a slider in a half-wide row gives 'bare safe half'.
    // A head adds the word 'head', not its number.
    this.look = Object.entries(looks)
      .flatMap(([name, isSo]) => (isSo ? name : []))
      .join(' ');
  }

  get isShown(): boolean {
    // Reading value here already calls row.shows, before row.when is asked, so shows must cope
    // with settings for which the row is hidden.
    const { row, settings, value } = this;
    if (!this.descriptor && !row.switch) return false;
    if (row.when && !row.when(settings)) return false;
    if (row.shows || row.needs === 'nothing') return !!(row.shows || this.record);
    // 'something' hides 0, false and null as well; otherwise a value of undefined alone hides the
    // row.
    return row.needs === 'something' ? !!value : value !== undefined;
  }

  get value(): unknown {
    const { row } = this;
    return row.shows ? row.shows(this.settings) : this.record?.[row.field ?? ''];
  }

  get isLocked(): boolean {
    return !!this.row.shows || !!this.row.locked?.(this.settings);
  }

  get isRequired(): boolean | undefined {
    // A required function decides alone, even when it says false and the inputs say true.
    return this.row.required ? this.row.required(this.settings) : this.row.inputs?.Required;
  }

  get lowest(): number | null {
    // Null means that the row names no other field; the limit follows that field as it is edited.
    return this.row.above ? this.record?.[this.row.above] : null;
  }

  get highest(): number | null {
    return this.row.below ? this.record?.[this.row.below] : null;
  }

  write(value: unknown): void {
    const { record, row, settings } = this;
    if (!record || !row.field) return;
    // Kept before the write overwrites it, because changed may need it: a zone moved from parent 3
    // to parent 5 is handed 3.
    const before = record[row.field];
    // A secret is a text, whatever the robot calls it: 0042 is not 42.
    writeValue(record, row.field, value, row.inputs?.Masked ? null : this.descriptor);
    row.changed?.(settings, before);
  }

  get record(): DocumentTree | null | undefined {
    // A row that finds its own record does not fall back to the DataSource, so null from it hides
    // the row or leaves it without a value, and write does nothing.
    return this.row.record ? this.row.record(this.settings) : this.settings.DataSource;
  }
}

export class BoundWords {
  readonly title: string;

  constructor(
    readonly source: Words<DocumentTree>,
    private readonly settings: Settings<DocumentTree>,
  ) {
    const { descriptor = '', title } = source;
    this.title = text(settings.Param[descriptor]?.Label ?? title[0], title[1]);
  }

  get isShown(): boolean {
    const { source, settings } = this;
    // Without a condition the words decide alone: null and undefined hide them, while 0 is shown.
    return (source.when?.(settings) ?? true) && source.words(settings) != null;
  }

  get lines(): readonly (string | number)[] {
    // Makes a list of either form: 5 becomes [5], a list stays as it is, and nothing becomes an
    // empty list.
    return [this.source.words(this.settings) ?? []].flat();
  }
}

export class BoundGroup {
  readonly title: string;
  readonly rows: readonly (BoundRow | BoundWords)[];

  constructor(
    readonly group: Group<DocumentTree>,
    private readonly settings: Settings<DocumentTree>,
  ) {
    const { title, titleOf = '', rows, more } = group;
    this.title = title ? text(settings.Param[titleOf]?.Label ?? title[0], title[1]) : '';
    // The extra rows are asked for once, here, so they do not follow later changes. The mere
    // presence of a words key tells the two types apart.
    this.rows = [...rows, ...(more?.(settings) ?? [])].map((row) =>
      'words' in row ? new BoundWords(row, settings) : new BoundRow(row, settings),
    );
  }

  get isShown(): boolean {
    return this.group.when?.(this.settings) ?? true;
  }

  get shownRows(): (BoundRow | BoundWords)[] {
    return this.rows.filter((row) => row.isShown);
  }

  get isTitled(): boolean {
    // A group that does not define isTitled shows no title, even if it has one.
    return !!this.title && !!this.group.isTitled?.(this.settings);
  }
}
