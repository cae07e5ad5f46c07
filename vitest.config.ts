import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url));

// The simulator and the tools; the application's own tests run through `ng test`.
export default defineConfig({
  resolve: {
    alias: {
      '@app': path('./src/app'),
      '@env': path('./src/environment'),
      '@fixtures': path('./fixtures'),
    },
  },
  test: {
    include: ['{simulator,tools,fixtures}/**/*.spec.ts'],
    globals: true,
    passWithNoTests: true,
  },
});
