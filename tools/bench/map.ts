import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Benchmark, median, milliseconds } from '../benchmark';
import { built } from '../builds';
import { MeasuredPage, SLOWER, usualFrame } from '../browser-work';

const SERIAL = 'VL204518';
/** As the application's settings have it. */
const GROUND = '/tiles/satellite/{z}/{x}/{y}.png';
const RUNS = 200;
const STATES = ['Work', 'Alarm', 'Border', 'Charge'];

/** Up and down a lawn, another state every ten positions. */
const Positions = Array.from({ length: 10 * RUNS }, (_, index) => ({
  Latitude: 51.9134 + ((index % 20) - 10) / 40_000,
  Longitude: -2.0757 + (index - 1000) / 800_000,
  Status: STATES[Math.floor(index / 10) % STATES.length],
  DateTime: '2026-05-14T10:00:00Z',
}));

/**
 * The application with a map that has no pictures of the ground. They are no part of a cycle: they come whenever they
 * like, and to ask for them is work, too.
 */
async function withoutGround(): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'without-ground-'));
  cpSync(await built('gallery'), folder, { recursive: true });
  const scripts = readdirSync(folder).filter((name) => name.endsWith('.js'));
  for (const script of scripts.map((name) => join(folder, name))) {
    const text = readFileSync(script, 'utf8');
    if (text.includes(GROUND)) writeFileSync(script, text.replaceAll(GROUND, ''));
  }
  return folder;
}

/** The map stands before `send` lets the cycle come. */
async function openMap(application?: string) {
  // Without animations: those are frames of moving the map.
  const phone = await MeasuredPage.open({ speed: 0, application }, { reducedMotion: 'reduce' });
  const { page } = phone;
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
  const isDrawn = () => page.locator('.maplibregl-marker img[src*="pin-black"]').waitFor();
  return { phone, send, isDrawn };
}

async function drawing(): Promise<number> {
  const application = await withoutGround();
  const { phone, send, isDrawn } = await openMap(application);
  await phone.slow();
  // The cloud is asked for news all the time.
  const idle = await phone.work(() => phone.page.waitForTimeout(4000));
  const all = await phone.work(async () => {
    send();
    // To look for the pins would be work of the page, too.
    await phone.page.waitForTimeout(4000);
  });
  await isDrawn();
  await phone.close();
  rmSync(application, { recursive: true });
  return all - idle;
}

async function moving(): Promise<number> {
  const { phone, send, isDrawn } = await openMap();
  const { page } = phone;
  send();
  await isDrawn();
  await phone.slow();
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
  return usualFrame(frames);
}

export default {
  title: `robot map, processor slowed ${SLOWER} times`,
  async run() {
    return [
      {
        what: `drawing a cycle of ${Positions.length} positions in ${RUNS} runs`,
        value: milliseconds(median([await drawing(), await drawing(), await drawing()])),
        goal: '100 ms',
      },
      { what: 'a frame of moving the map', value: milliseconds(await moving()), goal: '8.8 ms' },
    ];
  },
} satisfies Benchmark;
