import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import {
  CustomPressButtonComponent,
  CustomSliderComponent,
  CustomSwitchComponent,
  CustomTextfieldComponent,
  CustomTimePickerComponent,
} from '@app/controls';
import { text, TranslationPipe, unitText } from '@app/core';
import { FormFieldUnit, PropertyEditorType, type ValueContext, type ValueOption } from '@app/model';
import { Keyboard, TapDirective } from '@app/platform';
import { ParameterHelper } from '../settings/parameter-helper';
import { ParameterEditorBaseComponent } from './parameter-editor-base';
import { isDigits } from './rules';
import { StepButtonDirective } from './step-button';

const { NUMBER, NUMBER_OR_DEFAULT, STRING, LATITUDE, LONGITUDE, HEADING } = PropertyEditorType;
const { TOGGLE, BUTTON, SLIDER, TIME, SELECTOR } = PropertyEditorType;

type Layout = 'field' | 'selector' | 'toggle' | 'button' | 'slider' | 'time';

const layouts: Partial<Record<PropertyEditorType, Layout>> = {
  [STRING]: 'field',
  [NUMBER]: 'field',
  [NUMBER_OR_DEFAULT]: 'field',
  [LATITUDE]: 'field',
  [LONGITUDE]: 'field',
  [HEADING]: 'field',
  [SELECTOR]: 'selector',
  [TOGGLE]: 'toggle',
  [BUTTON]: 'button',
  [SLIDER]: 'slider',
  [TIME]: 'time',
};

/**
 * One value with the control that its descriptor asks for. The host writes each `valueChange` into
 * its record with `writeValue` and binds the record's value back.
 *
 * Fields, switches and selectors show the descriptor's label, or `DefaultTranslation` where that
 * has no text; `""` leaves the label to the host. Beside sliders, press buttons and time wheels the
 * host always writes it, and the value too.
 */
@Component({
  selector: 'parameter-editor',
  imports: [
    CustomPressButtonComponent,
    CustomSliderComponent,
    CustomSwitchComponent,
    CustomTextfieldComponent,
    CustomTimePickerComponent,
    StepButtonDirective,
    TapDirective,
    TranslationPipe,
  ],
  templateUrl: './parameter-editor.html',
  styleUrl: './parameter-editor.scss',
  // The control inside has the name.
  host: { class: 'parameter-editor', '[attr.aria-label]': 'null' },
  // Descriptors and their options change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ParameterEditorComponent extends ParameterEditorBaseComponent {
  private readonly helper = inject(ParameterHelper);
  private readonly keyboard = inject(Keyboard);
  private readonly SelectorTrigger = viewChild<ElementRef<HTMLElement>>('SelectorTrigger');
  private isMenuOpen = false;
  /** The wheels want a new record for each wish, and none for what they have said themselves. */
  private time: { time: number | null; min: number | null; max: number | null; touched: boolean } =
    { time: null, min: null, max: null, touched: false };

  protected get context(): ValueContext {
    return this.edited.Descriptor.ValueContext ?? {};
  }

  protected get layout(): Layout | undefined {
    return this.context.Editor && layouts[this.context.Editor];
  }

  protected get isOptional(): boolean {
    return this.context.Editor === NUMBER_OR_DEFAULT;
  }

  protected get shownLabel(): string {
    const { Label } = this.edited.Descriptor;
    const english = this.DefaultTranslation ?? '';
    return Label ? text(Label, english) : english;
  }

  protected get spokenName(): string {
    return this.Name ?? this.shownLabel;
  }

  protected get error(): string {
    return this.isEditable ? this.edited.Error : '';
  }

  /** Sliders, wheels and switches look locked by themselves. */
  protected get hasPadlock(): boolean {
    return ['field', 'selector', 'button'].includes(this.layout ?? '');
  }

  protected get defaultText(): string {
    const { DefaultLabel } = this.context;
    return DefaultLabel ? text(DefaultLabel, 'Default') : 'Default';
  }

  protected get unit(): string {
    return this.context.Editor === STRING ? '' : unitText(this.edited.Descriptor);
  }

  /** Number pads have no minus, and some no point. */
  protected get keyboardType(): string | undefined {
    const { Min, IgnoreCheckForValue, RestrictedSymbols } = this.context;
    if (!this.edited.isNumber) return isDigits(RestrictedSymbols) ? 'integer' : undefined;
    if ((Min ?? -1) < 0 || (IgnoreCheckForValue ?? 0) < 0) return undefined;
    return this.edited.isWhole ? 'integer' : 'number';
  }

  protected get lengthLimit(): number {
    const usual = this.context.Editor === NUMBER || this.isOptional ? 10 : 1000;
    return this.context.MaxLength ?? usual;
  }

  protected get hasSteps(): boolean {
    return this.isEditable && this.edited.isNumber && (this.ShowIncrementBtn ?? true);
  }

  protected get isRemovable(): boolean {
    return this.isEditable && !!this.ShowDeleteBtn && this.context.Editor === NUMBER;
  }

  protected get option(): ValueOption | undefined {
    return this.context.Options?.Items?.find(({ Value }) => Value === this.ParamValue);
  }

  protected get ShowTimeInSeconds(): boolean {
    return (this.context.Unit ?? FormFieldUnit.Second) === FormFieldUnit.Second;
  }

  protected get InfoTime() {
    const time = this.ParamValue == null ? null : Number(this.ParamValue);
    const { Min: min = null, Max: max = null } = this.context;
    const { time: shown, min: from, max: to } = this.time;
    if (time !== shown || min !== from || max !== to) {
      this.time = { time, min, max, touched: false };
    }
    return this.time;
  }

  protected labelOf({ Label }: ValueOption): string {
    return this.context.Options?.IsTranslated ? text(Label) : Label;
  }

  /** Whoever looks at another window for a moment, or takes a call, is still in the field. */
  protected leaveField({ target }: FocusEvent): void {
    const field = target as HTMLInputElement;
    if (field === document.activeElement) return;
    this.leave();
    // What was typed since the last redraw is unknown there: the earlier text would be no news.
    field.value = this.edited.text;
  }

  protected OnKeypress(): void {
    const symbols = this.context.RestrictedSymbols;
    const usual = this.edited.isNumber ? '[0-9.,-]' : '[-A-Za-z0-9_ ]';
    this.helper.Restrict(this.edited.text, symbols ?? usual, () => this.edited.leave());
    this.keyboard.dismiss();
  }

  protected stepBy(direction: 1 | -1): void {
    if (this.isEditable) this.edited.step(direction);
  }

  protected async OnSelect(): Promise<void> {
    const items = this.context.Options?.Items ?? [];
    const anchor = this.SelectorTrigger()?.nativeElement;
    if (!this.isEditable || !items.length || !anchor || this.isMenuOpen) return;
    this.isMenuOpen = true;
    try {
      const index = await this.helper.OnSelect(
        items.map((item) => this.labelOf(item)),
        anchor,
      );
      if (index >= 0 && this.isStarted) this.edited.take(items[index].Value, true);
    } finally {
      this.isMenuOpen = false;
    }
  }

  protected OnToggle(on: boolean): void {
    if (this.isEditable && on !== this.ParamValue) this.edited.take(on, true);
  }

  protected OnPressButton(on: boolean): void {
    if (on !== this.ParamValue) this.edited.take(on);
  }

  protected OnTimeChange(time: number): void {
    this.time.time = time;
    this.edited.take(time);
    // Wheels know nothing of a neighbour: where it is in the way, they turn back.
    this.checkSoon();
  }
}
