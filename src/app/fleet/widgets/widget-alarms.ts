/*
 * Shows the number of alarms of a robot on a button, or a picture when there are none, and colours
 * it by how many there are. The count, the word and the colour all derive from the robot that was
 * handed in last. A tap is passed to the host as an event; the widget opens nothing itself.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { FleetRobotItem } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { alarmText } from './alarm-text';
import { WidgetBaseComponent } from './widget-base';

/** How many alarms a robot has had; a tap asks the host for the list. */
@Component({
  selector: 'widget-alarms',
  imports: [TapDirective],
  template: `
    <button type="button" [class]="level" (appTap)="ClicEvent.emit('SetAlarmsTab')">
      @if (numOfAlarms) {
        <strong>{{ numOfAlarms }}</strong>
      } @else {
        <img alt="" [src]="picture" />
      }
      {{ alarmText(numOfAlarms) }}
    </button>
  `,
  styles: `
    button {
      display: grid;
      justify-items: center;
      min-width: 64px;
      padding: var(--space-1) var(--space-2);
      font: inherit;
      font-size: var(--text-l);
      font-weight: 600;
      line-height: 1.2;
      color: var(--text-soft);
      background: none;
      border: 0;
      border-radius: var(--radius-s);
    }
    strong {
      font-size: 2.25rem;
      line-height: 44px;
    }
    img {
      width: 52px;
      height: 44px;
      object-fit: contain;
    }
    .some {
      color: var(--warning);
    }
    .many {
      color: var(--error);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WidgetAlarmsComponent extends WidgetBaseComponent {
  @Output() readonly ClicEvent = new EventEmitter<string>();

  protected readonly alarmText = alarmText;
  protected readonly picture = pictureUrl('res://alarm_icon');
  private lastRobot: FleetRobotItem | null = null;

  /** Without a robot the last one stays. */
  @Input() set Robot(robot: FleetRobotItem | null | undefined) {
    // Null and undefined both leave the former robot in place, so its count does not drop to 0 in
    // between.
    this.lastRobot = robot ?? this.lastRobot;
  }

  /**
   * Gives 0 before the first robot and for a record without a count; the template then shows the
   * picture.
   */
  get numOfAlarms(): number {
    return this.lastRobot?.RealAlarmsCount ?? 0;
  }

  /**
   * The CSS class of the button: 0 gives none, 1 to 5 give 'some' in the warning colour, and 6 or
   * more give 'many' in the error colour.
   */
  protected get level(): string {
    return this.numOfAlarms > 5 ? 'many' : this.numOfAlarms > 0 ? 'some' : '';
  }
}
