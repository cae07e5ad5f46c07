/*
 * Measures how long a dealer with a long list waits between the tap on "Login" and the first
 * visible card. One cloud and one browser serve all rounds, and each round opens a page of its
 * own. Two scripts run inside that page: the first fills in the form and lets the page come to
 * rest, the second taps and takes the time.
 */
import { chromium } from '@playwright/test';
import { startCloud } from '../../simulator/cloud';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { SLOWER } from '../browser-work';
import { built } from '../builds';
import { DRAWING, findChromium } from '../chromium';
import { openUnwatched } from '../unwatched-page';

const ROBOTS = 5000;
const PEOPLE = 7;

/** Somebody types; by the time of the tap, the page has nothing else to do. */
const fillIn = `(async () => {
  const frame = () => new Promise(requestAnimationFrame);
  while (!document.querySelector('#InputPassword')) await frame();
  for (const [id, text] of [['InputLogin', 'dealer@example.com'], ['InputPassword', 'robots']]) {
    const field = document.getElementById(id);
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
  await new Promise((done) => setTimeout(done, 2000));
})()`;

/**
 * Both times are read in the page, so the way back to this process is not in the result. The clock
 * starts before the click, which counts the handlers that the click runs at once. The card is
 * looked for once a frame.
 */
const fromTapToCard = `new Promise((done, fail) => {
  setTimeout(fail, 30000, 'No robot has come.');
  const start = performance.now();
  document.querySelector('.login__button').click();
  requestAnimationFrame(function look() {
    const card = document.querySelector('robot-list-item .name');
    if (card?.textContent && card.checkVisibility()) done(performance.now() - start);
    else requestAnimationFrame(look);
  });
})`;

export default {
  title: `sign-in of a dealer with ${ROBOTS.toLocaleString('en')} robots, processor slowed ${SLOWER} times`,
  async run() {
    const cloud = await startCloud({
      application: await built('gallery'),
      fleet: ROBOTS,
      speed: 0,
    });
    const browser = await chromium.launch({ executablePath: findChromium(), args: DRAWING });
    const times: number[] = [];
    for (let person = 0; person <= PEOPLE; person++) {
      const page = await openUnwatched(browser, cloud.url);
      await page.evaluate(fillIn);
      // Slowed only now, so that loading the page and filling in the form run at full speed.
      await page.slow(SLOWER);
      const time = Number(await page.evaluate(fromTapToCard));
      // The first one warms up the cloud.
      if (person > 0) times.push(time);
      await page.close();
    }
    await browser.close();
    await cloud.close();
    return [
      {
        what: 'from the tap on "Login" to the first card, median',
        value: milliseconds(median(times)),
        goal: '1000 ms',
      },
    ];
  },
} satisfies Benchmark;
