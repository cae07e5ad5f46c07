import type { Page } from '@playwright/test';
import { RemoteControl } from '../../e2e/support/remote-control';
import { Simulator } from '../../e2e/support/simulator';
import { type Benchmark, milliseconds } from '../benchmark';
import { MeasuredPage } from '../browser-work';

const TIMES = 100;
/** Of a hundred, so many have to reach the goal. */
const SHARE = 0.95;
const PERIOD = 500;

const slowest = (times: number[]) =>
  [...times].sort((a, b) => a - b)[Math.ceil(times.length * SHARE) - 1];

/**
 * When the browser has got its next event of that kind, on the clock that the robot uses, too. Moves reach the page with
 * its next frame, later than the browser says that it has taken them.
 */
async function stamp(page: Page, type: 'pointerup' | 'pointermove') {
  await page.evaluate((name) => {
    const stamps = window as unknown as Record<string, number>;
    // The names of functions don't get along with the tool that runs this, so it has none.
    addEventListener(
      name,
      ({ timeStamp }) => (stamps[name] = Date.now() - (performance.now() - timeStamp)),
      { capture: true },
    );
  }, type);
  let last = 0;
  return async () => {
    const next = await page.waitForFunction(
      ([name, before]) => {
        const time = (window as unknown as Record<string, number>)[name];
        return time > before && time;
      },
      [type, last] as const,
    );
    return (last = Number(await next.jsonValue()));
  };
}

/** From the finger to the wheels, as the robot's own log tells it. */
export default {
  title: 'driving',
  async run() {
    const phone = await MeasuredPage.open();
    const { page } = phone;
    const simulator = new Simulator(phone.cloud.url);
    const remote = await RemoteControl.open(page, simulator);
    const lifted = await stamp(page, 'pointerup');
    const moved = await stamp(page, 'pointermove');
    await phone.slow();
    /** How long after a moment both halves of a speed had arrived. */
    const arrival = async (since: number, sign: -1 | 0 | 1) => {
      for (const end = Date.now() + 3000; Date.now() < end;) {
        const { messages } = await simulator.linkLog('io/drive');
        const later = messages.filter(({ time }) => time >= Math.floor(since));
        const first = later.findIndex(
          ({ topic, body }) => topic.includes('linear') && Math.sign(Number(body)) === sign,
        );
        const second = first < 0 ? undefined : later[first + 1];
        if (second) return second.time - since;
        await page.waitForTimeout(20);
      }
      return Infinity;
    };

    const lifts: number[] = [];
    for (let count = 0; count < TIMES; count++) {
      await remote.push();
      await page.waitForTimeout(100 + 3 * count);
      await remote.lift();
      lifts.push(await arrival(await lifted(), 0));
    }

    const moves: number[] = [];
    await remote.push(0, 0);
    for (let count = 0; count < TIMES; count++) {
      await page.waitForTimeout((count * 37) % PERIOD);
      const isFast = count % 2 === 0;
      await remote.move(0, isFast ? -0.9 : 0.9);
      moves.push(await arrival(await moved(), isFast ? 1 : -1));
    }

    await remote.lift();
    await phone.close();
    return [
      {
        what: 'from a lifted finger to the stop at the robot, 95 of 100',
        value: milliseconds(slowest(lifts)),
        goal: '50 ms',
      },
      {
        what: 'from a moved finger to its speed at the robot, 95 of 100',
        value: milliseconds(slowest(moves)),
        goal: `${PERIOD + 50} ms`,
      },
    ];
  },
} satisfies Benchmark;
