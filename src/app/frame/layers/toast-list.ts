import { AsyncPipe, NgTemplateOutlet } from '@angular/common';
import {
  type AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  NgZone,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SeverityColorPipe, ToastsService } from '@app/core';
import { Severity, type ToastMessage } from '@app/model';
import { MeasuredSize, TapDirective } from '@app/platform';
import { fromEvent, merge } from 'rxjs';

const icons: Partial<Record<Severity, string>> = {
  [Severity.Error]: 'fa-exclamation-triangle',
  [Severity.Warning]: 'fa-exclamation-circle',
  [Severity.Info]: 'fa-info-circle',
};

const GAP = 8;

/** Draws the short messages of `ToastsService`, which adds them and takes them away again. */
@Component({
  selector: 'custom-toast',
  imports: [AsyncPipe, NgTemplateOutlet, SeverityColorPipe, TapDirective],
  templateUrl: './toast-list.html',
  styleUrl: './toast-list.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { role: 'log', 'aria-live': 'polite' },
})
export class CustomToastComponent implements AfterViewInit {
  protected readonly toasts = inject(ToastsService);
  private readonly size = inject(MeasuredSize);
  private readonly zone = inject(NgZone);
  private readonly destroyed = inject(DestroyRef);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private bottom = 0;
  private lowered = 0;

  /** How far the messages reach down, in pixels: a question keeps clear of them. */
  get Bottom(): number {
    return this.toasts.Collection.length && this.bottom;
  }

  ngAfterViewInit(): void {
    const { nativeElement: list } = this.list();
    this.size
      .of(list)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => {
        this.bottom = this.clearField(list) + GAP;
      });
    this.zone.runOutsideAngular(() =>
      merge(
        fromEvent(document, 'focusin'),
        fromEvent(document, 'scroll', { capture: true, passive: true }),
      )
        .pipe(takeUntilDestroyed(this.destroyed))
        .subscribe(() => this.toasts.Collection.length && this.clearField(list)),
    );
  }

  /**
   * Moves the messages below a toolbar with several lines, and below the field that somebody fills
   * in, if they would cover it: the other end of the window may lie behind the keyboard of a phone.
   * Returns how far they reach down without the field.
   */
  private clearField(list: HTMLElement): number {
    list.style.translate = '';
    const place = list.getBoundingClientRect();
    const isAbove = ({ left, right }: DOMRect) => left < place.right && right > place.left;
    const toolbars = [...document.querySelectorAll('app-toolbar')];
    const toolbar = toolbars
      .filter((element) => !element.closest('[inert]'))
      .map((element) => element.getBoundingClientRect())
      .find((box) => box.top <= 0 && box.height > 0 && isAbove(box));
    // A question makes the toolbar inert, and moves nothing.
    if (toolbar) this.lowered = Math.max(0, toolbar.bottom + GAP - place.top);
    else if (!toolbars.length) this.lowered = 0;
    const [top, bottom] = [place.top + this.lowered, place.bottom + this.lowered];
    const field = document.activeElement;
    const box = field?.matches('input, textarea') ? field.getBoundingClientRect() : null;
    const isCovered = box && box.top < bottom && box.bottom > top && isAbove(box);
    const distance = isCovered ? box.bottom + GAP - place.top : this.lowered;
    if (distance) list.style.translate = `0 ${distance}px`;
    return bottom;
  }

  protected iconOf({ Severity: severity }: ToastMessage): string {
    return (severity !== undefined && icons[severity]) || 'fa-check';
  }

  protected hasButtons({ Actions, onAction }: ToastMessage): boolean {
    return !!Actions?.length && !!onAction;
  }

  onTouch({ Id, onAction, Cancelable }: ToastMessage): void {
    if (!onAction || Cancelable) this.toasts.RemoveMessage(Id);
  }

  onAction({ Id, onAction }: ToastMessage, label: string): void {
    onAction?.(label);
    this.toasts.RemoveMessage(Id);
  }
}
