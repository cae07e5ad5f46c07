import { Injectable, NgZone, inject } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { Subject } from 'rxjs';
import { catchBackButton } from './browser-history';

/** The back button of the device and of the browser as one event. Nothing navigates by itself. */
@Injectable({ providedIn: 'root' })
export class BackButton {
  private readonly zone = inject(NgZone);

  readonly pressed$ = new Subject<void>();

  constructor() {
    const press = () => this.zone.run(() => this.pressed$.next());
    if (Capacitor.isNativePlatform()) void App.addListener('backButton', press);
    else catchBackButton(press);
  }
}
