/*
 * Checks that `WriteBehind` loses no change that arrives while an earlier one is being written,
 * using a database that accepts everything.
 */
import { type Changes, type EntriesDatabase, nothing } from './entries-database';
import { WriteBehind } from './write-behind';

it('writes a change whenever it comes, also while the one before is being finished', async () => {
  const written: string[] = [];
  const write = async ({ entries }: Changes) => {
    written.push(...entries.keys());
    return nothing();
  };
  const behind = new WriteBehind({ write } as EntriesDatabase);
  const change = (key: string) => behind.add({ emptied: false, entries: new Map([[key, '']]) });

  for (let steps = 0; steps < 10; steps++) {
    change(`first ${steps}`);
    // Each turn lets one more microtask pass, from 0 to 9, so the second change meets the write at
    // another stage.
    for (let step = 0; step < steps; step++) await Promise.resolve();
    change(`second ${steps}`);
    await behind.flush();
    expect(written).toContain(`second ${steps}`);
  }
});
