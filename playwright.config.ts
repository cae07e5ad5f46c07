import { defineConfig } from '@playwright/test';
import { DRAWING, findChromium, WITHOUT_EXTRAS } from './tools/chromium';

const phone = { width: 412, height: 915 };
const tablet = { width: 1280, height: 800 };

// The tests and their cloud live where the pages do, wherever the machine stands.
process.env['TZ'] = 'Europe/Brussels';

// A test runs on a phone; with "@tablet" in its title on a tablet too, with "@tablet-only" just there.
export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  // Each waits a third of its time: half of the processors, as by default, would do much less.
  workers: process.env['CI'] ? 4 : '100%',
  // A loaded machine is slow now and then; a fault fails each time. The end of the run names what was tried again.
  retries: process.env['CI'] ? 2 : 1,
  forbidOnly: !!process.env['CI'],
  // A busy machine needs as long for the tests that sign in several times.
  timeout: 60_000,
  expect: { timeout: 7_000 },
  reporter: process.env['CI'] ? [['list']] : [['dot']],
  use: {
    locale: 'en-GB',
    timezoneId: process.env['TZ'],
    // Pictures of every frame would cost more than the tests themselves.
    trace: { mode: process.env['CI'] ? 'on-first-retry' : 'retain-on-failure', screenshots: false },
    launchOptions: {
      executablePath: findChromium(),
      args: [...DRAWING, WITHOUT_EXTRAS, '--disable-background-networking'],
    },
  },
  projects: [
    { name: 'phone', grepInvert: /@tablet-only/, use: { viewport: phone, hasTouch: true } },
    { name: 'tablet', grep: /@tablet/, use: { viewport: tablet, hasTouch: true } },
  ],
});
