/*
 * Draws a button for each entry of `choices`, which makes the shared services show toasts,
 * questions, modals, busy states or errors around and above a page. Answers come back through
 * callbacks that push into `told`, and the template prints that list. The constructor fills the
 * toolbar through its subjects and listens to its menu until the page is destroyed. `listeners`
 * adds up the observers on the shared services, so a subscription left behind by a page shows as a
 * number that grows.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@app/platform/ionic';
import { Subject } from 'rxjs';
import { NotificationsService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import {
  AppBaseService,
  ApplicationContext,
  AppToolbarService,
  DialogService,
  Logger,
  ModalSharedService,
  PlatformService,
  RouterService,
  ToastsService,
  type WayOut,
} from '@app/core';
import { Severity, ToastMessage, ToolbarIcon } from '@app/model';
import { AppContainerComponent } from '../container/app-container';

/** A page of the frame, to try everything with that lies around and above pages. */
@Component({
  selector: 'app-frame-page',
  imports: [AppContainerComponent, IonContent],
  template: `
    <app-container>
      <ion-content>
        <div class="choices">
          @for (choice of choices; track choice[0]) {
            <button type="button" class="button button--outline" (click)="choice[1]()">
              {{ choice[0] }}
            </button>
          }
          <label class="field">
            <span class="field__label">Text</span>
            <input />
          </label>
          <output>{{ told.join(', ') }}</output>
          <span>{{ listeners }} listeners</span>
        </div>
      </ion-content>
    </app-container>
  `,
  styles: `
    .choices {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      padding: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FramePage {
  private readonly context = inject(ApplicationContext);
  private readonly dialogs = inject(DialogService);
  private readonly logger = inject(Logger);
  private readonly modals = inject(ModalOpener);
  private readonly ps = inject(PlatformService);
  private readonly registry = inject(ModalSharedService);
  private readonly router = inject(RouterService);
  private readonly toasts = inject(ToastsService);
  private readonly toolbar = inject(AppToolbarService);

  protected readonly told: string[] = [];
  /**
   * Pairs of a label and what a tap on it does. The template tracks the buttons by label, so no
   * two labels may be the same.
   */
  protected readonly choices: [string, () => void][] = [
    ['Toasts', () => this.showToasts()],
    ['Question', () => this.ask()],
    ['Long question', () => this.ask({ message: 'Every blade of grass counts.\n\n'.repeat(30) })],
    ['Article', () => this.ask({ article: { key: 'LoginUserUnvalidated', public: true } })],
    ['Modal', () => this.openModal()],
    ['Question above a modal', () => void this.openModal().then(() => this.ask())],
    ['Busy', () => this.keepBusy('Saving')],
    [
      'Busy with cancel',
      () => this.keepBusy('Downloading', { cancel: () => this.told.push('cancelled') }),
    ],
    ['In the background', () => this.context.IsBusyUI.next(!this.context.IsBusyUI.value)],
    ['Session log', () => (this.logger.DisplayAppLogger = true)],
    ['Errors', () => this.fail()],
    ['Next page', () => void this.router.navigateToRoute('/gallery/frame/robot/next')],
    ['Back', () => void this.router.backToPreviousPage()],
    ['Long title', () => this.toolbar.title.next('Championship course, second nine holes')],
  ];

  constructor() {
    const { toolbar } = this;
    toolbar.title.next('North lawn');
    toolbar.subtitle.next('VL-500');
    toolbar.belowtitle.next('Royal Golf Club of the Meadows > Back nine > Fairways > 14 to 18');
    toolbar.setActionIcon(ToolbarIcon.notifications);
    toolbar.setActionIcons([ToolbarIcon.notification_test]);
    toolbar.setOverflowMenuItems(['Parameters', 'Last commands']);
    // The toolbar outlives the page, so the subscription has to end with it. Without an argument
    // `takeUntilDestroyed` needs an injection context, which the constructor is.
    toolbar.onClickMenuItem
      .pipe(takeUntilDestroyed())
      .subscribe((label) => this.told.push(`chose ${label}`));
    inject(NotificationsService).NumberOfUnRead.next(12);
  }

  /** Of what lives as long as the application. A page that is gone must not be among them. */
  protected get listeners(): number {
    const { context, dialogs, ps, toasts, toolbar } = this;
    // `AppBaseService` stands here itself, not an injected instance, so its static fields are
    // looked at. Only a service's own direct fields are found: a subject deeper inside or behind a
    // getter of the class is not counted, nor is a plain observable made from a subject.
    const shared = [AppBaseService, context, dialogs, ps, toasts, toolbar]
      .flatMap((service) => Object.values(service) as unknown[])
      .filter((value) => value instanceof Subject);
    // Subjects with 2, 0 and 3 observers give 5.
    return shared.reduce((sum, { observers }) => sum + observers.length, 0);
  }

  private showToasts(): void {
    const texts: [string, Severity][] = [
      ['The blades of North lawn are blocked. Somebody has to look at the robot.', Severity.Error],
      ['The battery is low.', Severity.Warning],
      ['Version 4.2 is here.', Severity.Info],
      ['Saved', Severity.Success],
    ];
    for (const [text, severity] of texts) {
      const toast = new ToastMessage(text, severity, ToastMessage.INFINITE_DURATION);
      // Only the error gets buttons, so toasts with and without them can be seen together. The
      // label that was tapped, `Show` or `Later`, ends up in `told`.
      if (severity === Severity.Error) {
        toast.Actions = ['Show', 'Later'];
        toast.onAction = (label) => this.told.push(label);
      }
      this.toasts.AddMessage(toast);
    }
  }

  /**
   * `more` is spread last, so its message replaces the one about the robot. An article is added
   * beside that message instead, and turns `error` off.
   */
  private ask(more: { message?: string; article?: { key: string; public: boolean } } = {}): void {
    this.dialogs.CustomOptionsDialog.next({
      title: 'Confirm action Work?',
      message: 'Send the command "Work" to robot North lawn?',
      actions: ['Send', 'Cancel'],
      cancelable: true,
      error: !more.article,
      onAction: (label) => this.told.push(label),
      ...more,
    });
  }

  /** Resolves when it is open, or closed again by somebody quick. */
  private async openModal(): Promise<void> {
    let isClosed = false;
    void this.modals.openArticle({ title: 'Modal', textContent: 'A text to read.' }).then(() => {
      isClosed = true;
      this.told.push('modal closed');
    });
    // Looks every 50 ms whether the modal is registered. A modal that opens and closes between two
    // looks would be missed, and the loop would wait on for another one; `isClosed` ends it then.
    while (!isClosed && !this.registry.hasModals())
      await new Promise((resolve) => setTimeout(resolve, 50));
  }

  private keepBusy(caption: string, way?: WayOut): void {
    // The promise never settles, so the work is never done from this side and the busy state can
    // be looked at in peace. Awaiting the call might never end either, hence `void`.
    void this.context.busy.during(caption, new Promise(() => {}), way);
  }

  private fail(): void {
    const error = { status: 500, statusText: 'Server error', url: '/api/claim' };
    // The errors have to be in the list before the navigation, since `OopsComponent` retries at
    // once when it is shown without any. The status 500 lies inside `error`, so `FormatMessage`
    // writes no `Status:` line for the first one but the whole inner object as JSON after
    // `Error:`. The second has only a message.
    this.context.Errors.push(
      { message: 'Claim list could not be downloaded!', error },
      { message: 'Translations could not be downloaded!' },
    );
    void this.router.navigateToErrorHappened();
  }
}
