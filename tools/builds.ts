import { existsSync } from 'node:fs';
import { run } from './run';

/** The folder of a build: "app", as users get it, or "gallery", for browser tests and measuring. Made if it is missing. */
export async function built(build: 'app' | 'gallery'): Promise<string> {
  const folder = `dist/${build}`;
  const configuration = build === 'gallery' ? ['--configuration', build] : [];
  if (!existsSync(folder) && (await run('ng', ['build', ...configuration])) !== 0)
    throw new Error(`${folder} could not be built`);
  return folder;
}
