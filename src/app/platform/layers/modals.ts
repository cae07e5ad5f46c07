import {
  ApplicationRef,
  type ComponentRef,
  createComponent,
  inject,
  Injectable,
  InjectionToken,
  Injector,
  NgZone,
  type Type,
} from '@angular/core';
import { AsyncSubject, type Observable } from 'rxjs';
import { Animations } from '../animations';
import { Device } from '../device/device';
import { Pages } from '../pages/pages';
import { rememberFocus } from './focus';
import { ModalFrame } from './modal-frame';
import { OpenLayers } from './open-layers';

export interface ModalOptions {
  /** Reaches the component as `MODAL_CONTEXT`. */
  context?: object;
  /**
   * A phone shows modals on the whole screen and a tablet in a window, unless this says otherwise. The window is as high
   * as what it shows; around `ion-content` and elements of the class "scroller" it has a height for them to fill.
   */
  fullscreen?: boolean;
  /** Whether the back button, Escape and a tap beside the window dismiss it. By default all do; "back" leaves out the tap. */
  cancelable?: boolean | 'back';
  animated?: boolean;
}

/** The record that the opener gave to the modal. */
export const MODAL_CONTEXT = new InjectionToken<object>('MODAL_CONTEXT');

/** The shown component's side of a modal. */
export class ModalRef<R = unknown> {
  private readonly closing = new AsyncSubject<void>();
  private readonly settle: (result: R | null) => void;
  private given = false;

  /** Once, when the modal goes for whatever reason. One that is dismissed may still hand over a result then. */
  readonly closed$: Observable<void> = this.closing;
  /** Comes between its user and his way out: what he would lose may keep him. */
  beforeLeaving = (leave: () => void) => leave();

  constructor(settle: (result: R | null) => void) {
    this.settle = settle;
  }

  /** The first result counts; later ones change nothing. */
  close(result: R | null = null): void {
    if (this.given) return;
    this.given = true;
    this.announce();
    this.settle(result);
  }

  /** The user wants to go without a result. */
  leave(): void {
    this.beforeLeaving(() => this.dismiss());
  }

  /** Nobody is asked. */
  dismiss(): void {
    this.announce();
    this.close();
  }

  private announce(): void {
    this.closing.next();
    this.closing.complete();
  }
}

interface OpenModal {
  frame: ComponentRef<ModalFrame>;
  dismiss(): void;
}

/** Shows components above the page, one result for each. */
@Injectable({ providedIn: 'root' })
export class Modals {
  private readonly application = inject(ApplicationRef);
  private readonly animations = inject(Animations);
  private readonly device = inject(Device);
  private readonly layers = inject(OpenLayers);
  private readonly pages = inject(Pages);
  private readonly zone = inject(NgZone);
  /** The oldest first. */
  private readonly modals: OpenModal[] = [];

  /** Settles when the modal is gone: with its result, or with null when it was dismissed. Rejects when it can't be shown. */
  open<R>(component: Type<unknown>, options: ModalOptions = {}): Promise<R | null> {
    return this.zone.run(() => this.show<R>(component, options));
  }

  /**
   * For a modal that has still to be loaded: whether what was on top when it was asked for is there by then. Above
   * anything else it would come out of nowhere.
   */
  rememberPlace(): () => boolean {
    const page = this.pages.onScreen;
    const modal = this.modals.at(-1);
    return () => page === this.pages.onScreen && (!modal || this.modals.includes(modal));
  }

  /** For a page that must have nothing above it, such as the sign-in after a session has ended. */
  dismissAll(): void {
    for (const modal of [...this.modals].reverse()) modal.dismiss();
  }

  private async show<R>(component: Type<unknown>, options: ModalOptions): Promise<R | null> {
    const { context = {}, cancelable = true, animated = true } = options;
    const { fullscreen = !this.device.isTablet } = options;
    const { injector } = this.application;
    const returnFocus = rememberFocus();
    const frame = createComponent(ModalFrame, { environmentInjector: injector });
    const element: HTMLElement = frame.location.nativeElement;
    let uncover = () => {};
    try {
      const result = await new Promise<R | null>((resolve) => {
        const modal = new ModalRef<R>(resolve);
        const providers = [
          { provide: MODAL_CONTEXT, useValue: context },
          { provide: ModalRef, useValue: modal },
        ];
        const back = () => {
          if (cancelable) modal.leave();
        };
        const beside = () => {
          if (cancelable !== 'back') back();
        };
        frame.instance.show(component, Injector.create({ parent: injector, providers }), {
          fullscreen,
          animated,
          back,
          beside,
        });
        this.application.attachView(frame.hostView);
        const dismiss = () => {
          // What it shows ends with the session, and it has still to fade.
          this.application.detachView(frame.hostView);
          modal.dismiss();
        };
        uncover = this.cover({ frame, dismiss }, back);
        frame.changeDetectorRef.detectChanges();
        // Whole: in the page, each of its parts would be another change for the browser.
        (document.querySelector('#application') ?? document.body).append(element);
        frame.instance.focus();
      });
      uncover();
      returnFocus();
      if (animated) await this.animations.play(element, { opacity: 0 }, { duration: 100 });
      return result;
    } finally {
      uncover();
      frame.destroy();
    }
  }

  private cover(modal: OpenModal, back: () => void): () => void {
    const leaveLayers = this.layers.add(back);
    this.modals.push(modal);
    this.freeNewest();
    return () => {
      const index = this.modals.indexOf(modal);
      if (index < 0) return;
      leaveLayers();
      this.modals.splice(index, 1);
      elementOf(modal).inert = true;
      this.freeNewest();
    };
  }

  /**
   * Only what is on top can be reached, by finger, keyboard and screen reader alike. What a full screen hides isn't looked
   * at for changes: somebody types above it.
   */
  private freeNewest(): void {
    const { modals } = this;
    const pages = document.querySelector<HTMLElement>('app-pages');
    const elements = [pages, ...modals.map(elementOf)];
    elements.forEach((element, index) => {
      if (element) element.inert = index < elements.length - 1;
    });
    const contents = [
      this.pages.onScreen?.ref,
      ...modals.map(({ frame }) => frame.instance.content),
    ];
    const hiding = 1 + modals.findLastIndex(({ frame }) => frame.instance.fullscreen());
    contents.forEach((content, index) => {
      if (index < hiding) content?.changeDetectorRef.detach();
      else content?.changeDetectorRef.reattach();
    });
  }
}

const elementOf = ({ frame }: OpenModal): HTMLElement => frame.location.nativeElement;
