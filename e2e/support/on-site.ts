import type { Page } from '@playwright/test';
import { button, press } from './screen';
import { signIn } from './sign-in';
import type { Simulator } from './simulator';

/** From the list to the panel that connects. */
export async function visit(page: Page): Promise<void> {
  await press(page, 'Menu');
  await page.getByRole('link', { name: 'Robot Access' }).or(page.getByText('Robot Access')).click();
  await press(page, /^ok$/i);
}

/** Somebody who was signed in until there was no internet any more. */
export async function leaveTheInternet(page: Page, simulator: Simulator): Promise<void> {
  // An idle browser fetches what it needs on site: this picture last.
  const last = page.waitForEvent('requestfinished', {
    predicate: (request) => request.url().includes('rtkbase-icon'),
    timeout: 0,
  });
  await signIn(page, 'technician@example.com');
  await button(page, 'Menu').waitFor();
  await page.waitForFunction('"idleWork" in globalThis');
  await page.evaluate('idleWork()');
  await last;
  // Several are fetched at a time.
  await page.waitForTimeout(500);
  await simulator.answer('/', { close: true });
}
