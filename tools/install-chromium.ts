import { existsSync } from 'node:fs';
import { findChromium } from './chromium';
import { run } from './run';

/** Finds a Chromium for the browser tests, or installs one where that is possible; gives its path or nothing. */
export async function ensureChromium(): Promise<string | undefined> {
  const found = findChromium();
  if (found) return found;
  console.log('No Chromium found, installing one ...');
  const mayUseApt = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  if (mayUseApt) {
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] as const };
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    await run('apt-get', ['update', '-qq'], { stdio: [...quiet.stdio], env });
    for (const name of ['chromium-headless-shell', 'chromium']) {
      const install = ['install', '-y', '-qq', name];
      if ((await run('apt-get', install, { stdio: [...quiet.stdio], env })) === 0) break;
    }
  } else {
    await run('playwright', ['install', 'chromium']);
  }
  return findChromium();
}
