/*
 * Shows the ring gauge in its modes, colours and edge cases. Apart from the first sample, whose
 * score switches between two values, the inputs are constant. The colours follow from the default
 * thresholds of the gauge, so a change there shows up here.
 */
import { Component, signal } from '@angular/core';
import { CircularProgressBarComponent } from '../gauges/circular-progress-bar';
import { Sample } from './sample';

/**
 * In the last sample null counts as 0, −30 is measured by its size and reads 30, and 0.46 with one
 * decimal reads "≈0.5". The gauge with the needle carries its number in the title, since its own
 * text is switched off. The class "dark" works by setting --card and --text-soft, which Sample
 * uses for its ground and its caption.
 */
@Component({
  selector: 'app-ring-gauge-section',
  imports: [CircularProgressBarComponent, Sample],
  template: `
    <app-sample caption="A score of 20; tap to change it">
      <button type="button" class="button button--quiet" (click)="next()">Change</button>
      <circular-progress-bar
        Title="Score"
        Append="/20"
        [Size]="120"
        [Progress]="score()"
        [Scale]="20"
      />
    </app-sample>
    <app-sample caption="Small ones on a dark ground, titles in German" class="dark">
      <div class="four">
        @for (gauge of gauges; track gauge.title) {
          <circular-progress-bar
            Mode="mini"
            [Dark]="true"
            [Size]="80"
            [Title]="gauge.title"
            [Progress]="gauge.value"
          />
        }
      </div>
    </app-sample>
    <app-sample caption="Large, on a dark ground, with a subtitle" class="dark">
      <circular-progress-bar
        Mode="big"
        Title="Randprüfung"
        SubTitle="Übungswiese hinter dem Clubhaus"
        [Dark]="true"
        [Size]="200"
        [Progress]="100"
      />
    </app-sample>
    <app-sample caption="With a needle, in the brand's colour">
      <div style="height: 120px">
        <circular-progress-bar
          Title="0.46 m/s"
          [Progress]="0.46"
          [Scale]="1"
          [DisplayValueText]="false"
          [hasNeedle]="true"
          [ColouredByValue]="false"
          [adjustBrightness]="false"
          [BackgroundAlpha]="0.2"
        />
      </div>
    </app-sample>
    <app-sample caption="Nothing, below zero, one decimal with a text before it">
      <div class="four">
        <circular-progress-bar aria-label="Nothing" [Size]="80" [Progress]="null" />
        <circular-progress-bar aria-label="Below zero" [Size]="80" [Progress]="-30" />
        <circular-progress-bar
          aria-label="About"
          Prepend="≈"
          Append=""
          [Size]="80"
          [Progress]="0.46"
          [Scale]="1"
          [Decimals]="1"
        />
      </div>
    </app-sample>
  `,
  styles: `
    .four {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-4) var(--space-2);
    }

    .dark {
      --card: var(--brand);
      --text-soft: #ffffff;
    }
  `,
})
export class RingGaugeSection {
  /**
   * One for each default colour and the zero: 12 is below 50 and red, 62 is orange, 88 is above 75
   * and green, 0 is red again. The titles are the keys of the loop and must differ.
   */
  readonly gauges = [
    { title: 'Mindestpunktzahl 5 Tage', value: 12 },
    { title: 'Arbeitszeit', value: 62 },
    { title: 'Mähzeit', value: 88 },
    { title: 'Punktzahl', value: 0 },
  ];
  /**
   * 15 of 20 is 75 percent, exactly the bound from which the gauge is green.
   */
  readonly score = signal(15);

  /**
   * Goes from 15 to 4 and back. 4 of 20 is 20 percent, so the colour changes to red along with the
   * length of the arc.
   */
  next(): void {
    this.score.update((score) => (score === 15 ? 4 : 15));
  }
}
