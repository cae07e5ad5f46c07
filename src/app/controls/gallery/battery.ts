/*
 * Shows the battery gauge at fixed levels, in its tablet form and at a larger width. There is no
 * state and no event; the values stand in the template.
 */
import { Component } from '@angular/core';
import { BatteryComponent } from '../gauges/battery';
import { Sample } from './sample';

/**
 * The null beside 0 keeps an unknown level apart from an empty battery, and 120 goes beyond a full
 * one. The loops track by value, so a level should not appear twice in the same list.
 */
@Component({
  selector: 'app-battery-section',
  imports: [BatteryComponent, Sample],
  template: `
    <app-sample caption="Without a level, empty, nearly empty, low">
      <div class="line">
        @for (value of [null, 0, 5, 10]; track value) {
          <battery [value]="value" />
        }
      </div>
    </app-sample>
    <app-sample caption="Further levels">
      <div class="line">
        @for (value of [25, 49, 50, 75, 90, 100]; track value) {
          <battery [value]="value" />
        }
      </div>
    </app-sample>
    <app-sample caption="On a tablet, larger, overcharged">
      <div class="line">
        <battery [value]="64" [isTablet]="true" />
        <battery [value]="64" [Width]="80" />
        <battery [value]="120" />
      </div>
    </app-sample>
  `,
  styles: '.line { display: flex; flex-wrap: wrap; gap: var(--space-3); align-items: center; }',
})
export class BatterySection {}
