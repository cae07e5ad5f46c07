import type { WifiControl } from '@app/core';
import type { Wifi } from '@app/platform';

/** What the direct link knows of the phone's Wi-Fi, and the ways into a robot's network and out of it. */
export class ConnectivityManager implements WifiControl {
  constructor(private readonly wifi: Wifi) {}

  read(): Promise<void> {
    return this.wifi.read();
  }

  getSSID(): string {
    return this.wifi.name;
  }

  /** Phones no longer tell it. */
  getWifiNetworkId(): number {
    return -1;
  }

  isGpsEnabled(): boolean {
    return this.wifi.isLocationOn;
  }

  /** The names of the networks around. */
  scanWifiNetworks(): Promise<string[]> {
    return this.wifi.scan();
  }

  /** False when the phone is not in the network after so many milliseconds. */
  async connectToWifiNetwork(ssid: string, passphrase: string, timeout: number): Promise<boolean> {
    return within(timeout, this.wifi.join(ssid, passphrase));
  }

  async disconnectWifiNetwork(timeout: number): Promise<boolean> {
    return within(timeout, this.wifi.leave());
  }
}

async function within(timeout: number, work: Promise<void>): Promise<boolean> {
  let late: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<boolean>((resolve) => {
    late = setTimeout(() => resolve(false), timeout);
  });
  try {
    return await Promise.race([work.then(() => true), tooLate]);
  } finally {
    clearTimeout(late);
  }
}
