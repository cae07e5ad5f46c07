/*
 * Shows the slider with a plain range, with bands, with fractions, locked and at its limits. What
 * a slider emits goes into a signal, and Sample prints it. Widths are chosen for round tracks: 324
 * leaves 300 px for 100 units, and 224 leaves 200 px for 20 units.
 */
import { Component, signal } from '@angular/core';
import { CustomSliderComponent } from '../fields/slider';
import { Sample } from './sample';

/** The tracks are 24 px narrower than the sliders. */
@Component({
  selector: 'app-slider-section',
  imports: [CustomSliderComponent, Sample],
  template: `
    <app-sample caption="0 to 100" id="plain" [told]="told()">
      <custom-slider
        aria-label="Work percentage"
        [Width]="324"
        [value]="40"
        (valueChange)="told.set($event)"
        (valueChanging)="moving.set($event)"
      />
      <small>{{ moving() ? 'A finger is on it' : 'Nobody touches it' }}</small>
    </app-sample>
    <app-sample caption="20 to 30 by 2.5, then by 5" id="bands" [told]="height()">
      <custom-slider
        aria-label="Cutting height"
        [Width]="344"
        [value]="25"
        [RangeList]="bands"
        (valueChange)="height.set($event.value)"
      />
    </app-sample>
    <app-sample caption="−10 to 10 by 0.5" id="halves" [told]="angle()">
      <custom-slider
        aria-label="Angle"
        [Width]="224"
        [Min]="-10"
        [Max]="10"
        [Step]="0.5"
        [value]="angle()"
        (valueChange)="angle.set($event.value)"
      />
    </app-sample>
    <app-sample caption="Locked" id="locked" [told]="touched()">
      <custom-slider
        aria-label="Locked"
        [value]="60"
        [Locked]="true"
        (valueChange)="touched.set($event)"
        (valueChanging)="touched.set($event)"
        (onTap)="touched.set($event)"
      />
    </app-sample>
    <app-sample caption="Beyond its end, nothing to choose">
      <custom-slider aria-label="Beyond" [value]="140" />
      <custom-slider aria-label="Nothing" [Min]="5" [Max]="5" [value]="5" />
    </app-sample>
  `,
})
export class SliderSection {
  /**
   * The first band ends where the second begins, so there is no gap: 25, 27.5, 30, then 35. The
   * half steps need one decimal, the steps of 5 none.
   */
  readonly bands = [
    { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
    { Min: 30, Max: 100, Step: 5, DecimalNb: 0 },
  ];
  /**
   * Keeps the whole event, whereas height and angle keep the number inside it. Undefined means
   * that nothing was emitted yet, and no output is shown.
   */
  readonly told = signal<{ value: number } | undefined>(undefined);
  readonly moving = signal(false);
  readonly height = signal<number | undefined>(undefined);
  /**
   * Goes back into the slider as its value, so this sample shows its output from the start.
   */
  readonly angle = signal(-2.5);
  /**
   * Takes all three events of the locked slider, so whichever one it emits becomes visible.
   */
  readonly touched = signal<unknown>(undefined);
}
