import { type BrowserContextOptions, chromium, type CDPSession, type Page } from '@playwright/test';
import { type Cloud, type CloudOptions, startCloud } from '../simulator/cloud';
import { median } from './benchmark';
import { built } from './builds';
import { DRAWING, findChromium } from './chromium';

/** Times slower than this machine, as a phone that is some years old. */
export const SLOWER = 4;

interface TraceEvent {
  name: string;
  ph: string;
  ts: number;
  /** Time on the processor: what others do on this machine doesn't count. */
  tdur?: number;
  tts?: number;
  tid: number;
  args?: { name?: unknown };
}

/** What the page's own code and its layout cost. Painting is left out: without a graphics card it tells nothing of phones. */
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

/** Ends all listening to the window. */
const STOP_LISTENING = `
  for (const [type, all] of Object.entries(getEventListeners(window)))
    for (const { listener, useCapture } of all) removeEventListener(type, listener, useCapture);`;

/** Ends each frame. */
const END = 'Layerize';

/** The built application in a phone's browser, with a cloud of its own. */
export class MeasuredPage {
  /** Where scripts run that are none of the page's. */
  private readonly worlds = new Set<number>();

  private constructor(
    readonly page: Page,
    readonly cloud: Cloud,
    readonly session: CDPSession,
  ) {
    session.on('Runtime.executionContextCreated', ({ context: { id, auxData } }) => {
      if ((auxData as { type?: string }).type === 'isolated') this.worlds.add(id);
    });
  }

  static async open(
    options: CloudOptions = {},
    context: BrowserContextOptions = {},
  ): Promise<MeasuredPage> {
    const application = options.application ?? (await built('gallery'));
    const cloud = await startCloud({ port: 0, ...options, application });
    const browser = await chromium.launch({
      executablePath: findChromium(),
      args: DRAWING,
    });
    const page = await browser.newPage({
      viewport: { width: 412, height: 915 },
      hasTouch: true,
      baseURL: cloud.url,
      ...context,
    });
    return new MeasuredPage(page, cloud, await page.context().newCDPSession(page));
  }

  async signIn(email: string): Promise<void> {
    await this.page.goto('/');
    await this.page.locator('#InputLogin').fill(email);
    await this.page.locator('#InputPassword').fill('robots');
    await this.page.locator('app-login').getByRole('button', { name: 'Login' }).click();
  }

  /** Slows the processor down; 1 ends it. */
  async slow(times = SLOWER): Promise<void> {
    await this.session.send('Emulation.setCPUThrottlingRate', { rate: times });
  }

  /** Milliseconds of work in each frame, while `act` runs. */
  async frames(act: () => Promise<unknown>): Promise<number[]> {
    return workPerFrame(await this.trace(act));
  }

  /** The same in two parts, before and after the end of the frame that the page marks with `performance.mark(name)`. */
  async framesAround(name: string, act: () => Promise<unknown>): Promise<[number[], number[]]> {
    const events = await this.trace(act);
    const mark = events.find((event) => event.name === name);
    if (!mark) throw new Error(`The page has not marked "${name}".`);
    const ends = events.filter((event) => event.name === END && event.ts > mark.ts);
    const end = Math.min(...ends.map(({ ts }) => ts));
    const part = (isIn: (event: TraceEvent) => boolean) =>
      workPerFrame(events.filter((event) => event.ph === 'M' || isIn(event)));
    return [part(({ ts }) => ts <= end), part(({ ts }) => ts > end)];
  }

  /** All milliseconds of work while `act` runs. */
  async work(act: () => Promise<unknown>): Promise<number> {
    return sum(await this.frames(act));
  }

  /**
   * Playwright listens to each event of the page, from a world of its own. On a phone nobody does, and a tap is half the
   * work. Only what a measured `boundingBox` brings along stays: it listens within the page.
   */
  private async stopWatching(): Promise<void> {
    const { session, worlds } = this;
    worlds.clear();
    await session.send('Runtime.enable');
    await session.send('Runtime.disable');
    const script = { expression: STOP_LISTENING, includeCommandLineAPI: true };
    for (const contextId of worlds)
      await session.send('Runtime.evaluate', { ...script, contextId });
  }

  private async trace(act: () => Promise<unknown>): Promise<TraceEvent[]> {
    await this.stopWatching();
    const events: TraceEvent[] = [];
    const collect = ({ value }: { value: object[] }) => events.push(...(value as TraceEvent[]));
    this.session.on('Tracing.dataCollected', collect);
    await this.session.send('Tracing.start', {
      traceConfig: {
        includedCategories: ['devtools.timeline', 'v8', 'v8.execute', 'blink.user_timing'],
      },
    });
    await act();
    const complete = new Promise((resolve) =>
      this.session.once('Tracing.tracingComplete', resolve),
    );
    await this.session.send('Tracing.end');
    await complete;
    this.session.off('Tracing.dataCollected', collect);
    return events;
  }

  async close(): Promise<void> {
    await this.page.context().browser()?.close();
    await this.cloud.close();
  }
}

function workPerFrame(events: TraceEvent[]): number[] {
  // The browser names the threads of its pages, even of one that does nothing.
  const pages = new Set(
    events.filter(({ args }) => args?.name === 'CrRendererMain').map(({ tid }) => tid),
  );
  const own = events
    .filter(({ tid, ph, name }) => pages.has(tid) && ph === 'X' && (work.has(name) || name === END))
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

export const sum = (times: readonly number[]): number => times.reduce((all, time) => all + time, 0);

/** The median of the frames that had any work. */
export const usualFrame = (frames: readonly number[]): number => median(frames.filter(Boolean));
