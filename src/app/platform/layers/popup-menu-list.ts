/*
 * Draws a menu of buttons over a veil and reports the picked index through the callback handed to
 * `show`. `show` only fills the signals; they have to be drawn before `place` measures the list,
 * sets it beside the anchor and focuses the first item. Taps and keys both end in `choose`, which
 * gets -1 from the veil, the cancel button, Escape and Tab.
 */
import { FocusKeyManager, type FocusableOption } from '@angular/cdk/a11y';
import {
  Component,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
  viewChildren,
  Directive,
} from '@angular/core';

@Directive({
  selector: 'button[appPopupMenuItem]',
  host: { role: 'menuitem', type: 'button', tabindex: '-1' },
})
export class PopupMenuItem implements FocusableOption {
  private readonly button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  focus(): void {
    this.button.focus({ preventScroll: false });
  }

  /**
   * The key manager's type-ahead matches typed letters against the start of this text.
   */
  getLabel(): string {
    return this.button.textContent.trim();
  }
}

@Component({
  selector: 'app-popup-menu',
  imports: [PopupMenuItem],
  template: `
    <div class="veil" (click)="choose(-1)"></div>
    <div #list class="list" role="menu" (keydown)="press($event)">
      @for (label of labels(); track $index) {
        <button appPopupMenuItem (click)="choose($index)">{{ label }}</button>
      }
      @if (cancelText()) {
        <button appPopupMenuItem class="cancel" (click)="choose(-1)">{{ cancelText() }}</button>
      }
    </div>
  `,
  styleUrl: './popup-menu-list.scss',
  host: { '(window:resize)': 'place()' },
})
export class PopupMenuList {
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly items = viewChildren(PopupMenuItem);
  private readonly keys = new FocusKeyManager(this.items, inject(Injector))
    .withWrap()
    .withHomeAndEnd()
    .withTypeAhead();
  private anchor: Element = document.body;

  protected readonly labels = signal<string[]>([]);
  protected readonly cancelText = signal('');
  protected choose: (index: number) => void = () => undefined;

  show(
    anchor: Element,
    labels: string[],
    cancelText: string,
    choose: (index: number) => void,
  ): void {
    this.anchor = anchor;
    this.labels.set(labels);
    this.cancelText.set(cancelText);
    this.choose = choose;
  }

  /** Below the anchor, above it where there is more room, and always inside the window. */
  place(): void {
    const list = this.list().nativeElement;
    const edge = 8;
    const anchor = this.anchor.getBoundingClientRect();
    const below = innerHeight - anchor.bottom - edge;
    const above = anchor.top - edge;
    // `scrollHeight` counts the whole content, even where an earlier `maxHeight` cuts it off, so a
    // resize decides afresh. With 300 below, 500 above and a list of 400, it goes up.
    const down = list.scrollHeight <= below || below >= above;
    list.style.maxHeight = `${Math.max(down ? below : above, 96)}px`;
    // Read after `maxHeight` is set, which may have shrunk the list: above the anchor, `top`
    // depends on the final height.
    const { offsetWidth, offsetHeight } = list;
    const top = down ? anchor.bottom : anchor.top - offsetHeight;
    list.style.left = `${clamp(anchor.left, edge, innerWidth - offsetWidth - edge)}px`;
    list.style.top = `${clamp(top, edge, innerHeight - offsetHeight - edge)}px`;
    // On a resize, an item that has the focus keeps it.
    if (!list.contains(document.activeElement)) this.keys.setFirstItemActive();
  }

  protected press(event: KeyboardEvent): void {
    if (event.key === 'Escape' || event.key === 'Tab') {
      event.preventDefault();
      this.choose(-1);
    } else {
      this.keys.onKeydown(event);
    }
  }
}

function clamp(value: number, low: number, high: number): number {
  // Where `high` falls below `low`, `low` wins: a list too wide for the window starts at its left
  // edge.
  return Math.max(low, Math.min(value, high));
}
