import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  effect,
  type ElementRef,
  inject,
  Input,
  viewChild,
} from '@angular/core';
import { DescriptorValueLabelPipe, PlatformService, text } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';
import type { ConfiguratorBase } from '../document/configurator-base';
import { boxesOf, coilChannel, type ElementBox, rtkBaseBox } from './element-boxes';

/**
 * More than most sites have. A larger one begins with what a screen shows, and the other boxes are made while the user
 * comes nearer: a few with each frame, which nobody notices, or more when somebody has jumped to where none are yet.
 */
const atOnce = 30;
const atFirst = 10;
const ahead = 1000;
const oneStep = 2;
const oneJump = 20;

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

  private readonly changes = inject(ChangeDetectorRef);
  private readonly rest = viewChild<ElementRef<HTMLElement>>('rest');
  private made = atFirst;

  constructor() {
    effect((onCleanup) => {
      const rest = this.rest()?.nativeElement;
      if (!rest) return;
      const root = rest.closest('.scroller');
      const observer = new IntersectionObserver(
        (entries) => {
          const { isIntersecting, boundingClientRect, rootBounds } = entries.at(-1)!;
          if (!isIntersecting) return;
          const isInSight = boundingClientRect.top < rootBounds!.bottom - ahead;
          this.made += isInSight ? oneJump : oneStep;
          // Nothing else on the page has changed.
          this.changes.detectChanges();
          // It only tells of changes, and may be near still.
          observer.unobserve(rest);
          observer.observe(rest);
        },
        { root, rootMargin: `${ahead}px` },
      );
      observer.observe(rest);
      onCleanup(() => observer.disconnect());
    });
  }

  protected get limit(): number {
    return this.configurator.elements.length > atOnce ? this.made : atOnce;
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
