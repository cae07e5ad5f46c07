import {
  type ApplicationConfig,
  ErrorHandler,
  provideAppInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { provideCloud } from '@app/cloud';
import { ALERT_WIDGET, type LateComponent } from '@app/controls';
import { ParameterHelperToken, provideMobileCore } from '@app/core';
import { ParameterHelper } from '@app/editors/settings/parameter-helper';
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
    provideCloud(),
    provideMobileCore(),
    providePages(routes),
    { provide: ALERT_WIDGET, useValue: alertWidget },
    { provide: ParameterHelperToken, useExisting: ParameterHelper },
    provideAppInitializer(startUp),
  ],
};
