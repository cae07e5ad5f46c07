import { Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { text } from '@app/core';
import { TapDirective } from '@app/platform';

/** One step of a form in a `custom-stepper`: a heading, and what belongs below it. */
@Component({
  selector: 'form-slide',
  imports: [TapDirective],
  template: `
    <section>
      <header>
        @if (canGoBack()) {
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="text('toolbar.icons.arrow_back', 'Back')"
            (appTap)="back.emit()"
          >
            <i class="fa fa-chevron-left" aria-hidden="true"></i>
          </button>
        }
        <h2 #title tabindex="-1">{{ heading() }}</h2>
      </header>
      <ng-content />
    </section>
  `,
  styleUrls: ['./form.scss', './slide.scss'],
  host: { class: 'scroller', '[class.final]': 'final()' },
})
export class FormSlide {
  readonly heading = input.required<string>();
  readonly canGoBack = input(false);
  /** Nothing to fill in any more. */
  readonly final = input(false);
  readonly back = output();

  protected readonly text = text;
  private readonly scroller = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');

  /** Screen readers begin there, and a phone puts its keyboard away. What still covers the page has to go first. */
  begin(): void {
    // Where somebody has scrolled to on the last visit.
    this.scroller.scrollTop = 0;
    setTimeout(() => this.title().nativeElement.focus({ preventScroll: true }));
  }
}
