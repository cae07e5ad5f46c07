import { AsyncPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { SeverityColorPipe, ToastsService } from '@app/core';
import { Severity, type ToastMessage } from '@app/model';
import { TapDirective } from '@app/platform';

const icons: Partial<Record<Severity, string>> = {
  [Severity.Error]: 'fa-exclamation-triangle',
  [Severity.Warning]: 'fa-exclamation-circle',
  [Severity.Info]: 'fa-info-circle',
};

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
