/*
 * Measures a list of thousands of robots on a slowed page: the frames of scrolling through it, the
 * memory this leaves behind, and the work of searching. Sign-in and the first rows come at full
 * speed. Memory is read directly before and after the scrolling, so the search, which is opened
 * later, has no part in it.
 */
import type { CDPSession, Page } from '@playwright/test';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER } from '../browser-work';

const ROBOTS = 5000;

/** 12,000 pixels in a second. Phones let nobody throw a list faster than 8,000. */
const scrollToTheEnd = (page: Page) =>
  page.evaluate(`new Promise((done) => {
    const list = document.querySelector('robot-rows .rows');
    requestAnimationFrame(function move() {
      const before = list.scrollTop;
      list.scrollTop += 200;
      if (list.scrollTop > before) requestAnimationFrame(move);
      else done();
    });
  })`);

/** Until the frame that shows how many robots the word finds. */
const search = (page: Page, word: string) =>
  page.evaluate(`(async () => {
    const field = document.querySelector('widget-search input');
    const count = () => document.querySelector('widget-search .count')?.textContent;
    const frame = () => new Promise(requestAnimationFrame);
    const [before, start] = [count(), performance.now()];
    field.value = ${JSON.stringify(word)};
    field.dispatchEvent(new Event('input'));
    while (count() === before && performance.now() - start < 5000) await frame();
    await frame();
  })()`);

/**
 * Collects garbage first, so that only what is still held counts and two readings can be compared.
 * The result is in millions of bytes: 48,500,000 gives 48.5.
 */
async function memory(session: CDPSession): Promise<number> {
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return usedSize / 1e6;
}

export default {
  title: `${ROBOTS.toLocaleString('en')} robots, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open({ fleet: ROBOTS });
    const { page, session } = phone;
    await phone.signIn('dealer@example.com');
    await page.locator('robot-list-item').first().waitFor();
    await phone.slow();
    await page.waitForTimeout(1000);

    const before = await memory(session);
    const frames = await phone.frames(() => scrollToTheEnd(page));
    const after = await memory(session);
    await page.getByRole('button', { name: 'Search' }).click();
    const letters: number[] = [];
    // Each word replaces the one before and should find another number of robots. The search waits
    // for the count to change, and with an equal count it would go on asking for frames for 5
    // seconds, all within the measured work.
    for (const word of ['no', 'nor', 'pa', 'park', 'parade'])
      letters.push(await phone.work(() => search(page, word)));
    await phone.close();
    // The median tells how scrolling usually feels; the worst frame shows a single hitch that a
    // median would hide.
    return [
      {
        what: 'a frame of scrolling from top to bottom, median',
        value: milliseconds(median(frames)),
        goal: '8 ms',
      },
      { what: 'its worst frame', value: milliseconds(Math.max(...frames)), goal: '50 ms' },
      {
        what: 'memory gained on the way',
        value: `${(after - before).toFixed(1)} MB`,
        goal: '2 MB',
      },
      {
        what: 'work from a letter in the search to its robots, median',
        value: milliseconds(median(letters)),
        goal: '50 ms',
      },
    ];
  },
} satisfies Benchmark;
