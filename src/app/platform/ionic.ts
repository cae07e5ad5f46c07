import { initialize } from '@ionic/core/components';

// Not in the index: only pages with such an element load Ionic, and the sign-in comes without it. `@ionic/core` is the
// one that `@ionic/angular` installs; a second would be one too many.
initialize({ mode: 'md', hardwareBackButton: false });

export { IonContent, IonRefresher, IonRefresherContent } from '@ionic/angular';
