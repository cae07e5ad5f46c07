/*
 * Checks that the application can be used without eyes and without a pointer. The first test goes
 * through a table of named steps on one page and lets axe look at the screen after each of them;
 * the second finds a robot and sends it home by keyboard, watching focus and page title. The steps
 * share the page with its session, window size and open dialogs, so their order in the table
 * matters: many of them start where the one before has ended.
 */
import AxeBuilder from '@axe-core/playwright';
import type { Locator, Page } from '@playwright/test';
import { button, press, shown } from './support/screen';
import { fillIn } from './support/sign-in';
import { expect, test } from './support/test';

const ROBOT = 'TEVL5452';

/** What keeps somebody without eyes or without a finger from using what is on screen. */
async function complaints(page: Page): Promise<string[]> {
  // What still fades in has pale letters.
  await page.evaluate(async () => {
    // An animation without end never settles its promise, so waiting for a spinner would hang
    // here. Those with an endTime of Infinity are left out.
    const moving = document
      .getAnimations()
      .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
    // A cancelled animation rejects its promise; allSettled takes that as done too, where
    // Promise.all would fail the look at the screen.
    await Promise.allSettled(moving.map(({ finished }) => finished));
  });
  const { violations } = await new AxeBuilder({ page })
    // Not all of a screen belongs to a landmark: a phone shows one thing at a time.
    .options({ rules: { region: { enabled: false } }, resultTypes: ['violations'] })
    // Otherwise each look opens a page of its own to put frames together, and there are none.
    .setLegacyMode()
    .analyze();
  // One line for each element, not for each rule: a rule broken by three buttons gives three
  // lines. An empty list therefore means that nothing was found.
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(({ target, failureSummary }) => `${id}: ${target.join(' ')} ${failureSummary}`),
  );
}

type Step = (page: Page) => Promise<unknown>;

/**
 * Windows may lie on top of each other; the last one in the document is taken as the one in front.
 * Being a locator, it is looked up anew at each use.
 */
const window = (page: Page) => page.locator('[role=dialog], [role=alertdialog]').last();

/** A page by its address, once it shows what it is there for. */
const at =
  (address: string, content: string): Step =>
  async (page) => {
    // Loads the application anew, so windows left open by the step before are gone and need no
    // closing.
    await page.goto(address);
    await expect(shown(page).locator(content).first()).toBeVisible({ timeout: 20_000 });
  };

/** Something that opens above the page; the one before it closes. */
const over =
  (name: string | RegExp, content = 'button'): Step =>
  async (page) => {
    if (await window(page).isVisible()) await page.keyboard.press('Escape');
    // Without this wait the old window, still on its way out, could pass for the new one in the
    // check below.
    await expect(window(page)).toBeHidden();
    await press(page, name);
    await expect(window(page).locator(content).filter({ visible: true }).first()).toBeVisible();
  };

const inMenu =
  (name: string, content: string): Step =>
  async (page) => {
    // isVisible answers at once and doesn't wait, so Escape is pressed just when something is
    // open.
    if (await window(page).isVisible()) await page.keyboard.press('Escape');
    await press(page, 'More');
    await page.getByRole('menuitem', { name }).click();
    await expect(window(page).locator(content).first()).toBeVisible();
  };

/** From one to the next, as somebody would go. */
const walk: Record<string, Step> = {
  login: at('/', '#InputLogin'),
  languages: over(/^Language selection/),
  registration: at('/registration', 'input'),
  'list of robots': async (page) => {
    // Signs in for the rest of the walk. The steps above this one need nobody signed in, those
    // below open pages of that session.
    await page.goto('/');
    await fillIn(page, 'technician@example.com');
    await expect(page.locator('robot-list-item').first()).toBeVisible();
  },
  menu: (page) => press(page, 'Menu'),
  notifications: async (page) => {
    // Closes the menu that the step before has left open over the page.
    await page.keyboard.press('Escape');
    await press(page, /^Notifications/);
    await expect(page.locator('notifications-center li').first()).toBeVisible();
  },
  profile: at('/profile', 'input'),
  password: over('Change my password', 'input'),
  enrolment: at('/robot-activation', 'input'),
  documentation: at('/documentation', 'MarkdownView a'),
  robot: at(`/robot/${ROBOT}`, 'commands'),
  question: over('Work'),
  'last commands': inMenu('Last Commands', 'li'),
  'notifications of a robot': inMenu('Notification Config', '[role=switch]'),
  information: at(`/robot-informations/${ROBOT}`, 'field-types'),
  'kinds of fields': over('Select FieldTypes configuration', '[role=checkbox]'),
  map: at(`/robot-map/${ROBOT}`, '.maplibregl-marker'),
  'alarms on the map': (page) => press(page, 'Robot alarms'),
  activity: at(`/robot-cycles/${ROBOT}`, 'day-column'),
  events: over('Events', 'table, [role=table]'),
  configuration: at(`/robot-configuration/${ROBOT}`, '.box'),
  'settings of a robot': over('Settings of the robot', '[role=switch]'),
  'settings of an area': over('Settings of SOUTH', '[role=slider]'),
  'distribution of work': over('Distribution of work', '[role=slider]'),
  heights: over('All Cutting Heights', '[role=slider]'),
  week: async (page) => {
    await page.keyboard.press('Escape');
    await press(page, 'Global scheduler');
    await expect(shown(page).locator('week-grid')).toBeVisible();
  },
  // From here on with a tablet.
  'list beside a robot': async (page) => {
    // The size stays for the steps that follow; moving one of them above this line would test it
    // on the smaller screen.
    await page.setViewportSize({ width: 1280, height: 800 });
    await at('/robots-list', 'robot-list-item')(page);
    await page.locator('robot-list-item .robot').first().click();
    await expect(page.locator('commands').first()).toBeVisible();
  },
  'on site': at('/robot-direct-link', 'button'),
  'menu on site': async (page) => {
    await press(page, /^ok$/i);
    await press(page, /connect to robot/i);
    await expect(shown(page).getByText('Remote Control')).toBeVisible();
  },
  'GPS objects': async (page) => {
    await press(page, 'Discover GPS Area');
    await expect(button(page, 'Edit GPS Object Flower bed')).toBeVisible();
  },
  'a GPS object': async (page) => {
    await press(page, 'Edit GPS Object Flower bed');
    await expect(button(page, 'Save Settings')).toBeVisible({ timeout: 20_000 });
  },
  terms: at('/gdpr', 'MarkdownView'),
  trouble: at('/unavailable', 'button'),
};

test('nothing on the way through the application is closed to a keyboard or a screen reader', async ({
  page,
}) => {
  // A minute on a free machine.
  test.setTimeout(360_000);
  // Object.entries keeps the order in which the steps are written, which the steps rely on.
  for (const [place, go] of Object.entries(walk)) {
    await test.step(place, async () => {
      await go(page);
      // A soft expectation marks the test as failed and goes on, so one run tells the complaints
      // of the whole way and not just those of the first bad screen.
      expect.soft(await complaints(page), place).toEqual([]);
    });
  }
});

/** On from control to control until the one that is meant has the focus. */
async function tabTo(page: Page, control: Locator): Promise<void> {
  // The limit ends the search when the control can't be reached or the focus is caught in a
  // circle. The expectation after the loop then fails and names the control.
  for (let count = 0; count < 40; count++) {
    await page.keyboard.press('Tab');
    if (await control.evaluate((element) => element === document.activeElement)) return;
  }
  await expect(control).toBeFocused();
}

test('with the keyboard alone a robot in alarm is found and sent home, and who listens knows where he is', async ({
  page,
}) => {
  test.slow();
  // The page itself takes the focus when it opens, and its accessible name is what a screen reader
  // says on arrival.
  const place = page.locator('app-pages > :focus');
  await page.goto('/');
  await tabTo(page, page.getByLabel('E-mail address'));
  await page.keyboard.type('dealer@example.com');
  await page.keyboard.press('Tab');
  await page.keyboard.type('robots');
  await page.keyboard.press('Enter');
  await expect(page).toHaveTitle('My fleet – Quelmar');
  await tabTo(page, button(page, 'Search'));
  await page.keyboard.press('Enter');
  await page.keyboard.type('alarm');
  await tabTo(page, page.locator('robot-list-item .robot').first());
  await page.keyboard.press('Enter');
  await expect(place).toHaveAccessibleName('POLO GROUND');
  await expect(page).toHaveTitle('POLO GROUND – Quelmar');
  await tabTo(page, button(page, 'Charge & stay'));
  await page.keyboard.press('Enter');
  // The question must take the focus by itself, or the next Tab would go on in the page behind it.
  await expect(page.getByRole('alertdialog')).toBeFocused();
  await tabTo(page, page.getByRole('button', { name: 'Ok', exact: true }));
  await page.keyboard.press('Enter');
  // Either state will do: how far the command has come by now depends on the speed of the machine.
  await expect(shown(page).locator('action-tracker [role=status]')).toHaveText(
    /^Charge & stay: (Queued|Sending)$/,
  );
  await tabTo(page, button(page, 'Back'));
  await page.keyboard.press('Enter');
  await expect(page).toHaveTitle('My fleet – Quelmar');
  // And on that robot again.
  await expect(page.locator('robot-list-item .robot').first()).toBeFocused();
});
