import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, input, Input, type OnDestroy, output, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { ArticleService } from '@app/cloud';
import { ApplicationContext, Logger, noticeText, TranslationPipe } from '@app/core';
import { HttpStatusCode, ToolbarIcon } from '@app/model';
import { TapDirective } from '@app/platform';
import { ArticleComponent, type ShownArticle } from './article';

const unknownArticle = 'ArticleDoesNotExist';

const isMissing = (error: unknown) =>
  error instanceof HttpErrorResponse && error.status === HttpStatusCode.NotFound;
const messageOf = (error: unknown) =>
  error instanceof Error || error instanceof HttpErrorResponse ? error.message : String(error);

/**
 * Loads an article by its key, in the user's language, and follows the links from one to the next. The host shows the
 * title and the way back, for which it calls `GoBack`.
 */
@Component({
  selector: 'article-display',
  imports: [ArticleComponent, TapDirective, TranslationPipe],
  template: `
    @if (failed()) {
      <div class="notice">
        <i class="fa fa-file-text-o" aria-hidden="true"></i>
        <p>{{ failed() }}</p>
        <button type="button" class="button button--outline" (appTap)="GetArticle()">
          {{ 'global.messages.retry' | tr: null : 'Retry' }}
        </button>
      </div>
    } @else {
      <article
        [article]="Article()"
        [ShowHeader]="ShowHeader()"
        (articleNavigation)="ChangeArticle($event)"
        (failed)="fail()"
      ></article>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }
  `,
})
export class ArticleDisplayComponent implements OnDestroy {
  /** Loads the article; an empty key leaves what is shown. */
  @Input() set ArticleId(key: string | null | undefined) {
    if (!key) return;
    this.shownId = key;
    this.loadIn(10);
  }
  /** The text may be read without a session. */
  readonly publicMode = input(false);
  readonly ShowHeader = input(true);
  // What hosts tell about themselves; articles look the same everywhere.
  readonly isFullScreen = input(false);
  readonly isAutoScreen = input(false);
  readonly canGoBack = input(false);

  readonly Title = output<string>();
  /** Values may come repeatedly. */
  readonly Loading = output<boolean>();
  /** The arrow while there is an article to go back to. */
  readonly NavigationIcon = output<ToolbarIcon | null>();

  private readonly articles = inject(ArticleService);
  private readonly logger = inject(Logger);
  private currentLanguage = inject(ApplicationContext).sessionInfo.LanguageCode || 'eng';

  protected readonly Article = signal<ShownArticle | null>(null);
  /** Why there is no article. */
  protected readonly failed = signal('');

  private shownId = '';
  private readonly articleHistory: string[] = [];
  private timer?: ReturnType<typeof setTimeout>;
  private newest = 0;
  private readonly requests = new Subscription();

  get CanGoBack(): boolean {
    return this.articleHistory.length > 0;
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.requests.unsubscribe();
  }

  GetArticle(): void {
    this.Article.set(null);
    this.failed.set('');
    this.load(this.shownId, ++this.newest);
    this.showWayBack();
  }

  /** Follows a link. One that leads back to an article on the way here takes the steps since then out. */
  ChangeArticle(key: string): void {
    if (!key) return;
    const known = this.articleHistory.findIndex((old) => old.toLowerCase() === key.toLowerCase());
    if (known >= 0) this.articleHistory.length = known;
    else if (this.shownId) this.articleHistory.push(this.shownId);
    this.ArticleId = key;
    this.showWayBack();
  }

  GoBack(): void {
    this.ArticleId = this.articleHistory.pop();
    this.showWayBack();
  }

  LanguageChanged(code: string): void {
    this.currentLanguage = code;
    this.loadIn(25);
  }

  private loadIn(milliseconds: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.GetArticle(), milliseconds);
  }

  private showWayBack(): void {
    this.NavigationIcon.emit(this.CanGoBack ? ToolbarIcon.arrow_back : null);
  }

  /** Answers may overtake one another; only the newest load is shown. */
  private load(key: string, load: number): void {
    this.Loading.emit(true);
    const { articles, currentLanguage: language } = this;
    const answer = this.publicMode()
      ? articles.GetPublicArticle(key, language)
      : articles.GetArticle(key, language);
    const end = () => this.Loading.emit(false);
    const request = answer.subscribe({
      next: (article) => {
        if (load === this.newest) this.show(article);
        this.Loading.emit(false);
      },
      error: (error: unknown) => {
        this.logger.error(`ArticleDisplayComponent ${key}: ${messageOf(error)}`);
        if (isMissing(error) && key !== unknownArticle) this.load(unknownArticle, load);
        else if (load === this.newest) this.fail(error);
        end();
      },
      complete: end,
    });
    this.requests.add(request);
  }

  protected fail(error?: unknown): void {
    this.failed.set(noticeText(error));
  }

  private show(article: ShownArticle | null): void {
    // Offline, the answer is an empty record.
    if (!article?.Title && !article?.Content) return this.fail();
    this.Article.set(article);
    if (article.Title) this.Title.emit(article.Title);
  }
}
