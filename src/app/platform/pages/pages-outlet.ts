import {
  ChangeDetectionStrategy,
  Component,
  type ComponentRef,
  ElementRef,
  type EnvironmentInjector,
  Injector,
  type OnInit,
  ViewChild,
  ViewContainerRef,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import {
  ActivatedRoute,
  ChildrenOutletContexts,
  type Data,
  PRIMARY_OUTLET,
  type RouterOutletContract,
  destroyDetachedRouteHandle,
} from '@angular/router';
import type { Page } from './page';
import { PageLife, PageLifeSource } from './page-life';
import { forgetPageName } from './page-name';
import { playTransition } from './page-transition';
import { Pages } from './pages';

/**
 * Shows the page that the router has chosen and keeps the pages below it alive: their elements,
 * state and scroll positions stay as they were. There is one, in the root.
 */
@Component({
  selector: 'app-pages',
  template: '<ng-container #pages />',
  styleUrl: './pages-outlet.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PagesOutlet implements OnInit, RouterOutletContract {
  @ViewChild('pages', { read: ViewContainerRef, static: true })
  private readonly container!: ViewContainerRef;
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly pages = inject(Pages);
  private readonly contexts = inject(ChildrenOutletContexts);

  private finishTransition = () => {};

  ngOnInit(): void {
    this.contexts.onChildOutletCreated(PRIMARY_OUTLET, this);
  }

  get isActivated(): boolean {
    return !!this.pages.onScreen;
  }

  get component(): object | null {
    return (this.pages.onScreen?.ref.instance as object | undefined) ?? null;
  }

  get activatedRoute(): ActivatedRoute | null {
    return this.pages.onScreen?.route ?? null;
  }

  get activatedRouteData(): Data {
    return this.pages.onScreen?.route.snapshot.data ?? {};
  }

  /** The router has a new page to show. */
  activateWith(route: ActivatedRoute, environmentInjector: EnvironmentInjector): void {
    const { component, data } = route.snapshot;
    const move = this.pages.move;
    const life = new PageLifeSource();
    const ref = this.container.createComponent(component!, {
      environmentInjector,
      injector: Injector.create({
        parent: this.container.injector,
        providers: [
          { provide: ActivatedRoute, useValue: route },
          {
            provide: ChildrenOutletContexts,
            useValue: this.contexts.getOrCreateContext(PRIMARY_OUTLET).children,
          },
          { provide: PageLife, useValue: life },
        ],
      }),
    });
    const transition = move.animated === false ? null : (move.transition ?? { name: 'fade' });
    const page: Page = { ref, route, life, transition, handle: null };
    const below =
      move.clearHistory || data['startsHistory']
        ? []
        : move.replaceUrl
          ? this.pages.history.slice(0, -1)
          : this.pages.history;
    this.turnTo([...below, page]);
  }

  /** The router goes back to a page that was covered. */
  attach(ref: ComponentRef<unknown>): void {
    const { history } = this.pages;
    this.turnTo(history.slice(0, history.findIndex((page) => page.ref === ref) + 1));
  }

  /** The page on screen stays there until the next one has been built, or for good if that fails. */
  detach(): ComponentRef<unknown> {
    return this.pages.onScreen!.ref;
  }

  /** Nothing is left to do: pages are always detached before. */
  deactivate(): void {}

  private turnTo(history: readonly Page[]): void {
    const before = this.pages.history;
    this.pages.history = history;
    // Later, since the router is still at work and a page may navigate as soon as it starts.
    queueMicrotask(() => this.show(history, before));
  }

  private show(history: readonly Page[], before: readonly Page[]): void {
    this.finishTransition();
    const page = history.at(-1)!;
    const leaving = before.at(-1);
    if (leaving) {
      leaving.life.hide();
      leaving.ref.changeDetectorRef.detach();
      elementOf(leaving).inert = true;
    }
    const element = elementOf(page);
    element.classList.add('ion-page');
    element.classList.remove('covered');
    element.inert = false;
    element.role = 'group';
    forgetPageName();
    page.ref.changeDetectorRef.reattach();
    try {
      page.ref.changeDetectorRef.detectChanges();
    } finally {
      page.life.show();
      element.tabIndex = -1;
      if (!element.contains(document.activeElement)) element.focus({ preventScroll: true });
      const animation = !leaving
        ? null
        : before.includes(page)
          ? playTransition(elementOf(leaving), leaving.transition, 'out')
          : playTransition(element, page.transition, 'in');
      // A second tap on a back arrow must not hit the one of the page that is just appearing.
      this.host.classList.toggle('turning', !!animation);
      this.finishTransition = () => {
        this.finishTransition = () => {};
        animation?.cancel();
        this.host.classList.remove('turning');
        if (leaving) elementOf(leaving).classList.add('covered');
        for (const { handle } of before.filter((other) => !history.includes(other))) {
          if (handle) destroyDetachedRouteHandle(handle);
        }
      };
      if (animation) animation.addEventListener('finish', () => this.finishTransition());
      else this.finishTransition();
    }
  }
}

function elementOf(page: Page): HTMLElement {
  return page.ref.location.nativeElement;
}
