import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ParcelInfo } from '@app/config-model';
import { CustomSwitchComponent } from '@app/controls';
import { text } from '@app/core';
import { pictureUrl, SwipeDirective, TapDirective } from '@app/platform';

/** The areas at the left edge: which are shown, and which have a timetable. */
@Component({
  selector: 'area-drawer',
  imports: [CustomSwitchComponent, SwipeDirective, TapDirective],
  template: `
    <div
      class="veil"
      tabindex="-1"
      [class.open]="opened()"
      (appTap)="closed.emit()"
      (appSwipe)="swiped.emit($event)"
    ></div>
    <div
      class="drawer"
      [class.open]="opened()"
      [inert]="!opened()"
      (appSwipe)="swiped.emit($event)"
    >
      <header>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="text('global.messages.modal.buttons.close', 'Close')"
          (appTap)="closed.emit()"
        >
          <img [src]="picture('res://ic_chevron_left_black')" alt="" />
        </button>
      </header>
      <ul>
        @for (area of areas(); track area) {
          <li [style.border-color]="area.HasWorkPercentage ? colors()[area.Index!] : 'transparent'">
            <h3>
              {{ area.Label.toUpperCase() }}
              @if (showsIds()) {
                ({{ area.Id }})
              }
            </h3>
            <div>
              @if (areas().length > 1) {
                <button
                  type="button"
                  class="icon-button"
                  [attr.aria-pressed]="area.Display"
                  [attr.aria-label]="text('configurator.scheduler.area.shown', 'Show area')"
                  (appTap)="displayChange.emit(area)"
                >
                  <i
                    class="fa"
                    aria-hidden="true"
                    [class.fa-eye]="area.Display"
                    [class.fa-eye-slash]="!area.Display"
                  ></i>
                </button>
              }
              @if (editable()) {
                <custom-switch
                  [checked]="area.Enabled && area.HasWorkPercentage"
                  [attr.aria-label]="
                    text('configurator.scheduler.area.enabled', 'Area has a timetable')
                  "
                  (checkedChange)="enabledChange.emit({ area, enabled: $event })"
                />
              }
            </div>
          </li>
        }
      </ul>
    </div>
  `,
  styleUrl: './drawer.scss',
  // Not with every move of a finger on the week: what changes here is changed here, or before it opens.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AreaDrawer {
  readonly areas = input.required<readonly ParcelInfo[]>();
  readonly colors = input.required<readonly string[]>();
  readonly opened = input(false);
  readonly editable = input(false);
  readonly showsIds = input(false);
  readonly closed = output();
  readonly swiped = output<'left' | 'right'>();
  readonly displayChange = output<ParcelInfo>();
  readonly enabledChange = output<{ area: ParcelInfo; enabled: boolean }>();

  protected readonly picture = pictureUrl;
  protected readonly text = text;
}
