import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonApp } from '@ionic/angular';
import { PagesOutlet } from '@app/platform';

@Component({
  selector: 'app-root',
  imports: [IonApp, PagesOutlet],
  template: '<ion-app><app-pages /></ion-app>',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Root {}
