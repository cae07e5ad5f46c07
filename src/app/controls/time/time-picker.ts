import {
  Component,
  computed,
  inject,
  input,
  type OnChanges,
  output,
  signal,
  type SimpleChanges,
} from '@angular/core';
import { ApplicationContext } from '@app/core';
import { LanguageUtils } from '@app/model';
import { Device } from '@app/platform';
import { Wheel } from '../wheel';
import { inMinutes, inSeconds, numbersTo, TimeLists, type TimeRequest } from './time-lists';

/** Right after a wheel was let go, a finger that lands on its neighbour has rarely been meant. */
const restingTime = 500;

/** A time of day or a duration on two or three wheels, which offer what lies within the bounds. */
@Component({
  selector: 'custom-time-picker',
  imports: [Wheel],
  templateUrl: './time-picker.html',
  styleUrl: './time-picker.scss',
  host: {
    class: 'custom-time-picker',
    role: 'group',
    '[style.height.px]': 'Height()',
    '[style.--slot.px]': 'NumSlotSize()',
    '[style.--between.px]': 'BetweenSlotSize()',
    '[class.locked]': 'Locked()',
  },
})
export class CustomTimePickerComponent implements OnChanges {
  private readonly isIOS = inject(Device).platform === 'ios';

  readonly PickerId = input('picker');
  readonly Locked = input(false);
  /** On a page that scrolls. */
  readonly InPage = input(false);
  /** Seconds instead of minutes, here and in what is reported. */
  readonly TimeBaseInSeconds = input(false);
  readonly Height = input(this.isIOS ? 100 : 120);
  readonly Width = input(this.isIOS ? 100 : 220);
  readonly NumSlotSize = input(this.isIOS ? 80 : 44);
  readonly BetweenSlotSize = input(this.isIOS ? 0 : 6);
  /** A new record for each wish; one that isn't complete leaves the wheels as they are. */
  readonly CurrentTime = input<TimeRequest | null>();
  /** Seconds have a wheel when "SS" is in it, or when it is given as nothing. */
  readonly DisplayFormat = input<string | null | undefined>('HH:MM');
  readonly Hours = input(numbersTo(24));
  readonly Minutes = input<string[]>([]);
  readonly Seconds = input<string[]>([]);
  readonly Step = input<number | null | undefined>(1);
  readonly OnChangedTime = output<number>();

  protected readonly smallList = this.isIOS ? 'small-list-picker-ios' : 'small-list-picker';
  protected readonly between = this.isIOS ? 'between-pickers-ios' : 'between-pickers';
  protected readonly hasSeconds = computed(
    () => this.TimeBaseInSeconds() && (this.DisplayFormat() || 'SS').includes('SS'),
  );
  private readonly base = computed(() => (this.TimeBaseInSeconds() ? inSeconds : inMinutes));

  private readonly lists = signal(new TimeLists(inMinutes, 0, 1440, [], [], []));
  protected readonly CurrentHourIndex = signal(0);
  protected readonly CurrentMinuteIndex = signal(0);
  protected readonly CurrentSecondIndex = signal(0);
  protected readonly CurrentHours = computed(() => this.lists().hours);
  private readonly hour = computed(() => this.CurrentHours()[this.CurrentHourIndex()] ?? '00');
  protected readonly CurrentMinutes = computed(() => this.lists().minutes(this.hour()));
  private readonly minute = computed(
    () => this.CurrentMinutes()[this.CurrentMinuteIndex()] ?? '00',
  );
  protected readonly CurrentSeconds = computed(() =>
    this.lists().seconds(this.hour(), this.minute()),
  );
  protected readonly Touchable = signal(true);

  protected readonly names = nameFields(inject(ApplicationContext).sessionInfo.LanguageCode);

  ngOnChanges(changes: SimpleChanges): void {
    const { time, min, max } = this.CurrentTime() ?? {};
    if (!changes['CurrentTime'] || time == null || min == null || max == null) return;
    this.show(Math.round(Math.max(min, Math.min(time, max))), Math.round(min), Math.round(max));
  }

  protected turn(wheel: 'hour' | 'minute' | 'second', index: number): void {
    ({
      hour: this.CurrentHourIndex,
      minute: this.CurrentMinuteIndex,
      second: this.CurrentSecondIndex,
    })[wheel].set(index);
    // The other wheels keep their places as far as their new lists reach.
    this.CurrentMinuteIndex.update((place) => Math.min(place, this.CurrentMinutes().length - 1));
    this.CurrentSecondIndex.update((place) => Math.min(place, this.CurrentSeconds().length - 1));
    const { hour, minute } = this.base();
    const second = this.TimeBaseInSeconds() ? +this.CurrentSeconds()[this.CurrentSecondIndex()] : 0;
    this.OnChangedTime.emit(+this.hour() * hour + +this.minute() * minute + second);
  }

  protected rest(): void {
    if (!this.Touchable()) return;
    this.Touchable.set(false);
    setTimeout(() => this.Touchable.set(true), restingTime);
  }

  private show(time: number, min: number, max: number): void {
    const own = this.Minutes().length > 0;
    const all = numbersTo(59);
    const minutes = own ? this.Minutes() : all;
    const seconds = own ? this.Seconds() : all;
    const { hour, minute } = this.base();
    this.lists.set(new TimeLists(this.base(), min, max, this.Hours(), minutes, seconds));
    const place = (list: readonly string[], number: number) =>
      Math.max(0, list.indexOf(String(number).padStart(2, '0')));
    this.CurrentHourIndex.set(place(this.CurrentHours(), Math.floor(time / hour)));
    this.CurrentMinuteIndex.set(place(this.CurrentMinutes(), Math.floor((time % hour) / minute)));
    this.CurrentSecondIndex.set(place(this.CurrentSeconds(), time % minute));
  }
}

/** What the wheels are called in a language. */
function nameFields(language: string | null): { hour: string; minute: string; second: string } {
  const { Culture } = LanguageUtils.GetLanguageInfosByIso(language);
  const names = new Intl.DisplayNames(Culture, { type: 'dateTimeField' });
  return {
    hour: names.of('hour') ?? '',
    minute: names.of('minute') ?? '',
    second: names.of('second') ?? '',
  };
}
