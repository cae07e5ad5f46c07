/**
 * Settles when no other tab of the browser holds what bears this name, and holds it until the signal. A tab that is
 * closed or crashes holds nothing any more. Where a browser can't tell, on plain http pages, or doesn't want to, everybody
 * gets it at once.
 */
export function holdAlone(name: string, until: AbortSignal): Promise<void> {
  const { locks } = navigator as Partial<Pick<Navigator, 'locks'>>;
  if (!locks || until.aborted) return Promise.resolve();
  const isOver = new Promise<void>((resolve) =>
    until.addEventListener('abort', () => resolve(), { once: true }),
  );
  return new Promise((resolve) => {
    const hold = () => {
      resolve();
      return isOver;
    };
    // Who gives up while he waits gets no answer.
    locks.request(name, { signal: until }, hold).catch(() => until.aborted || resolve());
  });
}
