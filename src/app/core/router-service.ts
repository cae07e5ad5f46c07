import { Injectable, NgZone, inject } from '@angular/core';
import { type ActivatedRoute, type Params, Router } from '@angular/router';
import { Pages, type PageOptions, type PageTransition } from '@app/platform';
import { of, type Observable } from 'rxjs';

export type NavigationOptions = PageOptions;

const deeper: PageTransition = { name: 'slideLeft', duration: 250, curve: 'easeIn' };
const plain: PageTransition = { name: 'fade', duration: 100, curve: 'easeIn' };
const back: PageTransition = { name: 'slideRight', duration: 250, curve: 'easeIn' };
const trouble: PageTransition = { name: 'fade', duration: 250, curve: 'easeIn' };

/** There it is decided anew where somebody may go. */
const entrance = /^\/(login|gdpr|congrats|reload)\b/;
const troubles = /^\/(oops|unavailable)\b/;

const onTop = (transition: PageTransition): NavigationOptions => ({
  clearHistory: false,
  animated: true,
  transition,
});
const alone = (transition: PageTransition): NavigationOptions => ({
  clearHistory: true,
  animated: true,
  transition,
});

/**
 * Every destination of the application by name. Each `navigate...` answers true when the page is on
 * screen and false when a guard refused it. All may be called from outside the zone.
 */
@Injectable({ providedIn: 'root' })
export class RouterService {
  readonly Router = inject(Pages);
  readonly engine = inject(Router);
  private readonly zone = inject(NgZone);

  get url(): string {
    return this.engine.url;
  }

  navigate(commands: readonly unknown[], options?: NavigationOptions): Promise<boolean> {
    return this.zone.run(() => this.Router.open(commands, options));
  }

  navigateByUrl(url: string, options?: NavigationOptions): Promise<boolean> {
    return this.zone.run(() => this.Router.openUrl(url, options));
  }

  canGoBack(): boolean {
    return this.Router.canGoBack();
  }

  /** Goes back. Nobody gets stuck where no page lies behind: that leads home, and is told by false. */
  backToPreviousPage(): boolean {
    if (this.canGoBack()) {
      void this.zone.run(() => this.Router.back());
      return true;
    }
    void this.navigateToHome({ transition: back });
    return false;
  }

  getRouteParams(): Observable<ActivatedRoute> {
    let route = this.engine.routerState.root;
    while (route.firstChild) route = route.firstChild;
    return of(route);
  }

  /** The path may carry a query. */
  navigateToRoute(path = '', options: NavigationOptions = {}): Promise<boolean> {
    return this.navigateByUrl(path, { ...onTop(plain), ...options });
  }

  navigateToHome(options: NavigationOptions = {}): Promise<boolean> {
    return this.navigate([''], { ...alone(deeper), ...options });
  }

  /** The pages of the session that has ended are gone. */
  navigateToLogin(): Promise<boolean> {
    return this.navigate(['login'], alone(back));
  }

  navigateToRobotDetails(serial: string, options = onTop(deeper)): Promise<boolean> {
    return this.navigate(['robot', serial], options);
  }

  navigateToRobotInformations(serial: string, options = onTop(deeper)): Promise<boolean> {
    return this.navigate(['robot-informations', serial], options);
  }

  navigateToRobotMap(
    serial: string,
    queryParams?: Params,
    options: NavigationOptions = { ...onTop(deeper), queryParams },
  ): Promise<boolean> {
    return this.navigate(['robot-map', serial], options);
  }

  navigateToRobotCycles(serial: string, options = onTop(deeper)): Promise<boolean> {
    return this.navigate(['robot-cycles', serial], options);
  }

  navigateToRobotCycleDetails(
    serial: string,
    cycleId: string | number,
    options = onTop(deeper),
  ): Promise<boolean> {
    return this.navigate(['robot-cycles', serial, 'details', cycleId], options);
  }

  navigateToRobotConfiguration(serial: string): Promise<boolean> {
    return this.navigate(['robot-configuration', serial], onTop(deeper));
  }

  navigateToRobotConfigurationScheduler(serial: string): Promise<boolean> {
    return this.navigate(['robot-configuration-scheduler', serial], onTop(deeper));
  }

  navigateToRobotDirectLink(options = onTop(deeper)): Promise<boolean> {
    return this.navigate(['robot-direct-link'], options);
  }

  navigateToUnavailable(): Promise<boolean> {
    return this.tellTrouble('unavailable');
  }

  navigateToErrorHappened(): Promise<boolean> {
    return this.tellTrouble('oops');
  }

  /** At the entrance it would go when another page comes, with what has been typed there. */
  get staysBelow(): boolean {
    return this.Router.history.length > 0 && !entrance.test(this.url);
  }

  /** Above a page that is alive, which loses nothing by it. */
  private tellTrouble(path: string): Promise<boolean> {
    const isAbove = this.staysBelow;
    const options = isAbove ? onTop(trouble) : alone(trouble);
    return this.navigate([path], { ...options, replaceUrl: !isAbove || troubles.test(this.url) });
  }

  /** From such a page: to the one below, as it was, else to the address. Once, however often it is asked for. */
  retry(path: string): void {
    if (!troubles.test(this.url)) return;
    if (this.canGoBack()) this.backToPreviousPage();
    else void this.navigateToRoute(path, { replaceUrl: true });
  }

  reload(next: string): Promise<boolean> {
    return this.navigateToRoute('reload', { clearHistory: true, queryParams: { next } });
  }

  async redirectTo(path: string): Promise<boolean> {
    await this.navigateByUrl('/', { clearHistory: true });
    return this.navigate([path]);
  }
}
