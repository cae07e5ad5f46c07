import { run } from './run';

// Builds the application and serves it with its simulated cloud and robots.
// Further words go to the simulator: npm start -- --fleet 5000
const words = process.argv.slice(2);
const simulator = (...more: string[]) => run('tsx', ['simulator/main.ts', ...more, ...words]);

if (words.some((word) => word === '--help' || word === '-h')) process.exit(await simulator());
const built = await run('ng', ['build', '--configuration', 'gallery']);
if (built !== 0) process.exit(built);
process.exit(await simulator('--port', '4200', '--static', 'dist/gallery'));
