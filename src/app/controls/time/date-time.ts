/*
 * Prepares two texts for a value, one in the user's zone and one in UTC, and lets a flag pick
 * which is shown. A tap flips the flag without formatting anything again, and a new value sets it
 * back. A missing or invalid value gives no texts, and the template then takes its other branch.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { ApplicationContext } from '@app/core';
import { DateTimeUtils, DateUtils, type DateValue } from '@app/model';
import { TapDirective } from '@app/platform';
import { toLength } from '../lengths';

/** A moment in the user's zone and formats; a tap shows the same moment in UTC, another one turns back. */
@Component({
  selector: 'datetime',
  imports: [TapDirective],
  template: `
    @if (texts(); as shown) {
      <div
        [class]="'datetime ' + (textColour() === 'CLEAR' ? 'datetime-clear' : 'datetime-dark')"
        [class.wrap]="wrap()"
        [style.margin]="toLength(margin())"
        [style.color]="color()"
        [attr.role]="hidesTime() ? null : 'button'"
        [attr.tabindex]="hidesTime() ? null : 0"
        [attr.aria-label]="name() && !hidesTime() ? name() + ': ' + label(shown) : null"
        (appTap)="SwitchDisplay()"
      >
        @if (!hideIcon()) {
          <i class="fa fa-clock-o datetime__icon" aria-hidden="true"></i>
        }
        <span [style.padding]="toLength(padding())">{{ label(shown) }}</span>
      </div>
    } @else {
      '-'
    }
  `,
  styleUrl: './date-time.scss',
})
export class DateTimeComponent {
  /**
   * The values of DateOnly and TimeOnly are also the keys looked up in userFormat, so they have to
   * change together.
   */
  static readonly DateTime = 'DateTime';
  static readonly DateOnly = 'DateOnly';
  static readonly TimeOnly = 'TimeOnly';

  readonly value = input<DateValue>();
  /** Replaces the format that the user has chosen. */
  readonly displayFormat = input<string | null>();
  /** "DateOnly" or "TimeOnly"; anything else means both. */
  readonly format = input<string>(DateTimeComponent.DateTime);
  readonly hideIcon = input(false);
  /** "CLEAR" for dark grounds. */
  readonly textColour = input<string>('DARK');
  readonly wrap = input(false);
  readonly padding = input<number | string>(0);
  readonly margin = input<number | string>(0);
  readonly color = input<string | null>();
  /** What happened then, for who hears several of them. */
  readonly name = input<string>();

  private readonly ctx = inject(ApplicationContext);
  protected readonly toLength = toLength;
  /**
   * A date without its time can't be switched: the template then leaves out the button role, the
   * tab stop and the label, and SwitchDisplay does nothing.
   */
  protected readonly hidesTime = computed(() => this.format() === DateTimeComponent.DateOnly);
  /** Each new value is shown in the user's zone first. */
  protected readonly utc = linkedSignal({ source: this.value, computation: () => false });

  protected readonly texts = computed(() => {
    const value = this.value();
    if (!value || !DateTimeUtils.IsValid(value)) return null;
    const { sessionInfo, defaultValues } = this.ctx;
    // An empty displayFormat counts as missing, as does an empty zone in the session below; the
    // user's format and the default zone step in.
    const format = this.displayFormat() || this.userFormat();
    const zone = sessionInfo.Timezone || defaultValues.DefaultTimeZone;
    const local = DateTimeUtils.ToTimeZone(DateTimeUtils.ToDateTime(value), zone);
    return {
      zone: DateTimeUtils.ToString(local, format),
      utc: DateTimeUtils.ToString(DateTimeUtils.ToDateTimeUTC(value), format),
    };
  });

  /**
   * The suffix tells the two apart, as both texts share one format.
   */
  protected label({ utc, zone }: { utc: string; zone: string }): string {
    return this.utc() ? `${utc} (utc)` : zone;
  }

  SwitchDisplay(): void {
    if (!this.hidesTime()) this.utc.update((utc) => !utc);
  }

  private userFormat(): string {
    const { DateFormat, TimeFormat } = this.ctx.sessionInfo;
    const date = DateFormat || DateUtils.DateFormats[0].Format;
    const time = TimeFormat || DateUtils.TimeFormats[0].Format;
    // A format that is neither of the two keys finds nothing here and gets the date, a space and
    // the time.
    return { DateOnly: date, TimeOnly: time }[this.format()] ?? `${date} ${time}`;
  }
}
