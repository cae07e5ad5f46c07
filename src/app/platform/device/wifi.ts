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

  private get isAndroid(): boolean {
    return Capacitor.getPlatform() === 'android';
  }

  async read(): Promise<void> {
    if (!this.isAndroid) return;
    try {
      const { ssid } = await CapacitorWifi.getSsid();
      this.name = ssid === '<unknown ssid>' ? '' : ssid;
      // Who may see the names sees none while the phone's location is switched off.
      this.isLocationOn = !!this.name;
    } catch {
      // Not on any Wi-Fi, or not allowed to know.
      Object.assign(this, { name: '', isLocationOn: true });
    }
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
