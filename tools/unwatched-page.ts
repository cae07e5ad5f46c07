import type { Browser } from '@playwright/test';

interface Answer {
  id: number;
  /** Of an event, which answers nothing. */
  method?: string;
  result?: { result: { value: unknown }; exceptionDetails?: object };
}

/**
 * A phone's page, in a browser that has never been here, with which Playwright has nothing to do. Playwright keeps a copy
 * of all that a page receives: with some megabytes the page is busy with that for as long as with its own work.
 */
export async function openUnwatched(browser: Browser, url: string) {
  const session = await browser.newBrowserCDPSession();
  const { browserContextId } = await session.send('Target.createBrowserContext');
  const { targetId } = await session.send('Target.createTarget', {
    url: 'about:blank',
    browserContextId,
    width: 412,
    height: 915,
  });
  const { sessionId } = await session.send('Target.attachToTarget', { targetId });
  let onLoad = (_value?: unknown) => {};
  const waiting = new Map<number, (answer: Answer) => void>();
  session.on('Target.receivedMessageFromTarget', ({ message }) => {
    const answer = JSON.parse(message) as Answer;
    if (answer.method === 'Page.loadEventFired') onLoad();
    waiting.get(answer.id)?.(answer);
  });
  let id = 0;
  const send = (method: string, params: object) => {
    const message = JSON.stringify({ id: ++id, method, params });
    const answer = new Promise<Answer>((resolve) => waiting.set(id, resolve));
    return session.send('Target.sendMessageToTarget', { sessionId, message }).then(() => answer);
  };
  await send('Page.enable', {});
  const loaded = new Promise((resolve) => (onLoad = resolve));
  await send('Page.navigate', { url });
  await loaded;
  return {
    /** Times slower than this machine. */
    slow: (rate: number) => send('Emulation.setCPUThrottlingRate', { rate }),
    /** The value of an expression, or of what it promises. */
    async evaluate(expression: string): Promise<unknown> {
      const params = { expression, awaitPromise: true, returnByValue: true };
      const { result } = await send('Runtime.evaluate', params);
      if (!result || result.exceptionDetails) throw new Error(JSON.stringify(result));
      return result.result.value;
    },
    async close(): Promise<void> {
      await session.send('Target.disposeBrowserContext', { browserContextId });
      await session.detach();
    },
  };
}
