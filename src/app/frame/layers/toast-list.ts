import { AsyncPipe, NgTemplateOutlet } from '@angular/common';
import {
  afterEveryRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  NgZone,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SeverityColorPipe, ToastsService } from '@app/core';
import { Severity, type ToastMessage } from '@app/model';
import { TapDirective } from '@app/platform';
import { fromEvent, merge } from 'rxjs';

const icons: Partial<Record<Severity, string>> = {
  [Severity.Error]: 'fa-exclamation-triangle',
  [Severity.Warning]: 'fa-exclamation-circle',
  [Severity.Info]: 'fa-info-circle',
};

const GAP = 8;
/** The last one is that of the notifications. */
const TOOLBARS = 'app-toolbar, [role=toolbar], aside header';

/** How far down something has to go to cover none of the others. */
export function roomAbove(place: DOMRect, others: readonly DOMRect[]): number {
  let lowered = 0;
  for (const { left, right, top, bottom } of [...others].sort((a, b) => a.top - b.top)) {
    const isBeside = left >= place.right || right <= place.left;
    const isFree = top >= place.bottom + lowered || bottom + GAP <= place.top + lowered;
    if (!isBeside && !isFree) lowered = bottom + GAP - place.top;
  }
  return lowered;
}

/** Draws the short messages of `ToastsService`, which adds them and takes them away again. */
@Component({
  selector: 'custom-toast',
  imports: [AsyncPipe, NgTemplateOutlet, SeverityColorPipe, TapDirective],
  templateUrl: './toast-list.html',
  styleUrl: './toast-list.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { role: 'log', 'aria-live': 'polite' },
})
export class CustomToastComponent {
  protected readonly toasts = inject(ToastsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly reach = signal(0);

  /** How far the messages reach down, in pixels: a question keeps clear of them. */
  get Bottom(): number {
    return this.toasts.Collection.length && this.reach();
  }

  constructor() {
    const look = () => {
      if (this.toasts.Collection.length) this.makeRoom();
    };
    // Pages, panes and windows come, go and grow below the messages, and a tablet is turned.
    afterEveryRender(look);
    inject(NgZone).runOutsideAngular(() =>
      merge(
        fromEvent(document, 'focusin'),
        // A window or a pane has arrived.
        fromEvent(document, 'animationend'),
        fromEvent(document, 'transitionend'),
        fromEvent(document, 'scroll', { capture: true, passive: true }),
      )
        .pipe(takeUntilDestroyed())
        .subscribe(look),
    );
  }

  /**
   * Begins below the toolbars that the messages would cover, those of panes and windows too, and below the field that
   * somebody fills in: the other end of the window may lie behind the keyboard of a phone.
   */
  private makeRoom(): void {
    const { nativeElement: list } = this.list();
    const field = document.activeElement;
    const toKeep = [
      // Not what a page or a window covers. A question, or the busy sign, covers all of them and moves no message.
      ...document.querySelectorAll(`:is(${TOOLBARS}):not(#application [inert] *)`),
      ...(field?.matches('input, textarea') ? [field] : []),
    ].map((element) => element.getBoundingClientRect());
    const { left, width } = list.getBoundingClientRect();
    // Where it lies without being lowered or scrolled.
    const place = new DOMRect(left, list.offsetTop, width, list.offsetHeight);
    const lowered = roomAbove(place, toKeep);
    this.host.style.top = `${lowered}px`;
    this.reach.set(place.bottom + lowered + GAP);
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
