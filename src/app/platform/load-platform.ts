import { loadDevice } from './device/device';
import { loadNetwork } from './device/network';
import { loadPlainStore } from './stores/plain-store';
import { loadSecureStore } from './stores/secure-store';

/** Run before Angular starts: afterwards stores, device and network can be read at once everywhere. */
export async function loadPlatform(): Promise<void> {
  const loads = [loadPlainStore(), loadSecureStore(), loadDevice(), loadNetwork()];
  for (const load of await Promise.allSettled(loads)) {
    // What can't be read counts as absent: an application that doesn't start helps nobody.
    if (load.status === 'rejected') console.error(load.reason);
  }
}
