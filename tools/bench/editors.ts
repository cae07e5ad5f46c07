import { type Benchmark, median, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER, usualFrame } from '../browser-work';

export default {
  title: `settings editor, processor slowed ${SLOWER} times`,
  async run() {
    // The discs of the cutting heads turn by themselves.
    const phone = await MeasuredPage.open({}, { reducedMotion: 'reduce' });
    const { page } = phone;
    await page.goto('/gallery/editors/settings');
    const infos = page.locator('#Vantile').getByRole('button', { name: 'Infos' });
    await infos.scrollIntoViewIfNeeded();
    const { x, y, width, height } = (await infos.boundingBox())!;
    const open = async () => {
      // To look for the button and the settings would be work of the page, too.
      await page.mouse.click(x + width / 2, y + height / 2);
      await page.waitForTimeout(1500);
    };
    const close = async () => {
      await page.locator('settings').getByRole('button', { name: 'Close' }).click();
      await page.locator('settings').waitFor({ state: 'detached' });
    };
    // The configuration is there, and so is the code, when somebody opens the second element.
    await open();
    await close();
    await phone.slow();

    const openings: number[] = [];
    for (let run = 0; run < 5; run++) {
      openings.push(await phone.work(open));
      await page.locator('settings').getByText('Capabilities').waitFor();
      if (run < 4) await close();
    }
    const field = page.locator('settings').getByRole('textbox', { name: 'Highest track' });
    await field.fill('');
    const type = async () => {
      for (const key of '12345678') {
        await page.keyboard.press(key);
        await page.waitForTimeout(100);
      }
    };
    // The first letters find code that has never run.
    await type();
    await field.fill('');
    const frames = await phone.frames(type);
    await phone.close();
    return [
      {
        what: 'open the settings of a robot, work',
        value: `${median(openings).toFixed(0)} ms`,
        goal: '150 ms',
      },
      {
        what: 'a frame in which a digit is typed',
        value: milliseconds(usualFrame(frames)),
        goal: '8 ms',
      },
    ];
  },
} satisfies Benchmark;
