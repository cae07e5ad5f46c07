/*
 * Draws one parameter editor for each entry of a table of samples, to show the kinds of value in
 * their different states. Small helpers build the descriptors, and several samples share one
 * descriptor and differ in value or state alone. The component copies the initial values into an
 * object keyed by sample name. A change from an editor goes into that object, which feeds the
 * editor again, and into a signal that shows what was told.
 */
import { Component, signal } from '@angular/core';
import { Sample } from '@app/controls/gallery/sample';
import {
  CustomButton,
  type Descriptor,
  FormFieldUnit,
  PropertyEditorType,
  type ValueContext,
} from '@app/model';
import { ParameterEditorComponent } from '../value/parameter-editor';

interface Shown {
  /**
   * Serves as the key for tracking, for the value and for what was told, so two samples must not
   * share it.
   */
  name: string;
  caption: string;
  descriptor: Descriptor;
  value: unknown;
  /**
   * Without a label the editor is given null as its default translation.
   */
  label?: string;
  locked?: boolean;
  masked?: boolean;
  /**
   * Handed on as it is, so undefined reaches the editor when it is left out; locked, masked and
   * removable are turned into false instead.
   */
  required?: boolean;
  removable?: boolean;
  /**
   * Falls back to 0 in the template.
   */
  style?: CustomButton;
}

const kinds = PropertyEditorType;

/**
 * Type stays 'Float' unless given, even for toggles, selectors and times; the text samples pass
 * 'String'. Entries in more win over the Editor given first.
 */
const descriptor = (Editor: PropertyEditorType, more: ValueContext = {}, Type = 'Float') => ({
  IsValueContextValid: true,
  CanEdit: true,
  Type,
  ValueContext: { Editor, ...more },
});

/**
 * Shared limits; cycle and optional spread them and then raise Min to their own value.
 */
const minutes = { Min: 0, Max: 600, Step: 5, Unit: FormFieldUnit.Minute };
/**
 * Min comes after the spread, so 30 replaces 0. A value of 0 would then be out of range, but
 * IgnoreCheckForValue exempts it. The samples use 600, the upper limit, and 33, which lies between
 * the steps 30 and 35.
 */
const cycle = descriptor(kinds.NUMBER, { ...minutes, IgnoreCheckForValue: 0, Min: 30 });
/**
 * The sample's 0.45 is five steps of 0.05 above the lowest speed.
 */
const speed = { Min: 0.2, Max: 1, Step: 0.05, Unit: FormFieldUnit.MeterSecond };
/**
 * MaxLength is 32, while the locked sample 'long-name' holds 38 characters: it shows a text longer
 * than could be entered.
 */
const name = descriptor(kinds.STRING, { MaxLength: 32, Required: true }, 'String');
/**
 * The two ranges meet at 30, where the first sample starts: going down leads to 27.5 with one
 * decimal, going up to 35 with none. The sliders use the same ranges and start at 45, inside the
 * second one.
 */
const heights = {
  Min: 20,
  Max: 100,
  Unit: FormFieldUnit.MilliMeter,
  RangeList: [
    { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
    { Min: 30, Max: 100, Step: 5, DecimalNb: 0 },
  ],
};
/**
 * Long enough to show how a label wraps or is cut, next to a number, a text, a selector and a
 * locked switch.
 */
const german = 'Mindestbetriebstemperatur für die automatische Wiederaufnahme der Mäharbeiten';
/**
 * Shared by four samples. 'Sideways' is not among these values, which shows a selector whose value
 * matches no option, and 'Shortest' has the longest label.
 */
const wayBack = descriptor(kinds.SELECTOR, {
  Options: {
    Items: [
      { Label: 'Clockwise', Value: 'ClockWise' },
      { Label: 'Counter-clockwise', Value: 'CounterClockWise' },
      { Label: 'Kürzester Weg entlang des Begrenzungsdrahtes', Value: 'Shortest' },
    ],
  },
});
/**
 * DefaultValue belongs to the descriptor itself, not to its ValueContext. It lies below the Min of
 * 10, so 0 means the default and cannot be mistaken for an ordinary value; the other sample starts
 * at 45.
 */
const optional = {
  ...descriptor(kinds.NUMBER_OR_DEFAULT, { ...minutes, Min: 10 }),
  DefaultValue: 0,
};
/**
 * A sample may replace the limits, as the one in minutes does with a Max of 600: its 125 is 2
 * hours and 5 minutes. The one in seconds keeps 5400, which is 1:30:00, and shows 3725, which is
 * 1:02:05.
 */
const clock = (more: ValueContext) => descriptor(kinds.TIME, { Min: 0, Max: 5400, ...more });

/**
 * The order here is the order on the page. The samples include values outside the usual range that
 * are still allowed, such as -1 for a track from 0 to 100, and a PIN kept as the text '0042',
 * because a number would lose its leading zeros.
 */
const samples: Shown[] = [
  { name: 'cycle', caption: 'Number', label: 'Longest cycle', descriptor: cycle, value: 45 },
  { name: 'limit', caption: 'At its limit', label: 'Cycle', descriptor: cycle, value: 600 },
  { name: 'off-step', caption: 'Between two steps', label: 'Cycle', descriptor: cycle, value: 33 },
  {
    name: 'speed',
    caption: 'Decimals',
    label: 'Normal speed',
    descriptor: descriptor(kinds.NUMBER, speed),
    value: 0.45,
  },
  {
    name: 'height',
    caption: 'Ranges: 2.5 up to 30, then 5',
    label: 'Cutting height',
    descriptor: descriptor(kinds.NUMBER, heights),
    value: 30,
  },
  {
    name: 'track',
    caption: '0 to 100, or -1',
    label: 'Highest track',
    descriptor: descriptor(kinds.NUMBER, { Min: 0, Max: 100, Step: 1, IgnoreCheckForValue: -1 }),
    value: -1,
  },
  {
    name: 'german',
    caption: 'Long label, to be removed',
    label: german,
    descriptor: descriptor(kinds.NUMBER, {
      Min: -15,
      Max: 25,
      Step: 1,
      Unit: FormFieldUnit.Celsius,
    }),
    value: 5,
    removable: true,
  },
  { name: 'missing', caption: 'Without a value', label: 'Cycle', descriptor: cycle, value: null },
  {
    name: 'locked',
    caption: 'Locked',
    label: 'Longest cycle',
    descriptor: cycle,
    value: 45,
    locked: true,
  },
  { name: 'default', caption: 'Default', label: 'Timeout', descriptor: optional, value: 0 },
  { name: 'no-default', caption: 'No default', label: 'Timeout', descriptor: optional, value: 45 },
  { name: 'name', caption: 'Text', label: 'Name', descriptor: name, value: 'Great Meadow' },
  { name: 'nameless', caption: 'Failing', label: german, descriptor: name, value: '' },
  {
    name: 'long-name',
    caption: 'Locked',
    label: 'Name',
    descriptor: name,
    value: 'Obstwiese hinter dem Gemeindehaus Nord',
    locked: true,
  },
  {
    name: 'pin',
    caption: 'Masked',
    label: 'PIN code',
    descriptor: descriptor(
      kinds.STRING,
      { MinLength: 4, MaxLength: 4, RestrictedSymbols: '[0-9]' },
      'String',
    ),
    value: '0042',
    masked: true,
    required: true,
  },
  {
    name: 'latitude',
    caption: 'Coordinates',
    label: 'Latitude',
    descriptor: descriptor(kinds.LATITUDE),
    value: 50.66831234,
  },
  {
    name: 'heading',
    caption: 'Heading',
    label: 'Heading',
    descriptor: descriptor(kinds.HEADING),
    value: 359,
  },
  {
    name: 'choice',
    caption: 'Options',
    label: 'Way back',
    descriptor: wayBack,
    value: 'ClockWise',
  },
  { name: 'long', caption: 'Long option', label: german, descriptor: wayBack, value: 'Shortest' },
  {
    name: 'locked-choice',
    caption: 'Locked',
    label: 'Way back',
    descriptor: wayBack,
    value: 'ClockWise',
    locked: true,
  },
  {
    name: 'unknown',
    caption: 'A value that is no option',
    label: 'Way back',
    descriptor: wayBack,
    value: 'Sideways',
  },
  {
    name: 'switch',
    caption: 'Switch',
    label: 'Solar charging',
    descriptor: descriptor(kinds.TOGGLE),
    value: true,
  },
  {
    name: 'locked-switch',
    caption: 'Locked',
    label: german,
    descriptor: descriptor(kinds.TOGGLE),
    value: true,
    locked: true,
  },
  {
    name: 'head',
    caption: 'Cutting head',
    descriptor: descriptor(kinds.BUTTON),
    value: true,
    style: CustomButton.CuttingHead,
  },
  {
    name: 'locked-button',
    caption: 'Locked',
    descriptor: descriptor(kinds.BUTTON),
    value: false,
    locked: true,
  },
  {
    name: 'slider',
    caption: 'Slider',
    label: 'Cutting height',
    descriptor: descriptor(kinds.SLIDER, heights),
    value: 45,
  },
  {
    name: 'locked-slider',
    caption: 'Locked',
    label: 'Cutting height',
    descriptor: descriptor(kinds.SLIDER, heights),
    value: 45,
    locked: true,
  },
  {
    name: 'time',
    caption: 'Minutes',
    descriptor: clock({ Unit: FormFieldUnit.Minute, DisplayTimeFormat: 'HH:MM', Max: 600 }),
    value: 125,
  },
  {
    name: 'seconds',
    caption: 'Seconds',
    descriptor: clock({ Unit: FormFieldUnit.Second, DisplayTimeFormat: 'HH:MM:SS' }),
    value: 3725,
  },
  {
    name: 'locked-time',
    caption: 'Locked',
    descriptor: clock({ Unit: FormFieldUnit.Minute }),
    value: 60,
    locked: true,
  },
  {
    name: 'none',
    caption: 'A kind without an editor',
    descriptor: descriptor(kinds.ARRAY),
    value: [],
  },
];

/** Every kind of value in every state that people meet. */
@Component({
  selector: 'app-value-editors-section',
  imports: [ParameterEditorComponent, Sample],
  template: `
    @for (sample of samples; track sample.name) {
      <app-sample [caption]="sample.caption" [id]="sample.name" [told]="told()[sample.name]">
        <parameter-editor
          [Descriptor]="sample.descriptor"
          [value]="values[sample.name]"
          [DefaultTranslation]="sample.label ?? null"
          [IsLocked]="!!sample.locked"
          [Masked]="!!sample.masked"
          [Required]="sample.required"
          [ShowDeleteBtn]="!!sample.removable"
          [CustomButtonStyle]="sample.style ?? 0"
          (valueChange)="change(sample.name, $event)"
          (onDeleteBtn)="change(sample.name, 'removed')"
        />
      </app-sample>
    }
  `,
})
export class ValueEditors {
  readonly samples = samples;
  /**
   * Empty at first, so a sample tells nothing until its editor has sent something.
   */
  readonly told = signal<Record<string, unknown>>({});
  /**
   * Made anew with the component, so edits do not reach the table and are gone when the section is
   * opened again.
   */
  readonly values = Object.fromEntries(samples.map((sample) => [sample.name, sample.value]));

  /**
   * Takes both events of an editor; the delete button arrives here as the text 'removed'.
   */
  change(sample: string, value: unknown): void {
    this.values[sample] = value;
    // A signal compares by identity, so a changed copy is needed for the page to notice.
    this.told.update((told) => ({ ...told, [sample]: value }));
  }
}
