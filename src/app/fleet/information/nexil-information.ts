/*
 * Shows the id of a robot's communication unit and, below it, one row for each of its properties,
 * with the name translated and the value as it comes.
 */
import { Component, input } from '@angular/core';
import { text } from '@app/core';
import type { UnitRecord } from './records';

/** The robot's communication unit. */
@Component({
  selector: 'nexil-information',
  template: `
    @let unit = NexilInfo();
    @if (unit) {
      <header>
        <h2>{{ text('robot.information.label.nexu') }}</h2>
      </header>
      <dl>
        <div>
          <dt>{{ text('nexil.propertyType.nexilId') }}</dt>
          <dd>{{ unit.NexilId }}</dd>
        </div>
        @for (property of unit.Properties; track $index) {
          <div>
            <dt>{{ text(property.Name) }}</dt>
            <dd>{{ property.Value }}</dd>
          </div>
        }
      </dl>
    }
  `,
  styleUrl: './block.scss',
})
export class NexilInformationComponent {
  /**
   * Null, which is also the start value, hides the block. A unit whose Properties are null still
   * shows its id.
   */
  readonly NexilInfo = input<UnitRecord | null>(null);
  protected readonly text = text;
}
