import { loadDevice } from './device/device';
import { loadNetwork } from './device/network';
import { loadPlainStore } from './stores/plain-store';
import { loadSecureStore } from './stores/secure-store';

/**
 * Run before Angular starts: afterwards stores, device and network can be read at once everywhere. `session` names the
 * entries of the plain store that say who is signed in, first the one that holds the user's id.
 */
export async function loadPlatform(session: readonly string[]): Promise<void> {
  const loads = [loadPlainStore(session), loadSecureStore(), loadDevice(), loadNetwork()];
  for (const load of await Promise.allSettled(loads)) {
    // What can't be read counts as absent: an application that doesn't start helps nobody.
    if (load.status === 'rejected') console.error(load.reason);
  }
}
