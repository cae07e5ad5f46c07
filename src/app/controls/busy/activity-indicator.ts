import {
  ChangeDetectionStrategy,
  Component,
  inject,
  Input,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { Subscription } from 'rxjs';
import {
  ApplicationContext,
  Logger,
  SpinLoaderService,
  TranslationDirective,
  type Waiting,
} from '@app/core';

/**
 * Says that the user has to wait. The one above all screens follows `IsBusy` of the context and blocks what lies below
 * it; with `IsLocal` it is a plain spinner that its host switches.
 */
@Component({
  selector: 'custom-activity-indicator',
  templateUrl: './activity-indicator.html',
  styleUrl: './activity-indicator.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class.blocking]': 'IsLoading' },
})
export class CustomActivityIndicatorComponent implements OnInit, OnDestroy {
  @Input() IsLocal = false;
  /** The plain spinner, also in the place of the caption. */
  @Input() showSimpleLoader = false;
  /** Whether taps beside the spinner are taken. */
  @Input() showBackdrop = true;
  @Input() margin = 0;
  @Input() whiteColor = false;
  @Input() horizontalAlign: 'left' | 'center' | 'right' = 'center';
  @Input() verticalAlign: 'top' | 'center' | 'bottom' = 'center';
  /** The user can do nothing else. */
  @Input() IsLoading = false;
  /** Something goes on that blocks nobody. */
  @Input() IsBackgroundLoading = false;

  InfoText = '';
  Cancelable: (() => void) | null = null;
  private label = '';

  private readonly context = inject(ApplicationContext);
  private readonly requests = inject(SpinLoaderService);
  private readonly logger = inject(Logger);
  private states = Subscription.EMPTY;

  get CancelText(): string {
    return this.label || TranslationDirective.Translate('global.buttons.cancel', null, 'Cancel');
  }

  /** For screen readers, while there is no caption. */
  protected get WaitText(): string {
    return TranslationDirective.Translate('global.messages.waiting', null, 'Waiting');
  }

  ngOnInit(): void {
    this.logger.debug('NS CustomActivityIndicatorComponent ngOnInit');
    if (this.IsLocal) return;
    const { IsBusy, IsBusyUI } = this.context;
    const inBackground = (busy: unknown) => (this.IsBackgroundLoading = !!busy);
    this.states.unsubscribe();
    this.states = IsBusy.subscribe((state) => this.show(state));
    this.states.add(IsBusyUI.subscribe(inBackground));
    this.states.add(this.requests.activeRequests.subscribe(inBackground));
  }

  ngOnDestroy(): void {
    this.IsLoading = false;
    this.logger.debug('NS CustomActivityIndicatorComponent ngOnDestroy');
    this.states.unsubscribe();
  }

  onCancel(): void {
    if (!this.Cancelable) return;
    this.Cancelable();
    this.context.IsBusyUI.next(false);
    this.requests.activeRequests.next(0);
  }

  private show(waiting: Waiting | null): void {
    this.IsLoading = !!waiting;
    this.InfoText = typeof waiting?.caption === 'string' ? waiting.caption : '';
    this.Cancelable = waiting?.cancel ?? null;
    this.label = waiting?.label ?? '';
  }
}
