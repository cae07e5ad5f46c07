import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { CustomActivityIndicatorComponent } from '@app/controls';
// From its own file: articles are rare, and what draws them is loaded with the first.
import { ArticleDisplayComponent } from '@app/controls/article/article-display';
import {
  BaseComponent,
  type CustomDialogOption,
  DialogService,
  TranslationDirective,
} from '@app/core';
import { TapDirective } from '@app/platform';

/** A tap in this time was meant for what stood there before: the button that opened the dialog, or another dialog. */
const ARRIVING = 250;

/** Draws the newest question of `DialogService` and reports the answer. There is one of it, above everything. */
@Component({
  selector: 'custom-dialog',
  imports: [ArticleDisplayComponent, CustomActivityIndicatorComponent, TapDirective],
  templateUrl: './dialog-stack.html',
  styleUrl: './dialog-stack.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(keydown.escape)': 'onCancel()', '[class.arriving]': 'isArriving' },
})
export class CustomDialogComponent extends BaseComponent {
  private readonly dialogs = inject(DialogService);
  private arrival?: ReturnType<typeof setTimeout>;
  protected isArriving = false;

  /** The newest first. */
  options: readonly CustomDialogOption[] = [];

  constructor() {
    super();
    this.dialogs.Stack$.pipe(takeUntilDestroyed()).subscribe((stack) => {
      if (stack[0] !== this.option) this.arrive();
      this.options = stack;
    });
  }

  get option(): CustomDialogOption | undefined {
    return this.options[0];
  }

  protected get main(): string | null | undefined {
    const { main, actions = [], destroys } = this.option ?? {};
    return main === undefined ? actions.find((label) => !destroys?.includes(label)) : main;
  }

  protected get CloseText(): string {
    return TranslationDirective.Translate('toolbar.icons.close', null, 'Close');
  }

  /** Each dialog has an element of its own. */
  @ViewChild('box') protected set box(box: ElementRef<HTMLElement> | undefined) {
    queueMicrotask(() => box?.nativeElement.focus({ preventScroll: true }));
  }

  // eslint-disable-next-line no-restricted-syntax -- No screen: it lives as long as its element.
  override ngOnDestroy(): void {
    super.ngOnDestroy();
    clearTimeout(this.arrival);
  }

  onAction(label: string, place: number): void {
    this.dialogs.answer(label, place);
  }

  onCancel(): void {
    this.dialogs.cancel();
  }

  setHeader(title: string): void {
    if (this.option && title) this.option.title = title;
  }

  setLoading(loading: boolean): void {
    this.IsBusy = loading;
  }

  private arrive(): void {
    clearTimeout(this.arrival);
    this.isArriving = true;
    this.arrival = setTimeout(() => (this.isArriving = false), ARRIVING);
  }
}
