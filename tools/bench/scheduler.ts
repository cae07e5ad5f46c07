/*
 * Measures the work in each frame while a period of a crowded weekly schedule is dragged, by
 * finger and by mouse. The robot's configuration is swapped on its way to the page for one with
 * full weeks, so the route has to stand before the page asks for it. Then a tap selects one
 * period, which is dragged three times, the first time without being counted.
 */
import { largeDocument } from '../../fixtures/configuration';
import { week } from '../../fixtures/configuration/site';
import { pointer } from '../../e2e/support/gestures';
import { type Benchmark, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER, usualFrame } from '../browser-work';

const SERIAL = 'VL204518';
const AREAS = 20;

/** Each day of each area has all the periods that it can have. */
export function fullWeeks(): object {
  const document = largeDocument();
  const user = document.NavigationProfileInstance.UserParameters;
  const areas = [...user.Parcels, ...(user.GpsDefinedZones ?? [])];
  // The first 20 areas share the whole, 100 / 20 = 5 percent each; further ones get 0, but still a
  // full week below.
  areas.forEach((area, index) => (area.Percentage = index < AREAS ? 100 / AREAS : 0));
  user.Schedule.ParcelSchedules = areas.map(({ ParcelId }) =>
    week(ParcelId, ['02:00-05:00', '08:00-12:00', '16:00-20:00']),
  );
  return document;
}

export default {
  title: `week of ${AREAS} areas, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open({ speed: 0 });
    const { page } = phone;
    await page.route('**/RobotConfig/GetConfig/**', async (route) => {
      const response = await route.fetch();
      await route.fulfill({ response, json: { ...(await response.json()), Data: fullWeeks() } });
    });
    await phone.signIn('owner@example.com');
    await page.locator('robot-details').waitFor();
    await page.goto(`/robot-configuration/${SERIAL}`);
    await page.getByRole('button', { name: 'Global scheduler' }).click({ timeout: 60_000 });
    const periods = page.locator('area-day .period');
    await periods.first().waitFor();
    const count = await periods.count();
    await page.getByRole('button', { name: 'Locked' }).click();
    await page.waitForTimeout(2000);
    await phone.slow();

    const figures = [];
    // A finger drags what a tap has selected. The first drag doesn't count.
    await periods.nth(1).tap();
    for (const [what, kind] of [
      ['', 'touch'],
      ['finger', 'touch'],
      ['mouse', 'mouse'],
    ] as const) {
      // Asked anew for each drag, since the pointer lets go away from where it started: its last
      // step is 80 * sin(59 / 8), about 71 pixels lower.
      const { x, y, width, height } = (await periods.nth(1).boundingBox())!;
      const [left, top] = [x + width / 2, y + height / 2];
      const hand = await pointer(page, kind);
      await hand.down({ x: left, y: top });
      // Only the moves are traced; pressing and letting go stay outside.
      const frames = await phone.frames(async () => {
        for (let step = 0; step < 60; step++)
          await hand.move({ x: left, y: top + 80 * Math.sin(step / 8) });
      });
      await hand.up();
      if (!what) continue;
      figures.push({
        what: `a frame of dragging one of ${count} periods by ${what}`,
        value: `${milliseconds(usualFrame(frames))} (${frames.length} frames)`,
        goal: '8 ms',
      });
    }
    await phone.close();
    return figures;
  },
} satisfies Benchmark;
