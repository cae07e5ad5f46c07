import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import { ModalSharedService, NsBaseComponent, type RegisteredModal } from '@app/core';
import { GuidUtils, type ModalKey, ToolbarActions } from '@app/model';
import { MODAL_CONTEXT, ModalRef } from '@app/platform';

/**
 * The base of the components that are shown as modals: their context, their one result, and their place in the registry
 * while they are open. `Close` is called by the cross, by the registry, and once more when the modal goes.
 */
@Directive()
export abstract class ModalComponent<Context extends object, Result = unknown>
  extends NsBaseComponent
  implements RegisteredModal
{
  /** Null keeps the modal out of the registry. */
  protected abstract readonly key: ModalKey | null;

  protected readonly context = inject(MODAL_CONTEXT, { optional: true }) as Context | null;
  /** Null for a component that stands in a page. */
  protected readonly modal = inject<ModalRef<Result>>(ModalRef, { optional: true });
  private readonly registry = inject(ModalSharedService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    super();
    this.modal?.closed$.subscribe(() => this.Close());
    afterNextRender(() => this.nameWindow());
  }

  override whenShown(): void {
    super.whenShown();
    if (this.key && this.modal) this.registry.setInterface(this, this.key);
  }

  override whenHidden(): void {
    super.whenHidden();
    this.leaveRegistry();
  }

  Close(result: Result | null = null): void {
    this.modal?.close(result);
    this.leaveRegistry();
  }

  setIconActions(action: ToolbarActions): void {
    if (action !== ToolbarActions.Close) return;
    if (this.modal) this.modal.leave();
    else this.Close();
  }

  /** Screen readers say what the window is about, also when its title comes later. */
  private nameWindow(): void {
    const titles = this.element.querySelector('app-toolbar .titles');
    if (!titles) return;
    titles.id = `modal-titles-${GuidUtils.NewGuid()}`;
    this.element.closest('[role=dialog]')?.setAttribute('aria-labelledby', titles.id);
  }

  private leaveRegistry(): void {
    if (this.key) this.registry.deleteInterface(this.key, this);
  }
}
