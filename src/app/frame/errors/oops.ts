import { ChangeDetectionStrategy, Component, type DoCheck } from '@angular/core';
import { NsBaseComponent, type OopsError, TranslationPipe } from '@app/core';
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
export class OopsComponent extends NsBaseComponent implements DoCheck {
  currentOopsMsg?: string;

  /** A picture, since not every device has the character. */
  protected readonly sign = pictureUrl('res://facepalm');
  private leaving?: ReturnType<typeof setTimeout>;

  override whenShown(): void {
    super.whenShown();
    if (this.ctx.Errors.length) this.NextMessage();
    else this.Retry();
  }

  /** An error that comes while nothing is shown, such as that of a retry. The others wait for their turn. */
  ngDoCheck(): void {
    if (!this.currentOopsMsg) this.NextMessage();
  }

  override whenHidden(): void {
    super.whenHidden();
    clearTimeout(this.leaving);
  }

  NextMessage(): void {
    this.FormatMessage(this.ctx.Errors.shift());
  }

  Retry(): void {
    this.currentOopsMsg = undefined;
    this.ctx.Errors.length = 0;
    clearTimeout(this.leaving);
    // In the place of this screen: going back must not lead here.
    this.leaving = setTimeout(() => this.rs.retry(this.ctx.LastRoute), 250);
  }

  override onBackPressed(): void {
    this.Retry();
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
