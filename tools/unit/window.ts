import { builtinEnvironments, type Environment } from 'vitest/runtime';

const { jsdom } = builtinEnvironments;

/**
 * The window in which a file of the application's tests runs. Its timers are those of Node.js, since some tests start the
 * simulator beside the application, and end with it.
 */
export default {
  ...jsdom,
  async setupVM(options) {
    const page = await jsdom.setupVM!(options);
    const timers = new Set<NodeJS.Timeout>();
    const kept =
      (begin: typeof setTimeout) =>
      (...when: Parameters<typeof setTimeout>) => {
        const timer = begin(...when);
        timers.add(timer);
        return timer;
      };
    Object.assign(page.getVmContext(), {
      setTimeout: kept(setTimeout),
      setInterval: kept(setInterval as typeof setTimeout),
      clearTimeout,
      clearInterval,
    });
    const teardown = () => {
      timers.forEach(clearTimeout);
      return page.teardown();
    };
    return { ...page, getVmContext: () => page.getVmContext(), teardown };
  },
} satisfies Environment;
