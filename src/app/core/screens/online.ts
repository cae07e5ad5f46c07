import type { BaseComponent } from './base-component';

/** Whether there is a network for what the user wants to do on the screen. Says so when there is none. */
export function isOnline({ ctx, toast }: Pick<BaseComponent, 'ctx' | 'toast'>): boolean {
  if (!ctx.ConnectivityIsEnabled) toast.NoNetwork();
  return ctx.ConnectivityIsEnabled;
}

/** The same for what a robot's screens lead to or ask of the robot. */
export function canReachRobot({ ctx, toast }: BaseComponent): boolean {
  if (!ctx.ConnectivityIsEnabled)
    toast.ErrorTranslated(
      'global.messages.connectivity.missing',
      null,
      'Please activate your network connectivity to use this app!',
    );
  return ctx.ConnectivityIsEnabled;
}
