import { Directive, EventEmitter, Input, Output } from '@angular/core';
import { BaseComponent } from '@app/core';

/** The base of the fleet's widgets, with the frame that a board of widgets puts around them. */
@Directive()
export abstract class WidgetBaseComponent extends BaseComponent {
  @Input() widget?: { Id: number } | null;
  @Input() header: string | null = null;
  @Input() icon: string | null = null;
  @Input() controls: unknown = null;
  @Input() lastUpdatedTime: unknown = null;
  @Input() closable = false;
  @Output() readonly OnClose = new EventEmitter<number | undefined>();

  Close(): void {
    this.OnClose.emit(this.widget?.Id);
  }
}
