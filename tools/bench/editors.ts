import { type Benchmark, median } from '../benchmark';
import { MeasuredPage, SLOWER } from '../browser-work';

export default {
  title: `settings editor, processor slowed ${SLOWER} times`,
  async run() {
    // The discs of the cutting heads turn by themselves.
    const phone = await MeasuredPage.open({}, { reducedMotion: 'reduce' });
    const { page } = phone;
    await page.goto('/gallery/editors/settings');
    const open = async () => {
      await page.locator('#Vantile').getByRole('button', { name: 'Infos' }).click();
      await page.locator('settings').getByText('Capabilities').waitFor();
      await page.waitForTimeout(800);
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
      if (run < 4) await close();
    }
    const field = page.locator('settings').getByLabel('Highest track');
    await field.fill('');
    const keys: number[] = [];
    for (const key of '123456781234567812345678') {
      // The field takes ten letters.
      if (key === '1') await field.fill('');
      await page.waitForTimeout(100);
      keys.push(
        await phone.work(async () => {
          await page.keyboard.press(key);
          await page.waitForTimeout(100);
        }),
      );
    }
    await phone.close();
    return [
      {
        what: 'open the settings of a robot, work',
        value: `${median(openings).toFixed(0)} ms`,
        goal: '150 ms',
      },
      {
        what: 'type a digit, work',
        value: `${median(keys).toFixed(1)} ms`,
        goal: '8 ms',
      },
    ];
  },
} satisfies Benchmark;
