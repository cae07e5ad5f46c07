import { ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, map, of, switchMap, timer } from 'rxjs';
import { CustomActivityIndicatorComponent } from '@app/controls';
import { DialogService, Logger } from '@app/core';
import { CustomActivityLineIndicatorComponent } from './activity-line';
import { Covered } from './covered';
import { CustomDialogComponent } from './dialog-stack';
import { CustomLoggerComponent } from './session-log';
import { CustomToastComponent } from './toast-list';

/** A tap in this time was meant for the dialog that has just gone: the second one of an impatient finger. */
const LEAVING = 250;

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

  protected readonly isShielded = toSignal(
    this.dialogs.Stack$.pipe(
      map(({ length }) => length > 0),
      distinctUntilChanged(),
      switchMap((isAsking) => (isAsking ? of(true) : timer(LEAVING).pipe(map(() => false)))),
    ),
  );

  @ViewChild('busy') protected readonly busy?: CustomActivityIndicatorComponent;

  /** Nothing of the pages and modals can be used. */
  get CoverAll(): boolean {
    return this.logger.DisplayAppLogger || !!this.busy?.IsLoading || this.dialogs.IsAsking;
  }
}
