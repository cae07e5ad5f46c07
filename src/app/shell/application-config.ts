import {
  type ApplicationConfig,
  provideAppInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { provideHttpClient } from '@angular/common/http';
import { provideIonicAngular } from '@ionic/angular';
import { provideMobileCore } from '@app/core';
import { providePages } from '@app/platform';
import { routes } from './routes';
import { startUp } from './start-up';

export const applicationConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true }),
    provideIonicAngular({ mode: 'md', hardwareBackButton: false }),
    provideHttpClient(),
    provideMobileCore(),
    providePages(routes),
    provideAppInitializer(startUp),
  ],
};
