/*
 * Wraps projected content in a page with a close button and holds the shared popups lock while it
 * is shown. The hold returns a function that gives it back, which is called on closing or, at the
 * latest, on destruction. Closing asks the host to remove the popup; the component does not do so
 * itself.
 */
import { type AfterViewChecked, Component, inject, type OnDestroy, output } from '@angular/core';
import { ModalSharedService, TranslationPipe } from '@app/core';

/** A page of its own over the others. While it is there, nobody else opens a dialog or a menu. */
@Component({
  selector: 'popup',
  imports: [TranslationPipe],
  template: `
    <div class="page page-content">
      <div class="popup__close-button">
        <button
          type="button"
          class="icon-button popup__close-button-link"
          [attr.aria-label]="'global.messages.modal.buttons.cancel' | tr: null : 'Cancel'"
          (click)="close()"
        >
          <i class="popup__close-button-content fa fa-times" aria-hidden="true"></i>
        </button>
      </div>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
      background: var(--ground);
    }

    .page-content {
      max-width: 600px;
      margin: auto;
    }

    .popup__close-button {
      text-align: end;
    }
  `,
  host: { class: 'page' },
})
export class PopupComponent implements AfterViewChecked, OnDestroy {
  readonly OnCloseRequest = output();
  private readonly modals = inject(ModalSharedService);
  private end?: () => void;

  ngAfterViewChecked(): void {
    // This hook runs after every check of the view, so the hold is taken just when none is kept.
    this.end ??= this.modals.popups.hold();
  }

  ngOnDestroy(): void {
    this.end?.();
  }

  protected close(): void {
    this.OnCloseRequest.emit();
    this.end?.();
    // Forgotten so that ngOnDestroy does not give back the same hold again.
    this.end = undefined;
  }
}
