import type { BaseComponent } from './base';

/** Whether there is a network for what the user wants to do on the screen. Says so when there is none. */
export function isOnline({ ctx, toast }: BaseComponent): boolean {
  if (!ctx.ConnectivityIsEnabled) toast.NoNetwork();
  return ctx.ConnectivityIsEnabled;
}
