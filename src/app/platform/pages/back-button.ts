import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The back button of the device and of the browser as one event. Nothing navigates by itself. */
@Injectable({ providedIn: 'root' })
export class BackButton {
  readonly pressed$ = new Subject<void>();
}
