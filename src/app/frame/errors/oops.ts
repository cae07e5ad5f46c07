import {
  ChangeDetectionStrategy,
  Component,
  type DoCheck,
  inject,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { ApplicationContext, type OopsError, RouterService, TranslationPipe } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';

const write = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));

/** Shows the errors that wait in the context, one at a time, and offers to try again. */
@Component({
  selector: 'app-oops',
  imports: [TapDirective, TranslationPipe],
  templateUrl: './oops.html',
  styleUrl: './card-page.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class OopsComponent implements OnInit, DoCheck, OnDestroy {
  currentOopsMsg?: string;

  /** A picture, since not every device has the character. */
  protected readonly sign = pictureUrl('res://facepalm');
  protected readonly context = inject(ApplicationContext);
  private readonly router = inject(RouterService);
  private leaving?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    if (this.context.Errors.length) this.NextMessage();
    else this.Retry();
  }

  /** An error that comes while nothing is shown, such as that of a retry. The others wait for their turn. */
  ngDoCheck(): void {
    if (!this.currentOopsMsg) this.NextMessage();
  }

  ngOnDestroy(): void {
    clearTimeout(this.leaving);
  }

  NextMessage(): void {
    this.FormatMessage(this.context.Errors.shift());
  }

  Retry(): void {
    this.currentOopsMsg = undefined;
    this.context.Errors.length = 0;
    clearTimeout(this.leaving);
    // In the place of this screen: going back must not lead here.
    this.leaving = setTimeout(() => this.router.retry(this.context.LastRoute), 250);
  }

  FormatMessage(failure: OopsError | undefined): void {
    if (!failure) return;
    const { status, statusText, message, error } = failure;
    this.currentOopsMsg = [
      status == null ? '' : `Status: ${status} ${statusText ?? ''}\n\n`,
      message == null ? '' : `Message: ${write(message)}\n\n`,
      error == null ? '' : `Error: ${write(error)}`,
    ].join('');
  }
}
