/*
 * Draws four gauges for a robot, which start at 0 and move to the real values shortly after. The
 * record can change without its reference changing, which signals do not notice, so ngDoCheck
 * copies the needed numbers into a signal at each check. An effect restarts the rise when another
 * record is handed in. The computed list of gauges joins both: zeros until the rise, the copied
 * values afterwards.
 */
import { Component, computed, type DoCheck, effect, input, signal } from '@angular/core';
import { CircularProgressBarComponent } from '@app/controls';
import { text } from '@app/core';
import { type FleetRobotItem, RobotType } from '@app/model';

const title = 'fleet.single.dashboard.widget.performance.gauge.title';
/**
 * Serves three ends: the zeros before the rise, the type of the values, and the list of names that
 * isSame compares.
 */
const none = { LastScore: 0, AverageScore: 0, ActiveTime: 0, WorkTime: 0 };

/**
 * The names differ from those of the record: AverageScore holds the minimum score, and ActiveTime
 * is filled from the amount of cycles.
 */
const valuesOf = (robot: FleetRobotItem): typeof none => ({
  LastScore: robot.LastScore,
  AverageScore: robot.MinScoreLast5Days,
  ActiveTime: robot.AmountCyclesMowLast5Days,
  WorkTime: robot.WorkTimeLast5Days,
});

/**
 * valuesOf makes a new object each time, so comparing references would report a change at every
 * check. Comparing the four numbers keeps the gauges from being computed again for nothing.
 */
const isSame = (a: typeof none, b: typeof none) =>
  (Object.keys(none) as (keyof typeof none)[]).every((name) => a[name] === b[name]);

/** How well a robot has worked in the last five days. */
@Component({
  selector: 'robot-gauges',
  imports: [CircularProgressBarComponent],
  template: `
    <h2>
      {{
        text('fleet.multi.dashboard.widget.performance.gauge.title.last.five.days', 'Last 5 days')
      }}
    </h2>
    <div>
      @for (gauge of gauges(); track $index) {
        <circular-progress-bar
          [Dark]="true"
          [Mode]="isTablet() ? 'mini' : 'regular'"
          [Size]="isTablet() ? 80 : null"
          [Title]="gauge.title"
          [Progress]="gauge.value"
          [Scale]="gauge.scale"
          [Append]="gauge.unit"
        />
      }
    </div>
  `,
  styleUrl: './robot-gauges.scss',
  host: { '[class.tablet]': 'isTablet()' },
})
export class RobotGauges implements DoCheck {
  readonly robot = input.required<FleetRobotItem>();
  readonly isTablet = input(false);

  protected readonly text = text;
  private readonly values = signal(none, { equal: isSame });
  /** The gauges of each robot rise from 0. */
  private readonly hasRisen = signal(false);

  protected readonly gauges = computed(() => {
    const { LastScore, AverageScore, ActiveTime, WorkTime } = this.hasRisen()
      ? this.values()
      : none;
    // Scores count up to 20 and the other two values up to 100, so a score of 15 fills three
    // quarters of its gauge.
    const score = { scale: 20, unit: '/20' };
    const share = { scale: 100, unit: '%' };
    const time =
      this.robot().RobotType === RobotType.Retrivo
        ? text(`${title}.pickTime`, 'PickTime')
        : text(`${title}.mowTime`, 'Mowtime');
    return [
      { ...score, title: text(`${title}.score`, 'Score'), value: LastScore },
      {
        ...score,
        title: text(`${title}.minScoreFiveDays`, 'Min Score 5 days'),
        value: AverageScore,
      },
      {
        ...share,
        title: text(`${title}.workTimeFiveDays`, 'Worktime 5 days'),
        value: ActiveTime,
      },
      { ...share, title: time, value: WorkTime },
    ];
  });

  constructor() {
    // Reading robot() ties the effect to the input: another record sets the gauges back to 0 and
    // lets them rise 25 ms later. A change in place does not run it, so a score going from 12 to
    // 15 moves on without falling to 0.
    effect((onCleanup) => {
      this.robot();
      this.hasRisen.set(false);
      const rise = setTimeout(() => this.hasRisen.set(true), 25);
      // Stops a pending rise when the robot changes again within the 25 ms or the component is
      // destroyed.
      onCleanup(() => clearTimeout(rise));
    });
  }

  /** A robot that is downloaded anew changes in place. */
  ngDoCheck(): void {
    this.values.set(valuesOf(this.robot()));
  }
}
