import {
  ChangeDetectorRef,
  Directive,
  inject,
  Input,
  NgZone,
  type OnChanges,
  type OnDestroy,
  type OnInit,
  output,
  type SimpleChanges,
} from '@angular/core';
import { ConfigurationHandler, finiteNumber } from '@app/config-model';
import { Logger } from '@app/core';
import {
  CustomButton,
  type Descriptor,
  GuidUtils,
  JsonUtils,
  type PropertyEditorType,
  type ValueOption,
  type ValueOptions,
} from '@app/model';
import { EditModeToken } from '../settings/edit-mode';
import { completeDescriptor, type EditorSettings } from './descriptors';
import { EditedValue, type EditorHost } from './edited-value';
import { type TypedField, Typing } from './typing';

/** Pauses, in milliseconds. */
const settlingPause = 25;
const correctionPause = 250;

/** Bindings that say nothing of what the value has to be like. */
const lively = new Set<string>([
  ...['value', 'CanEdit', 'ReadOnly', 'IsLocked', 'Locked', 'Refresh', 'DefaultTranslation'],
  ...['MinExternalLimit', 'MaxExternalLimit', 'ExternalLimitOverlap'],
]);

interface Transformed {
  value: unknown;
  descriptor: Descriptor | null;
  logger: Logger;
}

/** What hosts bind to a value editor, and the pauses in its work; what it does to the value stands in `EditedValue`. */
@Directive()
export abstract class ParameterEditorBaseComponent
  implements EditorSettings, EditorHost, TypedField, OnChanges, OnInit, OnDestroy
{
  @Input() value: unknown;
  @Input() Descriptor: Descriptor | null | undefined = null;
  @Input() DescriptorModelShared = false;
  @Input() EditorType: PropertyEditorType | null = null;
  @Input() Label: string | null = null;
  @Input() Path: string | null = null;

  // Who may change it. At the start the descriptor's own `CanEdit` goes first.
  @Input() CanEdit: boolean | null | undefined = true;
  @Input() ReadOnly: boolean | null | undefined = null;
  @Input() IsLocked = false;
  /** Sets `IsLocked` a moment later: for locks that hang on the value of another editor. */
  @Input() Locked: boolean | null | undefined;

  // What the value has to be like.
  @Input() Required: boolean | null | undefined = null;
  @Input() Min: number | null | undefined = null;
  @Input() Max: number | null | undefined = null;
  @Input() Step: number | null | undefined = null;
  @Input() NumOfStepDecimal = 0;
  @Input() MinLength: number | null = null;
  @Input() MaxLength: number | null = null;
  /** Set by another value. It can change but not vanish: null is ignored. */
  @Input() MinExternalLimit: number | null | undefined = null;
  @Input() MaxExternalLimit: number | null | undefined = null;
  @Input() ExternalLimitOverlap = false;
  @Input() RestrictedSymbols: string | null = null;
  /** Passes whatever the limits say. */
  @Input() IgnoreCheckForValue: number | null = null;
  @Input() CheckForErrorOnInit = true;
  @Input() StringFormatter: ((text: string) => string) | null = null;
  /** Together they change the value on its way in and, at the end, on its way to `PostChange`. */
  @Input() Pre: ((what: Transformed) => unknown) | null = null;
  @Input() Post: ((what: Transformed) => unknown) | null = null;

  @Input() SelectorItems: ValueOption[] | null = null;
  @Input() IsTranslated: boolean | null = null;
  /** Other options for a selector that is already there. */
  @Input() Refresh: ValueOptions | null = null;

  // How it looks.
  @Input() DefaultTranslation: string | null = null;
  /** The whole name for screen readers, where others beside it have the same label, and none is drawn here. */
  @Input('aria-label') Name: string | null = null;
  @Input() ShowIncrementBtn: boolean | null = null;
  @Input() ShowDeleteBtn: boolean | null = null;
  @Input() CustomButtonStyle = CustomButton.Regular;
  @Input() Size = 48;
  /** For secrets: dots in the field, a text whatever the kind, and no word to logs and other editors. */
  @Input() Masked = false;

  @Input() FieldId = GuidUtils.NewGuid().slice(0, 5);
  /** Other editors hear of the value under this key. */
  @Input() PublishId: string | null = null;
  @Input() Log = false;

  readonly valueChange = output<unknown>();
  /** A finger is on the slider. */
  readonly editing = output<boolean>();
  readonly onError = output<string>();
  readonly onFieldIdError = output<{ id: string; error: string | null }>();
  readonly onDeleteBtn = output<string>();
  readonly PostChange = output<unknown>();

  protected readonly edited = new EditedValue(this);
  private readonly logger = inject(Logger);
  private readonly view = inject(ChangeDetectorRef);
  private readonly zone = inject(NgZone);
  private readonly mode = inject(EditModeToken, { optional: true });
  private readonly typing = inject(Typing);
  private readonly waiting = this.typing.ended$.subscribe(() => {
    if (this.edited.Error) this.checkSoon();
  });
  private readonly pauses = new Map<string, ReturnType<typeof setTimeout>>();
  protected isStarted = false;
  private mayEdit = true;

  /** Hosts show it beside sliders. */
  get ParamValue(): unknown {
    return this.edited.ParamValue;
  }

  get isRefused(): boolean {
    return this.edited.isRefused;
  }

  get isEditable(): boolean {
    return this.mayEdit && !this.ReadOnly && !this.IsLocked && this.mode?.EditMode !== false;
  }

  ngOnChanges(changes: SimpleChanges<ParameterEditorBaseComponent>): void {
    const { edited } = this;
    if (changes.value) edited.bind(this.value);
    if (Object.keys(changes).some((name) => !lively.has(name))) this.describe();
    if (changes.CanEdit) this.mayEdit = !!this.CanEdit;
    if (changes.Descriptor || !this.isStarted) {
      this.mayEdit = !!(this.Descriptor?.CanEdit ?? this.CanEdit);
    }
    if (changes.Locked) this.lock(changes.Locked.firstChange);
    if (changes.Refresh && this.Refresh && this.isStarted) {
      edited.Descriptor.ValueContext!.Options = this.Refresh;
    }
    // A text in the place of a number is no limit.
    const MinExternalLimit = finiteNumber(this.MinExternalLimit);
    const MaxExternalLimit = finiteNumber(this.MaxExternalLimit);
    const limits = JsonUtils.removeNull({ MinExternalLimit, MaxExternalLimit });
    Object.assign(edited.neighbours, limits, { ExternalLimitOverlap: this.ExternalLimitOverlap });
    const isNews = Object.keys(changes).some((name) => name !== 'value');
    if (this.isStarted && isNews) this.checkSoon();
  }

  ngOnInit(): void {
    if (!this.edited.Descriptor) this.describe();
    if (this.Pre && this.Post) this.edited.bind(this.Pre(this.transformed));
    // Corrections change records that are just being drawn.
    this.after(0, 'start', () => this.start());
  }

  /** Outputs still reach the host here, and no later. */
  ngOnDestroy(): void {
    this.waiting.unsubscribe();
    if (this.isStarted) {
      this.edited.leave();
      this.edited.settle();
    }
    for (const pause of this.pauses.values()) clearTimeout(pause);
    if (this.Pre && this.Post)
      this.PostChange.emit(this.Post({ ...this.transformed, descriptor: null }));
    this.onFieldIdError.emit({ id: this.FieldId, error: null });
    this.isStarted = false;
  }

  protected typed(text: string): void {
    this.edited.type(text);
  }

  leave(): void {
    this.edited.leave();
  }

  // What the edited value says

  change(value: unknown): void {
    this.zone.run(() => this.valueChange.emit(value));
    this.publish();
  }

  type(isTyping: boolean): void {
    this.typing.tell(this, isTyping);
  }

  judge(error: string): void {
    if (error) this.onError.emit(error);
    this.onFieldIdError.emit({ id: this.FieldId, error: error || null });
  }

  note(line: string): void {
    if (this.Log) this.logger.debug(`${this.edited.Descriptor.Path} ${line}`);
  }

  private start(): void {
    this.isStarted = true;
    this.edited.start(this.CheckForErrorOnInit);
    this.publish();
    const { Data, ...descriptor } = this.edited.Descriptor;
    this.note(JSON.stringify({ ...descriptor, Data: this.Masked ? '***' : Data }));
  }

  private describe(): void {
    this.edited.describe(completeDescriptor(this), this.NumOfStepDecimal);
  }

  private lock(atOnce: boolean): void {
    const set = () => (this.IsLocked = !!this.Locked);
    if (atOnce) set();
    else this.after(settlingPause, 'lock', set);
  }

  /** Another value has moved a limit. This one gives way in a moment, or when nobody types any more. */
  protected checkSoon(): void {
    this.after(settlingPause, 'check', () => {
      if (this.edited.OnCheckForError()) return;
      this.after(correctionPause, 'correction', () => {
        if (!this.typing.isGoingOn) this.edited.settle();
      });
    });
  }

  private publish(): void {
    if (!this.PublishId || this.Masked) return;
    ConfigurationHandler.GetInstance().PublishEditorValue(this.PublishId, this.ParamValue);
  }

  private get transformed(): Transformed {
    const { ParamValue: value, Descriptor: descriptor } = this.edited;
    return { value, descriptor, logger: this.logger };
  }

  /** A page has many editors: it is looked at again once for all whose pauses end together. */
  private after(milliseconds: number, name: string, action: () => void): void {
    clearTimeout(this.pauses.get(name));
    const act = () => {
      action();
      this.view.markForCheck();
    };
    this.zone.runOutsideAngular(() => this.pauses.set(name, setTimeout(act, milliseconds)));
  }
}
