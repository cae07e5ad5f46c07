import type { Locator } from '@playwright/test';
import { RemoteControl } from '../../e2e/support/remote-control';
import { button, press } from '../../e2e/support/screen';
import { Simulator } from '../../e2e/support/simulator';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER, usualFrame } from '../browser-work';

const POINTS = 2000;
/** Recorded before the first one that counts. */
const BEFORE = 10;
const BED = 'Flower bed';
/** The state of a robot that stands is asked for every three seconds. So long after a question there is no other. */
const QUIET = 2000;
/** And so long after one there has been exactly one more. */
const ONE_QUESTION = 3200;

/** A spiral around the robot, as it is stored when the application ends. */
function history({ latitude, longitude }: { latitude: number; longitude: number }) {
  const currentHistory = Array.from({ length: POINTS }, (_, index) => {
    const away = 3 + index / 200;
    const lat = latitude + (away * Math.cos(index / 30)) / 111_320;
    const lng = longitude + (away * Math.sin(index / 30)) / 68_700;
    return { action: 'ADD', data: [{ lat, lng, mode: 1 }] };
  });
  const currentGpsZoneId = 'area/104';
  return { currentIndex: POINTS - 1, currentHistory, currentGpsZoneId, currentGpsZoneName: BED };
}

export default {
  title: `recording a border, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open({}, { viewport: { width: 915, height: 412 } });
    const { page } = phone;
    const simulator = new Simulator(phone.cloud.url);
    const { position, serial } = await simulator.linkLog();
    const record = JSON.stringify({ ...history(position), currentRobotSerial: serial });
    const stored = { place: `${serial}/area/104:`, record };
    await page.addInitScript(({ place, record }) => {
      if (location.pathname !== '/robot-direct-link') return;
      // As a page leaves it that ends before the database has taken it in.
      const user = JSON.parse(sessionStorage.getItem('UserId') ?? '') as string;
      const entries = [[`kept/border/${user}/${place}`, record]];
      const journal = JSON.stringify({ time: 0, emptied: false, entries });
      localStorage.setItem('plain-store.unwritten.0', journal);
    }, stored);
    await phone.signIn('technician@example.com');
    await button(page, 'Menu').waitFor();
    await simulator.link({ pace: 10 });
    const remote = await RemoteControl.enter(page, simulator, BED);
    await page.getByText('recover last unsaved').waitFor();
    await page.getByRole('button', { name: /^ok$/i }).click();
    await page.locator('.pose', { hasText: String(POINTS) }).waitFor();

    const nextQuestion = async () => {
      const count = async () => (await simulator.linkLog('general_status')).messages.length;
      const before = await count();
      while ((await count()) === before) await page.waitForTimeout(50);
      await page.waitForTimeout(300);
    };
    const workOfTap = async (target: Locator, time: number) => {
      const { x, y, width, height } = (await target.boundingBox())!;
      await nextQuestion();
      return phone.work(async () => {
        await page.touchscreen.tap(x + width / 2, y + height / 2);
        await page.waitForTimeout(time);
      });
    };
    const driveOn = async () => {
      await remote.push(0, -0.7);
      await page.waitForTimeout(700);
      await remote.lift();
      await page.waitForTimeout(1500);
    };
    // The others came from the store, but on a lawn they have been recorded: that code has run often.
    for (let count = 0; count < BEFORE; count++) {
      await driveOn();
      await press(page, 'Store this point');
    }

    const points: number[] = [];
    for (let count = 0; count < 11; count++) {
      await driveOn();
      await phone.slow();
      // A finger on the glass is work by itself, and so is a question to the robot, which a point asks once more. All
      // else that comes of it counts, also what the map and the store do afterwards.
      const others = await workOfTap(page.getByText('m/s'), ONE_QUESTION);
      const all = await workOfTap(button(page, 'Store this point'), QUIET);
      points.push(all - others);
      await phone.slow(1);
    }
    await page.locator('.pose', { hasText: String(POINTS + BEFORE + points.length) }).waitFor();

    await phone.slow();
    // Frames that draw the map take turns with light ones: one drive alone may be 3 ms off.
    const frames: number[] = [];
    for (let count = 0; count < 5; count++) {
      await remote.push(0.2, -0.7);
      frames.push(...(await phone.frames(() => page.waitForTimeout(3000))));
      await remote.lift();
      await page.waitForTimeout(1500);
    }
    await press(page, 'Undo');
    await phone.close();
    return [
      {
        what: `a new point beside ${POINTS} others, without asking the robot for its place`,
        value: milliseconds(median(points)),
        goal: '16 ms',
      },
      { what: 'a frame while driving', value: milliseconds(usualFrame(frames)), goal: '8 ms' },
    ];
  },
} satisfies Benchmark;
