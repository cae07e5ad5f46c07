/*
 * Shows the stepper with titles, going round, with its header below, and with a single slide. The
 * class is empty because everything is fixed in the template.
 */
import { Component } from '@angular/core';
import { CustomStepperComponent } from '../stepper/stepper';
import { Sample } from './sample';

/**
 * The slides are projected into the stepper but belong to this template, so their looks are set in
 * the styles here. Titled slides carry an element with the id "Title"; the numbered ones leave it
 * out. Slide counts from zero: 3 is the last of four.
 */
@Component({
  selector: 'app-stepper-section',
  imports: [CustomStepperComponent, Sample],
  template: `
    <app-sample caption="Three steps" id="three">
      <custom-stepper>
        <div class="slide"><b id="Title">Objekttyp</b>Which kind of object?</div>
        <div class="slide"><b id="Title">Benachbarte Flächen</b>What is beside it?</div>
        <div class="slide"><b id="Title">Übernahme der Einstellungen</b>All is ready.</div>
      </custom-stepper>
    </app-sample>
    <app-sample caption="Two steps, round and round" id="round">
      <custom-stepper [Infinite]="true">
        <div class="slide"><b id="Title">GPS Object Type</b>Type</div>
        <div class="slide"><b id="Title">GPS Object Parameters</b>Parameters</div>
      </custom-stepper>
    </app-sample>
    <app-sample caption="Without titles, header below, at its last slide" id="plain">
      <custom-stepper StepperHeaderPosition="bottom" [Slide]="3">
        @for (name of ['One', 'Two', 'Three', 'Four']; track name) {
          <div class="slide">{{ name }}</div>
        }
      </custom-stepper>
    </app-sample>
    <app-sample caption="One slide; tabs">
      <custom-stepper StepperHeaderType="tabs"><div class="slide">Alone</div></custom-stepper>
    </app-sample>
  `,
  styles: `
    .slide {
      display: grid;
      place-items: center;
      min-height: 120px;
      background: var(--ground);
      border-radius: var(--radius-s);
    }
  `,
})
export class StepperSection {}
