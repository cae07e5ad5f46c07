/*
 * Measures how much work the browser does from a tap on a card in a long robot list until that
 * robot's page shows its values. One signed-in page serves all rounds: each taps a card, waits
 * inside the page for the battery to appear and goes back to the list before the next begins.
 */
import type { Page } from '@playwright/test';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER } from '../browser-work';

const ROBOTS = 5000;
const PAGES = 7;

const cards = (page: Page) => page.locator('robot-list-item .robot');
/** Asked in the page itself: the work of the usual ways of waiting would be counted too. */
const opened = (page: Page) =>
  page.evaluate(`new Promise((done, fail) => {
    setTimeout(fail, 20000, 'The page has not opened.');
    const look = () => {
      // Then the page still comes in.
      if (document.querySelector('commands battery')) setTimeout(done, 400);
      else requestAnimationFrame(look);
    };
    look();
  })`);

export default {
  title: `the robot's page, from a list of ${ROBOTS.toLocaleString('en')}, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open({ fleet: ROBOTS });
    const { page } = phone;
    await phone.signIn('dealer@example.com');
    await cards(page).first().waitFor();
    await phone.slow();

    const times = [];
    // Eight rounds, 0 to 7, of which seven count.
    for (let place = 0; place <= PAGES; place++) {
      await page.waitForTimeout(1500);
      const card = cards(page).nth(place % 3);
      const time = await phone.work(() => Promise.all([opened(page), card.tap()]));
      // The first one also loads the page's code.
      if (place > 0) times.push(time);
      await page.goBack();
      // `opened` looks for an element within `commands`: if the last page were still there, the
      // next round would stop waiting too early.
      await page.locator('commands').waitFor({ state: 'detached' });
    }
    await phone.close();
    return [
      {
        what: 'work from a tap on a card to the page with its values, median',
        value: milliseconds(median(times)),
        goal: '250 ms',
      },
      { what: 'the worst of them', value: milliseconds(Math.max(...times)) },
    ];
  },
} satisfies Benchmark;
