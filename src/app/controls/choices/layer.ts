import { Component, ViewChild, ViewContainerRef } from '@angular/core';

/** Lies over a layout and holds what shall float there; touches elsewhere reach what is below. */
@Component({
  selector: 'custom-layer',
  template: '<ng-container #here />',
  styles: `
    :host {
      position: absolute;
      inset: 0;
      z-index: 1;
      pointer-events: none;
    }
  `,
})
export class CustomLayerComponent {
  /** Where the floating elements go. */
  @ViewChild('here', { read: ViewContainerRef, static: true }) readonly vcRef?: ViewContainerRef;
}
