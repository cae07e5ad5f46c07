import { Component, input } from '@angular/core';
import type { StepItem } from './step-item';

/** The place of a header that is still to come. */
@Component({
  selector: 'custom-header-tabs',
  template: '<div class="custom-stepper custom-header-tabs">CUSTOM HEADER TABS</div>',
  styles: '.custom-header-tabs { display: grid; place-items: center; height: 48px; }',
})
export class CustomHeaderTabsComponent {
  readonly Items = input<StepItem[] | null>(null);
  readonly Index = input(0);
}
