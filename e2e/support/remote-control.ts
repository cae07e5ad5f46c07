import { expect, type Page } from '@playwright/test';
import { press, shown } from './screen';
import { signIn } from './sign-in';
import type { Simulator } from './simulator';

/** A pair of speeds as the robot has received it. */
export interface Command {
  time: number;
  linear: unknown;
  angular: unknown;
}

interface Finger {
  x: number;
  y: number;
  id: number;
}

const isZero = ({ linear, angular }: Command) => linear === 0 && angular === 0;

/** Somebody with a phone beside the robot, on the page that drives it. What the robot got is read from the robot. */
export class RemoteControl {
  private isTouching = false;

  private constructor(
    readonly page: Page,
    readonly simulator: Simulator,
    private readonly fingers: (type: string, points: Finger[]) => Promise<unknown>,
  ) {}

  /** With the name of a GPS object, on the page that records it. */
  static async open(page: Page, simulator: Simulator, email = 'owner@example.com', object = '') {
    await simulator.link({ pace: 10 });
    await signIn(page, email);
    await shown(page).getByRole('button', { name: 'Menu' }).waitFor();
    const remote = await RemoteControl.enter(page, simulator, object);
    await remote.isReady();
    return remote;
  }

  /** The same for somebody who is signed in, and may be asked something before the robot is ready. */
  static async enter(page: Page, simulator: Simulator, object = ''): Promise<RemoteControl> {
    await page.goto('/robot-direct-link');
    await press(page, /^ok$/i);
    await press(page, /connect to robot/i);
    const browser = await page.context().newCDPSession(page);
    const remote = new RemoteControl(page, simulator, (type, touchPoints) =>
      browser.send('Input.dispatchTouchEvent', { type: type as 'touchStart', touchPoints }),
    );
    if (object) await remote.choose(object);
    else await press(page, 'Remote Control');
    return remote;
  }

  /** From the menu to the map of a GPS object that has been recorded before. */
  async choose(object: string): Promise<void> {
    const { page } = this;
    await press(page, 'Discover GPS Area');
    await press(page, object);
    await page.getByRole('button', { name: /^ok$/i }).click();
  }

  async isReady(): Promise<void> {
    const state = this.page.getByText('Connection Status: ready');
    await expect(state).toBeVisible({ timeout: 15_000 });
    await expect(this.page.locator('.joystick-locked')).toHaveCount(0);
    // For a moment it takes the taps that were meant for the fault message.
    await expect(this.page.locator('robot-remote-control .shield')).toHaveCount(0);
  }

  /** So far to the right of the middle of the stick, and so far below it, in parts of its radius. */
  private async at(right: number, down: number, id = 0) {
    const box = (await this.page.locator('custom-joystick .area').boundingBox())!;
    const radius = box.width / 2;
    return { x: box.x + radius * (1 + right), y: box.y + radius * (1 + down), id };
  }

  async push(right = 0, down = -0.4): Promise<void> {
    this.isTouching = true;
    await this.fingers('touchStart', [await this.at(right, down)]);
  }

  async move(right: number, down: number): Promise<void> {
    if (this.isTouching) await this.fingers('touchMove', [await this.at(right, down)]);
  }

  async lift(): Promise<void> {
    if (this.isTouching) await this.fingers('touchEnd', []);
    this.isTouching = false;
  }

  /** Nothing in the page runs any more, but its connections stay open. */
  async freeze(): Promise<void> {
    await this.simulator.answer('GET /frozen', { delay: 15_000 });
    void this.page
      .evaluate(() => {
        const request = new XMLHttpRequest();
        request.open('GET', '/frozen', false);
        request.send();
      })
      .catch(() => undefined);
  }

  async secondFingerOnStick(): Promise<void> {
    await this.fingers('touchStart', [await this.at(0, -0.4), await this.at(0.3, 0.2, 1)]);
  }

  async touchPicture(): Promise<void> {
    const box = (await this.page.locator('.MainControl').boundingBox())!;
    const point = { x: box.x + box.width / 4, y: box.y + box.height / 2, id: 1 };
    await this.fingers('touchStart', [await this.at(0, -0.4), point]);
  }

  /** In pairs, since a moment. */
  async commands(since = 0): Promise<Command[]> {
    const { messages } = await this.simulator.linkLog('io/drive');
    const own = messages.filter(({ time }) => time >= since);
    return own
      .filter(({ topic }) => topic.includes('linear'))
      .map(({ time, body }, index) => {
        const halves = own.filter(({ topic }) => topic.includes('angular'));
        return { time, linear: body, angular: halves[index]?.body };
      });
  }

  async drive(): Promise<void> {
    const start = Date.now();
    await this.push();
    await expect
      .poll(async () => (await this.commands(start)).some((command) => !isZero(command)))
      .toBe(true);
  }

  /**
   * After `act` the robot is told to stop, and nothing else while the finger still moves. How fast that is, the
   * benchmark measures: here others use the machine, too.
   */
  async expectStop(act: () => Promise<unknown>): Promise<void> {
    const start = Date.now();
    await act();
    await expect.poll(async () => (await this.commands(start)).some(isZero)).toBe(true);
    for (let step = 0; step < 7; step++) {
      await this.move(0.1 * (step % 2), -0.5);
      await this.page.waitForTimeout(100);
    }
    const commands = await this.commands(start);
    const after = commands.slice(commands.findIndex(isZero));
    expect(after.filter((command) => !isZero(command))).toEqual([]);
  }
}
