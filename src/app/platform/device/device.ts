import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Device as PhoneDevice } from '@capacitor/device';
import { secureId } from '../secure-id';

let loaded: Device | undefined;

/** What is known about the phone, tablet or browser window that the application runs on. */
@Injectable({ providedIn: 'root', useFactory: () => loaded ?? new Device() })
export class Device {
  readonly isNative = Capacitor.isNativePlatform();
  /** A browser behaves as the Android application does. */
  platform: 'android' | 'ios' = Capacitor.getPlatform() === 'ios' ? 'ios' : 'android';
  /** Decided once: a keyboard that opens must not turn a tablet into a phone. */
  isTablet = this.smallerSide() >= 600;
  id = this.isNative ? '' : browserId();
  name = 'Browser';
  model = 'Browser';
  manufacturer = navigator.vendor ?? '';
  osVersion = '';
  /** The API level of Android; 0 where there is none. */
  sdkVersion = 0;
  /** A language with or without its region: "fr", "fr-FR". */
  language = navigator.language || 'en';
  timeZone = Intl.DateTimeFormat().resolvedOptions().timeZone;

  /** Two capital letters; of a language without region, the country where most of its speakers live. */
  get region(): string {
    const languages = [this.language, ...(navigator.languages ?? [])];
    const regions = languages.map((language) => localeOf(language)?.region);
    return regions.find(Boolean) ?? localeOf(this.language)?.maximize().region ?? '';
  }

  /** Width and height in CSS pixels; times `scale` they are the pixels of the screen. */
  get screen(): { width: number; height: number; scale: number } {
    return { width: innerWidth, height: innerHeight, scale: devicePixelRatio || 1 };
  }

  /** Bytes that the application may use and has left; zeros where the device doesn't tell. */
  get memory(): { total: number; free: number } {
    const { memory } = performance as {
      memory?: { jsHeapSizeLimit: number; usedJSHeapSize: number };
    };
    return memory
      ? { total: memory.jsHeapSizeLimit, free: memory.jsHeapSizeLimit - memory.usedJSHeapSize }
      : { total: 0, free: 0 };
  }

  private smallerSide(): number {
    return this.isNative
      ? Math.min(screen.width, screen.height)
      : Math.min(innerWidth, innerHeight);
  }
}

export async function loadDevice(): Promise<void> {
  const device = new Device();
  loaded = device;
  if (!device.isNative) return;
  const [{ identifier }, info] = await Promise.all([PhoneDevice.getId(), PhoneDevice.getInfo()]);
  device.id = identifier;
  device.name = info.name ?? info.model;
  device.model = info.model;
  device.manufacturer = info.manufacturer;
  device.osVersion = info.osVersion;
  device.sdkVersion = info.androidSDKVersion ?? 0;
}

/** Kept under a key of its own, so that emptying the plain store leaves the browser the same device. */
function browserId(): string {
  const key = 'device-id';
  try {
    const known = localStorage.getItem(key);
    if (known) return known;
    const fresh = secureId();
    localStorage.setItem(key, fresh);
    return fresh;
  } catch {
    return secureId();
  }
}

function localeOf(language: string): Intl.Locale | undefined {
  try {
    return new Intl.Locale(language);
  } catch {
    return undefined;
  }
}
