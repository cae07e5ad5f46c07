import { defineConfig } from 'vitest/config';

// For `ng test`.
export default defineConfig({
  test: {
    // A window for each file in one process takes a third of the time of a process for each.
    pool: 'vmForks',
    environment: './tools/unit/window.ts',
    // Nothing waits for it: on a busy machine the largest screens alone need more than the usual 5 s.
    testTimeout: 20_000,
  },
});
