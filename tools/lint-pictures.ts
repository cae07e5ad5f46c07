// Every picture and icon that the source names must be there, and every picture must be light and scale well.
import { globSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';

const faults: string[] = [];
const drawn = new Set(['logo_branding', 'logo_branding_white']);
for (const file of globSync('src/assets/images/**/*.svg')) {
  const svg = readFileSync(file, 'utf8');
  drawn.add(basename(file, '.svg'));
  if (svg.length > 6000) faults.push(`${file} is larger than 6 kB`);
  if (!/^<svg [^>]*width="[^>]*viewBox="/.test(svg))
    faults.push(`${file} lacks its size or viewBox`);
}

const named = /([\w-]+)\.png\b|res:\/\/(\w+)\b(?!\$)|\b(ic_[a-z_]+)/g;
const icons = readFileSync('src/theme/_icons.scss', 'utf8');
/** `fa-arrow-{{ ... }}` is a name only when the page is there. */
const iconNamed = /\bfa-([a-z0-9-]*[a-z0-9])(?![\w-])/g;
for (const file of globSync('src/app/**/*.{ts,html,scss}')) {
  if (file.endsWith('.spec.ts')) continue;
  const source = readFileSync(file, 'utf8');
  for (const [text, ...names] of source.matchAll(named))
    if (!drawn.has(names.find(Boolean) ?? ''))
      faults.push(`${file} asks for ${text}, which nobody has drawn`);
  for (const [text, name] of source.matchAll(iconNamed))
    if (name !== 'fw' && !icons.includes(`\n  ${name}: `))
      faults.push(`${file} asks for ${text}, which src/theme/_icons.scss lacks`);
}

faults.forEach((fault) => console.error(fault));
process.exit(faults.length ? 1 : 0);
