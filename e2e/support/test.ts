import { existsSync } from 'node:fs';
import { test as base } from '@playwright/test';
import { startCloud, type Cloud } from '../../simulator/cloud';
import { Simulator } from './simulator';

export { expect } from '@playwright/test';

const application = process.env['APPLICATION'] ?? 'dist/gallery';

/** Each worker has a cloud of its own, which serves the built application too; each test finds it as new. */
export const test = base.extend<{ simulator: Simulator }, { cloud: Cloud }>({
  // What the application loads while a browser is idle takes as long as signing in: `leaveTheInternet` lets it.
  context: async ({ context }, use) => {
    await context.addInitScript(() => {
      const whenIdle = requestIdleCallback;
      // Angular, which waits for idle moments, too, sets no limit.
      globalThis.requestIdleCallback = (work, limit) =>
        limit?.timeout ? (Object.assign(globalThis, { idleWork: work }), 0) : whenIdle(work);
    });
    await use(context);
  },
  cloud: [
    async ({}, use) => {
      if (!existsSync(application)) {
        throw new Error(`${application} is missing: run "ng build --configuration gallery" first`);
      }
      const cloud = await startCloud({ port: 0, application });
      await use(cloud);
      await cloud.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ cloud }, use) => use(cloud.url),
  simulator: [
    async ({ cloud }, use) => {
      const simulator = new Simulator(cloud.url);
      await simulator.tell('_reset');
      await use(simulator);
    },
    { auto: true },
  ],
});
