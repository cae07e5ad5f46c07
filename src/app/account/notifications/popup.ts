/*
 * Shows a single notification, either as an article when it has rich content or as a plain
 * paragraph. The item comes in through the modal's context, is reduced by contentOf to title and
 * content when the component is created, and goes back out through Close. The sender takes the
 * title's place in the toolbar if there is one, and the title then moves below it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { NotificationItem } from '@app/cloud';
import { AppToolbarComponent, ArticleComponent, ModalComponent, ModalOpener } from '@app/controls';
import { text } from '@app/core';
import { ModalKey } from '@app/model';
import { contentOf } from './content';

/** One notification in full. Whoever opens it gets the notification back, however it is closed. */
@Component({
  selector: 'notification-popup',
  imports: [AppToolbarComponent, ArticleComponent],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="sender || title"
      [BelowTitle]="sender ? title : ''"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="content" tabindex="0" role="document">
      @if (content.RichContent) {
        <article
          [article]="article"
          [ShowHeader]="false"
          (articleNavigation)="open($event)"
        ></article>
      } @else {
        <p>{{ content.TextContent }}</p>
      }
    </div>
  `,
  styleUrls: ['../../controls/modals/modal.scss', './popup.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationPopupComponent extends ModalComponent<
  { selected: NotificationItem },
  NotificationItem
> {
  protected readonly key = ModalKey.NotificationsPopupComponent;

  /**
   * Without a context this is null, contentOf then yields an empty object, and the title falls
   * back to the translated word for notifications.
   */
  readonly CurrentPopupItem = this.context?.selected ?? null;
  protected readonly content = contentOf(this.CurrentPopupItem);
  /**
   * Built once, so the template hands the article component the same object at each change
   * detection.
   */
  protected readonly article = { Content: this.content.RichContent };
  protected readonly sender = this.CurrentPopupItem?.Sender;
  protected readonly title =
    this.content.Title || text('toolbar.icons.notifications', 'Notifications');
  private readonly opener = inject(ModalOpener);

  /**
   * The item has to be handed back: NotificationPopups takes an empty result for a window that
   * could not open, and would then not mark the notification as read.
   */
  override Close(): void {
    super.Close(this.CurrentPopupItem);
  }

  protected open(articleId: string): void {
    void this.opener.openArticle({ articleId });
  }
}
