/** Anything that has members, lists included; `JsonUtils.isObject` leaves lists out. */
export const isObject = (value: unknown): value is object =>
  typeof value === 'object' && value !== null;

// A browser runs the same application as a phone does, so it counts as one everywhere.
export const isPhoneRuntime = (): boolean => true;
export const isMobile = (): boolean => isPhoneRuntime();
export const isWeb = (): boolean => !isPhoneRuntime();

export const isIOS = (): boolean =>
  (globalThis as { Capacitor?: { getPlatform?(): string } }).Capacitor?.getPlatform?.() === 'ios';

/** For modules that must be set up once: `parent` is what the injector has found of an earlier set-up. */
export function throwIfAlreadyLoaded(parent: unknown, name: string): void {
  if (parent) {
    throw new Error(`${name} has already been loaded. Import ${name} in the AppModule only.`);
  }
}
