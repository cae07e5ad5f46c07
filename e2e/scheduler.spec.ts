/*
 * Drives the weekly timetable of a robot through its screen and reads the result from the
 * accessible names of the periods, which carry area, day and hours. Each test begins with open,
 * which signs in and waits until the week is drawn. From then on place turns an area, a day and an
 * hour into a point of the screen, where drag, slide and hold act with a finger or the mouse.
 * Edits need the press on "Locked" first. The expected hours build on the week as it is first
 * drawn, such as 0:00–7:30 for North on Monday.
 */
import type { Page } from '@playwright/test';
import { LONG_PRESS, pointer, type Pointer, stillness } from './support/gestures';
import { button, press, shown } from './support/screen';
import { fillIn } from './support/sign-in';
import { expect, test } from './support/test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });
// Each opens the configuration first.
test.beforeEach(() => test.slow());

const SERIAL = 'VL204518';
const areas = ['North', 'South', 'Ring', 'Goal area', 'Training field', 'Training goal'];
const days = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'];

/** As it is drawn: "North, Monday, 0:00–7:30". */
const period = (page: Page, name: string) =>
  shown(page).getByRole('button', { name: name.replace('-', '–'), exact: true });

/** Where an hour of an area's day is on the screen. */
async function place(page: Page, area: string, day: string, hour: number) {
  // The columns run through the areas of one day before the next day starts: Training field on
  // Wednesday is 6 * 2 + 4 = 16, counted from 0. Both lists must therefore keep the order of the
  // screen.
  const column = areas.length * days.indexOf(day) + areas.indexOf(area);
  const { x, y, width, height } = (await shown(page)
    .locator('area-day')
    .nth(column)
    .boundingBox())!;
  // The middle of the column, and the hour as its share of the height: 7.25 lies 7.25 / 24, or
  // some 30 percent, down. The result holds only until the grid scrolls or zooms, so take it right
  // before use.
  return { x: x + width / 2, y: y + (height * hour) / 24 };
}

type Where = [area: string, day: string, hour: number];

/** A finger drags what a tap has selected, and scrolls elsewhere. */
async function drag(page: Page, kind: Pointer, where: Where, to: number): Promise<void> {
  const { x, y } = await place(page, ...where);
  if (kind === 'touch') await page.touchscreen.tap(x, y);
  // Measures the place anew, so a shift of the grid after the tap does no harm.
  await slide(page, kind, where, to);
}

/**
 * Presses at the hour given and goes to the other one in six equal steps, straight down or up the
 * same column. Without the tap of drag before it, a finger scrolls here instead of moving a
 * period.
 */
async function slide(page: Page, kind: Pointer, where: Where, to: number): Promise<void> {
  const finger = await pointer(page, kind);
  const from = await place(page, ...where);
  const { y } = await place(page, where[0], where[1], to);
  // Step 6 is the target itself. From 7.25 to 10.25 each step is half an hour.
  const move = (step: number) => finger.move({ x: from.x, y: from.y + ((y - from.y) * step) / 6 });
  // Together: who rests there for as long as a busy machine takes from one to the next has pressed long.
  await Promise.all([finger.down(from), move(1)]);
  for (let step = 2; step <= 6; step++) await move(step);
  await finger.up();
}

/**
 * A long press without any movement: on free time it makes a period of an hour, on an existing
 * period it selects that one.
 */
async function hold(page: Page, kind: Pointer, where: Where): Promise<void> {
  const finger = await pointer(page, kind);
  await finger.down(await place(page, ...where));
  await page.waitForTimeout(LONG_PRESS);
  await finger.up();
}

/**
 * Goes to the robot first and signs in from there, so that the sign-in ends on its configuration,
 * where the scheduler is opened.
 */
async function open(page: Page, email = 'owner@example.com'): Promise<void> {
  await page.goto(`/robot-configuration/${SERIAL}`);
  await fillIn(page, email);
  await openWeek(page);
}

async function openWeek(page: Page): Promise<void> {
  await press(page, 'Global scheduler');
  // Waits for a period of the last day, since place needs the columns to be there before it can
  // measure them.
  await expect(period(page, 'Ring, Sunday, 0:00-24:00')).toBeVisible();
}

/**
 * Pairs each pointer with one way to leave, which makes two tests and not four.
 */
const ways: [way: string, kind: Pointer, leave: (page: Page) => Promise<unknown>][] = [
  ['the arrow', 'touch', (page) => press(page, 'Back')],
  ['the back button', 'mouse', (page) => page.goBack()],
];

for (const [way, kind, leave] of ways) {
  test(`a week planned by ${kind} and left by ${way} reaches the robot as drawn @tablet`, async ({
    page,
  }) => {
    await open(page);
    await press(page, 'Locked');
    // Grabs a quarter of an hour above the end at 7:30, which moves the end alone: three hours
    // further is 10:30.
    await drag(page, kind, ['North', 'Monday', 7.25], 10.25);
    // Grabs the middle of 13:00–15:30, which moves the period as a whole: two hours later it is
    // 15:00–17:30, as long as before.
    await drag(page, kind, ['Training field', 'Wednesday', 14.25], 16.25);
    await hold(page, kind, ['South', 'Tuesday', 12]);
    await expect(period(page, 'South, Tuesday, 12:00-13:00')).toBeVisible();
    // Still selected when the screen is left.
    await hold(page, kind, ['South', 'Sunday', 4]);
    await press(page, 'Delete period');
    await leave(page);

    await press(page, 'Send to the robot');
    // The configurator closes once the robot has been sent its configuration. Going on earlier
    // could read the old week back.
    await expect(shown(page).locator('configurator')).toHaveCount(0, { timeout: 15_000 });
    await page.goto(`/robot-configuration/${SERIAL}`);
    // The robot's own document, in place of the cloud's.
    await press(page, 'Read from the robot');
    await page.getByRole('button', { name: 'Load from robot' }).click();
    await openWeek(page);
    for (const name of [
      'North, Monday, 0:00-10:30',
      'North, Tuesday, 0:00-7:30',
      'Training field, Wednesday, 6:00-9:00',
      'Training field, Wednesday, 15:00-17:30',
      'South, Tuesday, 0:00-7:30',
      'South, Tuesday, 12:00-13:00',
      'South, Tuesday, 20:00-24:00',
    ])
      await expect(period(page, name)).toBeVisible();
    // Without "exact" the name matches as a part, so this covers any period of that day, whatever
    // its hours.
    await expect(shown(page).getByRole('button', { name: 'South, Sunday' })).toHaveCount(0);
  });
}

test('a time whose wheel still turns when the screen is left counts', async ({ page }) => {
  await open(page);
  await press(page, 'Locked');
  await hold(page, 'touch', ['North', 'Monday', 3]);
  const hour = shown(page).getByRole('group', { name: 'To' }).getByRole('slider').first();
  await expect(hour).toHaveAttribute('aria-valuetext', '07');
  await hour.locator('.list').evaluate((list) => {
    // Two rows of 40 pixels turn the hour from 07 to 09, so the end of 7:30 becomes the 9:30
    // expected below.
    list.scrollTop += 2 * 40;
    // As one that was thrown far.
    const turning = setInterval(() => {
      // A scroll event every 20 ms keeps the wheel from coming to rest while the screen is left,
      // so the new hour cannot have been taken over by a pause. The timer ends itself when the
      // list is gone from the page.
      if (list.isConnected) list.dispatchEvent(new Event('scroll'));
      else clearInterval(turning);
    }, 20);
  });
  await page.goBack();
  await openWeek(page);
  await expect(period(page, 'North, Monday, 0:00-9:30')).toBeVisible();
});

for (const kind of ['touch', 'mouse'] as const) {
  test(`scrolling by ${kind} moves no period, and moving one scrolls nothing @tablet`, async ({
    page,
  }) => {
    await open(page);
    const list = shown(page).locator('week-grid .scroller');
    // Rounded, since browsers may report fractions of a pixel and the position is later compared
    // for equality.
    const scrolled = () => list.evaluate(({ scrollTop }) => Math.round(scrollTop));
    await press(page, 'Zoom in');
    await press(page, 'Zoom in');
    // Zooming may leave the grid anywhere, while the hours used next have to be on the screen.
    await list.evaluate((element) => element.scrollTo({ top: 0, left: 0 }));
    const drawn = () =>
      shown(page)
        .locator('.period')
        .evaluateAll((all) => all.map((one) => one.ariaLabel));
    const before = await drawn();
    const week = list.locator('area-day').first();
    /** What a finger has thrown may still roll, and far. */
    const rest = async (part: number) => {
      // Waits before the jump, as a roll still under way would carry the list off again, and after
      // it, so that place measures a grid that stands.
      await stillness(week);
      await list.evaluate((all, part) => all.scrollTo({ top: all.scrollHeight * part }), part);
      await stillness(week);
    };
    if (kind === 'touch') {
      // On a locked period, and on one that no tap has selected.
      await slide(page, kind, ['North', 'Monday', 5], 3);
      await expect.poll(scrolled).toBeGreaterThan(20);
      await press(page, 'Locked');
      await rest(0);
      await slide(page, kind, ['North', 'Monday', 7], 6);
      await expect.poll(scrolled).toBeGreaterThan(0);
    } else await press(page, 'Locked');
    expect(await drawn()).toEqual(before);

    // Away from the top, so that scrolling by mistake could show in both directions during the
    // drag that follows.
    await rest(1 / 6);
    const top = await scrolled();
    // An hour up from just above the end: 7:30 becomes 6:30, and the list must stand exactly where
    // it stood.
    await drag(page, kind, ['North', 'Monday', 7.25], 6.25);
    await expect(period(page, 'North, Monday, 0:00-6:30')).toBeVisible();
    expect(await scrolled()).toBe(top);
  });
}

test('a week whose document is gone leads to the configurator of its robot', async ({ page }) => {
  await open(page);
  // The reload drops the document that the week belongs to, and the scheduler cannot show one
  // without it.
  await page.reload();
  await expect(page).toHaveURL(new RegExp(`/robot-configuration/${SERIAL}$`));
  await expect(button(page, 'Global scheduler')).toBeVisible({ timeout: 15_000 });
  await press(page, 'Back');
  await expect(page).toHaveURL(/robots-list/);
});

test('one finger drags, and a palm beside it nothing @tablet', async ({ page }) => {
  await open(page);
  await press(page, 'Locked');
  // The touchscreen of Playwright can only tap. Several fingers that move need the DevTools
  // protocol, which ties this test to Chromium.
  const browser = await page.context().newCDPSession(page);
  // Each call names the points that are on the screen at that moment, and a point's place in the
  // list becomes its id. A finger must keep its place from one call to the next, or it is taken
  // for another. Without points, as for touchEnd, everything is lifted.
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...at: object[]) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: at.map((point, id) => ({ x: 0, y: 0, id, ...point })),
    });
  const palm = await place(page, 'North', 'Thursday', 7.25);
  const finger = await place(page, 'North', 'Monday', 7.25);
  const lower = { ...finger, y: (await place(page, 'North', 'Monday', 9.25)).y };
  // Thursday is checked as well, because the palm lies on its period.
  const expectMonday = async (until: string) => {
    await expect(period(page, `North, Monday, 0:00-${until}`)).toBeVisible();
    await expect(period(page, 'North, Thursday, 0:00-7:30')).toBeVisible();
  };
  /** What is given up or taken away leaves no period selected. */
  const select = () => page.touchscreen.tap(finger.x, finger.y);
  // Two points that are down before any movement give up the drag, whichever came first: the
  // finger goes two hours down, and Monday still ends at 7:30.
  for (const [first, second] of [
    [palm, finger],
    [finger, palm],
  ]) {
    await select();
    await send('touchStart', first);
    await send('touchStart', first, second);
    await send('touchMove', ...[first, second].map((one) => (one === finger ? lower : palm)));
    await send('touchEnd');
    await expectMonday('7:30');
  }
  await select();
  await send('touchStart', finger);
  await send('touchMove', lower);
  await expectMonday('9:30');
  // By the gesture for "back".
  await send('touchCancel');
  await expectMonday('7:30');
  await select();
  await send('touchStart', finger);
  await send('touchMove', lower);
  // Here the drag is under way when the palm lands. It goes on with its own finger, and the palm's
  // two hours down change nothing on Thursday.
  await send('touchStart', lower, palm);
  await send('touchMove', lower, { ...palm, y: lower.y });
  await send('touchEnd');
  await expectMonday('9:30');
});

test('the keyboard reaches each period, and makes one where there is none', async ({ page }) => {
  await open(page);
  await press(page, 'Locked');
  await button(page, 'Areas').first().focus();
  for (const key of ['Tab', 'ArrowDown', 'ArrowRight', 'PageDown', 'Enter'])
    await page.keyboard.press(key);
  // South has 0:00–7:30 and 20:00–24:00 on Tuesday, so 13:15 is free and Enter makes an hour
  // there, which also takes the focus.
  await expect(period(page, 'South, Tuesday, 13:15-14:15')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(shown(page).getByRole('group', { name: 'South - Tuesday' })).toBeFocused();
  // One step into the panel, so that Escape has to find the way back to the period from a control
  // inside it.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Escape');
  await expect(period(page, 'South, Tuesday, 13:15-14:15')).toBeFocused();
});

test('the panel leaves the evening in sight that it changes', async ({ page }) => {
  await open(page);
  await press(page, 'Locked');
  await hold(page, 'touch', ['North', 'Monday', 22]);
  const panel = (await shown(page).locator('period-panel').boundingBox())!;
  const end = async () => {
    const { y, height } = (await period(page, 'North, Monday, 20:00-24:00').boundingBox())!;
    // Rounded down, so that a fraction of a pixel does not count as covered.
    return Math.floor(y + height);
  };
  await expect.poll(end).toBeLessThanOrEqual(panel.y);
});

test('a day as wide as the screen stays when the device is turned', async ({ page }) => {
  await open(page);
  for (let zoom = 1; zoom < 7; zoom++) await press(page, 'Zoom in');
  const { width, height } = page.viewportSize()!;
  /** From its first area to its last one. */
  const isShown = async (day: string) => {
    const { width } = page.viewportSize()!;
    const [{ x: from }, { x: to }] = [
      await place(page, areas[0], day, 0),
      await place(page, areas[5], day, 0),
    ];
    return from > 0 && to < width && to - from > width / 2;
  };
  // Monday is left out: as the first day it would be in sight even if the position were lost and
  // the grid went back to its start.
  for (const day of days.slice(1)) {
    await press(page, day);
    await expect.poll(() => isShown(day)).toBe(true);
    // Width and height change places, as when a device is turned, and are put back below.
    await page.setViewportSize({ width: height, height: width });
    await expect.poll(() => isShown(day)).toBe(true);
    await page.setViewportSize({ width, height });
    await expect.poll(() => isShown(day)).toBe(true);
  }
});

test('the panel has room for its switch and its bin on a narrow iPhone', async ({ page }) => {
  await page.setViewportSize({ width: 375, height: 667 });
  await page.addInitScript(() => {
    // Reading getPlatform yields a function that says "ios". The empty setter swallows the
    // assignment by which Capacitor would put its own in place.
    const platform = { get: () => () => 'ios', set: () => {} };
    Object.assign(window, { Capacitor: Object.defineProperty({}, 'getPlatform', platform) });
  });
  await open(page);
  await press(page, 'Locked');
  await hold(page, 'touch', ['North', 'Monday', 3]);
  // A ratio of 1 asks for the whole control, not just an edge of it.
  await expect(shown(page).getByRole('switch')).toBeInViewport({ ratio: 1 });
  await expect(button(page, 'Delete period')).toBeInViewport({ ratio: 1 });
});

test('what cannot be done is said, and changes nothing @tablet', async ({ page }) => {
  await open(page);
  await drag(page, 'touch', ['North', 'Monday', 7.25], 10);
  await expect(page.getByText('Unlock to edit')).toBeVisible();
  await expect(period(page, 'North, Monday, 0:00-7:30')).toBeVisible();
  await press(page, 'Locked');
  await hold(page, 'touch', ['Training field', 'Monday', 11]);
  await expect(page.getByText('Cannot add more than 3 childs by day')).toBeVisible();
  // Against its neighbour, and down to half an hour.
  await drag(page, 'touch', ['Training field', 'Monday', 8.75], 20);
  await expect(period(page, 'Training field, Monday, 6:00-13:00')).toBeVisible();
  // The end at 15:30 is drawn far above its own start at 13:00 and stops half an hour after it.
  await drag(page, 'touch', ['Training field', 'Monday', 15.25], 2);
  await expect(period(page, 'Training field, Monday, 13:00-13:30')).toBeVisible();
});

test('without any period the robot would work day and night: sending it asks', async ({
  page,
  simulator,
}) => {
  await open(page);
  await press(page, 'More');
  await page.getByText('Remove All').click();
  await expect(shown(page).locator('.period')).toHaveCount(0);
  await page.goBack();
  await press(page, 'Send to the robot');
  // The first attempt is called off. The single request expected below stands for the second one
  // alone.
  await page.getByRole('button', { name: 'Cancel' }).click();
  await press(page, 'Send to the robot');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect.poll(() => simulator.requests('SaveConfig')).toHaveLength(1);
  const [{ body }] = await simulator.requests('SaveConfig');
  // Looks only behind this key, since "Enabled":false may occur elsewhere in the configuration.
  // Without the key the result is undefined and the match fails.
  const schedules = JSON.stringify(body).split('"ParcelSchedules":')[1];
  expect(schedules).toMatch(/"Enabled":false,|"Enabled":false}/);
});

test('the areas can be hidden, down to the last, and have their timetable switched off', async ({
  page,
}) => {
  await open(page);
  await button(page, 'Areas').first().click();
  const shows = shown(page).getByRole('button', { name: 'Show area' });
  // Asks to hide each of the six areas in turn. The last one refuses, since one has to stay, which
  // leaves its seven days.
  for (let index = 0; index < areas.length; index++) await shows.nth(index).click();
  await expect(shows.last()).toHaveAttribute('aria-pressed', 'true');
  await expect(shown(page).locator('area-day')).toHaveCount(7);
  // An area whose timetable is off is drawn as one period over the whole day. Its own periods are
  // kept and come back with the switch.
  await shown(page).getByRole('switch').last().click();
  await expect(period(page, 'Training goal, Friday, 0:00-24:00')).toBeVisible();
  await shown(page).getByRole('switch').last().click();
  await expect(period(page, 'Training goal, Friday, 6:00-9:00')).toBeVisible();
});
