import { finiteNumber } from '@app/config-model';
import {
  type Descriptor,
  FormFieldType,
  FormUtils,
  MathUtils,
  PropertyEditorType,
  type ValueContext,
} from '@app/model';
import { fieldText, isUnfinished, numberIn } from './number-text';
import { ParameterEditorShared } from './rules';
import { type Neighbours, Steps } from './steps';

const { NUMBER, NUMBER_OR_DEFAULT, STRING, TEXTAREA, TIME, SELECTOR } = PropertyEditorType;
const { LATITUDE, LONGITUDE, HEADING } = PropertyEditorType;

const coordinates: (PropertyEditorType | undefined)[] = [LATITUDE, LONGITUDE, HEADING];
const numbers = [NUMBER, NUMBER_OR_DEFAULT, ...coordinates];
const texts: (PropertyEditorType | undefined)[] = [STRING, TEXTAREA];
/** Whatever a switch, a button or a slider can say is right. */
const judged = [...numbers, ...texts, SELECTOR, TIME];

/** Who shows the value. */
export interface EditorHost {
  /** Nothing is told while it is false. */
  readonly isEditable: boolean;
  /** A secret: its text is nobody's to tidy up, to read as a number or to write into a log. */
  readonly Masked: boolean;
  readonly StringFormatter?: ((text: string) => string) | null;
  change(value: unknown): void;
  /** Somebody types, or has left the field. */
  type(isTyping: boolean): void;
  /** "" when the value has passed. */
  judge(error: string): void;
  note(line: string): void;
}

/** What somebody has typed: it belongs to them, and nothing but the end of their work replaces it. */
interface Draft {
  readonly text: string;
  /** What the host had, and has again while the text can't be stored. */
  readonly start: unknown;
  /** The field was left with a text that nobody can correct. It stays, with its error. */
  readonly isLeft: boolean;
}

/**
 * One value while it is edited: what has been typed, what is wrong with it, and what the host has to know. It has no
 * view and never waits.
 */
export class EditedValue {
  ParamValue: unknown;
  Error = '';
  IsSetToDefaultValue = false;
  Descriptor!: Descriptor;
  readonly neighbours: Neighbours = {};
  private steps!: Steps;
  /** What the host has. */
  private told: unknown;
  /** A default in the place of nothing: the host hears of it when somebody makes use of it. */
  private isOffered = false;
  private draft?: Draft;
  /** NUMBER_OR_DEFAULT: returns when the default is switched off. */
  private ParamValueBackup?: number;

  constructor(private readonly host: EditorHost) {}

  get text(): string {
    return this.draft?.text ?? fieldText(this.ParamValue);
  }

  private get context(): ValueContext {
    return this.Descriptor.ValueContext ?? {};
  }

  private get kind(): PropertyEditorType | undefined {
    return this.context.Editor;
  }

  get isNumber(): boolean {
    return !this.host.Masked && numbers.includes(this.kind);
  }

  /** Coordinates are on no step. */
  get isFree(): boolean {
    return coordinates.includes(this.kind);
  }

  /** Nothing lies between its steps. */
  get isWhole(): boolean {
    return this.steps.isWhole;
  }

  /** Somebody has typed what can't be stored, and the host goes on with what it had. */
  get isRefused(): boolean {
    return !!this.draft && !!this.Error;
  }

  private get isTyping(): boolean {
    return !!this.draft && !this.draft.isLeft;
  }

  private get defaultNumber(): number | undefined {
    return this.kind === NUMBER_OR_DEFAULT ? finiteNumber(this.Descriptor.DefaultValue) : undefined;
  }

  describe(descriptor: Descriptor, NumOfStepDecimal = 0): void {
    this.Descriptor = descriptor;
    const pattern = this.context.Step ?? finiteNumber(this.ParamValue);
    const decimals = NumOfStepDecimal || MathUtils.NumberOfDecimals(pattern);
    this.steps = new Steps(this.context, decimals, this.isFree);
  }

  /** The host has another value, or has written the one that it was told. */
  bind(value: unknown): void {
    this.told = value;
    if (!this.isTyping && (value != null || !this.isOffered)) this.ParamValue = value;
    if (value != null) this.isOffered = false;
    if (this.IsSetToDefaultValue) this.IsSetToDefaultValue = this.isDefault;
  }

  start(check = true): void {
    this.IsSetToDefaultValue = this.isDefault;
    if (!this.IsSetToDefaultValue) this.ParamValueBackup = finiteNumber(this.ParamValue);
    this.OnValidate();
    if (check) this.OnCheckForError();
  }

  /** Corrects the value and tells it when it passes. */
  settle(): boolean {
    this.OnValidate();
    return this.OnCheckForError();
  }

  /** The host has the value of the text while that passes its rules, and otherwise what it had before. */
  type(text: string): void {
    const start = this.draft && this.isTyping ? this.draft.start : this.told;
    this.draft = { text, start, isLeft: false };
    this.isOffered = false;
    this.host.type(true);
    this.OnCheckForError();
  }

  /** Corrects the whole text, once. An empty field shows its value again; what can't be corrected stays. */
  leave(): void {
    const { draft } = this;
    if (!draft || !this.isTyping) return;
    this.draft = undefined;
    if (!this.takeText(draft.text)) {
      this.draft = { ...draft, isLeft: true };
      this.ParamValue = draft.start;
      this.OnCheckForError();
    }
    this.host.type(false);
  }

  step(direction: 1 | -1): void {
    this.leave();
    const value = finiteNumber(this.ParamValue) ?? 0;
    this.take(this.steps.next(value, direction, this.neighbours));
  }

  /** A value that was chosen, not typed. `anyway`: it is news even when the host has it already. */
  take(value: unknown, anyway = false): void {
    this.draft = undefined;
    this.isOffered = false;
    this.ParamValue = value;
    if (anyway) this.OnParamValueChange(true);
    this.OnCheckForError();
  }

  SetDefaultValue(on: boolean): void {
    this.leave();
    this.draft = undefined;
    this.IsSetToDefaultValue = on;
    const { ParamValueBackup: backup } = this;
    const earlier = backup === undefined || backup === -1 ? this.context.Min : backup;
    this.ParamValue = on ? this.defaultNumber : earlier;
    this.settle();
  }

  /** Brings the value to a step and within its limits; offers the default where there is none. */
  OnValidate(): void {
    const { DefaultValue } = this.Descriptor;
    if (this.IsSetToDefaultValue || this.isTyping) return;
    if (texts.includes(this.kind) || this.host.Masked) {
      const { StringFormatter } = this.host;
      if (StringFormatter && this.ParamValue != null) {
        this.ParamValue = StringFormatter(fieldText(this.ParamValue));
      }
    } else if (this.ParamValue == null) {
      const hasDefault = DefaultValue != null && this.kind !== NUMBER_OR_DEFAULT;
      if (!hasDefault || this.kind === SELECTOR || this.kind === PropertyEditorType.BUTTON) return;
      this.ParamValue = DefaultValue;
      this.isOffered = true;
    } else if (this.isNumber || this.kind === TIME) {
      const value = finiteNumber(this.ParamValue);
      const corrected =
        value === undefined ? undefined : this.steps.correct(value, this.neighbours);
      if (corrected === undefined) return;
      this.ParamValue = corrected;
      if (corrected === value) return;
      this.host.note(`OnValidate from ${value} to ${corrected}`);
    }
  }

  /** Finds the first rule that fails; a value that passes them all is told. */
  OnCheckForError(): boolean {
    const { Descriptor: descriptor, draft } = this;
    const value = draft ? this.read(draft.text) : this.ParamValue;
    const isMissing = value == null && isUnfinished(draft?.text ?? '');
    const Data = value ?? draft?.text.trim();
    let rules =
      judged.includes(this.kind) && !this.IsSetToDefaultValue
        ? ParameterEditorShared.rulesOf(descriptor, this.neighbours, this.isNumber)
        : [];
    // Where nothing is, nothing can be too long or too low.
    if (isMissing) rules = rules.filter(({ type }) => type === FormFieldType.NonEmpty && !Data);
    const field = { Data: Data ?? '', Error: '', Validators: rules };
    FormUtils.checkForError(field);
    descriptor.Data = Data;
    this.Error = descriptor.Error = field.Error;
    if (draft && this.isTyping) {
      this.ParamValue = this.Error || value === undefined ? draft.start : value;
    }
    if (!this.Error || draft) this.OnParamValueChange();
    this.host.judge(this.Error);
    return !this.Error;
  }

  /** The one place where the host hears of a value. */
  OnParamValueChange(anyway = false): void {
    const { ParamValue: value, told } = this;
    if (!this.host.isEditable || this.isOffered) return;
    // Nothing is news only where somebody has typed over nothing, and in vain.
    if (value == null && (told == null || !this.draft)) return;
    if (!anyway && told != null && String(told) === String(value)) return;
    this.host.note(`update value: ${this.secret(value)} (previous: ${this.secret(told)})`);
    this.told = value;
    this.host.change(value);
  }

  private get isDefault(): boolean {
    return this.defaultNumber !== undefined && this.defaultNumber === finiteNumber(this.ParamValue);
  }

  /** What a text says; undefined when it should be a number and is none. */
  private read(text: string): unknown {
    if (this.isNumber) return numberIn(text, this.isWhole);
    return this.host.Masked ? text : text.replace(/\s+/g, ' ').trim();
  }

  private takeText(text: string): boolean {
    const value = this.read(text);
    if (value === undefined) return isUnfinished(text) && this.settle();
    this.host.note(`committed "${this.secret(value)}"`);
    this.ParamValue = value;
    this.IsSetToDefaultValue = this.isDefault;
    if (!this.settle()) return false;
    this.ParamValueBackup = finiteNumber(this.ParamValue);
    return true;
  }

  private secret(value: unknown): string {
    return this.host.Masked ? '***' : String(value);
  }
}
