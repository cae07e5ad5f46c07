import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular';

/** Every control in every state, for the eye and for the browser tests. */
@Component({
  selector: 'app-gallery',
  imports: [IonContent],
  template: '<ion-content><h1>Gallery</h1></ion-content>',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Gallery {}
