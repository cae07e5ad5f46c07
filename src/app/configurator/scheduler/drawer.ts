/*
 * Shows a drawer with one entry for each area, where its visibility and its timetable can be
 * switched. It changes neither the records nor its own opened state: taps, swipes and Escape
 * become outputs, and the host acts on them and sets the inputs. The one thing it manages itself
 * is the keyboard focus, which moves into the drawer on opening and is handed back afterwards.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { ParcelInfo } from '@app/config-model';
import { CustomSwitchComponent } from '@app/controls';
import { text } from '@app/core';
import { pictureUrl, rememberFocus, SwipeDirective, TapDirective } from '@app/platform';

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
      #drawer
      class="drawer"
      tabindex="-1"
      [class.open]="opened()"
      [inert]="!opened()"
      (keydown.escape)="closed.emit()"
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
            <h2>
              {{ area.Label.toUpperCase() }}
              @if (showsIds()) {
                ({{ area.Id }})
              }
            </h2>
            <div>
              @if (areas().length > 1) {
                <button
                  type="button"
                  class="icon-button"
                  [attr.aria-pressed]="area.Display"
                  [attr.aria-label]="
                    text('configurator.scheduler.area.shown', 'Show area') + ': ' + area.Label
                  "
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
              <span class="state">{{ stateOf(area) }}</span>
              @if (editable()) {
                <custom-switch
                  [checked]="area.Enabled && area.HasWorkPercentage"
                  [Locked]="!area.HasWorkPercentage"
                  [attr.aria-label]="area.Label + ': ' + stateOf(area)"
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
  /**
   * Looked up by an area's Index, not by its place in the list of areas.
   */
  readonly colors = input.required<readonly string[]>();
  readonly opened = input(false);
  readonly editable = input(false);
  readonly showsIds = input(false);
  readonly closed = output();
  readonly swiped = output<'left' | 'right'>();
  /**
   * The host changes the record in place, so the areas input stays the same. The entry is still
   * drawn anew, because the event comes from a listener in this template, which marks the
   * component as changed.
   */
  readonly displayChange = output<ParcelInfo>();
  readonly enabledChange = output<{ area: ParcelInfo; enabled: boolean }>();

  protected readonly picture = pictureUrl;
  protected readonly text = text;

  private readonly drawer = viewChild.required<ElementRef<HTMLElement>>('drawer');
  /**
   * Does nothing until the drawer has been opened, so the effect can call it without a check.
   */
  private giveBack = () => {};

  constructor() {
    // Runs after rendering because the drawer is inert while closed, and an inert element can't
    // take the focus: the attribute must be gone from the page first.
    afterRenderEffect(() => {
      this.giveBack();
      // Reset so that the focus is handed back once for each opening, and not again by a later
      // run.
      this.giveBack = () => {};
      if (!this.opened()) return;
      // Before the next line moves the focus, or the drawer itself would be remembered.
      this.giveBack = rememberFocus();
      this.drawer().nativeElement.focus({ preventScroll: true });
    });
  }

  /** When the robot works there. */
  protected stateOf({ Enabled, HasWorkPercentage }: ParcelInfo): string {
    // Checked before Enabled: an area can have a timetable and still no share of the work. Its
    // switch is then off and locked, and this text tells why.
    if (!HasWorkPercentage)
      return text('configurator.scheduler.area.without.share', 'Has no share of the work');
    return Enabled
      ? text('configurator.scheduler.area.enabled', 'Has a timetable')
      : text('configurator.scheduler.area.always', 'Works day and night');
  }
}
