import { Injectable, Injector, inject } from '@angular/core';
import type {
  ActivatedRouteSnapshot,
  DetachedRouteHandle,
  RouteReuseStrategy,
} from '@angular/router';
import { Pages } from './pages';

/**
 * When the router keeps a page and when it builds a new one. A page that leaves the screen is never
 * destroyed here: the outlet decides whether it stays in the history.
 */
@Injectable({ providedIn: 'root' })
export class CustomRouteReuseStrategy implements RouteReuseStrategy {
  private readonly injector = inject(Injector);

  // Asked for late: the page history needs the router, and the router needs this.
  private get pages(): Pages {
    return this.injector.get(Pages);
  }

  /** The same route with the same parameters stays as it is, unless its data carry `noReuse`. */
  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    if (future.routeConfig !== current.routeConfig) return false;
    if (!current.routeConfig) return true;
    if (current.data['noReuse'] === true || this.pages.move.backTo) return false;
    const names = new Set([...Object.keys(future.params), ...Object.keys(current.params)]);
    return [...names].every((name) => future.params[name] === current.params[name]);
  }

  shouldDetach(route: ActivatedRouteSnapshot): boolean {
    return route === this.pages.onScreen?.route.snapshot;
  }

  store(_route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    const page = this.pages.onScreen;
    if (page && handle) page.handle = handle;
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return !!route.routeConfig && route.routeConfig === this.pages.move.backTo?.route.routeConfig;
  }

  retrieve(): DetachedRouteHandle | null {
    return this.pages.move.backTo?.handle ?? null;
  }
}
