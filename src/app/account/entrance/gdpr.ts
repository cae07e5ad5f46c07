/*
 * Asks for agreement to an article of terms and lets nobody on to the home page from here without
 * it. IsRejected switches the page between two states: the terms with a checkbox and two buttons,
 * or a second article with two toolbar icons instead. Approving goes to the cloud first and then
 * home. Rejecting changes only this page, and from there setIconActions leads either back to the
 * terms or to signing out.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Session, UsersService } from '@app/cloud';
import { ArticleDisplayComponent, CustomCheckBoxComponent } from '@app/controls';
import { NsBaseComponent, TranslationPipe, Writes } from '@app/core';
import { AppToolbarComponent, CustomActivityIndicatorComponent, Questions } from '@app/frame';
import { ToolbarActions } from '@app/model';
import { TapDirective } from '@app/platform';

/** The terms, without which nobody comes in. Who rejects them is told what follows and may think again. */
@Component({
  selector: 'gdpr',
  imports: [
    AppToolbarComponent,
    ArticleDisplayComponent,
    CustomActivityIndicatorComponent,
    CustomCheckBoxComponent,
    TapDirective,
    TranslationPipe,
  ],
  providers: [Questions],
  template: `
    <app-toolbar
      id="gdpr"
      [isLocal]="true"
      [PageTitle]="'gdpr.page.title' | tr: null : 'GDPR'"
      [BelowTitle]="'gdpr.page.subtitle' | tr: null : 'General Data Protection Regulation'"
      [currentMainIcon]="IsRejected ? ToolbarIcon.arrow_back : null"
      [currentActionIcon]="IsRejected ? ToolbarIcon.close : null"
      (NavigationIconEvent)="setIconActions($event)"
      (ActionIconEvent)="setIconActions($event)"
    />
    <main>
      <header>
        <h2>{{ Header }}</h2>
      </header>
      <article-display
        [ArticleId]="CurrentArticleId"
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
    @if (!IsRejected) {
      <footer>
        <div class="agreement">
          <custom-checkbox #box aria-labelledby="agreement" (onChecked)="SetCheck($event)" />
          <span id="agreement" tabindex="-1" (appTap)="box.toggle()">
            {{ 'gdpr.labels.checkbox' | tr: null : 'I have read and agree with these terms' }}
          </span>
        </div>
        <div class="actions">
          <button
            type="button"
            class="button"
            [disabled]="!ConfirmationChecked"
            (appTap)="Approve()"
          >
            {{ 'gdpr.buttons.approve' | tr: null : 'Approve' }}
          </button>
          <button
            type="button"
            class="button button--outline"
            [disabled]="ConfirmationChecked"
            (appTap)="Reject()"
          >
            {{ 'gdpr.buttons.reject' | tr: null : 'Reject' }}
          </button>
        </div>
      </footer>
    }
  `,
  styleUrl: './article-page.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GDPRComponent extends NsBaseComponent {
  private readonly users = inject(UsersService);
  private readonly session = inject(Session);
  private readonly questions = inject(Questions);
  private readonly writes = inject(Writes);

  readonly GDPRArticleId = 'GDPR';
  readonly RejectArticleId = 'GDPR-Rejected';
  /**
   * Changes together with IsRejected in Reject and GoBack, so that the article and the controls
   * around it belong to the same state.
   */
  CurrentArticleId = this.GDPRArticleId;
  /**
   * Decides which button can be tapped: ticked, only the one that approves; unticked, only the one
   * that rejects.
   */
  ConfirmationChecked = false;
  IsRejected = false;
  Header = '';
  protected loading = false;

  override onBackPressed(): void {
    // After a rejection, going back means a return to the terms and not signing out, which takes
    // the close icon.
    if (this.IsRejected) this.GoBack();
    else void this.questions.askToQuit();
  }

  SetCheck(checked: boolean): void {
    this.ConfirmationChecked = checked;
  }

  SetHeader(title: string): void {
    // While the articles are swapped the old heading stays until the new article reports a title
    // that is not empty.
    if (title) this.Header = title;
  }

  IsLoading(loading: boolean): void {
    this.loading = loading;
  }

  async Approve(): Promise<void> {
    const approved = await this.writes.send(this.users.ApproveGDPR());
    // Any other outcome leaves the page as it was, with the box still ticked, so that approving
    // can be tried again.
    if (approved.is !== 'done') return;
    // Marked only once the cloud has accepted it, and before the navigation, so that code running
    // on the way home finds it set.
    this.ctx.sessionInfo.HasAcceptedGDPR = true;
    // The navigation starts while the arguments are evaluated; what is handed over is its result,
    // not a function to be called later.
    await this.ctx.busy.during(true, this.rs.navigateToHome());
  }

  /** The other article and its own way out take the place of the terms. */
  Reject(): void {
    this.IsRejected = true;
    this.CurrentArticleId = this.RejectArticleId;
  }

  GoBack(): void {
    this.IsRejected = false;
    // The footer is built anew when the terms return, with a fresh checkbox, so the flag starts
    // over with it.
    this.ConfirmationChecked = false;
    this.CurrentArticleId = this.GDPRArticleId;
  }

  /** Who rejects the terms gets no more messages on this device either. */
  Logout(): void {
    this.session.signOut();
  }

  /**
   * Serves both toolbar icons, which are there only after a rejection. Any other action matches
   * neither test and does nothing.
   */
  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack) this.GoBack();
    if (action === ToolbarActions.Close) this.Logout();
  }
}
