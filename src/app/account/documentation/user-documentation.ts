/*
 * Shows the documentation as a page in which the reader moves from article to article. The article
 * display does the loading and following of links and reports back through two outputs: the title,
 * which goes on to the app's toolbar, and the icon for navigation, which decides whether the page
 * shows its own back button. That button calls the display's `GoBack` through the template
 * reference, so the page keeps no history itself.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ArticleDisplayComponent } from '@app/controls';
import { AppToolbarService, NsBaseComponent, TranslationDirective } from '@app/core';
import { AppContainerComponent } from '@app/frame';
import { ToolbarIcon } from '@app/model';
import { TapDirective } from '@app/platform';

/** The articles of the documentation, from the first one on along their links. */
@Component({
  selector: 'user-documentation',
  imports: [AppContainerComponent, ArticleDisplayComponent, TapDirective],
  template: `
    <app-container>
      @if (CurrentNavIcon === ToolbarIcon.arrow_back) {
        <nav>
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="back"
            (appTap)="article.GoBack()"
          >
            <i class="fa fa-chevron-left" aria-hidden="true"></i>
          </button>
        </nav>
      }
      <article-display
        #article
        [ArticleId]="ArticleId"
        [ShowHeader]="false"
        (Title)="setTitle($event)"
        (NavigationIcon)="setNavigationIcon($event)"
      />
    </app-container>
  `,
  styles: `
    nav {
      flex: none;
      background: var(--card);
      border-bottom: 1px solid var(--line);
    }

    article-display {
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UserDocumentationComponent extends NsBaseComponent {
  private readonly toolbar = inject(AppToolbarService);

  /**
   * Only the starting point. It stays the same while links are followed, since the display keeps
   * track of the current article.
   */
  readonly ArticleId = 'DocumentationRoot';
  CurrentNavIcon: ToolbarIcon | null = null;
  protected readonly back = TranslationDirective.Translate(
    'toolbar.icons.arrow_back',
    null,
    'Back',
  );

  /**
   * Gives the toolbar a general title to begin with, which the title of an article replaces as
   * soon as the display reports one.
   */
  override whenShown(): void {
    super.whenShown();
    this.logger.debug('NS UserDocumentationComponent whenShown');
    this.toolbar.showPage(
      TranslationDirective.Translate('pagesTitle.documentation', null, 'Documentation'),
      ToolbarIcon.notifications,
    );
  }

  setTitle(title: string): void {
    this.toolbar.title.next(title);
  }

  /**
   * Kept here and not handed to the toolbar, which goes on showing the notifications icon. Only
   * `arrow_back` brings up the bar with the back button; null or another icon removes it.
   */
  setNavigationIcon(icon: ToolbarIcon | null): void {
    this.CurrentNavIcon = icon;
  }
}
