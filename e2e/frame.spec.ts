/*
 * Drives the app in a browser and checks how the menu, the notifications, modals, questions and
 * messages open, stack, close and hand back the focus. The selectors in `layers` say what counts
 * as open, `open` brings a layer up, and `expectOpen` compares the whole screen with a list of
 * layers. Tests that need a session sign in first, while others go straight to the sample page.
 * Further tests count what closed pages leave in memory, measure the layout on small screens, and
 * load pages without a network.
 */
import type { Page } from '@playwright/test';
import { drag } from './support/gestures';
import { shown } from './support/screen';
import { signIn } from './support/sign-in';
import { expect, test } from './support/test';

/**
 * `exact` matters for names given as strings; a regular expression ignores it and sets its own
 * bounds, as `/^Notifications/` does to allow more text after the word.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });
/**
 * Resolves before the app has reacted, so what follows has to be a check that retries, such as
 * `expectOpen`.
 */
const pressBack = (page: Page) => page.evaluate(() => history.back());

/** Also while something lies above the page, as when a robot calls for help. */
const choose = (page: Page, name: string) =>
  shown(page)
    .locator('.choices button')
    .filter({ hasText: new RegExp(`^\\s*${name}\\s*$`) })
    .dispatchEvent('click');

/**
 * The selectors of the two panes include the class `open`, because a closed pane may stay in the
 * document. A modal or a question counts as soon as its element exists.
 */
const layers = {
  menu: 'app-container nav.open',
  notifications: 'app-container aside.open',
  modal: 'app-modal-frame',
  question: 'custom-dialog .box',
};
type Layer = keyof typeof layers;

/**
 * The panes open by real clicks, which need a button that nothing covers. Modal and question go
 * through `choose`, which dispatches the event and so works while a pane lies above the page.
 * Therefore a pane has to be opened before the others.
 */
const open: Record<Layer, (page: Page) => Promise<void>> = {
  menu: (page) => button(page, 'Menu').click(),
  notifications: (page) => button(page, /^Notifications/).click(),
  modal: (page) => choose(page, 'Modal'),
  question: (page) => choose(page, 'Question'),
};

/**
 * Goes through all four layers, so a layer that is open without being expected fails as well as
 * one that is missing. An empty list means that nothing may be open.
 */
async function expectOpen(page: Page, expected: Layer[]): Promise<void> {
  for (const [layer, selector] of Object.entries(layers)) {
    await expect(page.locator(selector)).toHaveCount(expected.includes(layer as Layer) ? 1 : 0);
  }
}

/** The sample page, with a session: the notifications are somebody's. */
async function openFrame(page: Page): Promise<void> {
  await signIn(page, 'dealer@example.com');
  // Loading another address too early could cut the sign-in off, so the redirect to the list has
  // to come first.
  await expect(page).toHaveURL('/robots-list');
  await page.goto('/gallery/frame/robots-list');
}

// Three choices of pane, two of modal and two of question give 12 combinations. They share one
// page, so each has to end with nothing open.
test('a press of the back button closes the nearest thing, and that alone', async ({ page }) => {
  test.slow();
  await openFrame(page);
  for (const pane of [[], ['menu'], ['notifications']] as Layer[][])
    for (const modal of [[], ['modal']] as Layer[][])
      for (const question of [[], ['question']] as Layer[][]) {
        // Ordered from the bottom to the top, for instance menu, modal, question. The last entry
        // is the one that the next press should close, which is why `pop` keeps the list in step
        // with the screen.
        const left = [...pane, ...modal, ...question];
        await test.step(left.join(', ') || 'nothing', async () => {
          for (const layer of left) await open[layer](page);
          await expectOpen(page, left);
          if (question.length) {
            // It waits for an answer, whatever lies below it.
            await pressBack(page);
            await expectOpen(page, left);
            await button(page, 'Send').click();
            left.pop();
            await expectOpen(page, left);
          }
          // With menu and modal left, the first press leaves the menu and the second leaves
          // nothing. The check after each press would notice two layers closing at once.
          while (left.length) {
            await pressBack(page);
            left.pop();
            await expectOpen(page, left);
          }
          // With nothing left to close, back asks whether to quit. That question also withstands
          // another press, and Cancel clears it for the next combination.
          await pressBack(page);
          await expect(page.getByText('Do you want to close the app?')).toBeVisible();
          await pressBack(page);
          await expectOpen(page, ['question']);
          await button(page, 'Cancel').click();
          await expectOpen(page, []);
        });
      }
});

for (const [place, asks] of [
  ['profile', true],
  ['documentation', true],
  ['robot-activation', true],
  ['robot/VLVL0001', false],
  ['robot-configuration/VLVL0001', false],
  ['robot-configuration-scheduler/VLVL0001', false],
  ['elsewhere', false],
] as const)
  test(`back at ${place} ${asks ? 'asks whether to quit' : 'is left to the page'}`, async ({
    page,
  }) => {
    await page.goto(`/gallery/frame/${place}`);
    // The app has to be running before back is pressed, or the press would not reach its handling.
    await expect(button(page, 'Menu')).toBeVisible();
    await pressBack(page);
    await expectOpen(page, asks ? ['question'] : []);
    // The address stays the same in both cases: asking does not navigate, and neither does a press
    // that is left to the page.
    await expect(page).toHaveURL(`/gallery/frame/${place}`);
  });

test('pages that are opened and closed leave nothing behind', async ({ page }) => {
  // More rounds can be asked for through the environment. The time limits grow with them: 10
  // rounds give 70 seconds for the test and 40 for the repeated measurement.
  const times = Number(process.env['TIMES'] ?? 10);
  test.setTimeout(60_000 + times * 1000);
  // Init scripts run before the scripts of the page, so timers that the app starts are counted
  // from the beginning.
  await page.addInitScript(() => {
    const running = new Set<unknown>();
    Object.assign(globalThis, { running });
    // The originals are kept under other names because the replacements call them; looking them up
    // on `window` later would make the replacements call themselves.
    const {
      setTimeout: start,
      clearTimeout: stop,
      setInterval: repeat,
      clearInterval: end,
    } = window;
    Object.assign(window, {
      setTimeout: (work: () => void, time: number) => {
        // A timeout that fires takes itself out of the set, so that only pending ones count. An
        // interval stays in until it is cleared.
        const id = start(() => {
          running.delete(id);
          work();
        }, time);
        running.add(id);
        return id;
      },
      setInterval: (work: () => void, time: number) => {
        const id = repeat(work, time);
        running.add(id);
        return id;
      },
      // The comma expression forgets the id first and then passes it on to the original function.
      clearTimeout: (id: number) => (running.delete(id), stop(id)),
      clearInterval: (id: number) => (running.delete(id), end(id)),
    });
  });
  await page.goto('/gallery/frame/robots-list');
  await expect(button(page, 'Menu')).toBeVisible();
  // Node and listener counts come from the DevTools protocol, which needs a Chromium browser, and
  // the metrics have to be enabled before they are asked for.
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable');

  /** Each page opens its panes, a modal and a question on the way. */
  const turn = (count: number) =>
    page.evaluate(async (count) => {
      // Polls inside the page every 5 milliseconds. It has no limit of its own, so a condition
      // that never comes true lasts until the test times out.
      const until = async (condition: () => unknown) => {
        while (!condition()) await new Promise((resolve) => setTimeout(resolve, 5));
      };
      const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
      // Compares the whole trimmed text and does not wait. If no element matches, the call throws
      // and the round fails, hence the `until` before clicks on something that has just been
      // opened.
      const click = (selector: string, text = '') =>
        all(selector)
          .find((element) => element.textContent.trim() === text)!
          .click();
      // The newest page is the last child. After "Next page" this selector therefore means the new
      // page, and after "Back" the old one again.
      const top = 'app-pages > :last-child';
      for (let time = 0; time < count; time++) {
        click(`${top} .choices button`, 'Next page');
        await until(() => all('app-pages > *').length === 2);
        click(`${top} .choices button`, 'Modal');
        await until(() => all('app-modal-frame').length === 1);
        click(`${top} .choices button`, 'Question');
        await until(() => all('custom-dialog footer button').length === 2);
        click('custom-dialog footer button', 'Send');
        click('app-modal-frame app-toolbar button');
        // Both have to be gone before going back, so that the page is left with nothing open and
        // the next round starts from one page.
        await until(() => !all('app-modal-frame, custom-dialog').length);
        click(`${top} .choices button`, 'Back');
        await until(() => all('app-pages > *').length === 1);
      }
    }, count);
  const living = async () => {
    // The last timers run out: a second tap on an icon, the answer to a closed pane.
    await page.waitForTimeout(1500);
    // Without a collection, nodes that nobody refers to any more would still be counted.
    await browser.send('HeapProfiler.collectGarbage');
    const { metrics } = await browser.send('Performance.getMetrics');
    const figure = (name: string) => metrics.find((metric) => metric.name === name)!.value;
    return {
      nodes: figure('Nodes'),
      handlers: figure('JSEventListeners'),
      timers: await page.evaluate(() => (globalThis as { running?: Set<unknown> }).running!.size),
      listeners: parseInt(
        await shown(page)
          .getByText(/\d+ listeners/)
          .innerText(),
      ),
    };
  };
  // A few rounds in advance create what is loaded or set up once, which would otherwise look like
  // growth.
  await turn(3);
  // A leak leaves at least one of something for each page, again and again. Other things come once, at some time.
  await expect(async () => {
    // With 10 rounds, 500 nodes before allow up to 509 after; one node left per round makes 510
    // and fails. Each retry takes a new starting count, so growth that happens once passes the
    // next time, while a steady leak fails again.
    const before = await living();
    await turn(times);
    for (const [name, count] of Object.entries(await living()))
      expect(count, name).toBeLessThan(before[name as keyof typeof before] + times);
  }).toPass({ timeout: 30_000 + times * 1000 });
});

test('keyboard and screen reader get everywhere, and back to where they were @tablet', async ({
  page,
}) => {
  const { keyboard } = page;
  const focused = page.locator(':focus');
  await page.goto('/gallery/frame/robots-list');

  await button(page, 'Menu').focus();
  await keyboard.press('Enter');
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeFocused();
  // One Tab per name, so the entries have to follow one another in this order with nothing
  // focusable between them.
  for (const name of ['My robot', 'Robot Access', 'My profile', 'Add first robot', 'Logout']) {
    await keyboard.press('Tab');
    await expect(focused).toHaveAccessibleName(name);
  }
  await keyboard.press('Escape');
  await expect(button(page, 'Menu')).toBeFocused();

  await button(page, 'Question above a modal').focus();
  await keyboard.press('Enter');
  const question = page.getByRole('alertdialog', { name: 'Confirm action Work?' });
  await expect(question).toBeFocused();
  for (const name of ['Close', 'Send', 'Cancel']) {
    // Tab is pressed again until the name fits, with 100 milliseconds for each look. Other stops
    // between the buttons are therefore allowed here, unlike in the menu.
    await expect(async () => {
      await keyboard.press('Tab');
      await expect(focused).toHaveAccessibleName(name, { timeout: 100 });
    }).toPass();
  }
  // Nothing below it can be reached.
  await button(page, 'Menu').focus();
  await expect(button(page, 'Menu')).not.toBeFocused();
  // Escape closes the nearest thing alone: first the question, with the focus going into the
  // modal, then the modal, with the focus going to the button that started it.
  await keyboard.press('Escape');
  await expect(question).toBeHidden();
  await expect(page.locator('app-modal-frame :focus')).toHaveCount(1);
  await keyboard.press('Escape');
  await expect(button(page, 'Question above a modal')).toBeFocused();

  // `all()` takes the buttons as they are at that moment without waiting, so the modal has to be
  // gone first.
  await expect(page.locator(layers.modal)).toHaveCount(0);
  for (const any of await page.locator('button').all())
    await expect(any).toHaveAccessibleName(/\w/);
});

test('a stroke from the edge opens a pane, and one back closes it', async ({ page }) => {
  await openFrame(page);
  const body = page.locator('app-container > .body');
  // Strokes run level at a height of 600. The start at 4 lies at the left edge; the start at 408
  // has to lie at the right edge, so these numbers depend on the width of the screen.
  const stroke = (from: number, to: number) =>
    drag(body, 'touch', { x: from, y: 600 }, { x: to, y: 600 });
  await stroke(4, 200);
  await expectOpen(page, ['menu']);
  await expect(button(page, 'Close')).toBeVisible();
  // The closing strokes start well inside the screen and run towards the edge that the pane came
  // from.
  await stroke(300, 100);
  await expectOpen(page, []);
  await stroke(408, 200);
  await expectOpen(page, ['notifications']);
  await stroke(150, 350);
  await expectOpen(page, []);
});

test('a message can be answered above a question, and the question above a modal', async ({
  page,
}) => {
  await page.goto('/gallery/frame/robots-list');
  await choose(page, 'Question above a modal');
  await expect(page.locator(layers.question)).toBeVisible();
  await choose(page, 'Toasts');
  // These are real clicks, which fail if another element would receive them. They prove that
  // messages lie above the question and the modal.
  await button(page, 'Later').click();
  await page.getByText('The battery is low.').click();
  await expect(page.locator('custom-toast .toast')).toHaveCount(2);
  // The last one lies below the edge of a low screen.
  const size = page.viewportSize()!;
  await page.setViewportSize({ width: size.width, height: 140 });
  // On the low screen the click has to scroll to its target, which shows that the list of messages
  // can be scrolled while a question is open.
  await page.getByText('Saved', { exact: true }).click();
  await page.setViewportSize(size);
  await expect(page.locator('custom-toast .toast')).toHaveCount(1);
  // The question lies above the modal and has to be answered before Close can be reached. The
  // output then lists the answers in the order in which they were given.
  await button(page, 'Send').click();
  await button(page, 'Close').click();
  await expect(shown(page).locator('output')).toHaveText('Later, Send, modal closed');
});

test('the menu leads through the area, and out of it without waiting for the cloud', async ({
  simulator,
  page,
}) => {
  await signIn(page, 'dealer@example.com');
  for (const [entry, title] of [
    ['My profile', 'Profile'],
    ['My fleet', 'My fleet'],
  ]) {
    await button(page, 'Menu').click();
    await expect(page.getByText('dealer@example.com')).toBeVisible();
    await button(page, entry).click();
    await expect(shown(page).getByRole('heading', { name: title })).toBeVisible();
    // Choosing an entry has to close the menu too, and the page left behind has to go, or two
    // pages would remain.
    await expectOpen(page, []);
    await expect(page.locator('app-pages > *')).toHaveCount(1);
  }
  // The answer takes a minute, so the login form can appear in time only if the app does not wait
  // for it.
  await simulator.answer('authentication/logout', { delay: 60_000 });
  await button(page, 'Menu').click();
  await button(page, 'Logout').click();
  await expect(page.locator('#InputLogin')).toBeVisible();
  await expect(page.locator('app-pages > *')).toHaveCount(1);
  // After a reload the app starts from what it has stored, so this shows that the session has
  // ended there too and not just on the screen.
  await page.reload();
  await expect(page.locator('#InputLogin')).toBeVisible();
});

test('long words and texts leave the buttons of dialogs and messages in sight @tablet', async ({
  page,
}) => {
  // Replaces the text in whatever matches at that moment without waiting, so the buttons are
  // counted before it is called.
  const write = (selector: string, text: string) =>
    page.locator(selector).evaluateAll((elements, text) => {
      for (const element of elements) element.textContent = text;
    }, text);
  // The word has no place to break, while the space at its end lets the 40 repetitions wrap.
  const word = 'Rasenroboterkonfigurationsübertragungsbestätigung ';
  await page.goto('/gallery/frame/robots-list');
  for (const [action, layer, title] of [
    ['Question', 'custom-dialog', 'custom-dialog h2, '],
    ['Toasts', 'custom-toast', ''],
  ] as const) {
    await choose(page, action);
    const buttons = page.locator(`${layer} :is(footer, .buttons) button`);
    await expect(buttons).toHaveCount(2);
    // For the question, `title` is the start of a selector list, so heading and buttons get the
    // long word in one call.
    await write(`${title}${layer} :is(footer, .buttons) button`, word);
    await write(`${layer} :is(p, span)`, word.repeat(40));
    for (const any of await buttons.all()) {
      await expect(any).toBeInViewport({ ratio: 1 });
      // A button can lie wholly in sight and still cut its text off; content wider than the button
      // shows up as a larger `scrollWidth`.
      expect(await any.evaluate((button) => button.scrollWidth <= button.clientWidth)).toBe(true);
    }
  }

  // Where title and buttons leave no room for the text, all of it scrolls.
  await page.addStyleTag({ content: 'html { font-size: 200% }' });
  await page.setViewportSize({ width: 640, height: 360 });
  // The messages would lie in the way of the pointer, and the wheel scrolls what is under it. The
  // distance is far more than the text needs, so it ends at the bottom.
  await page.locator('custom-toast').evaluate((messages: HTMLElement) => (messages.hidden = true));
  await page.locator('custom-dialog p').hover();
  await page.mouse.wheel(0, 100_000);
  await expect(page.locator('custom-dialog footer button').last()).toBeInViewport({ ratio: 1 });
});

test('messages do not cover the title of a question, on a low screen neither @tablet', async ({
  page,
}) => {
  await page.setViewportSize({ width: page.viewportSize()!.width, height: 720 });
  await page.goto('/gallery/frame/robots-list');
  await choose(page, 'Question');
  await choose(page, 'Toasts');
  const title = page.locator('custom-dialog h2');
  const top = async () => (await title.boundingBox())!.y;
  const messages = async () => (await page.locator('custom-toast .list').boundingBox())!;
  // Positions are measured again until they settle. A list at 60 with a height of 200 ends at 260,
  // so the title has to start at 260 or lower.
  await expect
    .poll(async () => (await top()) >= (await messages()).y + (await messages()).height)
    .toBe(true);
});

test('messages stay below a toolbar that grows, and the last of many can be reached', async ({
  page,
}) => {
  await page.goto('/gallery/frame/robots-list');
  await choose(page, 'Toasts');
  const messages = page.locator('custom-toast .toast');
  const toolbar = async () => (await shown(page).locator('app-toolbar').boundingBox())!.height;
  // The gap between toolbar and first message, given that the toolbar starts at the top of the
  // screen: a message at 64 under a toolbar of 56 gives 8.
  const distance = async () => (await messages.first().boundingBox())!.y - (await toolbar());
  const height = await toolbar();
  await expect.poll(distance).toBeCloseTo(8);
  await choose(page, 'Long title');
  // Waits until the toolbar has really grown; otherwise the next check could pass on the old
  // layout.
  await expect.poll(toolbar).toBeGreaterThan(height);
  await expect.poll(distance).toBeCloseTo(8);

  await page.setViewportSize({ width: page.viewportSize()!.width, height: 240 });
  await messages.last().scrollIntoViewIfNeeded();
  await expect(messages.last()).toBeInViewport({ ratio: 1 });
});

test('each of several errors is shown before anything is tried again', async ({ page }) => {
  await page.goto('/gallery/frame/robots-list');
  await choose(page, 'Errors');
  await expect(page.getByRole('alert')).toContainText('Claim list could not be downloaded!');
  // Retry must be missing while another error is still to come; Next leads to the last one, which
  // offers it.
  await expect(button(page, 'Retry')).toHaveCount(0);
  await button(page, 'Next').click();
  await expect(page.getByRole('alert')).toContainText('Translations could not be downloaded!');
  await button(page, 'Retry').click();
  await expect(page).toHaveURL('/gallery/frame/robots-list');
});

test('a page that cannot be loaded says so, and a reload brings it when the network is there', async ({
  context,
  page,
}) => {
  await page.goto('/gallery/frame/robots-list');
  const reload = button(page, 'Reload');
  await button(page, 'Menu').click();
  // The page is already running and its menu open, so going offline affects just the loading of
  // the next page.
  await context.setOffline(true);
  await button(page, 'Robot Access').click();
  await expect(page.getByText('This page could not be loaded.')).toBeVisible();
  // Offline it would lead to nowhere.
  await reload.click();
  await expect(page.getByText('Please activate network!')).toBeVisible();
  await expect(reload).toBeVisible();

  await context.setOffline(false);
  await reload.click();
  await expect(reload).toBeHidden();
  // The way through the menu is taken a second time, which shows that the failed attempt does not
  // keep the page from loading later.
  await button(page, 'Menu').click();
  await button(page, 'Robot Access').click();
  await expect(page).toHaveURL('/robot-direct-link');
});
