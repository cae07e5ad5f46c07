import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { CapacitorWifi } from '@capgo/capacitor-wifi';

/**
 * The Wi-Fi of an Android phone. Nothing of it can be asked at once, so `read` has to come first. Browsers and iPhones
 * tell nothing: there the name is empty and the location counts as switched on.
 */
@Injectable({ providedIn: 'root' })
export class Wifi {
  /** Of the network that the phone is in. */
  name = '';
  isLocationOn = true;
  private wasAsked = false;

  private get isAndroid(): boolean {
    return Capacitor.getPlatform() === 'android';
  }

  async read(): Promise<void> {
    if (!this.isAndroid) return;
    const name = await this.readName().catch(() => null);
    this.name = name ?? '';
    // Who may see the names sees none while the phone's location is switched off.
    this.isLocationOn = name !== '';
  }

  /** Fails without any Wi-Fi; null for an application that is not allowed to know. */
  private async readName(): Promise<string | null> {
    const { location } = await CapacitorWifi.checkPermissions();
    // Without the permission each question for the name asks for it again, above the hands of whoever drives.
    if (location !== 'granted' && this.wasAsked) return null;
    this.wasAsked = true;
    const { ssid } = await CapacitorWifi.getSsid();
    return ssid === '<unknown ssid>' ? '' : ssid;
  }

  async scan(): Promise<string[]> {
    if (!this.isAndroid) return [];
    const scanned = new Promise<void>((resolve) => {
      void CapacitorWifi.addListener('networksScanned', resolve);
    });
    await CapacitorWifi.startScan();
    await Promise.race([scanned, new Promise((resolve) => setTimeout(resolve, 10_000))]);
    const { networks } = await CapacitorWifi.getAvailableNetworks();
    await CapacitorWifi.removeAllListeners();
    return [...new Set(networks.map(({ ssid }) => ssid))].filter((ssid) => ssid.trim());
  }

  /** What the application sends goes through this network from then on, whether or not it leads anywhere. */
  join(ssid: string, password: string): Promise<void> {
    return CapacitorWifi.connect({ ssid, password, autoRouteTraffic: true });
  }

  leave(): Promise<void> {
    return CapacitorWifi.disconnect();
  }
}
