/*
 * Runs groups of steps one after another, and the steps within a group side by side, taking each
 * exit code as the verdict. The first group with a failure ends the run with 1, so the tests never
 * start on a failed lint or build.
 */
import { ensureChromium } from './install-chromium';
import { run } from './run';

// Everything that must pass. What does not need the built application runs beside the build.
const steps: [string, () => Promise<number>][][] = [
  [
    ['lint', () => run('tsx', ['tools/lint.ts'])],
    ['build', () => run('ng', ['build', '--configuration', 'gallery'])],
  ],
  [
    ['unit tests of the application', () => run('ng', ['test', '--watch=false'])],
    ['unit tests of the simulator and tools', () => run('vitest', ['run'])],
  ],
  [['browser tests', browserTests]],
];

async function browserTests(): Promise<number> {
  const chromium = await ensureChromium();
  if (!chromium) {
    console.error(
      'The browser tests need Chromium: install it, or set CHROMIUM to the path of its program.',
    );
    return 1;
  }
  return run('playwright', ['test'], { env: { ...process.env, CHROMIUM: chromium } });
}

for (const group of steps) {
  // Every step of the group ends before the codes are judged, so one message names all that
  // failed.
  const codes = await Promise.all(group.map(([, step]) => step()));
  const failed = group.filter((_, index) => codes[index] !== 0).map(([name]) => name);
  if (failed.length > 0) {
    console.error(`\nFailed: ${failed.join(', ')}`);
    process.exit(1);
  }
}
console.log('\nAll passed.');
