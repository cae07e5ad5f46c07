import { Component, computed, input } from '@angular/core';
import { ApplicationEnvironment, ColorService } from '@app/model';
import { toLength } from '../lengths';

export type Thresholds = Record<number, { color: string }>;

const { Red, Orange, Green } = ColorService.STATUS;
const radius = 50;

/** The point of the ring at an angle: clockwise, from the right. */
function at(degrees: number, distance: number): [x: number, y: number] {
  const angle = (degrees * Math.PI) / 180;
  return [radius + distance * Math.cos(angle), radius + distance * Math.sin(angle)];
}

/** A value on an arc, coloured by how good it is, with the number in the middle and a title below. */
@Component({
  selector: 'circular-progress-bar',
  templateUrl: './circular-progress-bar.html',
  styleUrl: './circular-progress-bar.scss',
  host: {
    '[class.fills]': 'height() === "100%"',
    role: 'meter',
    'aria-valuemin': '0',
    '[attr.aria-valuemax]': 'Scale()',
    '[attr.aria-valuenow]': 'text()',
    '[attr.aria-valuetext]': '(Prepend() ?? "") + text() + (Append() ?? "")',
    '[attr.aria-label]': 'label() || Title()',
  },
})
export class CircularProgressBarComponent {
  /** For screen readers, where no title says what is shown. */
  readonly label = input('', { alias: 'aria-label' });
  readonly Progress = input<number | null>(0);
  /** The progress that fills the arc. */
  readonly Scale = input(100);
  readonly Decimals = input(0);
  /** The height of the ring; without one it fills what the host gives. */
  readonly Size = input<number | string | null>();
  readonly Mode = input<string>('regular');
  readonly Dark = input(false);
  /** In parts of the radius. */
  readonly BarWidth = input(0.2);
  readonly BackgroundAlpha = input(0.1);
  readonly startAngle = input(135);
  readonly sweepAngle = input(270);
  readonly animationDuration = input(500);
  readonly DisplayValueText = input(true);
  readonly ColouredByValue = input(true);
  readonly ForegroundColor = input(ColorService.getPrimaryColor(ApplicationEnvironment.Context));
  readonly BackgroundColor = input<string>();
  readonly Title = input<string | null>();
  readonly SubTitle = input<string | null>();
  readonly hasNeedle = input(false);
  readonly adjustBrightness = input(true);
  readonly Prepend = input<string | null>();
  readonly Append = input<string | null>('%');
  /** The colour from each percentage on. */
  readonly Thresholds = input<Thresholds>({
    0: { color: Red },
    50: { color: Orange },
    75: { color: Green },
  });

  /** In percent of the arc. */
  protected readonly shown = computed(() =>
    Math.min((Math.abs(this.Progress() ?? 0) * 100) / this.Scale(), 100),
  );
  protected readonly text = computed(() =>
    ((this.shown() * this.Scale()) / 100).toFixed(this.Decimals()),
  );
  protected readonly color = computed(() => {
    if (!this.ColouredByValue()) return this.ForegroundColor();
    const bounds = Object.keys(this.Thresholds()).map(Number);
    const reached = bounds.filter((bound) => bound <= this.shown());
    return reached.length ? this.Thresholds()[Math.max(...reached)].color : Green;
  });
  protected readonly track = computed(() => this.BackgroundColor() ?? this.paleColor());

  protected readonly strokeWidth = computed(() => this.BarWidth() * radius);
  protected readonly arc = computed(() => {
    const distance = radius - this.strokeWidth() / 2;
    const end = this.startAngle() + this.sweepAngle();
    const large = this.sweepAngle() > 180 ? 1 : 0;
    return `M ${at(this.startAngle(), distance)} A ${distance} ${distance} 0 ${large} 1 ${at(end, distance)}`;
  });
  /** Nothing is kept free under an arc that is open at the bottom. */
  protected readonly bottom = computed(() => {
    const [start, end] = [this.startAngle(), this.startAngle() + this.sweepAngle()];
    if (start <= 90 || end >= 450) return 2 * radius;
    const distance = radius - this.strokeWidth() / 2;
    return Math.max(radius, at(start, distance)[1], at(end, distance)[1]) + this.strokeWidth() / 2;
  });
  protected readonly height = computed(() => toLength(this.Size()) ?? '100%');

  private paleColor(): string {
    const primary = ColorService.getPrimaryColor(ApplicationEnvironment.Context);
    const color = this.adjustBrightness() ? ColorService.adjustBrightness(primary, 30) : primary;
    const channels = [1, 3, 5].map((start) => parseInt(color.slice(start, start + 2), 16));
    return `rgba(${channels.join(',')},${this.BackgroundAlpha()})`;
  }
}
