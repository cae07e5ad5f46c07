import { chromium, type CDPSession, type Page } from '@playwright/test';
import { startCloud } from '../../simulator/cloud';
import type { Benchmark } from '../benchmark';
import { findChromium } from '../chromium';

const APPLICATION = 'dist/gallery';
const ROBOTS = 5000;
/** Times slower than this machine, as a phone that is some years old. */
const SLOWER = 4;

interface TraceEvent {
  name: string;
  ph: string;
  /** Time on the processor: what others do on this machine doesn't count. */
  tdur?: number;
  tts?: number;
  tid: number;
}

/** What the page's own code and its layout cost; drawing happens elsewhere. */
const work = new Set([
  'EventDispatch',
  'FireAnimationFrame',
  'FunctionCall',
  'Layout',
  'MajorGC',
  'MinorGC',
  'RunMicrotasks',
  'TimerFire',
  'UpdateLayoutTree',
]);

/** Ends each frame. */
const END = 'Layerize';

/** Milliseconds of work in each frame, while `act` runs. */
async function framesDuring(session: CDPSession, act: () => Promise<unknown>): Promise<number[]> {
  const events: TraceEvent[] = [];
  const collect = ({ value }: { value: object[] }) => events.push(...(value as TraceEvent[]));
  session.on('Tracing.dataCollected', collect);
  await session.send('Tracing.start', {
    traceConfig: { includedCategories: ['devtools.timeline', 'v8'] },
  });
  await act();
  const complete = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve));
  await session.send('Tracing.end');
  await complete;
  session.off('Tracing.dataCollected', collect);

  const thread = events.find(({ name }) => name === 'FireAnimationFrame')!.tid;
  const own = events
    .filter(({ tid, ph, name }) => tid === thread && ph === 'X' && (work.has(name) || name === END))
    .map(({ name, tts = 0, tdur = 0 }) => ({ name, start: tts, end: tts + tdur }))
    .sort((a, b) => a.start - b.start);
  const frames: number[] = [0];
  let counted = 0;
  for (const { name, start, end } of own) {
    if (name === END) {
      frames.push(0);
      continue;
    }
    // What runs inside something else is counted with it.
    const added = end - Math.max(start, counted);
    if (added > 0) frames[frames.length - 1] += added / 1000;
    counted = Math.max(counted, end);
  }
  return frames;
}

/** Moves the list by so many pixels in each frame. */
const scroll = (page: Page, step: number, frames: number) =>
  page.evaluate(`new Promise((done) => {
    const list = document.querySelector('.rows');
    let left = ${frames};
    requestAnimationFrame(function move() {
      list.scrollTop += ${step};
      if (--left > 0) requestAnimationFrame(move);
      else done();
    });
  })`);

function summary(frames: number[]): { median: string; worst: string } {
  const sorted = [...frames].sort((a, b) => a - b);
  return {
    median: `${sorted[Math.floor(sorted.length / 2)].toFixed(1)} ms`,
    worst: `${sorted.at(-1)!.toFixed(1)} ms`,
  };
}

async function memory(session: CDPSession): Promise<number> {
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return usedSize / 1e6;
}

export default {
  title: `list of ${ROBOTS.toLocaleString('en')} robots, processor slowed ${SLOWER} times`,
  async run() {
    const cloud = await startCloud({ port: 0, application: APPLICATION, fleet: ROBOTS });
    const browser = await chromium.launch({ executablePath: findChromium() });
    const context = await browser.newContext({
      viewport: { width: 412, height: 915 },
      hasTouch: true,
    });
    const page = await context.newPage();
    await page.goto(cloud.url);
    await page.locator('#InputLogin').fill('dealer@example.com');
    await page.locator('#InputPassword').fill('robots');
    await page.locator('app-login').getByRole('button', { name: 'Login' }).click();
    await page.locator('robot-list-item').first().waitFor();
    const session = await context.newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    await page.waitForTimeout(1000);

    const before = await memory(session);
    const fling = summary(await framesDuring(session, () => scroll(page, 150, 600)));
    const whole = summary(await framesDuring(session, () => scroll(page, 820, 1000)));
    const after = await memory(session);

    await browser.close();
    await cloud.close();
    return [
      { what: 'a frame of a fling, median', value: fling.median, goal: '8 ms' },
      { what: 'its worst frame', value: fling.worst, goal: '50 ms' },
      { what: 'a frame from top to bottom, median', value: whole.median, goal: '8 ms' },
      { what: 'its worst frame', value: whole.worst, goal: '50 ms' },
      {
        what: 'memory gained on the way',
        value: `${(after - before).toFixed(1)} MB`,
        goal: '2 MB',
      },
    ];
  },
} satisfies Benchmark;
