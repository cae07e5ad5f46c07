/*
 * Starts ESLint, Prettier, depcruise, tsc and the picture check at once, lets all of them finish,
 * and exits with 0 only if each gave 0; `--fix` changes the arguments of the first two alone.
 */
import { run } from './run';

// Everything that speaks about the source without running it, side by side.
const fix = process.argv.includes('--fix');
const results = await Promise.all([
  run('eslint', [
    '.',
    '--max-warnings=0',
    '--cache',
    '--cache-location',
    '.angular/eslint',
    ...(fix ? ['--fix'] : []),
  ]),
  run('prettier', [fix ? '--write' : '--check', '--log-level=warn', '.']),
  run('depcruise', [
    '--config',
    '.dependency-cruiser.cjs',
    '--output-type',
    'err',
    'src',
    'simulator',
    'tools',
    'e2e',
  ]),
  run('tsc', ['-p', 'tsconfig.node.json']),
  run('tsx', ['tools/lint-pictures.ts']),
]);
process.exit(results.every((code) => code === 0) ? 0 : 1);
