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
    // Without animations: those are frames of moving the map.
    const phone = await MeasuredPage.open({ speed: 0 }, { reducedMotion: 'reduce' });
    const { page } = phone;
    // The ground is left out: its pictures come whenever they like, and to ask for them is work, too.
    await page.addInitScript(() => {
      const { fetch } = window;
      window.fetch = (request, options) =>
        'hasGround' in window || !String((request as Request).url).includes('/tiles/')
          ? fetch(request, options)
          : new Promise(() => {});
    });
    // The map stands before the cycle comes.
    let send = () => {};
    const wanted = new Promise<void>((resolve) => (send = resolve));
    await page.route('**/cycles/path/**', async (route) => {
      await wanted;
      await route.fulfill({ json: { CycleId: 11, From: '', To: '', Positions, Alarms: [] } });
    });
    await phone.signIn('owner@example.com');
    await page.locator('robot-details').waitFor();
    await page.goto(`/robot-map/${SERIAL}?action=centerOnCycle&payload=11`);
    await page.locator('.maplibregl-marker').first().waitFor();
    await page.waitForTimeout(3000);
    // What the start of the page has left in memory is cleared away at some time, which is no part of the cycle.
    await phone.session.send('HeapProfiler.collectGarbage');
    await phone.slow();
    const drawing = await phone.work(async () => {
      send();
      // To look for the pins would be work of the page, too.
      await page.waitForTimeout(4000);
    });
    await page.evaluate(() => Object.assign(window, { hasGround: true }));
    await page.locator('.maplibregl-marker img[src*="pin-black"]').waitFor();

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
