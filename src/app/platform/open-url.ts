import { Capacitor } from '@capacitor/core';

const inNewWindow = ['http:', 'https:'];
const inOtherApplication = ['mailto:', 'tel:'];

let otherOpenedAt = -Infinity;

/** Browsers take a letter or a call for a way out of the page, which loses nothing by it. */
export const isOpeningOther = (): boolean => performance.now() - otherOpenedAt < 1000;

/** Opens an address outside the application; false when its kind is not allowed or the browser refuses. */
export function openUrl(url: string): boolean {
  const protocol = URL.parse(url)?.protocol ?? '';
  if (inOtherApplication.includes(protocol)) {
    otherOpenedAt = performance.now();
    window.open(url, '_self');
    return true;
  }
  if (!inNewWindow.includes(protocol)) return false;
  const opened = window.open(url, '_blank');
  if (opened) opened.opener = null;
  // A phone hands the address to its browser and has no window to show for it.
  return opened !== null || Capacitor.isNativePlatform();
}
