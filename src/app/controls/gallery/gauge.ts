/*
 * Supplies the gauge samples with their gradient modes, an adjustable amount and the kind of
 * device. The layout is in the separate template.
 */
import { Component, inject, signal } from '@angular/core';
import { Device } from '@app/platform';
import { CustomGaugeComponent, type GaugeMode } from '../gauges/gauge';
import { Sample } from './sample';

@Component({
  selector: 'app-gauge-section',
  imports: [CustomGaugeComponent, Sample],
  templateUrl: './gauge.html',
  styles: `
    .line {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-3);
      align-items: center;
    }

    /* Two bars that grow away from the middle. */
    .turning {
      display: grid;
      grid-template-columns: 1fr 1fr;
    }

    .turning > :first-child {
      justify-self: end;
    }
  `,
})
export class GaugeSection {
  readonly gradients: GaugeMode[] = ['VoltageGradient', 'PowerGradient', 'SpeedGradient'];
  readonly amount = signal(40);
  readonly isTablet = inject(Device).isTablet;

  /**
   * For an input element that yields a number, such as a range. An empty number field gives NaN,
   * not 0 or null.
   */
  read(event: Event): number {
    return (event.target as HTMLInputElement).valueAsNumber;
  }
}
