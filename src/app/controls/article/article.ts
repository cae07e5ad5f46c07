/*
 * Shows an article's title and hands its Markdown to a view, which reports tapped links and
 * failures back. Links to articles go up to the host, which decides what to load; this component
 * loads nothing itself.
 */
import { Component, inject, input, output } from '@angular/core';
import { Logger } from '@app/core';
import { LinkType } from '@app/model';
import { openUrl } from '@app/platform';
import { type MarkdownLink, MarkdownView } from './markdown-view';

/**
 * Both parts may be missing: without content no view is made, and without a title the header stays
 * empty.
 */
export interface ShownArticle {
  Title?: string;
  /** Markdown. */
  Content?: string;
}

/** One article with its title. A link to another one is told to the host, the others open outside the application. */
@Component({
  selector: 'article',
  imports: [MarkdownView],
  template: `
    @if (ShowHeader()) {
      <header class="article-header">
        <h2 class="article-header-title">{{ article()?.Title }}</h2>
      </header>
    }
    <div class="article-content">
      <!-- A view keeps its text until it gets another, so each article has a view of its own. -->
      @for (shown of [article()]; track shown) {
        @if (shown?.Content) {
          <MarkdownView [markdown]="shown?.Content" (url)="open($event)" (failed)="failed.emit()" />
        }
      }
    </div>
  `,
  styleUrl: './article.scss',
})
export class ArticleComponent {
  readonly article = input<ShownArticle | null>(null);
  readonly ShowHeader = input(true);
  readonly articleNavigation = output<string>();
  /**
   * Passes on that the view could not show the text; it carries no reason.
   */
  readonly failed = output();

  private readonly logger = inject(Logger);

  /**
   * A link of any further type would only be logged.
   */
  protected open({ type, address }: MarkdownLink): void {
    this.logger.debug(`ArticleComponent onUrl: ${type} uri: ${address}`);
    if (type === LinkType.ARTICLE) this.articleNavigation.emit(address);
    if (type === LinkType.BROWSER) openUrl(address);
  }
}
