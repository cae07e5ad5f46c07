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
        this.bottom = this.makeRoom(list) + GAP;
      });
    this.zone.runOutsideAngular(() =>
      merge(
        fromEvent(document, 'focusin'),
        fromEvent(document, 'scroll', { capture: true, passive: true }),
      )
        .pipe(takeUntilDestroyed(this.destroyed))
        .subscribe(() => this.toasts.Collection.length && this.makeRoom(list)),
    );
  }

  /**
   * Moves the messages below the toolbars that they would cover, those of panes and windows too, and below the field that
   * somebody fills in: the other end of the window may lie behind the keyboard of a phone. Returns how far they reach down
   * without the field.
   */
  private makeRoom(list: HTMLElement): number {
    list.style.translate = '';
    const place = list.getBoundingClientRect();
    let lowered = 0;
    const clear = ({ left, right, top, bottom }: DOMRect) => {
      const isBeside = left >= place.right || right <= place.left;
      const isFree = top >= place.bottom + lowered || bottom + GAP <= place.top + lowered;
      if (!isBeside && !isFree) lowered = bottom + GAP - place.top;
    };
    // Pages that are covered keep their toolbars.
    [...document.querySelectorAll('app-toolbar:not(app-pages > [inert] *)')]
      .map((toolbar) => toolbar.getBoundingClientRect())
      .sort((a, b) => a.top - b.top)
      .forEach(clear);
    const bottom = place.bottom + lowered;
    const field = document.activeElement;
    if (field?.matches('input, textarea')) clear(field.getBoundingClientRect());
    if (lowered) list.style.translate = `0 ${lowered}px`;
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
