import { type Benchmark, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER, usualFrame } from '../browser-work';

const SERIAL = 'VL204518';
const RUNS = 200;
const STATES = ['Work', 'Alarm', 'Border', 'Charge'];

/** Up and down a lawn, another state every ten positions. */
const Positions = Array.from({ length: 10 * RUNS }, (_, index) => ({
  Latitude: 51.9134 + ((index % 20) - 10) / 40_000,
  Longitude: -2.0757 + (index - 1000) / 800_000,
  Status: STATES[Math.floor(index / 10) % STATES.length],
  DateTime: '2026-05-14T10:00:00Z',
}));

export default {
  title: `robot map, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open({ speed: 0 });
    const { page, cloud } = phone;
    const path = { CycleId: 11, From: '', To: '', Positions, Alarms: [], GeoJson: null };
    const answer = (match: string, instead: object) =>
      fetch(`${cloud.url}/_switch`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ match, ...instead }),
      });
    // The map stands before the cycle comes.
    await answer('cycles/path', { body: path, delay: 6000 });
    await phone.signIn('owner@example.com');
    await page.locator('robot-details').waitFor();
    await page.goto(`/robot-map/${SERIAL}?action=centerOnCycle&payload=11`);
    const pin = page.locator('.maplibregl-marker img[src*="pin-black"]');
    await page.locator('.maplibregl-marker').first().waitFor();
    await page.waitForTimeout(3000);
    await phone.slow();
    const drawing = await phone.work(() => pin.waitFor());
    await page.waitForTimeout(3000);

    const { x, y, width, height } = (await page.locator('map-view canvas').boundingBox())!;
    const [left, top] = [x + width / 2, y + height / 2];
    await page.mouse.move(left, top);
    await page.mouse.down();
    const frames = await phone.frames(async () => {
      for (let step = 0; step < 60; step++)
        await page.mouse.move(left + 2 * (step % 30), top - 2 * step);
    });
    await page.mouse.up();
    await phone.close();
    return [
      {
        what: `drawing a cycle of ${Positions.length} positions in ${RUNS} runs`,
        value: milliseconds(drawing),
        goal: '100 ms',
      },
      { what: 'a frame of moving the map', value: milliseconds(usualFrame(frames)), goal: '8 ms' },
    ];
  },
} satisfies Benchmark;
