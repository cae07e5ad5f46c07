import { FetchBackend, provideHttpClient, withInterceptors } from '@angular/common/http';
import { makeEnvironmentProviders } from '@angular/core';
import { QMHttpInterceptor } from './content-interceptor';
import { JsonBackend } from './json-backend';
import { TokenHttpInterceptor } from './token-interceptor';

/** The HTTP client, with everything that the cloud expects of a request. */
export const provideCloud = () =>
  makeEnvironmentProviders([
    provideHttpClient(withInterceptors([QMHttpInterceptor, TokenHttpInterceptor])),
    { provide: FetchBackend, useClass: JsonBackend },
  ]);
