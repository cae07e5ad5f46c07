import { Directive, ElementRef, inject } from '@angular/core';
import { IonContent as Content } from '@ionic/angular';
import { initialize } from '@ionic/core/components';

// Not in the index: only pages with such an element load Ionic, and the sign-in comes without it. `@ionic/core` is the
// one that `@ionic/angular` installs; a second would be one too many.
initialize({ mode: 'md', hardwareBackButton: false });

export { IonRefresher, IonRefresherContent } from '@ionic/angular';

/** Ionic calls each of them the main part of the page, which the page itself names: a screen reader found two. */
@Directive({ selector: 'ion-content' })
export class NoLandmark {
  constructor() {
    const content = inject<ElementRef<HTMLIonContentElement>>(ElementRef).nativeElement;
    void content.getScrollElement().then(() => content.removeAttribute('role'));
  }
}

export const IonContent = [Content, NoLandmark] as const;
