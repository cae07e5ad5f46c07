import { loadDevice } from './device/device';
import { loadNetwork } from './device/network';
import { loadPlainStore } from './stores/plain-store';
import { loadSecureStore } from './stores/secure-store';

/** Run before Angular starts: afterwards stores, device and network can be read at once everywhere. */
export async function loadPlatform(): Promise<void> {
  await Promise.all([loadPlainStore(), loadSecureStore(), loadDevice(), loadNetwork()]);
}
