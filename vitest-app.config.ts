import { defineConfig } from 'vitest/config';

// For `ng test`. A window for each file in one process takes a third of the time of a process for each.
export default defineConfig({ test: { pool: 'vmForks', environment: './tools/unit/window.ts' } });
