/*
 * Gathers facts about device, screen and language behind one service and passes orientation
 * changes on. Its ngOnInit has to be called by a component, as Angular doesn't call that hook on
 * services; it logs the facts, subscribes to the orientation, locks phones to portrait and puts
 * the style classes on the document. Most other methods read the platform layer anew at each call.
 * CurrentOrientation and classeNames are the state that others can read.
 */
import { Injectable, inject, type OnDestroy, type OnInit } from '@angular/core';
import { BehaviorSubject, Subscription } from 'rxjs';
import { LanguageUtils, ScreenOrientation } from '@app/model';
import { Clipboard, Device, Orientation } from '@app/platform';
import { Logger } from './logger';
import { RouterService } from './router-service';

export interface OrientationChange {
  /** The orientation differs from the one before. */
  update: boolean;
  orientation: ScreenOrientation;
}

/** What the application knows about the device and its screen. The root screen starts it. */
@Injectable({ providedIn: 'root' })
export class PlatformService implements OnInit, OnDestroy {
  private readonly device = inject(Device);
  private readonly orientation = inject(Orientation);
  private readonly clipboard = inject(Clipboard);
  private readonly logger = inject(Logger);
  private readonly router = inject(RouterService);
  /**
   * Starts as the closed, empty subscription, so unsubscribing is harmless before ngOnInit has
   * run.
   */
  private changes = Subscription.EMPTY;

  /**
   * Reads the orientation while the fields are set up, so it has to stay below the injected ones.
   * Subscribers get this first value at once, with update false.
   */
  readonly CurrentOrientation = new BehaviorSubject<OrientationChange>({
    update: false,
    orientation: ScreenOrientation[this.orientation.current],
  });

  /** Tell platform, screen, device and tablet apart in style sheets. */
  classeNames = '';

  constructor() {
    this.logger.debug('NS PlatformService constructor');
  }

  ngOnInit(): void {
    this.logger.debug('NS PlatformService ngOnInit');
    this.logger.debug('NS Device Details');
    for (const [name, fact] of Object.entries(this.facts())) {
      this.logger.debug(`NS ${name}: ${fact}`);
    }
    this.logger.debug(
      `NS PlatformService Screen Orientation: ${this.CurrentOrientation.value.orientation}`,
    );
    // A second start replaces the listener instead of adding another.
    this.changes.unsubscribe();
    this.changes = this.orientation.changes$.subscribe((upright) => {
      this.logger.debug(`NS PlatformService orientationChangedEvent: ${upright}`);
      const orientation = ScreenOrientation[upright];
      // Compared before next, which overwrites the value it is compared with. A repeated event is
      // still passed on, with update false.
      const update = orientation !== this.CurrentOrientation.value.orientation;
      this.CurrentOrientation.next({ update, orientation });
    });
    if (!this.isTablet()) {
      // Not waited for: the classes below are set whether or not the lock has taken hold.
      void this.orientation.lockPortrait();
      this.logger.debug('NS PlatformService It is a smartphone -> locked to orientation portrait!');
    }
    // Must come before the classes are added. The names hold no empty entry, on which
    // classList.add would throw.
    this.classeNames = this.getClassName();
    // Above everything, so that modals and overlays have them as pages do.
    document.documentElement.classList.add(...this.classeNames.split(' '));
  }

  ngOnDestroy(): void {
    this.changes.unsubscribe();
  }

  /**
   * A constant, like isWeb and isBrowserMobile: the device isn't asked.
   */
  isMobile(): boolean {
    return true;
  }

  isWeb(): boolean {
    return false;
  }

  isBrowserMobile(): boolean {
    return true;
  }

  isAndroid(): boolean {
    return this.device.platform === 'android';
  }

  isIOS(): boolean {
    return this.device.platform === 'ios';
  }

  isTablet(): boolean {
    return this.device.isTablet;
  }

  os(): string {
    // Whatever is not iOS counts as Android, also in getClassName.
    return this.isIOS() ? 'iOS' : 'Android';
  }

  osVersion(): string {
    return this.device.osVersion;
  }

  sdkVersion(): string {
    return String(this.device.sdkVersion);
  }

  getApplicationOrientation(): ScreenOrientation {
    return ScreenOrientation[this.orientation.current];
  }

  getScreen(): { width: number; height: number; scale: number } {
    return this.device.screen;
  }

  getScreenWidthDpi(): number {
    return this.device.screen.width;
  }

  getScreenHeightDpi(): number {
    return this.device.screen.height;
  }

  getScreenWidthPx(): number {
    // Logical width times scale, rounded because the product is seldom whole: 411.43 × 2.625 =
    // 1080.00375 gives 1080.
    return Math.round(this.device.screen.width * this.device.screen.scale);
  }

  getScreenHeightPx(): number {
    return Math.round(this.device.screen.height * this.device.screen.scale);
  }

  /** In bytes; zeros where the device doesn't tell. */
  memoryUsage(): { percentage: number; used: number; free: number; total: number } {
    const { total, free } = this.device.memory;
    const used = total - free;
    // A total of 0 would make the share NaN, so it is given as 0. With 8 in total and 2 free, 6
    // are used, which is 75 percent.
    return { percentage: total ? Math.round((used / total) * 100) : 0, used, free, total };
  }

  timezone(): string {
    return this.device.timeZone;
  }

  country(): Promise<string> {
    return Promise.resolve(this.device.region);
  }

  locale(): string {
    return this.device.language;
  }

  /** Of the languages that the application speaks: English for a device that is set to another one. */
  languageISOCode(): string {
    // Only the part before the first hyphen counts: 'nb-NO' becomes 'nb' and then 'no'.
    const [language] = this.device.language.toLowerCase().split('-');
    // Devices name the two written forms of Norwegian.
    const culture = language === 'nb' || language === 'nn' ? 'no' : language;
    return LanguageUtils.GetLanguageInfosByCulture(culture).ISOCode;
  }

  /** Inside the application; `openUrl` of the platform layer opens addresses outside of it. */
  openUrl(url: string): Promise<boolean> {
    return this.router.navigateByUrl(url);
  }

  copyToClipboard(text: string): Promise<void> {
    return this.clipboard.copy(text);
  }

  getElementById(id: string): Element | null {
    // Looks only below children of app-pages that are not inert, so an element with the same id on
    // an inert page isn't found. The escape allows ids that are no valid selector, such as those
    // starting with a digit.
    return document.querySelector(`app-pages > :not([inert]) #${CSS.escape(id)}`);
  }

  /** The text of a failed request, null when its answer has none. */
  httpErrorToString(failure?: {
    error?: { Message?: string; ExceptionMessage?: string } | null;
  }): string | null {
    // The empty object stands in for a missing failure as well as a null error.
    const { Message, ExceptionMessage } = failure?.error ?? {};
    // Leaves out a missing or empty part, so that no stray space remains, and turns an empty
    // result into null.
    return [Message, ExceptionMessage].filter(Boolean).join(' ') || null;
  }

  getClassName(): string {
    const platform = this.isIOS() ? 'ios' : 'android';
    // The shorter side, so that turning the device doesn't change the name: 1080 by 2400 gives
    // 'android1080' either way.
    const size = Math.min(this.getScreenWidthPx(), this.getScreenHeightPx());
    const device = this.device.name.replace(/[^a-z0-9]/gi, '').toLowerCase();
    // Names already in classeNames come first and are kept; the Set below removes repeats, so
    // calling this again adds nothing twice.
    const names = `${this.classeNames} ${platform} ${platform}${size} ${device}`.split(' ');
    if (this.isTablet()) names.push('ns-tablet');
    // Drops the empty names left by an empty classeNames or by a device name without Latin letters
    // or digits.
    return [...new Set(names)].filter(Boolean).join(' ');
  }

  /** The identifier is shortened: the footprint that signs in is made from it. */
  private facts(): Record<string, string | number> {
    // Read when called, so the log shows the screen as it is at the start.
    const { device } = this;
    return {
      Model: device.model,
      DeviceType: this.isTablet() ? 'Tablet' : 'Phone',
      OS: this.os(),
      'OS Version': device.osVersion,
      'SDK Version': device.sdkVersion,
      Language: device.language,
      Manufacturer: device.manufacturer,
      UUID: device.id.slice(0, 8),
      Region: device.region,
      'Screen Width DIPs': device.screen.width,
      'Screen Height DIPs': device.screen.height,
      'Screen Scale': device.screen.scale,
      'Screen Width Pixels': this.getScreenWidthPx(),
      'Screen Height Pixels': this.getScreenHeightPx(),
    };
  }
}
