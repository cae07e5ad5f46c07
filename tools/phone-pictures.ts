import { chromium } from '@playwright/test';
import { existsSync, globSync, readFileSync, writeFileSync } from 'node:fs';
import { ensureChromium } from './install-chromium';

/**
 * Draws a brand's icon and opening picture over those of a phone project's template, each in the size that it has.
 * That takes seconds, so it is done only once for the same drawings.
 */
export async function drawBrand(project: string, brand: string): Promise<void> {
  const pictures = globSync([
    `${project}/app/src/main/res/*/{ic_launcher*,splash}.png`,
    `${project}/App/App/Assets.xcassets/*/*.png`,
  ]);
  const read = (name: string) =>
    readFileSync(`src/assets/images/brands/${brand}_${name}.svg`, 'utf8');
  const icon = read('icon');
  const splash = read('splash');
  const drawn = `${project}/drawn-from.svg.txt`;
  if (!pictures.length || (existsSync(drawn) && readFileSync(drawn, 'utf8') === icon + splash))
    return;
  // Launchers cut this one into a shape of their own and show only its middle.
  const cuttable = icon.replace('transform="', '$&translate(76.8 76.8) scale(.7) ');

  const executablePath = await ensureChromium();
  if (!executablePath) throw new Error('The brand is drawn with Chromium, and none was found.');
  const browser = await chromium.launch({ executablePath });
  try {
    const page = await browser.newPage();
    for (const path of pictures) {
      const header = readFileSync(path);
      await page.setViewportSize({
        width: header.readUInt32BE(16),
        height: header.readUInt32BE(20),
      });
      const drawing = path.includes('splash')
        ? splash
        : path.includes('foreground')
          ? cuttable
          : icon;
      const isRound = path.endsWith('_round.png');
      await page.setContent(
        `<style>
          body { margin: 0 }
          svg { display: block; width: 100vw; height: 100vh; border-radius: ${isRound ? '50%' : 0} }
        </style>` + drawing.replace('<svg', '$& preserveAspectRatio="xMidYMid slice"'),
      );
      await page.screenshot({ path, omitBackground: isRound });
    }
  } finally {
    await browser.close();
  }
  const ground = `${project}/app/src/main/res/values/ic_launcher_background.xml`;
  if (existsSync(ground))
    writeFileSync(ground, readFileSync(ground, 'utf8').replace(/#\w+(?=<)/, /#\w+/.exec(icon)![0]));
  writeFileSync(drawn, icon + splash);
}
