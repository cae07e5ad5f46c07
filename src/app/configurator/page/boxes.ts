import {
  ChangeDetectionStrategy,
  Component,
  effect,
  type ElementRef,
  inject,
  Input,
  NgZone,
  viewChild,
} from '@angular/core';
import { DescriptorValueLabelPipe, PlatformService, text } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';
import type { ConfiguratorBase } from '../document/base';
import { boxesOf, coilChannel, type ElementBox, rtkBaseBox } from './element-boxes';

/** More than most sites have. The boxes of a large one are made while the user comes nearer. */
const atOnce = 30;
const oneStep = 10;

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

  private readonly zone = inject(NgZone);
  private readonly rest = viewChild<ElementRef<HTMLElement>>('rest');
  protected limit = atOnce;

  constructor() {
    effect((onCleanup) => {
      const rest = this.rest()?.nativeElement;
      if (!rest) return;
      const root = rest.closest('.scroller');
      const observer = new IntersectionObserver(
        (entries) => {
          if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
          this.zone.run(() => (this.limit += oneStep));
          // It only tells of changes, and may be near still.
          observer.unobserve(rest);
          observer.observe(rest);
        },
        { root, rootMargin: '1000px' },
      );
      observer.observe(rest);
      onCleanup(() => observer.disconnect());
    });
  }

  /** Made anew at each look: editors change the records in place. */
  protected get boxes(): ElementBox[] {
    const { configData, elements, RDRole, TechnicianRole } = this.configurator;
    if (!configData) return [];
    const base = RDRole || TechnicianRole ? rtkBaseBox(configData) : null;
    const boxes = elements.slice(0, this.limit).flatMap((element) => boxesOf(element, configData));
    return base ? [base, ...boxes] : boxes;
  }
}
