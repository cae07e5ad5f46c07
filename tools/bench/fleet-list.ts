import { chromium, type CDPSession, type Page } from '@playwright/test';
import { startCloud } from '../../simulator/cloud';
import { type Benchmark, milliseconds } from '../benchmark';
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

/** 12,000 pixels in a second. Phones let nobody throw a list faster than 8,000. */
const scrollToTheEnd = (page: Page) =>
  page.evaluate(`new Promise((done) => {
    const list = document.querySelector('robot-rows .rows');
    requestAnimationFrame(function move() {
      const before = list.scrollTop;
      list.scrollTop += 200;
      if (list.scrollTop > before) requestAnimationFrame(move);
      else done();
    });
  })`);

/** Milliseconds from each change of the search to the frame that shows its number of robots. */
async function type(page: Page, ...words: string[]): Promise<number[]> {
  await page.getByRole('button', { name: 'Search' }).click();
  return page.evaluate(`(async () => {
    const field = document.querySelector('widget-search input');
    const count = () => document.querySelector('widget-search .count')?.textContent;
    const frame = () => new Promise(requestAnimationFrame);
    const times = [];
    for (const word of ${JSON.stringify(words)}) {
      const [before, start] = [count(), performance.now()];
      field.value = word;
      field.dispatchEvent(new Event('input'));
      while (count() === before && performance.now() - start < 5000) await frame();
      await frame();
      times.push(performance.now() - start);
      await frame();
    }
    return times;
  })()`);
}

async function memory(session: CDPSession): Promise<number> {
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return usedSize / 1e6;
}

export default {
  title: `${ROBOTS.toLocaleString('en')} robots, processor slowed ${SLOWER} times`,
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
    const frames = await framesDuring(session, () => scrollToTheEnd(page));
    const after = await memory(session);
    await session.send('Emulation.setCPUThrottlingRate', { rate: 1 });
    const typing = await type(page, 'no', 'nor', 'pa', 'park', 'parade');

    await browser.close();
    await cloud.close();
    frames.sort((a, b) => a - b);
    return [
      {
        what: 'a frame of scrolling from top to bottom, median',
        value: milliseconds(frames[Math.floor(frames.length / 2)]),
        goal: '8 ms',
      },
      { what: 'its worst frame', value: milliseconds(frames.at(-1)!), goal: '50 ms' },
      {
        what: 'memory gained on the way',
        value: `${(after - before).toFixed(1)} MB`,
        goal: '2 MB',
      },
      {
        what: 'from a letter in the search to its robots, worst, not slowed',
        value: milliseconds(Math.max(...typing)),
        goal: '100 ms',
      },
    ];
  },
} satisfies Benchmark;
