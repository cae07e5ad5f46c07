import { Component, Input, type OnChanges, output, type SimpleChanges } from '@angular/core';
import { ConfigurationConverter, type ValueConverter } from '@app/config-model';
import { type Descriptor, FormFieldUnit, type ValueContext } from '@app/model';

const zone = 'NavigationProfileInstance.UserParameters.GpsDefinedZones[{0}]';

/** Angles that go once round, in radians: robots count them from another origin than people. */
const circles: Partial<Record<string, (context: ValueContext) => void>> = {
  [`${zone}.AngleStep`]: (context) => {
    if (context.Max != null) context.Max = 6.26574;
  },
  [`${zone}.AngleOffset`]: (context) => {
    if (context.Min != null) context.Min = 1.5708;
    if (context.Max != null) context.Max = 7.83654;
    context.DisplayUnit = FormFieldUnit.DegreeEast;
    context.Inverse = true;
  },
};

/**
 * Lets the editor inside it work in the unit that people read, while the host has the document's:
 *
 *     <parameter-editor-converter #metres [Descriptor]="..." [value]="..." (valueChange)="...">
 *       <parameter-editor [Descriptor]="metres.Descriptor" [value]="metres.convertedValue"
 *         (valueChange)="metres.onValueChange($event)" />
 *     </parameter-editor-converter>
 *
 * Bind the descriptor that the configuration holds: a new one at each look would start the editor again each time.
 */
@Component({
  selector: 'parameter-editor-converter',
  template: '<ng-content />',
  styles: ':host { display: block; }',
  host: { class: 'parameter-editor' },
})
export class ParameterEditorConverterBaseComponent implements OnChanges {
  /** Becomes a copy with limits in the unit that is shown. */
  @Input() Descriptor: Descriptor | null | undefined = null;
  @Input('value') Value: unknown = null;
  readonly ValueChange = output<unknown>({ alias: 'valueChange' });

  convertedValue: unknown = null;
  private toDisplayUnit: ValueConverter | null = null;
  private toUnit: ValueConverter | null = null;
  /** What the document had at first: rounding on the way there and back must not change it. */
  private received: unknown;

  ngOnChanges({ Descriptor, Value }: SimpleChanges<ParameterEditorConverterBaseComponent>): void {
    if (Descriptor && this.Descriptor) this.setDescriptor(this.Descriptor);
    if (this.Value != null && (Value || Descriptor)) this.convertedValue = this.shown(this.Value);
  }

  onValueChange(shown: unknown): void {
    // Somebody has typed over nothing, in vain.
    const value = shown == null ? shown : this.stored(shown);
    if ((shown != null && value == null) || String(value) === String(this.Value)) return;
    this.convertedValue = shown;
    this.Value = value;
    this.ValueChange.emit(value);
  }

  private setDescriptor(bound: Descriptor): void {
    const context = { ...bound.ValueContext };
    this.Descriptor = { ...bound, ValueContext: context };
    this.received = this.Value;
    const { GetConverter } = ConfigurationConverter.getInstance();
    circles[bound.Path ?? '']?.(context);
    this.toDisplayUnit = GetConverter(this.Descriptor, 'ToDisplayUnit');
    this.toUnit = GetConverter(this.Descriptor, 'ToUnit');
    if (!this.toDisplayUnit) return;
    if (context.Min != null) context.Min = this.toDisplayUnit(context.Min);
    if (context.Max != null) context.Max = this.toDisplayUnit(context.Max);
  }

  private shown(value: unknown): unknown {
    const { Inverse = false, Decimals } = this.Descriptor?.ValueContext ?? {};
    return this.toDisplayUnit ? this.toDisplayUnit(Number(value), Inverse, Decimals) : value;
  }

  /** 45 degrees, changed to 46 and back, are the document's 0.7853982 again and not 0.78539816. */
  private stored(shown: unknown): unknown {
    if (!this.toUnit) return shown;
    if (this.received != null && this.shown(this.received) === Number(shown)) return this.received;
    return this.toUnit(Number(shown), this.Descriptor?.ValueContext?.Inverse);
  }
}
