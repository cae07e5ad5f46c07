/*
 * Plays a few gestures on the gallery's controls and reports the usual work in a frame for each.
 * The page is loaded and left to settle at full speed, then slowed once for all scenes. They run
 * one after another on the same page, so each starts from what the one before has left.
 */
import type { Page } from '@playwright/test';
import { drag } from '../../e2e/support/gestures';
import type { Benchmark } from '../benchmark';
import { MeasuredPage, usualFrame } from '../browser-work';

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
      // Neighbouring amounts differ widely, so the gauges have a long way to go each time.
      for (const amount of ['90', '10', '80']) {
        await page.getByRole('slider', { name: 'Amount' }).fill(amount);
        // The wait belongs to the scene: frames drawn after the new amount has been set are
        // recorded as well.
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
    const phone = await MeasuredPage.open();
    const { page } = phone;
    await page.goto('/gallery');
    await page.locator('#stepper').waitFor();
    await page.waitForTimeout(1500);
    await phone.slow();

    const figures = [];
    for (const [what, play] of scenes) {
      const frames = await phone.frames(() => play(page));
      // The number of frames tells how much the usual one rests on.
      const value = `${usualFrame(frames).toFixed(1)} ms (${frames.length} frames)`;
      figures.push({ what: `${what}, work in a frame`, value, goal: '8 ms' });
    }
    await phone.close();
    return figures;
  },
} satisfies Benchmark;
