import { Component, computed, input } from '@angular/core';
import type { DayData } from '@app/cloud';
import { bandsOf, SECONDS } from './bands';

/** A day from midnight at the bottom to midnight at the top, in the colours of the robot's states. Fills its host. */
@Component({
  selector: 'day-column',
  template: `
    <svg [attr.viewBox]="viewBox" preserveAspectRatio="none" aria-hidden="true">
      @for (band of bands(); track $index) {
        <path [attr.d]="band.path" [attr.fill]="band.color" [attr.stroke]="band.color" />
      }
    </svg>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      background: var(--card);
    }

    svg {
      display: block;
      width: 100%;
      height: 100%;
      shape-rendering: crispedges;
    }

    /* A minute is less than a pixel: the line around it keeps it in sight. */
    path {
      vector-effect: non-scaling-stroke;
    }
  `,
})
export class DayColumn {
  readonly day = input.required<DayData>();
  protected readonly viewBox = `0 0 1 ${SECONDS}`;
  protected readonly bands = computed(() => bandsOf(this.day()));
}
