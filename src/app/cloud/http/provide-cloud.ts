import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { QMHttpInterceptor } from './content-interceptor';
import { TokenHttpInterceptor } from './token-interceptor';

/** The HTTP client, with everything that the cloud expects of a request. */
export const provideCloud = () =>
  provideHttpClient(withInterceptors([QMHttpInterceptor, TokenHttpInterceptor]));
