/*
 * Shows a button with the number of robots in alarm, and no button when there are none. A tap does
 * not touch the list directly: it sends a message on the bus, which the fleet search answers by
 * putting its alarm filter in force. The fleet is then asked to refresh the robots in alarm.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FleetAlarmsService, FleetDashboardService } from '@app/cloud';
import { AppBaseService, whileShown } from '@app/core';
import { TapDirective } from '@app/platform';
import { IN_ALARM } from '../search/search-definitions';
import { alarmText } from './alarm-text';
import { WidgetBaseComponent } from './widget-base';

/** In the toolbar: how many robots of the fleet are in alarm. A tap shows them in the list. */
@Component({
  selector: 'widget-alert',
  imports: [TapDirective],
  template: `
    @if (numOfAlarms) {
      <button type="button" (appTap)="onClickRobotInAlarms()">
        <i class="fa fa-exclamation-circle" aria-hidden="true"></i>
        {{ numOfAlarms }} {{ alarmText(numOfAlarms) }}
      </button>
    }
  `,
  styles: `
    /* The title beside it has to stay readable with large letters, too. */
    button {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      min-height: var(--touch);
      padding: 0 var(--space-2);
      font: inherit;
      font-size: min(1em, 6vw);
      font-weight: 600;
      color: inherit;
      white-space: nowrap;
      background: none;
      border: 0;
      border-radius: var(--radius-s);
    }
    button:active {
      background: color-mix(in srgb, currentcolor 16%, transparent);
    }
    .fa {
      font-size: min(var(--text-l), 7vw);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WidgetAlertComponent extends WidgetBaseComponent {
  protected readonly alarmText = alarmText;
  private readonly robots = whileShown(inject(FleetAlarmsService).AlarmRobotsBS, []);
  private readonly fleet = inject(FleetDashboardService);

  /**
   * Counts robots, not alarms: a robot with three alarms adds one.
   */
  get numOfAlarms(): number {
    return this.robots().length;
  }

  /**
   * The search looks the payload up among its filters and adds the match to those already in
   * force. If it is in force already, the same filters are applied again, since other robots may
   * match by now. A search whose menus are not there yet ignores the message.
   */
  onClickRobotInAlarms(): void {
    AppBaseService.message.next({
      target: 'widget-search',
      action: 'onFilterBy',
      payload: IN_ALARM,
    });
    this.fleet.refreshRobotsInAlarms();
  }
}
