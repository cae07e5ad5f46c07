import {
  type ApplicationConfig,
  ErrorHandler,
  provideAppInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { initialize } from '@ionic/core/components';
import { provideCloud } from '@app/cloud';
import { ALERT_WIDGET, type LateComponent } from '@app/controls';
import { provideMobileCore } from '@app/core';
import { providePages } from '@app/platform';
import { CrashReports } from './crash-reports/crash-reports';
import { routes } from './routes';
import { startUp } from './start-up';

const alertWidget: LateComponent = () =>
  import('@app/fleet/widgets/widget-alert').then((m) => m.WidgetAlertComponent);

export const applicationConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true }),
    { provide: ErrorHandler, useClass: CrashReports },
    provideAppInitializer(startIonic),
    provideCloud(),
    provideMobileCore(),
    providePages(routes),
    { provide: ALERT_WIDGET, useValue: alertWidget },
    provideAppInitializer(startUp),
  ],
};

/**
 * All that is needed of Ionic's own provider, which would bring its modals and popovers into the
 * first page. `@ionic/core` is the one that `@ionic/angular` installs; a second would be one too many.
 */
function startIonic(): void {
  document.documentElement.classList.add('ion-ce');
  initialize({ mode: 'md', hardwareBackButton: false });
}
