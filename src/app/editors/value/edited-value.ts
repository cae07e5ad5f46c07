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
  /** "" when the value has passed. */
  judge(error: string): void;
  log(line: string): void;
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
  /** The field keeps its text until a correction replaces it or the field is left: "1." would turn into "1" at once. */
  private typed?: string;
  /** What the host had: a text that is no number, or nothing where something must be, leaves it in place. */
  private beforeTyping?: { value: unknown };
  /** NUMBER_OR_DEFAULT: returns when the default is switched off. */
  private ParamValueBackup?: number;

  constructor(private readonly host: EditorHost) {}

  get text(): string {
    return this.typed ?? fieldText(this.ParamValue);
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
    if (value != null || !this.isOffered) this.ParamValue = value;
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

  type(text: string): void {
    this.beforeTyping ??= { value: this.told };
    this.typed = text;
    const number = this.isNumber ? numberIn(text) : undefined;
    if (!this.isNumber) this.ParamValue = this.host.Masked || text.trim() ? text : '';
    else if (number !== undefined) this.ParamValue = this.ParamValueBackup = number;
    else {
      // A text that is no number changes nothing, not even by what it was on the way there.
      this.takeBack();
      this.ParamValueBackup = finiteNumber(this.ParamValue);
    }
    this.isOffered = false;
    if (this.OnCheckForError() || this.ParamValue !== '') return;
    // Where something must be, the host would keep the last letter that was deleted.
    this.takeBack();
    this.ParamValue = '';
  }

  /** The pause after typing, the return key, or whatever comes next: blanks are tidied up, numbers corrected. */
  commit(): void {
    const { typed } = this;
    if (typed === undefined) return;
    if (!this.isNumber) {
      this.ParamValue = this.host.Masked ? typed : typed.replace(/\s+/g, ' ').trim();
    }
    if (!this.isNumber || numberIn(typed) !== undefined) {
      this.host.log(`committed "${this.secret(this.ParamValue)}"`);
      this.IsSetToDefaultValue = this.isDefault;
      this.settle();
    }
  }

  /** A text that is no number stays, with its error; an empty field shows its value again. */
  leave(): void {
    this.commit();
    const { typed } = this;
    if (typed === undefined) return;
    const isUnread = this.isNumber && numberIn(typed) === undefined;
    if (isUnread && !isUnfinished(typed)) return;
    this.endTyping();
    if (isUnread) this.settle();
  }

  step(direction: 1 | -1): void {
    this.commit();
    const value = finiteNumber(this.ParamValue) ?? 0;
    this.take(this.steps.next(value, direction, this.neighbours));
  }

  /** A value that was chosen, not typed. `anyway`: it is news even when the host has it already. */
  take(value: unknown, anyway = false): void {
    this.endTyping();
    this.isOffered = false;
    this.ParamValue = value;
    if (anyway) this.OnParamValueChange(true);
    this.OnCheckForError();
  }

  SetDefaultValue(on: boolean): void {
    this.endTyping();
    this.IsSetToDefaultValue = on;
    const { ParamValueBackup: backup } = this;
    const earlier = backup === undefined || backup === -1 ? this.context.Min : backup;
    this.ParamValue = on ? this.defaultNumber : earlier;
    this.settle();
  }

  /** Brings the value to a step and within its limits; offers the default where there is none. */
  OnValidate(): void {
    const { DefaultValue } = this.Descriptor;
    if (this.IsSetToDefaultValue) return;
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
      this.host.log(`OnValidate from ${value} to ${corrected}`);
      this.endTyping();
    }
  }

  /** Finds the first rule that fails; a value that passes them all is told. */
  OnCheckForError(): boolean {
    const { Descriptor: descriptor, typed } = this;
    const isUnread = this.isNumber && typed !== undefined && numberIn(typed) === undefined;
    const Data = isUnread ? typed.trim() : this.ParamValue;
    const isMissing = Data == null || (isUnread && isUnfinished(typed));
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
    if (!this.Error && !isUnread) this.OnParamValueChange();
    this.host.judge(this.Error);
    return !this.Error;
  }

  /** The one place where the host hears of a value. */
  OnParamValueChange(anyway = false): void {
    const { ParamValue: value, told } = this;
    if (!this.host.isEditable || this.isOffered || value == null) return;
    if (!anyway && told != null && String(told) === String(value)) return;
    this.host.log(`update value: ${this.secret(value)} (previous: ${this.secret(told)})`);
    this.told = value;
    this.host.change(value);
  }

  private get isDefault(): boolean {
    return this.defaultNumber !== undefined && this.defaultNumber === finiteNumber(this.ParamValue);
  }

  private takeBack(): void {
    this.ParamValue = this.beforeTyping?.value ?? this.told;
    this.OnParamValueChange();
  }

  private endTyping(): void {
    this.typed = undefined;
    this.beforeTyping = undefined;
  }

  private secret(value: unknown): string {
    return this.host.Masked ? '***' : String(value);
  }
}
