import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonApp } from '@ionic/angular';
import {
  AppBaseService,
  ApplicationContext,
  type BusMessage,
  PlatformService,
  RouterService,
} from '@app/core';
import { BackButton, Foreground, OpenLayers, PagesOutlet } from '@app/platform';
import { startWith } from 'rxjs';

/** "Retry" must not lead back to where somebody got stuck. */
const deadEnd = /^\/(oops|unavailable|reload|login)\b/;

/** Holds the pages and what lies above all of them, and tells the context what happens to the application. */
@Component({
  selector: 'app-root',
  imports: [IonApp, PagesOutlet],
  // Modals come after the pages by themselves; what lies above those goes here, from the bottom:
  // session log, busy overlay, dialogs, activity line, toasts.
  template: `
    <ion-app [class]="platform.classeNames">
      <app-pages />
    </ion-app>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Root {
  protected readonly platform = inject(PlatformService);
  private readonly context = inject(ApplicationContext);
  private readonly router = inject(RouterService);
  private readonly layers = inject(OpenLayers);

  constructor() {
    const foreground = inject(Foreground);
    foreground.changes$
      .pipe(startWith(foreground.current), takeUntilDestroyed())
      .subscribe((active) => (this.context.IsMobileForeground = active));
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationEnd && !deadEnd.test(event.urlAfterRedirects)) {
          this.context.LastRoute = event.urlAfterRedirects;
        }
      });
    inject(BackButton)
      .pressed$.pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (!this.layers.dismissNewest()) {
          this.context.AndroidBackButtonPressedSubject.next(this.router.url);
        }
      });
    AppBaseService.message.pipe(takeUntilDestroyed()).subscribe((message) => this.onBus(message));
  }

  /** An application that was started without a network comes up when the network is there. */
  private onBus({ target, action }: BusMessage): void {
    if (target !== 'app-component' || action !== 'RefreshFollowingNetworkIssue') return;
    this.context.Errors.length = 0;
    void this.router.navigateToRoute(this.context.LastRoute);
  }
}
