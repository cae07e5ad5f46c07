import { existsSync, globSync, statSync } from 'node:fs';
import { run } from './run';

type Build = 'app' | 'gallery';

const sources = ['{src,public,fixtures}/**', '{angular,package-lock,tsconfig,tsconfig.app}.json'];
const folders = new Map<Build, Promise<string>>();

/**
 * The folder of a build: "app", as users get it, or "gallery", for browser tests and measuring. Made if it is missing or
 * older than its sources, once a run: who edits something while it measures goes on measuring the same.
 */
export function built(build: Build): Promise<string> {
  const folder = folders.get(build) ?? upToDate(build);
  folders.set(build, folder);
  return folder;
}

async function upToDate(build: Build): Promise<string> {
  const folder = `dist/${build}`;
  const configuration = build === 'gallery' ? ['--configuration', build] : [];
  if (isOld(`${folder}/index.html`) && (await run('ng', ['build', ...configuration])) !== 0)
    throw new Error(`${folder} could not be built`);
  return folder;
}

function isOld(page: string): boolean {
  if (!existsSync(page)) return true;
  const { mtimeMs } = statSync(page);
  // Folders are among them, and tell of files that were deleted.
  return globSync(sources).some((source) => statSync(source).mtimeMs > mtimeMs);
}
