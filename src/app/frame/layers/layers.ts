import { ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { CustomActivityIndicatorComponent } from '@app/controls';
import { DialogService, Logger } from '@app/core';
import { CustomActivityLineIndicatorComponent } from './activity-line';
import { Covered } from './covered';
import { CustomDialogComponent } from './dialog-stack';
import { CustomLoggerComponent } from './session-log';
import { CustomToastComponent } from './toast-list';

/** What lies above all pages and modals. None of it is loaded late: it has to be there when nothing can be loaded. */
@Component({
  selector: 'app-layers',
  imports: [
    Covered,
    CustomActivityIndicatorComponent,
    CustomActivityLineIndicatorComponent,
    CustomDialogComponent,
    CustomLoggerComponent,
    CustomToastComponent,
  ],
  templateUrl: './layers.html',
  styleUrl: './layers.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Layers {
  protected readonly logger = inject(Logger);
  protected readonly dialogs = inject(DialogService);

  @ViewChild('busy') protected readonly busy?: CustomActivityIndicatorComponent;

  /** Nothing of the pages and modals can be used. */
  get CoverAll(): boolean {
    return this.logger.DisplayAppLogger || !!this.busy?.IsLoading || this.dialogs.IsAsking;
  }
}
