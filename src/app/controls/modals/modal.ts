import { Directive, inject } from '@angular/core';
import { ModalSharedService, NsBaseComponent, type RegisteredModal } from '@app/core';
import { type ModalKey, ToolbarActions } from '@app/model';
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

  constructor() {
    super();
    this.modal?.closed$.subscribe(() => this.Close());
  }

  override ngOnInit(): void {
    super.ngOnInit();
    if (this.key && this.modal) this.registry.setInterface(this, this.key);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.leaveRegistry();
  }

  Close(result: Result | null = null): void {
    this.modal?.close(result);
    this.leaveRegistry();
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Close) this.Close();
  }

  private leaveRegistry(): void {
    if (this.key) this.registry.deleteInterface(this.key, this);
  }
}
