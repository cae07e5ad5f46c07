import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { MODAL_CONTEXT } from '@app/platform';
import { Late, type LateComponent } from '../late';
import type { ModalRootModel } from './models';

/** A page of the application as a modal. The page below and its address stay as they are. */
@Component({
  selector: 'modal-root',
  imports: [Late],
  template: '<app-late [load]="page" />',
})
export class ModalRootComponent {
  private readonly wanted = (inject(MODAL_CONTEXT) as ModalRootModel).routerPath;
  private readonly route = inject(Router).config.find(({ path }) => path === this.wanted);
  protected readonly page = this.find();

  private find(): LateComponent | null {
    const { component, loadComponent } = this.route ?? {};
    return component
      ? () => Promise.resolve(component)
      : ((loadComponent as LateComponent) ?? null);
  }
}
