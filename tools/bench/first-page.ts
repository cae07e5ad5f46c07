/*
 * Measures how long a new visitor waits for a sign-in field that can be used, and how much script
 * and style is sent for it. Every run has a fresh browser context, so nothing is cached from the
 * run before, while server and browser stay the same. The times end up as a median; the weight is
 * that of the last run.
 */
import { chromium } from '@playwright/test';
import { startCloud } from '../../simulator/cloud';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { built } from '../builds';
import { findChromium } from '../chromium';

const runs = 7;

export default {
  title: 'first page',
  async run() {
    const cloud = await startCloud({ application: await built('app'), speed: 0 });
    const browser = await chromium.launch({ executablePath: findChromium() });
    const times: number[] = [];
    let weight = 0;
    // Counts from 0 to 7, which makes eight runs: number 0 is left out of the times and seven
    // remain.
    for (let run = 0; run <= runs; run++) {
      // Each is a browser that has never been here.
      const context = await browser.newContext({ viewport: { width: 412, height: 915 } });
      const page = await context.newPage();
      const sizes: Promise<number>[] = [];
      page.on('requestfinished', (request) => {
        if (['script', 'stylesheet'].includes(request.resourceType()))
          sizes.push(request.sizes().then(({ responseBodySize }) => responseBodySize));
      });
      // Returns once the answer begins to arrive, so the polling below starts before the page is
      // complete.
      await page.goto(cloud.url, { waitUntil: 'commit' });
      // As soon as a finger would reach the field.
      const usable = await page.waitForFunction(() => {
        const field = document.querySelector('#InputLogin');
        const { x, y, width, height } = field?.getBoundingClientRect() ?? new DOMRect();
        const reached = document.elementFromPoint(x + width / 2, y + height / 2);
        // A missing or covered field gives a false value and the polling goes on. Otherwise the
        // result is the page's own clock, which starts with the navigation.
        return field && reached === field && performance.now();
      });
      const time = Number(await usable.jsonValue());
      // Sizes are known only for finished requests, so the network has to be quiet before they are
      // added up.
      await page.waitForLoadState('networkidle');
      weight = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
      // The first one warms up the server and the browser.
      if (run) times.push(time);
      await context.close();
    }
    await browser.close();
    await cloud.close();
    return [
      {
        what: 'from opening to a usable sign-in',
        value: milliseconds(median(times)),
        goal: '1000 ms',
      },
      {
        what: 'script and style, compressed',
        value: `${Math.round(weight / 1000)} kB`,
        goal: '250 kB',
      },
    ];
  },
} satisfies Benchmark;
