import { Injectable } from '@angular/core';

/** What lies above the page (modals, menus), in the order of opening. The back button goes to the newest first. */
@Injectable({ providedIn: 'root' })
export class OpenLayers {
  private readonly layers: (() => void)[] = [];

  get any(): boolean {
    return this.layers.length > 0;
  }

  /** `dismiss` is called for a press of the back button; it may decline. Gives the function that takes the layer out. */
  add(dismiss: () => void): () => void {
    this.layers.push(dismiss);
    return () => {
      const index = this.layers.indexOf(dismiss);
      if (index >= 0) this.layers.splice(index, 1);
    };
  }

  /** True when a layer has used the press up; false leaves it to the page. */
  dismissNewest(): boolean {
    const newest = this.layers.at(-1);
    newest?.();
    return newest !== undefined;
  }
}
