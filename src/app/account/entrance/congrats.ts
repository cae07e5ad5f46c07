/*
 * Shows a single help article as a page of its own, with one button below it. The article display
 * reports its title and whether it is loading; both are kept here and handed on to the toolbar and
 * the activity indicator. Ok leads on to the home page, whereas going back asks about quitting.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ArticleDisplayComponent } from '@app/controls';
import { NsBaseComponent, TranslationPipe } from '@app/core';
import { AppToolbarComponent, CustomActivityIndicatorComponent, Questions } from '@app/frame';
import { TapDirective } from '@app/platform';

/** Welcomes who comes in for the first time and has a robot. The cloud decides at each sign-in whether it was seen. */
@Component({
  selector: 'congrats',
  imports: [
    AppToolbarComponent,
    ArticleDisplayComponent,
    CustomActivityIndicatorComponent,
    TapDirective,
    TranslationPipe,
  ],
  providers: [Questions],
  template: `
    <app-toolbar id="congrats" [isLocal]="true" [PageTitle]="PageTitle" />
    <main>
      <article-display
        [ArticleId]="ArticleId"
        [ShowHeader]="false"
        (Title)="SetHeader($event)"
        (Loading)="IsLoading($event)"
      />
      <custom-activity-indicator
        [IsLocal]="true"
        [showBackdrop]="false"
        [showSimpleLoader]="loading"
      />
    </main>
    <footer>
      <div class="actions">
        <button type="button" class="button" (appTap)="Ok()">
          {{ 'global.messages.modal.buttons.ok' | tr: null : 'Ok' }}
        </button>
      </div>
    </footer>
  `,
  styleUrl: './article-page.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CongratsComponent extends NsBaseComponent {
  private readonly questions = inject(Questions);

  readonly ArticleId = 'StandardUserHelpMobile';
  PageTitle = '';
  protected loading = false;

  override onBackPressed(): void {
    void this.questions.askToQuit();
  }

  SetHeader(title: string): void {
    // An empty title is passed over, so a heading once shown stays until another one arrives.
    if (title) this.PageTitle = title;
  }

  IsLoading(loading: boolean): void {
    this.loading = loading;
  }

  Ok(): void {
    // Set before the navigation begins, so that code which runs on the way home already finds the
    // welcome marked as seen.
    this.ctx.sessionInfo.HasSeenWelcomeStandardUser = true;
    void this.rs.navigateToHome();
  }
}
