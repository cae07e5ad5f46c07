import { Component, computed, effect, input, signal } from '@angular/core';
import { CircularProgressBarComponent } from '@app/controls';
import { text } from '@app/core';
import { type FleetRobotItem, RobotType } from '@app/model';

const title = 'fleet.single.dashboard.widget.performance.gauge.title';
const none = { LastScore: 0, AverageScore: 0, ActiveTime: 0, WorkTime: 0 };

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
export class RobotGauges {
  readonly robot = input.required<FleetRobotItem>();
  readonly isTablet = input(false);

  protected readonly text = text;
  /** From 0, so that the gauges of each robot rise. */
  private readonly values = signal(none);

  protected readonly gauges = computed(() => {
    const { LastScore, AverageScore, ActiveTime, WorkTime } = this.values();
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
    effect((onCleanup) => {
      const robot = this.robot();
      this.values.set(none);
      const rise = setTimeout(
        () =>
          this.values.set({
            LastScore: robot.LastScore,
            AverageScore: robot.MinScoreLast5Days,
            ActiveTime: robot.AmountCyclesMowLast5Days,
            WorkTime: robot.WorkTimeLast5Days,
          }),
        25,
      );
      onCleanup(() => clearTimeout(rise));
    });
  }
}
