/** What a file of `tools/bench/` exports as its default. */
export interface Benchmark {
  title: string;
  run(): Promise<Figure[]>;
}

export interface Figure {
  what: string;
  /** With its unit. */
  value: string;
  goal?: string;
}

/** The median time of one run in milliseconds, after a first run that doesn't count. */
export async function medianTime(work: () => unknown, runs = 9): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run <= runs; run++) {
    const start = performance.now();
    await work();
    if (run > 0) times.push(performance.now() - start);
  }
  return median(times);
}

export const median = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];

export const milliseconds = (time: number): string => `${time.toFixed(time < 10 ? 2 : 0)} ms`;
