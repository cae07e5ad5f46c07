/*
 * Follows the end of the log, gives its lines a colour and offers to pass on the session data. On
 * each change detection `ngDoCheck` looks for a new last line and puts off a scroll to it, unless
 * `onScroll` has found that somebody is reading further up. Sending goes from `onSendContent`
 * through a question in `DialogService` to the injected channel. While the component exists it is
 * registered with `OpenLayers`, which can close it through `onClose`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type DoCheck,
  type ElementRef,
  inject,
  Injector,
  type OnDestroy,
  runInInjectionContext,
  ViewChild,
} from '@angular/core';
import {
  ApplicationContext,
  DialogService,
  FootprintService,
  type LogEntry,
  Logger,
  NetworkService,
  TranslationDirective,
} from '@app/core';
import { LogLevel } from '@app/model';
import { OpenLayers, pictureUrl, TapDirective } from '@app/platform';
import { collectSessionData, SESSION_DATA_CHANNEL } from './session-data';

const colors: Partial<Record<string, string>> = {
  [LogLevel.INFO]: '#87CEEB',
  [LogLevel.WARN]: '#DAA520',
  [LogLevel.ERROR]: '#FF0000',
};

/** For support staff: the connection, the state of the application and its last log lines. */
@Component({
  selector: 'custom-logger',
  imports: [TapDirective],
  templateUrl: './session-log.html',
  styleUrl: './session-log.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CustomLoggerComponent implements DoCheck, OnDestroy {
  /** As it was when the log was opened. */
  readonly AppSettings: string;
  readonly ScrollUpdateDelay = 100;
  /** The list follows new lines until somebody scrolls up to read. */
  AutoScroll = true;
  ScrollDebouncer?: ReturnType<typeof setTimeout>;

  protected readonly logger = inject(Logger);
  protected readonly network = inject(NetworkService);
  protected readonly picture = pictureUrl;

  private readonly dialogs = inject(DialogService);
  /**
   * `collectSessionData` calls `inject`, but runs when the question is answered, long after
   * construction. Without this injector around it, `inject` would throw.
   */
  private readonly injector = inject(Injector);
  private readonly sendData = inject(SESSION_DATA_CHANNEL);
  /**
   * `add` returns the function that ends the registration, so `ngOnDestroy` has to call it.
   */
  private readonly leave = inject(OpenLayers).add(() => this.onClose());
  private last?: LogEntry;
  private offset = 0;

  @ViewChild('lines') private readonly lines!: ElementRef<HTMLElement>;

  constructor() {
    // A sign-in empties the store; the footprint is written into it again when somebody asks.
    inject(FootprintService).GetOrSetDeviceFootprint();
    this.AppSettings = inject(ApplicationContext).toString();
  }

  ngDoCheck(): void {
    const last = this.logger.AppLogs.at(-1);
    if (last === this.last) return;
    // Remembered even while nobody follows. Lines that came during reading therefore cause no
    // scroll later; the next new one does.
    this.last = last;
    if (!this.AutoScroll) return;
    // Lines in quick succession share one scroll: with new ones noticed at 0 and 60 ms it happens
    // at 160.
    clearTimeout(this.ScrollDebouncer);
    this.ScrollDebouncer = setTimeout(() => this.scrollToEnd(), this.ScrollUpdateDelay);
  }

  ngOnDestroy(): void {
    clearTimeout(this.ScrollDebouncer);
    this.leave();
  }

  onClose(): void {
    this.logger.DisplayAppLogger = false;
  }

  onSendContent(): void {
    setTimeout(() => this.askWhetherToSend(), 250);
  }

  protected colorOf({ prefix }: LogEntry): string {
    return colors[prefix] ?? '#7CFC00';
  }

  protected onScroll(): void {
    const { scrollTop, scrollHeight, clientHeight } = this.lines.nativeElement;
    // Lines that come while the list is on its way to the end don't stop it.
    if (scrollTop < this.offset) this.AutoScroll = false;
    // `scrollTop` can be a fraction while the two heights are rounded, hence the one pixel: 799.5
    // + 200 counts as the end of 1000. It comes after the check above, so being at the end wins
    // even when the position went down.
    if (scrollTop + clientHeight >= scrollHeight - 1) this.AutoScroll = true;
    this.offset = scrollTop;
  }

  private scrollToEnd(): void {
    this.ScrollDebouncer = undefined;
    const { nativeElement } = this.lines;
    // The height is read only now, so lines drawn during the delay are included.
    nativeElement.scrollTo({ top: nativeElement.scrollHeight });
  }

  private askWhetherToSend(): void {
    const translate = (key: string, english: string) =>
      TranslationDirective.Translate(`global.messages.${key}`, null, english);
    // The answer comes back as the translated label, so the same text has to serve for the button
    // and for the comparison in `onAction`.
    const copy = translate('modal.buttons.copy', 'Copy');
    this.dialogs.CustomOptionsDialog.next({
      title: translate('copy.for.debug.title', 'Session data'),
      message: translate('copy.for.debug.content', 'Copy your session data to the clipboard?'),
      actions: [copy, translate('modal.buttons.cancel', 'Cancel')],
      cancelable: true,
      onAction: (label) => {
        if (label === copy)
          void this.sendData(runInInjectionContext(this.injector, collectSessionData));
      },
    });
  }
}
