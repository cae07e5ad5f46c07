/*
 * Shows what an `ArticleViewerModel` describes, either as a modal or as part of a page. The model
 * comes from the injected context or through the `model` input; both end in `content`, from which
 * the icon and the title are derived. Results have two ways out as well: a modal is closed with
 * them, a page receives them as outputs.
 */
import { Component, computed, Input, output, signal, viewChild } from '@angular/core';
import { text } from '@app/core';
import { ModalKey, ToolbarActions, ToolbarIcon } from '@app/model';
import { TapDirective } from '@app/platform';
import { ArticleDisplayComponent } from '../article/article-display';
import { CustomActivityIndicatorComponent } from '../busy/activity-indicator';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { ModalComponent } from './modal';
import type { ArticleViewerModel } from './models';

/** A help article, a plain text, or both, with buttons whose label is the result. */
@Component({
  selector: 'article-id-viewer',
  imports: [
    AppToolbarComponent,
    ArticleDisplayComponent,
    CustomActivityIndicatorComponent,
    TapDirective,
  ],
  templateUrl: './article-viewer.html',
  styleUrls: ['./modal.scss', './article-viewer.scss'],
})
export class ArticleViewerComponent extends ModalComponent<ArticleViewerModel, string> {
  protected readonly key = ModalKey.ArticleViewerComponent;
  private readonly display = viewChild(ArticleDisplayComponent);

  /**
   * Without a context an empty object stands in until `model` is set.
   */
  protected readonly content = signal(this.context ?? {});
  /**
   * An icon given by the model wins, even if `closeable` is false. Otherwise only an explicit
   * false removes the cross; undefined keeps it.
   */
  protected readonly icon = computed(() => {
    const { toolbarActionIcon, closeable } = this.content();
    return toolbarActionIcon ?? (closeable === false ? null : ToolbarIcon.close);
  });
  private readonly documentation = text('pagesTitle.documentation', 'Documentation');
  protected readonly articleTitle = signal('');
  /** An article that is on its way, or can't be had, has no title yet. */
  protected readonly title = computed(
    () => this.articleTitle() || this.content().title || this.documentation,
  );
  protected readonly loading = signal(false);
  protected readonly navigationIcon = signal<ToolbarIcon | null>(null);

  /** In the place of the context, where the viewer stands in a page. */
  @Input() set model(model: ArticleViewerModel) {
    this.content.set(model);
  }
  readonly onAction = output<string>();
  readonly onClose = output<null>();

  protected choose(label: string): void {
    // Goes to the base directly, since the override below takes no result and would lose the
    // label.
    if (this.modal) super.Close(label);
    else this.onAction.emit(label);
  }

  /**
   * The base calls this again without a result once the modal has gone. `modal` is still set then,
   * so `onClose` is emitted only for a viewer in a page.
   */
  override Close(): void {
    if (this.modal) super.Close();
    else this.onClose.emit(null);
  }

  /**
   * Going back is a matter of the article display and leaves the viewer open; without a display
   * nothing happens. The base handles the rest.
   */
  override setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack) this.display()?.GoBack();
    else super.setIconActions(action);
  }
}
