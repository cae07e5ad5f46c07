import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { DescriptorValueLabelPipe, PlatformService, text } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';
import type { ConfiguratorBase } from '../document/base';
import { boxesOf, coilChannel, type ElementBox, rtkBaseBox } from './element-boxes';

/** A box for each element of the configuration, in the order of the schema. */
@Component({
  selector: 'configurator-boxes',
  imports: [DescriptorValueLabelPipe, TapDirective],
  templateUrl: './boxes.html',
  styleUrls: ['./kinds.scss', './box.scss', './boxes.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElementBoxes {
  @Input({ required: true }) configurator!: ConfiguratorBase;

  protected readonly isTablet = inject(PlatformService).isTablet();
  protected readonly picture = pictureUrl;
  protected readonly text = text;
  protected readonly coilChannel = coilChannel;

  /** Made anew at each look: editors change the records in place. */
  protected get boxes(): ElementBox[] {
    const { configData, elements, RDRole, TechnicianRole } = this.configurator;
    if (!configData) return [];
    const base = RDRole || TechnicianRole ? rtkBaseBox(configData) : null;
    const boxes = elements.flatMap((element) => boxesOf(element, configData));
    return base ? [base, ...boxes] : boxes;
  }
}
