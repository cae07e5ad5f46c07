import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';

// First the one without windows of its own: it takes a fifth less of the processor for the same tests.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
];
const macApplications = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];

/** The Chromium of this machine: a setting, the PATH, an installed application, or Playwright's own. */
export function findChromium(): string | undefined {
  const setting = process.env['CHROMIUM'];
  if (setting) return setting;
  const folders = (process.env['PATH'] ?? '').split(delimiter).filter(Boolean);
  const candidates = [
    ...folders.flatMap((folder) => names.map((name) => join(folder, name))),
    ...macApplications,
    chromium.executablePath(),
  ];
  return candidates.find((path) => existsSync(path));
}

/**
 * Draws pages without a graphics card, maps included. Only WebGL goes through the software renderer: pages that are
 * drawn by it, too, get two frames a second.
 */
export const DRAWING = ['--disable-gpu', '--enable-unsafe-swiftshader'];

/**
 * For each window Chromium loads two hidden pages of its address bar, which cost more than many a test. Only the last
 * switch of this name counts, so what Playwright turns off stands here, too.
 */
export const WITHOUT_EXTRAS = `--disable-features=${[
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  // Playwright's.
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'HttpsFirstBalancedModeAutoEnable',
  'LensOverlay',
  'MediaRouter',
  'PaintHolding',
  'SuppressFullscreenFromUnfocusedView',
  'ThirdPartyStoragePartitioning',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'OptimizationHints',
  'NetworkTimeServiceQuerying',
  'AimEnabled',
  'PreconnectToSearch',
].join()}`;
