/*
 * Walks through the built application in WebKit and exits with 1 if a step fails or the page
 * reports an error. It starts the cloud, a virtual screen where there is no other, and the driver,
 * then opens one session that all steps share. The steps run in order in the same page, each from
 * where the last one ended. Errors gather in the page and are fetched after each step.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { startCloud } from '../simulator/cloud';
import { built } from './builds';

// npm run webkit: one walk through the application in WebKit, which every iPhone and iPad runs.

const DRIVER = 'WebKitWebDriver';
const PATIENCE = 15_000;
/**
 * The key under which a WebDriver answer holds an element's id; `tap` and `type` put that id into
 * the path of their next command.
 */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

const isInstalled = (program: string) =>
  (process.env['PATH'] ?? '').split(delimiter).some((folder) => existsSync(join(folder, program)));

const browser = ['x86_64', 'aarch64']
  .map((machine) => `/usr/lib/${machine}-linux-gnu/webkit2gtk-4.1/MiniBrowser`)
  .find(existsSync);

const hasScreen = !!process.env['DISPLAY'];
// Xvfb is needed only where no DISPLAY is set. Past this check `browser` is a path that exists.
if (!isInstalled(DRIVER) || !browser || !(hasScreen || isInstalled('Xvfb'))) {
  console.error('WebKit is missing. On Debian: apt-get install webkit2gtk-driver xvfb');
  process.exit(1);
}

const programs: ChildProcess[] = [];
function start(program: string, args: string[], env = process.env): ChildProcess {
  // The fourth entry opens descriptor 3 as a pipe, which Xvfb is told to write its display number
  // to. Everything else the programs print is dropped.
  const child = spawn(program, args, { env, stdio: ['ignore', 'ignore', 'ignore', 'pipe'] });
  programs.push(child);
  return child;
}

/** A screen that nobody sees; gives its name. */
async function openScreen(): Promise<string> {
  const server = start('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x1000x24']);
  const [number] = (
    await new Promise<Buffer>((resolve) => server.stdio[3]!.once('data', resolve))
  ).toString();
  return `:${number}`;
}

/** Requests to the driver, as the WebDriver standard has them. */
class WebKit {
  private constructor(private readonly session: string) {}

  static async open(port: number): Promise<WebKit> {
    const url = `http://127.0.0.1:${port}/session`;
    const capabilities = {
      alwaysMatch: {
        // The page is watched from its first script on.
        pageLoadStrategy: 'none',
        'webkitgtk:browserOptions': { binary: browser, args: ['--automation'] },
      },
    };
    // The driver has only just been started and may not listen yet, so a refused request is
    // repeated every 100 ms; the 51st failure is thrown.
    for (let attempt = 0; ; attempt++) {
      try {
        const { sessionId } = await ask<{ sessionId: string }>(url, { capabilities });
        return new WebKit(`${url}/${sessionId}`);
      } catch (error) {
        if (attempt === 50) throw error;
        await wait(100);
      }
    }
  }

  send = <T>(command: string, body: object) => ask<T>(`${this.session}/${command}`, body);

  /**
   * The script is the body of a function: it reads `args` as `arguments` and must `return` its
   * result.
   */
  run = <T>(script: string, ...args: unknown[]) => this.send<T>('execute/sync', { script, args });

  /** What the script finds, as soon as it does. */
  async until<T>(what: string, script: string, ...args: unknown[]): Promise<T> {
    const found = await this.within<T>(PATIENCE, script, ...args);
    if (found) return found;
    throw new Error(`not found: ${what}`);
  }

  private async within<T>(time: number, script: string, ...args: unknown[]): Promise<T | null> {
    // Asks every 100 ms until the result is truthy, so a script says "not yet" with null or false.
    // An error in the script is not waited out but thrown at once.
    for (const end = Date.now() + time; Date.now() < end; await wait(100)) {
      const found = await this.run<T | null>(script, ...args);
      if (found) return found;
    }
    return null;
  }

  /** Taps what has this name or text on the page on screen, or in what lies above it. */
  async tap(name: string): Promise<void> {
    for (let attempt = 0; ; attempt++) {
      // The element is looked up anew for each attempt, since the id of one that was drawn again
      // no longer works. If nothing is found in time, `until` throws past the retries.
      const element = await this.until<Record<string, string>>(name, FIND, name);
      try {
        await this.send(`element/${element[ELEMENT]}/click`, {});
        return;
      } catch (error) {
        // It still slides in, or has just been drawn anew.
        if (attempt === 20) throw error;
        await wait(200);
      }
    }
  }

  async type(selector: string, text: string): Promise<void> {
    const find = 'return document.querySelector(arguments[0])';
    const element = await this.until<Record<string, string>>(selector, find, selector);
    await this.send(`element/${element[ELEMENT]}/value`, { text });
  }

  /**
   * SEE lowers only the page's text, so the wanted text must arrive in lower case.
   */
  see = (text: string) => this.until(text, SEE, text.toLowerCase());

  /** To the page that shows this text. A tap while it still slides is lost here now and then. */
  async back(text: string): Promise<void> {
    for (let attempt = 0; attempt < 5; attempt++) {
      await this.tap('Back');
      if (await this.within(3000, SEE, text.toLowerCase())) return;
    }
    throw new Error(`no way back to: ${text}`);
  }
}

/**
 * WebDriver wraps each answer in `value`, and that of a failed command holds the message there
 * too.
 */
async function ask<T>(url: string, body: object): Promise<T> {
  const response = await fetch(url, { method: 'POST', body: JSON.stringify(body) });
  const { value } = (await response.json()) as { value: T & { message?: string } };
  if (!response.ok) throw new Error(value.message);
  return value;
}

const SEE = `
  const onScreen = document.querySelectorAll('app-pages > :not([inert]), dialog, [role=dialog]');
  return [...onScreen].some((page) => page.innerText.toLowerCase().includes(arguments[0]))`;

/**
 * A robot is meant if its text contains the wanted word in the same case; anything else must match
 * as a whole, in any case, so "Map" does not find "Map view". An `aria-label` goes before the
 * visible text. Null makes `until` ask again.
 */
const FIND = `
  const wanted = arguments[0];
  const places = document.querySelectorAll('[role=alertdialog], [role=dialog], dialog, app-pages > :not([inert])');
  for (const place of places) {
    for (const element of place.querySelectorAll('button, a, [role=button], [role=menuitem], robot-list-item .robot')) {
      const name = element.getAttribute('aria-label') ?? element.innerText;
      const isMeant = element.matches('.robot') ? name.includes(wanted) : name.trim().toLowerCase() === wanted.toLowerCase();
      if (isMeant && !element.closest('[inert]') && element.checkVisibility()) return element;
    }
  }
  return null`;

/**
 * Gives false until the address is the application's, as listeners set on the page before it would
 * be lost with it. If `complaints` exists already, it stops there, so that `console.error` is not
 * wrapped twice.
 */
const WATCH = `
  if (window.complaints) return true;
  if (!location.href.startsWith(arguments[0])) return false;
  window.complaints = [];
  const { error } = console;
  console.error = (...words) => { complaints.push(words.map((word) => word?.stack ?? String(word)).join(' ')); error(...words); };
  addEventListener('error', ({ message }) => complaints.push(message));
  addEventListener('unhandledrejection', ({ reason }) => complaints.push(String(reason)));
  return true`;

const [ROBOT, OTHER] = ['VL392127', 'TEVL5452'];
const COMMAND = 'Charge & stay';

/**
 * The order matters: the steps from the map to the week begin on the robot's page, and the week
 * goes back three times so that the last step can open the menu.
 */
const walk: [string, (page: WebKit) => Promise<unknown>][] = [
  [
    'sign in',
    async (page) => {
      await page.type('#InputLogin', 'technician@example.com');
      await page.type('#InputPassword', 'robots');
      await page.tap('Login');
      await page.see(ROBOT);
    },
  ],
  ['robot page', async (page) => [await page.tap(ROBOT), await page.see(COMMAND)]],
  [
    'map',
    async (page) => {
      await page.tap('Map');
      await page.until('its marker', `return !!document.querySelector('.maplibregl-marker')`);
      await page.back(COMMAND);
    },
  ],
  [
    'activity',
    async (page) => {
      await page.tap('Activity');
      await page.until('days', `return !!document.querySelector('history-graph day-column')`);
      await page.back(COMMAND);
    },
  ],
  [
    'settings of an element',
    async (page) => {
      await page.tap('Parameters');
      await page.tap('Settings of the robot');
      await page.see('PIN code');
      await page.tap('Close');
    },
  ],
  [
    'week',
    async (page) => {
      await page.tap('Global scheduler');
      await page.until('its periods', `return !!document.querySelector('week-grid')`);
      await page.back('Global scheduler');
      await page.back(COMMAND);
      await page.back(OTHER);
    },
  ],
  [
    'on site',
    async (page) => {
      await page.tap('Menu');
      await page.tap('Robot Access');
      await page.tap('Ok');
      await page.tap('Connect to robot');
      await page.see('Remote Control');
    },
  ],
];

const cloud = await startCloud({ application: await built('gallery') });
const screen = process.env['DISPLAY'] ?? (await openScreen());
/**
 * A port from 20000 to 39999 that differs between most runs at the same time: process 45123 gets
 * 25123.
 */
const port = 20_000 + (process.pid % 20_000);
start(DRIVER, [`--port=${port}`], { ...process.env, DISPLAY: screen });
let page: WebKit | undefined;
try {
  page = await WebKit.open(port);
  await page.send('window/rect', { width: 412, height: 915 });
  // With the load strategy `none` this does not wait for the page to load, hence the wait for
  // WATCH before the first step.
  await page.send('url', { url: cloud.url });
  await page.until('the page', WATCH, cloud.url);
  for (const [step, act] of walk) {
    const begin = Date.now();
    try {
      await act(page);
    } finally {
      // Taking the complaints out empties the list, so each is reported under the step in which it
      // was fetched, even if that step failed. Complaints alone do not stop the walk, while a
      // failed step does.
      const complaints = await page.run<string[]>('return window.complaints.splice(0)');
      for (const complaint of complaints) console.error(`${step}: ${complaint}`);
      if (complaints.length) process.exitCode = 1;
    }
    console.log(`${step.padEnd(24)} ${Date.now() - begin} ms`);
  }
} catch (error) {
  console.error(error);
  process.exitCode = 1;
} finally {
  for (const program of programs) program.kill();
}
// Exits with the code set above, or 0, without waiting for the cloud, which is not stopped here.
process.exit();
