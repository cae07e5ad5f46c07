/*
 * Lends its container to the `setRoot` callback of the context, which gets this modal too and
 * returns an object with a stream of `Actions`. Going back or closing in that stream ends the
 * modal, with the payload as its result.
 */
import { Component, ViewChild, ViewContainerRef, ViewEncapsulation } from '@angular/core';
import { takeUntil } from 'rxjs';
import { ModalKey, ToolbarActions } from '@app/model';
import { ModalComponent } from './modal';
import type { ModalBaseModel } from './models';

/** A modal around a component that its opener makes. That component brings its own toolbar. */
@Component({
  selector: 'modal-base',
  template: '<ng-container #container />',
  styles: `
    modal-base > * {
      display: flex;
      flex: 1 1 auto;
      flex-direction: column;
      min-height: 0;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class ModalBaseComponent extends ModalComponent<ModalBaseModel> {
  /**
   * Static, so that it is resolved before the first change detection and ready when `whenShown`
   * hands it over.
   */
  @ViewChild('container', { static: true, read: ViewContainerRef })
  private readonly container!: ViewContainerRef;

  protected readonly key = ModalKey.ModalBaseComponent;

  override whenShown(): void {
    super.whenShown();
    if (!this.context?.setRoot) {
      this.logger.error(
        'ModalBaseComponent missing setRoot callback! Add function setRoot to your model context!',
      );
      return;
    }
    this.context
      .setRoot(this.container, this)
      .Actions.pipe(takeUntil(this.modal!.closed$))
      .subscribe(({ action, payload }) => {
        // Other actions are ignored here.
        if (action === ToolbarActions.GoBack || action === ToolbarActions.Close) {
          this.Close(payload);
        }
      });
  }

  /** What was shown has ended by the time that the opener gets its result. */
  override Close(payload: unknown = null): void {
    // An error while the content is destroyed is logged and must not keep the modal open. The base
    // calls `Close` once more afterwards; clearing an empty container does no harm.
    try {
      this.container.clear();
    } catch (error) {
      this.logger.error(
        error,
        'ModalBaseComponent something wrong with ComponentContainer.clear()',
      );
    }
    super.Close(payload);
  }
}
