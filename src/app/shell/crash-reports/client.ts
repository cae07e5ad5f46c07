import { init as initAngular } from '@sentry/angular';
import {
  addBreadcrumb,
  type CapacitorOptions,
  captureException,
  captureMessage,
  init,
  withScope,
} from '@sentry/capacitor';
import { AppBaseService } from '@app/core';
import { ApplicationEnvironment } from '@app/model';
import { withoutPersonalData } from './personal-data';

// Loaded in builds that report crashes, after their first page.

/** Ends when errors can be reported: the phone's own part starts first. */
export async function start(address: string): Promise<void> {
  const { Name, Production } = ApplicationEnvironment;
  const { release, build } = AppBaseService.appInfos;
  const options: CapacitorOptions = {
    dsn: address,
    release: `${Name}@${release}+${build}`,
    environment: Production ? 'production' : 'development',
    debug: !Production,
    enableAutoSessionTracking: false,
    appHangTimeoutInterval: 10,
    sendDefaultPii: false,
    // What somebody has done before says too much about them.
    beforeBreadcrumb: (crumb) => (crumb.category === 'test' ? crumb : null),
    beforeSend: withoutPersonalData,
  };
  await new Promise<void>((resolve) => {
    init(options, (browserOptions) => {
      initAngular(browserOptions);
      resolve();
    });
  });
  if (!Production) sayHello();
}

export const report = captureException;

/** While developing, each start shows that reports arrive. */
function sayHello(): void {
  withScope((scope) => {
    scope.clearAttachments();
    addBreadcrumb({ category: 'test', message: 'test' });
    captureMessage('Hello Sentry!');
  });
}
