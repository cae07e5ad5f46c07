import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  effect,
  input,
  signal,
  type Type,
} from '@angular/core';

/** A component of a later folder for a place in an earlier one: the shell binds it, and it is loaded when it is needed. */
export type LateComponent = () => Promise<Type<unknown>>;

/** The place. What stands inside it is shown until the component is there, and when there is none. */
@Component({
  selector: 'app-late',
  imports: [NgComponentOutlet],
  template: `
    @if (component(); as component) {
      <ng-container [ngComponentOutlet]="component" />
    } @else {
      <ng-content />
    }
  `,
  styles: ':host { display: contents; }',
  // What stands here may look at records that change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Late {
  readonly load = input.required<LateComponent | null>();
  protected readonly component = signal<Type<unknown> | null>(null);

  constructor() {
    effect(() => void this.load()?.().then((component) => this.component.set(component)));
  }
}
