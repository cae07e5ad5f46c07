import type { Page } from '@playwright/test';

/** The cloud does what it is told next, and its answer gets lost on the way. */
export async function loseAnswer(page: Page, url: RegExp): Promise<void> {
  let isLost = false;
  await page.route(url, async (route) => {
    // Whoever reads there afterwards gets his answer.
    if (isLost || route.request().method() === 'GET') return route.fallback();
    isLost = true;
    await route.fetch();
    await route.abort();
  });
}
