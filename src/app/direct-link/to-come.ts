/*
 * Draws a toolbar with the given title above a short notice, and passes a tap on the toolbar's
 * icon on as Close, so that the parent decides what closing means.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { AppToolbarComponent } from '@app/frame';
import { ToolbarIcon } from '@app/model';

/** Stands in the place of a page that is still to come. */
@Component({
  selector: 'direct-link-to-come',
  imports: [AppToolbarComponent],
  template: `
    <app-toolbar
      id="ToCome"
      [isLocal]="true"
      [PageTitle]="title"
      [currentMainIcon]="back"
      (NavigationIconEvent)="Close.emit()"
    />
    <div class="notice">
      <i class="fa fa-leaf" aria-hidden="true"></i>
      <p>This page is still to come.</p>
    </div>
  `,
  styles: ':host { display: flex; flex: 1; flex-direction: column; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ToCome {
  /**
   * Angular rejects a template that leaves this out, so the initial value is there for the type.
   */
  @Input({ required: true }) title = '';
  @Output() readonly Close = new EventEmitter<void>();
  protected readonly back = ToolbarIcon.arrow_back;
}
