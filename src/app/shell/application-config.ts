/*
 * Puts together the providers that the application starts with. Several tokens receive a function
 * instead of a finished value, so that components are loaded, texts looked up and the Wi-Fi
 * control built only when somebody calls it.
 */
import {
  type ApplicationConfig,
  ErrorHandler,
  inject,
  provideAppInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { provideCloud } from '@app/cloud';
import { ALERT_WIDGET, type LateComponent } from '@app/controls';
import { ParameterHelperToken, provideMobileCore, text, WifiControlToken } from '@app/core';
import { ParameterHelper } from '@app/editors/settings/parameter-helper';
import { NOTIFICATION_CENTRE } from '@app/frame';
import { MAP_NAMES, type MapNames, providePages, Wifi } from '@app/platform';
// The file itself: the index would bring the whole robot link into the first page.
import { ConnectivityManager } from '@app/robot-link/wifi-control';
import { CrashReports } from './crash-reports/crash-reports';
import { routes } from './routes';
import { startUp } from './start-up';

/**
 * Registered with `useValue`, so the function itself is handed out and the import begins with its
 * first call. A static import would pull the component into the first page.
 */
const alertWidget: LateComponent = () =>
  import('@app/fleet/widgets/widget-alert').then((m) => m.WidgetAlertComponent);

const notificationCentre: LateComponent = () =>
  import('@app/account/notifications/center').then((m) => m.NotificationsCenterComponent);

/**
 * A function, because `text` would otherwise run while this module loads.
 */
const mapNames = (): MapNames => ({
  map: text('map.names.map', 'Map'),
  closer: text('robot.cycles.zoom.in', 'Zoom in'),
  wider: text('robot.cycles.zoom.out', 'Zoom out'),
  north: text('map.names.north', 'North up'),
  sources: text('map.names.sources', 'Sources of the map'),
});

/**
 * Angular calls the outer function without arguments, so the default applies, and `inject` is
 * allowed there. The inner one may be called later, outside an injection context; each call makes
 * a new manager around the same `Wifi`.
 */
const wifiControl =
  (wifi = inject(Wifi)) =>
  () =>
    new ConnectivityManager(wifi);

export const applicationConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true }),
    { provide: ErrorHandler, useClass: CrashReports },
    // Each that comes or goes makes the browser look at all of the page again.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    provideCloud(),
    provideMobileCore(),
    providePages(routes),
    { provide: ALERT_WIDGET, useValue: alertWidget },
    { provide: NOTIFICATION_CENTRE, useValue: notificationCentre },
    { provide: MAP_NAMES, useValue: mapNames },
    { provide: ParameterHelperToken, useExisting: ParameterHelper },
    { provide: WifiControlToken, useFactory: wifiControl },
    provideAppInitializer(startUp),
  ],
};
