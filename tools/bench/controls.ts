import { existsSync } from 'node:fs';
import { chromium, type Page } from '@playwright/test';
import { drag } from '../../e2e/support/gestures';
import { startCloud } from '../../simulator/cloud';
import type { Benchmark } from '../benchmark';
import { findChromium } from '../chromium';

/** What the page itself does in a frame. Painting is left out: without a graphics card it tells nothing of phones. */
const work = new Set([
  'EventDispatch',
  'FireAnimationFrame',
  'FunctionCall',
  'Layout',
  'RunMicrotasks',
  'TimerFire',
  'UpdateLayoutTree',
]);

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  ts: number;
  dur?: number;
  /** The time of the thread itself, whatever else the machine does. */
  tdur?: number;
  args?: { name?: string };
}

/** Milliseconds of work in each frame that had any. */
function workPerFrame(events: TraceEvent[]): number[] {
  const frames = events.filter(({ name }) => name === 'BeginMainThreadFrame');
  const { pid, tid } = frames[0];
  const own = events.filter((event) => event.pid === pid && event.tid === tid);
  const starts = frames.map(({ ts }) => ts).sort((a, b) => a - b);
  const sums = starts.map(() => 0);
  let end = 0;
  for (const { ts, dur = 0, tdur = dur } of own
    .filter(({ name }) => work.has(name))
    .sort((a, b) => a.ts - b.ts)) {
    // Work inside work counts once.
    if (ts < end) continue;
    end = ts + dur;
    const frame = starts.findLastIndex((start) => start <= ts);
    if (frame >= 0) sums[frame] += tdur / 1000;
  }
  return sums.filter(Boolean).sort((a, b) => a - b);
}

const scenes: [what: string, play: (page: Page) => Promise<void>][] = [
  [
    'drag a slider',
    (page) =>
      drag(page.locator('#plain custom-slider'), 'touch', { x: 40, y: 28 }, { x: 300, y: 28 }, 60),
  ],
  [
    'turn a wheel of a time picker',
    (page) =>
      drag(
        page.locator('#minutes app-wheel').last(),
        'touch',
        { x: 20, y: 100 },
        { x: 20, y: -300 },
        60,
      ),
  ],
  [
    'move thirteen gauges',
    async (page) => {
      for (const amount of ['90', '10', '80']) {
        await page.getByRole('slider', { name: 'Amount' }).fill(amount);
        await page.waitForTimeout(600);
      }
    },
  ],
  [
    'slide a stepper',
    async (page) => {
      await page.locator('#three .fa-chevron-right').click();
      await page.waitForTimeout(400);
    },
  ],
];

export default {
  title: 'controls',
  async run() {
    const application = 'dist/gallery';
    if (!existsSync(application)) throw new Error('Run "ng build --configuration gallery" first');
    const cloud = await startCloud({ port: 0, application });
    const browser = await chromium.launch({ executablePath: findChromium() });
    const page = await browser.newPage({ viewport: { width: 412, height: 915 }, hasTouch: true });
    await page.goto(`${cloud.url}/gallery`);
    await page.locator('#stepper').waitFor();
    await page.waitForTimeout(1500);
    const client = await page.context().newCDPSession(page);
    await client.send('Emulation.setCPUThrottlingRate', { rate: 4 });

    const figures = [];
    for (const [what, play] of scenes) {
      await browser.startTracing(page, {
        categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline.frame'],
      });
      await play(page);
      const trace = JSON.parse((await browser.stopTracing()).toString()) as {
        traceEvents: TraceEvent[];
      };
      const times = workPerFrame(trace.traceEvents);
      const median = times[Math.floor(times.length / 2)];
      const value = `${median.toFixed(1)} ms (${times.length} frames)`;
      figures.push({ what: `${what}, work in a frame`, value, goal: '8 ms' });
    }
    await browser.close();
    await cloud.close();
    return figures;
  },
} satisfies Benchmark;
