/*
 * Lays out press buttons and linear progress bars in their different states, with fixed values and
 * colours. The events of some of them are written to two signals, and the samples show these as
 * what was last told.
 */
import { Component, signal } from '@angular/core';
import { CustomButton } from '@app/model';
import { CustomPressButtonComponent } from '../fields/press-button';
import { CustomProgressBarLinearComponent } from '../gauges/progress-bar-linear';
import { Sample } from './sample';

/**
 * A constant pressed value does not freeze a button: it sets the starting state, and a tap still
 * turns the button over, because the component keeps a state of its own. The locked ones ignore
 * the tap and emit nothing.
 */
@Component({
  selector: 'app-bars-and-buttons-section',
  imports: [CustomPressButtonComponent, CustomProgressBarLinearComponent, Sample],
  template: `
    <app-sample caption="Press button, large and small" id="press-button" [told]="told()">
      <custom-press-button aria-label="Lights" [size]="48" (onPressed)="told.set($event)" />
      <custom-press-button aria-label="Lights" [size]="48" [pressed]="true" />
      <custom-press-button aria-label="Lights" />
      <custom-press-button aria-label="Lights" [pressed]="true" />
    </app-sample>
    <app-sample caption="Locked" id="locked-press-button" [told]="told()">
      @for (on of [false, true]; track on) {
        <custom-press-button
          aria-label="Lights"
          [size]="48"
          [pressed]="on"
          [Locked]="true"
          (onPressed)="told.set($event)"
        />
      }
    </app-sample>
    <app-sample caption="Cutting heads, the second one turns">
      @for (on of [false, true]; track on) {
        <custom-press-button
          aria-label="Cutting head"
          [size]="48"
          [buttonStyle]="CustomButton.CuttingHead"
          [pressed]="on"
        />
      }
      <custom-press-button
        aria-label="Cutting head"
        [size]="80"
        [buttonStyle]="CustomButton.CuttingHead"
        [pressed]="true"
      />
    </app-sample>
    <app-sample caption="Shares of a cycle" [told]="share()">
      <div class="bars">
        @for (bar of bars; track bar.color) {
          <custom-progress-bar-linear
            aria-label="Share"
            [percentage]="bar.percentage"
            [color]="bar.color"
            (onProgressClick)="share.set($event)"
          />
        }
        <custom-progress-bar-linear
          aria-label="Share"
          color="#2F75F4"
          [percentage]="30"
          [filled]="false"
          [height]="12"
        />
      </div>
    </app-sample>
  `,
  styles: `
    custom-press-button {
      margin: var(--space-2);
    }

    .bars {
      display: grid;
      gap: var(--space-2);
    }
  `,
})
export class BarsAndButtonsSection {
  /**
   * A template can reach members of its class but not imports, so the enum has to be a field here.
   */
  readonly CustomButton = CustomButton;
  /**
   * Shared by the first large button and the locked pair. Tapping the large one changes the text
   * under both samples; tapping a locked one leaves it as it was.
   */
  readonly told = signal<boolean | undefined>(undefined);
  /**
   * Stays undefined until one of the bars from the list is clicked. The unfilled bar below them
   * has no handler and does not change it.
   */
  readonly share = signal<number | undefined>(undefined);
  /**
   * Both ends of the scale are here, along with fractions close to them: 2.25 is a narrow sliver
   * beside an empty bar, and 97.4 is just short of a full one.
   */
  readonly bars = [
    { percentage: 0, color: '#058664' },
    { percentage: 2.25, color: '#058664' },
    { percentage: 50, color: '#95B9D9' },
    { percentage: 97.4, color: '#2A2A2A' },
    { percentage: 100, color: '#FFAD33' },
  ];
}
