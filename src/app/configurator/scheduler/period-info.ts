/*
 * Tells the times of a period in a small box beside its column. `infoOf` turns the period and the
 * touch into texts and a point within the layer, and `PeriodInfoBox` only draws what it is given.
 * That point is the top of the period: the styles lift the box above it by its own height, which
 * isn't known here.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ParcelPeriodInfo } from '@app/config-model';
import { text } from '@app/core';
import { StringUtils } from '@app/model';
import type { DayTouch } from './week-touch';
import { drawnSpan, endOf, endOfDay, timeText } from './periods';

/**
 * In pixels. `besideColumn` reckons with it and the template sets it, so both must use this one
 * value.
 */
const width = 176;
const margin = 24;

/** What the box tells of a period, and where it stands. Without times the robot works around the clock. */
export interface PeriodInfo {
  title: string;
  day: string;
  /**
   * Empty for an area that is switched off; the template looks at `from` alone to choose between
   * times and message.
   */
  from: string;
  to: string;
  x: number;
  y: number;
}

/**
 * Column, finger and layer are all measured in the same coordinates, so subtracting the layer's
 * corner gives places within it. `y` is held between 0 and the layer's height less the margin,
 * even if the period's top is scrolled out of sight.
 */
export function infoOf(
  period: ParcelPeriodInfo,
  day: string,
  { day: { parcel }, column, x }: DayTouch,
  layer: DOMRect,
): PeriodInfo {
  // Taken from the drawn span, not from `From`, so the box meets the period as it is seen: in a
  // column 720 high, 8:00 lies at 720 * 480 / 1440 = 240.
  const top = parcel.Enabled ? (column.height * drawnSpan(period)[0]) / endOfDay : 0;
  return {
    title: StringUtils.Cleanup(parcel.Label),
    day,
    from: parcel.Enabled ? timeText(period.From) : '',
    to: parcel.Enabled ? timeText(endOf(period)) : '',
    x: besideColumn(column.left - layer.left, column.width, x - layer.left, layer.width),
    y: Math.min(Math.max(column.top + top - layer.top, 0), layer.height - margin),
  };
}

/** Right of the column, else where the finger isn't. */
function besideColumn(left: number, column: number, finger: number, layer: number): number {
  // In a layer of 400, a column of 50 at 100 leaves room, as 326 < 400, and the box stands at 150.
  // With the column at 300 it doesn't fit: a finger at 325 is in the right half, so the box goes
  // to 300 - 176 = 124.
  if (left + column + width < layer) return left + column;
  const right = layer - width - margin;
  return finger < layer / 2 ? right : Math.max(left - width, margin);
}

/** Tells the times of a period while a finger covers them. */
@Component({
  selector: 'period-info',
  template: `
    @let it = info();
    <dl
      class="info"
      role="status"
      [style.width.px]="width"
      [style.--x.px]="it.x"
      [style.--y.px]="it.y"
    >
      <dt>{{ it.title }}</dt>
      <dd>{{ it.day }}</dd>
      @if (it.from) {
        <dd>
          {{ text('configurator.scheduler.info.period.start', 'From') }} : <b>{{ it.from }}</b>
        </dd>
        <dd>
          {{ text('configurator.scheduler.info.period.end', 'To') }} : <b>{{ it.to }}</b>
        </dd>
      } @else {
        <dd>
          {{
            text(
              'configurator.scheduler.parcel.disabled.default.msg',
              'The robot operates 24 hours a day. Scheduler disabled!'
            )
          }}
        </dd>
      }
    </dl>
  `,
  styles: `
    /* Above the period, whatever its height; but below the names of the days, and below a toast. */
    .info {
      position: absolute;
      top: var(--y);
      left: var(--x);
      z-index: 4;
      padding: var(--space-2) var(--space-3);
      margin: 0;
      pointer-events: none;
      background: var(--card);
      border-radius: var(--radius-s);
      box-shadow: var(--shadow-high);
      translate: 0 max(-100%, calc(56px - var(--y)));
    }

    dt {
      font-weight: 650;
      overflow-wrap: anywhere;
    }

    dd {
      margin: 0;
    }

    dd > b {
      font-size: var(--text-l);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeriodInfoBox {
  readonly info = input.required<PeriodInfo>();
  protected readonly width = width;
  protected readonly text = text;
}
