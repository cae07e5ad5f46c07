import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ActionTrackerBaseComponent } from './action-tracker-base';

/** The strip above a robot's status: its serial number, or how far its command has come. */
@Component({
  selector: 'action-tracker',
  template: `
    <!-- A bar that appears somewhere else is no answer for who can't see it. -->
    <span class="visually-hidden" role="status">{{ progress }}</span>
    @if (!HasCurrentAction) {
      <p>{{ Robot?.SerialNumber }}</p>
    } @else if (!ActionIsError) {
      <div
        role="progressbar"
        aria-valuemin="0"
        aria-valuemax="100"
        [attr.aria-valuenow]="CurrentWidth"
        [attr.aria-label]="commandName"
      >
        <div class="done" [style.scale]="CurrentWidth / 100 + ' 1'"></div>
        <strong class="all">{{ commandName }}</strong>
        @if (silence) {
          <span class="all">{{ silence }}</span>
        } @else {
          @for (tick of Ticks; track tick.Position) {
            <span>{{ tick.Name }}</span>
          }
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      min-height: var(--touch);
      background: var(--card);
      border-bottom: 1px solid var(--line);
    }
    p {
      place-self: center;
      margin: 0;
      font-weight: 600;
      color: var(--text-soft);
      animation: appear var(--calm);
    }
    [role] {
      position: relative;
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      align-content: center;
      font-size: var(--text-s);
      line-height: 1.3;
      text-align: center;
    }
    strong {
      font-size: var(--text-m);
    }
    .done {
      position: absolute;
      inset: 0;
      background: color-mix(in srgb, var(--perf-green) 40%, var(--card));
      transform-origin: left;
      transition: scale var(--calm);
    }
    strong,
    span {
      z-index: 1;
      overflow: hidden;
      text-overflow: ellipsis;
    }
    .all {
      grid-column: 1 / -1;
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'action-tracker' },
})
export class ActionTrackerComponent extends ActionTrackerBaseComponent {}
