/*
 * Measures how the page of a robot's cycles copes with three months of them on a slowed processor.
 * The first request gets an empty answer, and the one for the whole period is held back until the
 * calendar is done. Once it is released, frames are recorded up to the first visible day and after
 * it, then while scrolling and while zooming.
 */
import type { Page } from '@playwright/test';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER, sum, usualFrame } from '../browser-work';

const ROBOT = 'VL392127';
const CYCLES = /RobotData\/Cycles\//;

/** From the first day that the calendar offers until today. */
async function chooseAll(page: Page): Promise<void> {
  await page.locator('cycles .range').click();
  const calendar = page.locator('custom-calendar');
  const [before, after] = [
    calendar.locator('header button').first(),
    calendar.locator('header button').last(),
  ];
  await calendar.waitFor();
  // The button is there as long as an earlier month can be reached, so this ends at the first one.
  // The loop below goes forward to the last in the same way.
  while (await before.isVisible()) await before.click();
  await calendar.locator('[role=gridcell]:not([aria-disabled=true])').first().click();
  while (await after.isVisible()) await after.click();
  await calendar.locator('[aria-current=date]').click();
  await page.getByRole('button', { name: 'Apply' }).click();
}

/** Marks as "first day" the frame in which one was painted where its reader looks. */
const watchForDays = `
  const isSeen = (day) => {
    // To ask a hidden one for its place would have it laid out.
    if (!day.checkVisibility({ contentVisibilityAuto: true })) return false;
    const { left, right } = day.getBoundingClientRect();
    return left >= 0 && right <= innerWidth;
  };
  const look = () =>
    requestAnimationFrame(() => {
      const startTime = performance.now();
      // Then it is painted.
      setTimeout(() => {
        const days = [...document.querySelectorAll('day-column')];
        if (days.some(isSeen)) performance.mark('first day', { startTime });
        else look();
      });
    });
  const made = new MutationObserver(() => {
    if (!document.querySelector('day-column')) return;
    made.disconnect();
    look();
  });
  made.observe(document.querySelector('history-graph'), { childList: true, subtree: true });
`;

export default {
  title: `three months of a robot's cycles, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open({ speed: 0 }, { reducedMotion: 'reduce' });
    const { page } = phone;
    // Only the maker's staff may look back that far.
    await phone.signIn('staff@example.com');
    await page.locator('robot-list-item').first().waitFor();
    // Without a day of the usual week, the first one that is painted belongs to the three months.
    await page.route(CYCLES, (route) => route.fulfill({ json: [] }), { times: 1 });
    await page.goto(`/robot-cycles/${ROBOT}`);
    // Shows that the empty answer has been used up, so the next request is the one for the three
    // months.
    await page.getByText('No Results!').waitFor();

    // The answer is held back until the work of the calendar is over.
    let answer = () => {};
    // Hands `resolve` out of the promise, so that the measured step can release the answer by
    // calling `answer()`.
    const wanted = new Promise<void>((resolve) => (answer = resolve));
    await page.route(CYCLES, async (route) => {
      // Fetched before the wait, so the time of the server is not part of the figure.
      const response = await route.fetch();
      await wanted;
      await route.fulfill({ response });
    });
    await chooseAll(page);
    await page.waitForTimeout(3000);
    // Has to run before the answer is released, or the first day could be painted without a mark.
    // It needs `history-graph` to be on the page.
    await page.evaluate(watchForDays);
    // Only from here on, so that signing in and the calendar run at full speed.
    await phone.slow();
    // The mark divides the frames: `until` is added up to the time of the first visible day,
    // `after` gives the longest frame.
    const [until, after] = await phone.framesAround('first day', async () => {
      answer();
      // To look for the days would be work of the page, too.
      await page.waitForTimeout(3000);
    });
    const count = await page.locator('day-column').count();

    // Moves 60 pixels to the left in each frame and ends when `scrollLeft` no longer gets smaller,
    // at the left edge.
    const scrolled = await phone.frames(() =>
      page.evaluate(`new Promise((done) => {
        const chart = document.querySelector('history-graph .scroller');
        requestAnimationFrame(function move() {
          const before = chart.scrollLeft;
          chart.scrollLeft -= 60;
          if (chart.scrollLeft < before) requestAnimationFrame(move);
          else done();
        });
      })`),
    );
    const buttons = page.locator('history-graph .zoom button');
    // Looked up once, so that searching for the buttons is not measured with each tap.
    const places = [await buttons.first().boundingBox(), await buttons.last().boundingBox()];
    const zoomed: number[] = [];
    // Three taps on the first button, then three on the last. Five rounds make 30 taps.
    const inAndOut = [0, 0, 0, 1, 1, 1].map((index) => places[index]!);
    for (const place of Array.from({ length: 5 }, () => inAndOut).flat()) {
      const frames = await phone.frames(async () => {
        await page.touchscreen.tap(place.x + place.width / 2, place.y + place.height / 2);
        await page.waitForTimeout(500);
      });
      // Each tap counts with its longest frame. The median of the 30 is reported, so a single slow
      // one hardly changes it.
      zoomed.push(Math.max(...frames));
    }
    await phone.close();
    return [
      {
        what: 'from the answer to the first visible day',
        value: milliseconds(sum(until)),
        goal: '150 ms',
      },
      {
        what: `the longest frame after it, until all ${count} days are there`,
        value: milliseconds(Math.max(...after)),
      },
      {
        what: 'a frame of scrolling through them',
        value: milliseconds(usualFrame(scrolled)),
        goal: '8 ms',
      },
      { what: 'a step of zoom', value: milliseconds(median(zoomed)), goal: '8 ms' },
    ];
  },
} satisfies Benchmark;
