import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationError, Router } from '@angular/router';
// The first page needs these. From an index it would get whatever later pages use of that index, too.
import { PageFailure } from '@app/frame/errors/page-failure';
import { Covered } from '@app/frame/layers/covered';
import { Layers } from '@app/frame/layers/layers';
import { Session } from '@app/cloud';
import {
  AppBaseService,
  ApplicationContext,
  type BusMessage,
  DialogService,
  NetworkService,
  PlatformService,
  RouterService,
} from '@app/core';
import { BackButton, Foreground, OpenLayers, PagesOutlet } from '@app/platform';
import { filter, startWith } from 'rxjs';

/** Holds the pages and what lies above all of them, and tells the context what happens to the application. */
@Component({
  selector: 'app-root',
  imports: [Covered, Layers, PagesOutlet],
  // Modals come after the pages by themselves.
  template: `
    <div
      id="application"
      class="ion-page"
      [class]="platform.classeNames"
      [appCovered]="layers.CoverAll"
    >
      <app-pages />
    </div>
    <app-layers #layers />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Root {
  protected readonly platform = inject(PlatformService);
  private readonly context = inject(ApplicationContext);
  private readonly router = inject(RouterService);
  private readonly session = inject(Session);
  private readonly openLayers = inject(OpenLayers);
  private readonly dialogs = inject(DialogService);

  constructor() {
    const foreground = inject(Foreground);
    const network = inject(NetworkService);
    foreground.changes$
      .pipe(startWith(foreground.current), takeUntilDestroyed())
      .subscribe((active) => {
        this.context.IsMobileForeground = active;
        if (active) network.lookAgain();
      });
    // Perhaps from the settings, where somebody has switched the network on.
    foreground.changes$
      .pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe(() => network.refresh());
    const pageFailure = inject(PageFailure);
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationError) pageFailure.tell();
        if (event instanceof NavigationEnd) {
          document.getElementById('entrance')?.remove();
          this.session.arrive(event.urlAfterRedirects);
        }
      });
    inject(BackButton)
      .pressed$.pipe(takeUntilDestroyed())
      .subscribe(() => this.onBack());
    AppBaseService.message.pipe(takeUntilDestroyed()).subscribe((message) => this.onBus(message));
  }

  /** A question waits for its answer, whatever lies below it. */
  private onBack(): void {
    // What a window has sent is waited for there: closed, it would leave nobody who knows what became of it.
    const isAwaited = !!this.context.IsBusy.value && this.openLayers.any;
    if (this.dialogs.IsAsking || isAwaited || this.openLayers.dismissNewest()) return;
    this.context.AndroidBackButtonPressedSubject.next(this.router.url);
  }

  /** An application that was started without a network comes up when the network is there. */
  private onBus({ target, action }: BusMessage): void {
    if (target === 'app-component' && action === 'RefreshFollowingNetworkIssue')
      this.session.catchUp();
  }
}
