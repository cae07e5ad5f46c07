import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings';

/** Pages of the phone's own settings. A browser has none: nothing opens there. */
@Injectable({ providedIn: 'root' })
export class SystemPages {
  /** This application's page, where its permissions are. Rejects on iOS. */
  async openApplication(): Promise<void> {
    if (Capacitor.getPlatform() === 'ios') {
      throw new Error("iOS doesn't open the application's settings page");
    }
    await open(AndroidSettings.ApplicationDetails, IOSSettings.App);
  }

  openNetwork(): Promise<void> {
    return open(AndroidSettings.Wifi, IOSSettings.WiFi);
  }
}

async function open(optionAndroid: AndroidSettings, optionIOS: IOSSettings): Promise<void> {
  if (!Capacitor.isNativePlatform()) return;
  const { status } = await NativeSettings.open({ optionAndroid, optionIOS });
  if (!status) throw new Error('The settings page did not open');
}
