/*
 * Shows the parts that wrap a value editor, working on one plain object, zone. The converter and
 * the wrapper hand an adapted descriptor and value to the editor inside them and take its changes
 * back, while the array editor works on the list it is given. The last sample joins two editors
 * through the ConfigurationHandler: the toggle publishes its value under a key, and an exclusion
 * in the other's options refers to that key.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Sample } from '@app/controls/gallery/sample';
import { ConfigurationHandler } from '@app/config-model';
import { type Descriptor, FormFieldUnit, PropertyEditorType, type ValueContext } from '@app/model';
import { ParameterEditorArrayComponent } from '../value/array';
import { ParameterEditorConverterBaseComponent } from '../value/converter';
import { ParameterEditorComponent } from '../value/parameter-editor';
import { ParameterEditorWrapperBaseComponent } from '../value/wrapper';

/**
 * The class has a field of the same name; the template means that field, while number() means this
 * path.
 */
const zone = 'NavigationProfileInstance.UserParameters.GpsDefinedZones[{0}]';
/**
 * The given context is spread last, so it can replace the defaults: connection turns NUMBER into
 * SELECTOR this way, though its Type stays 'Float'.
 */
const number = (Path: string, context: ValueContext): Descriptor => ({
  Path: `${zone}.${Path}`,
  Type: 'Float',
  CanEdit: true,
  IsValueContextValid: true,
  ValueContext: { Editor: PropertyEditorType.NUMBER, Step: 1, ...context },
});
/**
 * Values and limits are kept in radians: a Max of 3.14159265 stands for 180 degrees, and the
 * stored -1.57079637 is a quarter turn in the negative direction.
 */
const angles = { Unit: FormFieldUnit.Radian, DisplayUnit: FormFieldUnit.Degree, Inverse: true };
/**
 * A stored 0.07 is 7 centimetres, and limits of 0 and 1 metre are 0 and 100 centimetres.
 */
const lengths = { Unit: FormFieldUnit.Meter, DisplayUnit: FormFieldUnit.CentiMeter };

/** What stands around a value editor: another unit, options that go away, a list. */
@Component({
  selector: 'app-lists-and-units-section',
  imports: [
    ParameterEditorArrayComponent,
    ParameterEditorComponent,
    ParameterEditorConverterBaseComponent,
    ParameterEditorWrapperBaseComponent,
    Sample,
  ],
  template: `
    <app-sample caption="Metres as centimetres" id="shift" [told]="zone.shift">
      <parameter-editor-converter
        #converter
        [Descriptor]="shift"
        [value]="zone.shift"
        (valueChange)="zone.shift = $any($event)"
      >
        <parameter-editor
          DefaultTranslation="Shift of each pass"
          [Descriptor]="converter.Descriptor"
          [value]="converter.convertedValue"
          (valueChange)="converter.onValueChange($event)"
        />
      </parameter-editor-converter>
    </app-sample>
    <app-sample caption="1, 2 or 4 directions" id="directions" [told]="shown(zone.directions)">
      <parameter-editor-array
        delCondition="onlyLast"
        DefaultTranslation=""
        [Descriptor]="direction"
        [values]="zone.directions"
      />
    </app-sample>
    <app-sample caption="Any number of values" id="free" [told]="shown(zone.free)">
      <parameter-editor-array DefaultTranslation="" [Descriptor]="free" [values]="zone.free" />
    </app-sample>
    <app-sample caption="The uplink offers a connection" id="connection" [told]="zone.connection">
      <parameter-editor
        [EditorType]="toggle"
        DefaultTranslation="Mobile uplink"
        PublishId="GalleryUplink"
        [value]="zone.uplink"
        (valueChange)="zone.uplink = !!$event"
      />
      <parameter-editor-wrapper
        #wrapper
        [Descriptor]="connection"
        [value]="zone.connection"
        (valueChange)="zone.connection = $any($event)"
      >
        <parameter-editor
          DefaultTranslation="Connection to the RTK base"
          [DescriptorModelShared]="true"
          [Descriptor]="wrapper.Descriptor"
          [value]="wrapper.Value"
          (valueChange)="wrapper.onValueChange($event)"
        />
      </parameter-editor-wrapper>
    </app-sample>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListsAndUnits {
  /**
   * Plain and mutable on purpose of the samples: the template assigns to shift, uplink and
   * connection, while the two lists keep their identity and change inside.
   */
  readonly zone = {
    shift: 0.07,
    directions: [0, -1.57079637],
    free: [3],
    uplink: true,
    connection: 'Mobile',
  };

  readonly toggle = PropertyEditorType.TOGGLE;
  readonly shift = number('StartOffsetIncrement', { Min: 0, Max: 1, ...lengths });
  readonly free = number('Free', { Min: 0, Max: 9, Occurences: 3 });
  /**
   * Just the sizes 1, 2 and 4 are described, each with a default list of that same length. The
   * four defaults lie 0.7853982 apart, which is 45 degrees. The second placeholder in the path is
   * for the place in the list.
   */
  readonly direction = number('AngleSteps[{1}]', {
    ...angles,
    ...{ Min: 0, Max: 3.14159265 },
    Occurences: [
      { Size: 1, DefaultValue: [0] },
      { Size: 2, DefaultValue: [0, -1.57079637] },
      { Size: 4, DefaultValue: [0, -0.7853982, -1.57079637, -2.3561945] },
    ],
  });
  /**
   * The Key has to match the PublishId of the toggle in the template. When false is published
   * under it, the 'Mobile' option is excluded.
   */
  readonly connection = number('Connection', {
    Editor: PropertyEditorType.SELECTOR,
    Options: {
      Items: [
        { Label: 'Wi-Fi', Value: 'Wifi' },
        { Label: 'Mobile network', Value: 'Mobile' },
      ],
      Exclusions: [{ ItemRef: 'Mobile', From: 'Editors', Key: 'GalleryUplink', Value: false }],
    },
  });

  constructor() {
    // Publishes the same value that zone.uplink starts with, so that the exclusion has something
    // to go by before anybody touches the toggle.
    ConfigurationHandler.GetInstance().PublishEditorValue('GalleryUplink', true);
  }

  /** The lists change in place, and samples look at new ones alone. */
  protected shown(values: unknown[]): string {
    // Joining gives a new text whenever an entry changes: 0 and -1.57079637 become '0
    // -1.57079637'.
    return values.join(' ');
  }
}
