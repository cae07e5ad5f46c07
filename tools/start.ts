import { run } from './run';

// Builds the application and serves it with its simulated cloud and robots.
// Further words go to the simulator: npm start -- --fleet 5000
const built = await run('ng', ['build', '--configuration', 'gallery']);
if (built !== 0) process.exit(built);
process.exit(
  await run('tsx', [
    'simulator/main.ts',
    '--port',
    '4200',
    '--static',
    'dist/gallery',
    ...process.argv.slice(2),
  ]),
);
