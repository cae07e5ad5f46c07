import {
  ChangeDetectionStrategy,
  Component,
  type ComponentRef,
  type ElementRef,
  type Injector,
  signal,
  type Type,
  ViewChild,
  ViewContainerRef,
  ViewEncapsulation,
} from '@angular/core';

/** The veil and the window around a modal's component. */
@Component({
  selector: 'app-modal-frame',
  template: `
    <div class="modal-veil" (click)="beside()"></div>
    <div #window class="modal-window" role="dialog" aria-modal="true" tabindex="-1">
      <ng-container #place />
    </div>
  `,
  styleUrl: './modal-frame.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: {
    '[class.modal-fullscreen]': 'fullscreen()',
    '[class.modal-animated]': 'animated()',
    '(document:keydown.escape)': 'escape($event)',
  },
})
export class ModalFrame {
  @ViewChild('window', { static: true }) private window!: ElementRef<HTMLElement>;
  @ViewChild('place', { static: true, read: ViewContainerRef }) private place!: ViewContainerRef;

  readonly fullscreen = signal(false);
  protected readonly animated = signal(false);
  /** What it was opened for. */
  content?: ComponentRef<unknown>;
  private back = () => {};
  protected beside = () => {};

  show(
    component: Type<unknown>,
    injector: Injector,
    options: { fullscreen: boolean; animated: boolean; back: () => void; beside: () => void },
  ): void {
    this.fullscreen.set(options.fullscreen);
    this.animated.set(options.animated);
    this.back = options.back;
    this.beside = options.beside;
    this.content = this.place.createComponent(component, { injector });
  }

  /** It may come from the page itself: a field that was left and a button that was locked leave the focus to nobody. */
  protected escape({ target }: Event): void {
    const frame = this.window.nativeElement.parentElement!;
    // Covered, it waits with all that lies below.
    const isFree = target === document.body && !frame.closest('[inert]');
    if (frame.contains(target as Node) || isFree) this.back();
  }

  /** A field that took the focus while the modal was drawn keeps it. */
  focus(): void {
    const window = this.window.nativeElement;
    if (!window.contains(document.activeElement)) window.focus({ preventScroll: true });
  }
}
