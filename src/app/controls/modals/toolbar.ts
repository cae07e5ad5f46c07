/*
 * Shows a title between two optional icon buttons and leaves it to its parent to act on a tap.
 * `back` and `icon` decide which buttons exist, and both report through the one output `action`,
 * as `GoBack` or `Close`.
 */
import { Component, input, output } from '@angular/core';
import { ResourcesPathPipe, TranslationPipe } from '@app/core';
import { ToolbarActions, ToolbarIcon } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';

/** The bar at the top of every modal: the way back, what it is about, and the cross. */
@Component({
  selector: 'app-modal-toolbar',
  imports: [TapDirective, TranslationPipe],
  template: `
    @if (back()) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="'global.messages.modal.buttons.back' | tr: null : 'Back'"
        (appTap)="action.emit(ToolbarActions.GoBack)"
      >
        <img alt="" [src]="picture(ToolbarIcon.arrow_back)" />
      </button>
    }
    <div class="titles">
      <h1>{{ PageTitle() }}{{ PageSubTitle() ? ' - ' + PageSubTitle() : '' }}</h1>
      @if (BelowTitle()) {
        <p>{{ BelowTitle() }}</p>
      }
    </div>
    @if (icon(); as icon) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="'global.messages.modal.buttons.close' | tr: null : 'Close'"
        (appTap)="action.emit(ToolbarActions.Close)"
      >
        <img alt="" [src]="picture(icon)" />
      </button>
    }
  `,
  styleUrl: './toolbar.scss',
})
export class ModalToolbar {
  readonly PageTitle = input<string>();
  /**
   * Joined to the title by a dash: `Time` and `Start` give `Time - Start`. Without it the dash
   * goes, too.
   */
  readonly PageSubTitle = input<string>();
  readonly BelowTitle = input<string>();
  readonly back = input(false);
  /** Whatever its picture, it closes the modal. */
  readonly icon = input<ToolbarIcon | null>(ToolbarIcon.close);
  readonly action = output<ToolbarActions>();

  /**
   * A template reaches only members of its class, so the enums are held as fields.
   */
  protected readonly ToolbarActions = ToolbarActions;
  protected readonly ToolbarIcon = ToolbarIcon;
  /**
   * Made by hand, as `picture` calls it from code and passes its result on to `pictureUrl`.
   */
  private readonly pictures = new ResourcesPathPipe();

  protected picture(icon: ToolbarIcon): string {
    return pictureUrl(this.pictures.transform(icon));
  }
}
