import { Component, computed, input, linkedSignal } from '@angular/core';
import { TranslationDirective } from '@app/core';
import { RobotStatus } from '@app/model';

const classes: Partial<Record<string, string>> = {
  [RobotStatus.Work]: 'work',
  [RobotStatus.LeaveStation]: 'leave-station',
  [RobotStatus.Border]: 'border',
  [RobotStatus.BorderCheck]: 'border-check',
  [RobotStatus.BorderDiscovery]: 'border-discovery',
  [RobotStatus.GoChargeStation]: 'go-charge-station',
  [RobotStatus.GoUnloadStation]: 'go-unload-station',
  [RobotStatus.Unloading]: 'unloading',
  [RobotStatus.Charge]: 'charge',
  [RobotStatus.WaitStation]: 'wait-station',
  [RobotStatus.Idle]: 'idle',
  [RobotStatus.Alarm]: 'alarm',
  [RobotStatus.NoData]: 'no-data',
  [RobotStatus.Off]: 'off',
  [RobotStatus.OffAfterAlarm]: 'offAfterAlarm',
};

export interface ShownStatus {
  Status?: string | null;
  /** Unless it is true or missing, the status is what was heard last. */
  IsOnline?: boolean | null;
}

/** What a robot is doing, as a coloured chip; it keeps its place before anything is known. */
@Component({
  selector: 'status-chips',
  template: `<span
    [class]="class()"
    [class.old]="isOld()"
    [class.tablet-status]="isTablet()"
    [class.bigger-status]="bigger()"
    >{{ text() }}</span
  >`,
  styleUrl: './status-chips.scss',
  host: { '[style.visibility]': 'shown() ? null : "hidden"' },
})
export class StatusChipsComponent {
  /** A new record for each change; null leaves the last one. */
  readonly status = input<ShownStatus | null>();
  readonly isTablet = input(false);
  /** To be read at arm's length. */
  readonly bigger = input(false);

  protected readonly shown = linkedSignal<
    ShownStatus | null | undefined,
    ShownStatus | null | undefined
  >({
    source: this.status,
    computation: (status, previous) => status ?? previous?.value,
  });

  protected readonly class = computed(() => {
    const name = classes[this.shown()?.Status || RobotStatus.NoData];
    return name ? `status status--${name}` : 'status';
  });

  protected readonly isOld = computed(() => {
    const { IsOnline = true } = this.shown() ?? {};
    return !IsOnline;
  });

  protected readonly text = computed(() => {
    const status = this.shown()?.Status || RobotStatus.NoData;
    const fallback = status === RobotStatus.NoData ? null : status;
    return TranslationDirective.Translate(`robotStatus.${status}`, null, fallback);
  });
}
