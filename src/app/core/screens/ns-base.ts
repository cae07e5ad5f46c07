import { Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay, Subscription } from 'rxjs';
import { type ConnectivityTypes, ScreenOrientation } from '@app/model';
import { PageLife, Permissions, SystemPages } from '@app/platform';
import { AppBaseService } from '../context/app-base';
import type { BusMessage } from '../messages/bus';
import { Logger } from '../logger';
import { type OrientationChange, PlatformService } from '../platform-service';
import { RouterService } from '../router-service';
import { StorageService } from '../storage-service';
import { SpinLoaderService } from '../timers/spin-loader';
import { BaseComponent } from './base-component';

/**
 * The base of the screens and of most controls: the device's flags, and four signals as hooks to override.
 *
 * A page stays alive under the pages that are opened on top of it. When it leaves the screen, covered or closed, its
 * `whenHidden` runs and that of every control in it, before the next page starts; when it is shown again, their
 * `whenShown`. So:
 * - call the base first in both, and end in `whenHidden` what you start in `whenShown`, for both run many times;
 * - what has to outlive being covered is made in the constructor and ended through `DestroyRef`;
 * - what goes on while covered overrides `onPageCovered` and `onPageShownAgain`.
 */
@Directive()
export abstract class NsBaseComponent extends BaseComponent {
  /** The page that holds this screen; null in a modal and above the pages. */
  readonly page = inject(PageLife, { optional: true });
  readonly ps = inject(PlatformService);
  readonly rs = inject(RouterService);
  readonly storage = inject(StorageService);
  readonly logger = inject(Logger);
  readonly loader = inject(SpinLoaderService);
  readonly #permissions = inject(Permissions);
  readonly #systemPages = inject(SystemPages);

  isAndroid = false;
  isIOS = false;
  isTablet = false;
  isLandscape = false;
  CurrentConnectivity: ConnectivityTypes | null = 0;
  /** Flip it on the bus message ("translations", "reload"): the last argument of the pipe "tr", it renews the texts. */
  refresher = false;

  #signals = Subscription.EMPTY;
  #covered = false;
  #ended = false;

  constructor() {
    super();
    this.page?.hidden$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.#covered = true;
      this.onPageCovered();
    });
    this.page?.shown$.pipe(takeUntilDestroyed()).subscribe(() => {
      // The first showing follows the creation, which has started everything.
      if (!this.#covered) return;
      this.#covered = false;
      this.onPageShownAgain();
    });
  }

  /** Screens override `whenShown`. */
  // eslint-disable-next-line no-restricted-syntax
  override ngOnInit(): void {
    this.#ended = false;
    this.whenShown();
  }

  /**
   * Screens override `whenHidden`. A page that is closed ends when it leaves the screen; Angular destroys it a little
   * later, while the next page already uses what they share.
   */
  // eslint-disable-next-line no-restricted-syntax
  override ngOnDestroy(): void {
    if (this.#ended) return;
    this.#ended = true;
    this.whenHidden();
  }

  whenShown(): void {
    super.ngOnInit();
    this.isAndroid = this.ps.isAndroid();
    this.isIOS = this.ps.isIOS();
    this.isTablet = this.ps.isTablet();

    this.#signals.unsubscribe();
    this.#signals = this.ps.CurrentOrientation.subscribe(
      ({ orientation }) => (this.isLandscape = orientation === ScreenOrientation.landscape),
    );
    // A page has many controls, and after each time-out all of it is looked at again: only for those that ask.
    if (this.onScreenOrientationChanges !== NsBaseComponent.prototype.onScreenOrientationChanges) {
      this.#signals.add(
        this.ps.CurrentOrientation.pipe(delay(5)).subscribe((change) =>
          this.onScreenOrientationChanges(change),
        ),
      );
    }
    this.#signals.add(
      this.ctx.ConnectivityTypeBS.subscribe((type) => {
        this.CurrentConnectivity = type;
        this.onConnectivityChange(type);
      }),
    );
    this.#signals.add(AppBaseService.message.subscribe((message) => this.onBusMessage(message)));
    this.#signals.add(
      this.ctx.AndroidBackButtonPressedSubject.subscribe((url) => this.onBackPressed(url)),
    );
  }

  whenHidden(): void {
    super.ngOnDestroy();
    this.#signals.unsubscribe();
  }

  /** 5 ms after each change, when the new layout is there, and once after the start. Redraw when `update` is true. */
  onScreenOrientationChanges(_change: OrientationChange): void {}

  /** Once after the start too, with null before anything is known. */
  onConnectivityChange(_type: ConnectivityTypes | null): void {}

  /** Every screen that is shown hears every message: act on your own target alone. */
  onBusMessage(_message: BusMessage): void {}

  /** Only what is on screen hears it. */
  onBackPressed(_url: string): void {}

  protected onPageCovered(): void {
    this.ngOnDestroy();
  }

  protected onPageShownAgain(): void {
    this.ngOnInit();
  }

  hasPermission(permission: string): boolean {
    return this.isIOS || (!!permission && this.#permissions.has(permission));
  }

  /**
   * True when something was asked for and all of it was granted; never fails. A user who refuses is told the reasons by
   * the rationale, whose answer decides whether to ask once more.
   */
  async requestPermissions(
    permissions: string[],
    _explanation: string | null = null,
    rationale?: () => boolean | Promise<boolean>,
  ): Promise<boolean> {
    const ask = () => this.#permissions.request(permissions);
    let granted = false;
    try {
      granted =
        (await ask()) || (permissions.length > 0 && !!(await rationale?.()) && (await ask()));
    } catch {
      // Not granted.
    }
    this.logger.debug(`NS NsBaseComponent requestPermissions -> ${granted}`);
    return granted;
  }

  setStorageValue(key: string, value: unknown): void {
    this.storage.storeString(key, value);
  }

  getStorageValue(key: string) {
    return this.storage.getString(key, null);
  }

  /** Also swallows the taps that a backdrop must not let through. */
  tap(name?: string): void {
    if (name) this.logger.debug(`NS tap ${name}`);
  }

  showAppSettings(): Promise<void> {
    return this.#systemPages.openApplication();
  }

  showNetworkSettings(): Promise<void> {
    return this.#systemPages.openNetwork();
  }

  pxToDpi(pixels: number): number {
    return pixels / devicePixelRatio;
  }

  dpiToPixel(dips: number): number {
    return dips * devicePixelRatio;
  }
}
