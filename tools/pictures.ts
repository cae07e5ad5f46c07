// Shows every picture of the application side by side, small and large, on light and dark ground.
//   tsx tools/pictures.ts [WORD]     all pictures, or those with WORD in their path, into shots/pictures.png
import { chromium } from '@playwright/test';
import { existsSync, globSync, mkdirSync, writeFileSync } from 'node:fs';
import { delimiter, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';

const folder = resolve('src/assets/images');
const word = process.argv[2] ?? '';
const pictures = globSync('**/*.svg', { cwd: folder })
  .filter((path) => path.includes(word))
  .sort();

const images = (path: string) =>
  [40, 96, 320].map((size) => `<img src="${path}" style="width:${size}px;height:${size}px">`);
const figures = pictures.map(
  (path) =>
    `<figure><div>${images(path).join('')}</div><div class="dark">${images(path).join('')}</div>
     <figcaption>${path}</figcaption></figure>`,
);
const page = `<!doctype html><base href="${pathToFileURL(folder)}/"><style>
  body { margin: 0; padding: 8px; display: grid; grid-template-columns: repeat(auto-fill, 1000px); gap: 8px; font: 13px sans-serif; background: #fff }
  figure { margin: 0 } div { display: inline-flex; align-items: center; gap: 8px; padding: 8px; background: #f2f4f1 }
  .dark { background: #00471a } img { object-fit: contain }
</style>${figures.join('')}`;

const onPath = (process.env['PATH'] ?? '')
  .split(delimiter)
  .flatMap((place) => ['chromium', 'google-chrome'].map((name) => join(place, name)))
  .find((file) => existsSync(file));
const browser = await chromium.launch({ executablePath: onPath });
try {
  const columns = Math.min(4, Math.ceil(Math.sqrt(pictures.length / 3)));
  const tab = await browser.newPage({ viewport: { width: columns * 1008 + 8, height: 400 } });
  // Only a page that is a file itself may show files.
  mkdirSync('shots', { recursive: true });
  writeFileSync('shots/pictures.html', page);
  await tab.goto(pathToFileURL('shots/pictures.html').href);
  await tab.screenshot({ path: 'shots/pictures.png', fullPage: true });
} finally {
  await browser.close();
}
