/*
 * Shows one incident of a work cycle as a picture, a list of named facts and a time. The kind of
 * incident is read from its shape and decides both the class of the picture and the facts. These
 * are computed anew whenever the template reads them, so they follow a changed input.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { CycleEventAlarm, CycleWarnings } from '@app/cloud';
import { DateTimeComponent } from '@app/controls';
import { text } from '@app/core';
import { pictureUrl } from '@app/platform';

export type Incident = CycleEventAlarm | CycleWarnings;

/**
 * The key decides, not its value: an alarm whose Severity is 0 or undefined is still an alarm.
 */
const isAlarm = (incident: Incident): incident is CycleEventAlarm => 'Severity' in incident;

/**
 * An alarm of a cycle, or its warnings of one kind. What isn't known has no line. The content
 * stands beside the time.
 */
@Component({
  selector: 'cycle-incident',
  imports: [DateTimeComponent],
  template: `
    <img alt="" [class.alarm]="isAlarm(incident)" [src]="picture" />
    <dl>
      @for (fact of facts; track fact.name) {
        <div>
          <dt>{{ fact.name }}:</dt>
          <dd>{{ fact.value }}</dd>
        </div>
      }
    </dl>
    <p>
      <datetime
        [value]="incident.Timestamp"
        [hideIcon]="!hasIcon"
        [name]="facts[0] && facts[0].name + ' ' + facts[0].value"
      />
      <ng-content />
    </p>
  `,
  styleUrl: './incident.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CycleIncident {
  @Input({ required: true }) incident!: Incident;
  /** Beside the time. */
  @Input() hasIcon = false;

  protected readonly isAlarm = isAlarm;
  protected readonly picture = pictureUrl('res://ic_report_problem_white');

  protected get facts(): { name: string; value?: string | number | null }[] {
    const { incident } = this;
    const facts = isAlarm(incident)
      ? [
          { name: text('robot.cycle.alarm.type', 'Type'), value: incident.Type },
          { name: text('robot.cycle.alarm.sub.type', 'SubType'), value: incident.SubType },
          {
            name: text('robot.cycle.alarm.status.before', 'Previous Status'),
            value: incident.StateBefore,
          },
        ]
      : [
          { name: text('robot.cycle.warning', 'Warning'), value: incident.WarningId },
          { name: text('robot.cycle.warning.count', 'Count'), value: incident.Count },
        ];
    // Drops empty strings, null and undefined, but a 0 as well: a warning with a Count of 0 keeps
    // just its first line. The time is named after the first fact that is left, and gets no name
    // when there is none.
    return facts.filter(({ value }) => value);
  }
}
