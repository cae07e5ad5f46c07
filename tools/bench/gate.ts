/*
 * Measures the way from a request to the robot list, in time and in requests to the cloud, first
 * without delay and then with a weak signal. For each signal one browser context goes through
 * three steps: a first sign-in, a second one, and a start with the session these have left. Their
 * order matters, because each relies on what the context has kept.
 */
import { chromium, type Page } from '@playwright/test';
import { fillIn } from '../../e2e/support/sign-in';
import { startCloud } from '../../simulator/cloud';
import { type Benchmark, type Figure, milliseconds } from '../benchmark';
import { built } from '../builds';
import { findChromium } from '../chromium';

/** A field with one bar of signal: each answer of the cloud takes this long. */
const WEAK_SIGNAL = 300;

/** From the first request that matches until the robot list is on screen. */
async function measure(page: Page, what: string, from: string, enter: () => Promise<unknown>) {
  // Zero means that the clock has not started. Some request has to end with `from`, or the time
  // would not be counted from a request at all.
  let requests = 0;
  let start = 0;
  page.on('request', (request) => {
    // The clock is set before the counting, so the request that starts it is counted too if it
    // goes to the API.
    if (!start && request.url().endsWith(from)) start = performance.now();
    if (start && request.url().includes('/api/')) requests++;
  });
  await enter();
  await page.waitForURL('**/robots-list');
  const time = milliseconds(performance.now() - start);
  return { what, value: `${requests} requests, ${time}`, goal: '2000 ms' } satisfies Figure;
}

export default {
  title: 'gate',
  async run() {
    const cloud = await startCloud({ application: await built('gallery'), speed: 0 });
    const browser = await chromium.launch({ executablePath: findChromium() });
    const figures: Figure[] = [];
    try {
      for (const [signal, delay] of [
        ['', 0],
        [`, ${WEAK_SIGNAL} ms to the cloud`, WEAK_SIGNAL],
      ] as const) {
        // Replaces the delay for all API answers before the context exists, so that every request
        // of this round meets the same signal.
        await fetch(`${cloud.url}/_switch`, {
          method: 'POST',
          headers: { 'Content-Type': 'application/json' },
          body: JSON.stringify({ match: '/api/', delay }),
        });
        const context = await browser.newContext({ baseURL: cloud.url });
        const signIn = async (what: string) => {
          const page = await context.newPage();
          await page.goto('/login', { waitUntil: 'networkidle' });
          figures.push(
            await measure(page, what + signal, '/authentication/login', () =>
              fillIn(page, 'dealer@example.com'),
            ),
          );
          return page;
        };
        await signIn('right password to open gate, first time');
        const page = await signIn('right password to open gate, again');
        // Ends the running application, so that none of its requests mix with those of the new
        // start. The page keeps its context and with it the session.
        await page.goto('about:blank');
        figures.push(
          await measure(page, `start with a session and warm caches${signal}`, '/', () =>
            page.goto('/', { waitUntil: 'commit' }),
          ),
        );
        await context.close();
      }
    } finally {
      // Browser and cloud are closed even when a step fails, or they would outlive the benchmark.
      await browser.close();
      await cloud.close();
    }
    return figures;
  },
} satisfies Benchmark;
