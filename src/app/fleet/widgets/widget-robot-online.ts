/*
 * Shows the connection of a robot as an icon whose colour, mark and spoken label all follow from
 * one input. That input is reduced to a state of three values, which is the CSS class of the host
 * and also picks the label.
 */
import { Component, computed, input } from '@angular/core';
import { text } from '@app/core';

const entry = 'fleet.multi.dashboard.widget.search.list.entry.';

/** Whether a robot is connected. What isn't known looks like neither. */
@Component({
  selector: 'widget-robot-online',
  template: `
    <i class="fa fa-podcast" aria-hidden="true"></i>
    @if (online() !== true) {
      <span aria-hidden="true">!</span>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: flex-end;
      font-size: var(--text-xl);
      line-height: 1;
    }
    :host(.mini) {
      font-size: var(--text-l);
    }
    .fa {
      color: var(--perf-green);
    }
    :host(.offline) > .fa {
      color: var(--error);
      opacity: 0.3;
    }
    :host(.unknown) > .fa {
      color: var(--text);
      opacity: 0.3;
    }
    span {
      width: 8px;
      font-size: 0.75em;
      font-weight: 800;
      color: var(--text-soft);
    }
    :host(.offline) > span {
      color: var(--error);
    }
  `,
  host: {
    role: 'img',
    '[class]': 'state()',
    '[class.mini]': 'mode() === "mini"',
    '[attr.aria-label]': 'label()',
  },
})
export class WidgetRobotOnlineComponent {
  readonly online = input<boolean | null>();
  readonly mode = input<'regular' | 'mini'>('regular');

  /**
   * Only a strict false counts as offline. Null and undefined, the input's value before it is set,
   * both end as 'unknown'.
   */
  protected readonly state = computed(() => {
    const online = this.online();
    return online ? 'online' : online === false ? 'offline' : 'unknown';
  });

  protected readonly label = computed(() => {
    // The names of the states are the keys here, so a new state needs a pair of its own.
    // 'robotStatus.NoData' lies outside the common prefix.
    const [key, english] = {
      online: [`${entry}online`, 'Online'],
      offline: [`${entry}offline`, 'Offline'],
      unknown: ['robotStatus.NoData', 'No Data'],
    }[this.state()];
    return text(key, english);
  });
}
