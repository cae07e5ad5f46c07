import { Component, computed, input } from '@angular/core';
import type { DayData } from '@app/cloud';
import { CyclesStatus } from '@app/model';

export interface Band {
  color: string;
  /** The outlines of all stretches in one state, as SVG writes them. */
  path: string;
}

/** In the order in which they are drawn: alarms come late, so that no neighbour hides a short one. */
const colors = new Map(
  CyclesStatus.Colors.map(({ Status, Color }) => [Status.toLowerCase(), Color]),
);
const unknown = '#F5F5F5';

/** One shape for each state of the day, in a picture that is as high as the day has seconds. Time runs upward. */
export function bandsOf({ Start, End, Cycles }: DayData): Band[] {
  const height = (End + 1 - Start) / 1000;
  const place = (time: number) => Math.min(Math.max(height - (time - Start) / 1000, 0), height);
  const paths = new Map<string, string>([...colors.keys()].map((type) => [type, '']));
  for (const { SubCycles, EndN } of Cycles.values())
    SubCycles.forEach((period, index) => {
      const top = place(SubCycles[index + 1]?.Start ?? EndN);
      const bottom = place(period.Start);
      if (bottom <= top) return;
      const before = paths.get(period.Type) ?? '';
      paths.set(period.Type, `${before}M0 ${top}H1V${bottom}H0z`);
    });
  return [...paths]
    .filter(([, path]) => path)
    .map(([type, path]) => ({ color: colors.get(type) ?? unknown, path }));
}

/** A day from midnight at the bottom to midnight at the top, in the colours of the robot's states. Fills its host. */
@Component({
  selector: 'day-column',
  template: `
    <svg viewBox="0 0 1 86400" preserveAspectRatio="none" aria-hidden="true">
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
  protected readonly bands = computed(() => bandsOf(this.day()));
}
