import { inject, InjectionToken } from '@angular/core';
import { ApplicationContext, Logger, StorageService, ToastsService } from '@app/core';
import { ApplicationEnvironment, BrandContext, LogLevel } from '@app/model';
import { Clipboard } from '@app/platform';

/** Where the session data go that support staff send. Nothing receives them yet, so they can be pasted into a message. */
export const SESSION_DATA_CHANNEL = new InjectionToken<(data: object) => Promise<void>>(
  'SESSION_DATA_CHANNEL',
  {
    providedIn: 'root',
    factory: () => {
      const clipboard = inject(Clipboard);
      const toasts = inject(ToastsService);
      return async (data) => {
        await clipboard.copy(JSON.stringify(data, null, 2));
        toasts.SuccessTranslated('global.message.copyToClipboardSuccess', null, 'Copied');
      };
    },
  },
);

/** What helps to find a fault from afar. No token is among it. */
export function collectSessionData(): object {
  const session = inject(ApplicationContext).sessionInfo.toObject();
  const footprint = inject(StorageService).getString('DeviceFootPrint');
  const lines = inject(Logger)
    .AppLogs.filter(({ prefix }) => prefix === LogLevel.INFO || prefix === LogLevel.ERROR)
    .slice(-80)
    .map(({ prefix, line }, index) => [`${index + 1}`.padStart(3, '0'), `${prefix}: ${line}`]);
  return {
    Session: { ...session, Token: undefined },
    DeviceFootprint: String(footprint ?? '').slice(0, 25),
    Environment: BrandContext[ApplicationEnvironment.Context],
    logs: Object.fromEntries(lines),
  };
}
