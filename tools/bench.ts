import { readdirSync } from 'node:fs';
import type { Benchmark } from './benchmark';

// npm run bench            every file in tools/bench
// npm run bench -- model   those with "model" in their name
const wanted = process.argv[2] ?? '';
const folder = new URL('./bench/', import.meta.url);
const files = readdirSync(folder)
  .filter((file) => file.endsWith('.ts') && file.includes(wanted))
  .sort();
if (!files.length) {
  console.error(`No file in tools/bench has "${wanted}" in its name.`);
  process.exit(1);
}

const rows = [['', '', 'measured', 'goal']];
for (const file of files) {
  const { default: benchmark } = (await import(new URL(file, folder).href)) as {
    default: Benchmark;
  };
  try {
    const figures = await benchmark.run();
    figures.forEach(({ what, value, goal = '' }, index) =>
      rows.push([index ? '' : benchmark.title, what, value, goal]),
    );
  } catch (error) {
    console.error(error);
    rows.push([benchmark.title, 'failed', '', '']);
    process.exitCode = 1;
  }
}

const widths = rows[0].map((_, column) => Math.max(...rows.map((row) => row[column].length)));
for (const [title, what, value, goal] of rows) {
  const cells = [title.padEnd(widths[0]), what.padEnd(widths[1]), value.padStart(widths[2]), goal];
  console.log(cells.join('   ').trimEnd());
}
// A server or a browser that a benchmark has left open must not keep the command waiting.
process.exit();
