import {
  ApplicationRef,
  type ComponentRef,
  createComponent,
  inject,
  Injectable,
  InjectionToken,
  Injector,
  type Type,
} from '@angular/core';
import { AsyncSubject, type Observable } from 'rxjs';
import { Animations } from '../animations';
import { Device } from '../device/device';
import { ModalFrame } from './modal-frame';
import { OpenLayers } from './open-layers';

export interface ModalOptions {
  /** Reaches the component as `MODAL_CONTEXT`. */
  context?: object;
  /** A phone shows modals on the whole screen and a tablet in a window, unless this says otherwise. */
  fullscreen?: boolean;
  /** Whether the back button, Escape and a tap beside the window dismiss it. They do by default. */
  cancelable?: boolean;
  animated?: boolean;
}

/** The record that the opener gave to the modal. */
export const MODAL_CONTEXT = new InjectionToken<object>('MODAL_CONTEXT');

/** The shown component's side of a modal. */
export class ModalRef<R = unknown> {
  private readonly closing = new AsyncSubject<void>();
  private result?: R | null;

  /** Once, when the modal goes. One that was dismissed may still hand over its result then. */
  readonly closed$: Observable<void> = this.closing;

  constructor(private readonly remove: (result: R | null) => void) {}

  /** The first result counts; later ones change nothing. */
  close(result: R | null = null): void {
    if (this.result !== undefined) return;
    this.result = result;
    this.announce();
    this.remove(result);
  }

  dismiss(): void {
    this.announce();
    this.close(null);
  }

  private announce(): void {
    this.closing.next();
    this.closing.complete();
  }
}

/** Shows components above the page, one result for each. */
@Injectable({ providedIn: 'root' })
export class Modals {
  private readonly application = inject(ApplicationRef);
  private readonly animations = inject(Animations);
  private readonly device = inject(Device);
  private readonly layers = inject(OpenLayers);
  private readonly frames: ComponentRef<ModalFrame>[] = [];

  /** Settles when the modal is gone: with its result, or with null when it was dismissed. Rejects when it can't be shown. */
  async open<R>(component: Type<unknown>, options: ModalOptions = {}): Promise<R | null> {
    const { context = {}, cancelable = true, animated = true } = options;
    const { fullscreen = !this.device.isTablet } = options;
    const opener = document.activeElement;
    const frame = createComponent(ModalFrame, { environmentInjector: this.application.injector });
    try {
      const result = new Promise<R | null>((resolve) => {
        const modal = new ModalRef<R>(resolve);
        const dismiss = () => {
          if (cancelable) modal.dismiss();
        };
        const leave = this.layers.add(dismiss);
        modal.closed$.subscribe(leave);
        frame.instance.show(
          component,
          Injector.create({
            parent: this.application.injector,
            providers: [
              { provide: MODAL_CONTEXT, useValue: context },
              { provide: ModalRef, useValue: modal },
            ],
          }),
          { fullscreen, animated, dismiss },
        );
      });
      this.put(frame);
      const given = await result;
      this.frames.splice(this.frames.indexOf(frame), 1);
      this.freeNewest();
      if (opener instanceof HTMLElement && opener.isConnected)
        opener.focus({ preventScroll: true });
      if (animated)
        await this.animations.play(frame.location.nativeElement, { opacity: 0 }, { duration: 100 });
      return given;
    } finally {
      frame.destroy();
    }
  }

  private put(frame: ComponentRef<ModalFrame>): void {
    (document.querySelector('ion-app') ?? document.body).append(frame.location.nativeElement);
    this.application.attachView(frame.hostView);
    this.frames.push(frame);
    this.freeNewest();
    frame.changeDetectorRef.detectChanges();
    frame.instance.focus();
  }

  /** Only the newest modal can be reached, by finger, keyboard and screen reader alike. */
  private freeNewest(): void {
    const pages = document.querySelector<HTMLElement>('app-pages');
    const layers = [
      pages,
      ...this.frames.map((frame) => frame.location.nativeElement as HTMLElement),
    ];
    layers.forEach((layer, index) => layer?.toggleAttribute('inert', index < layers.length - 1));
  }
}
