/*
 * Follows the activity of a robot from the chart of days to a cycle, its path on the map and the
 * table of events. Each test signs in and opens the chart; answers come from the simulator, or
 * from cycles made up here where exact numbers matter. Since the chart is drawn bit by bit and
 * scrolls, the helpers wait until it stands still before anything is counted, compared or touched.
 * Counting requests shows whether days were fetched again or taken from what is already there.
 */
import type { Page } from '@playwright/test';
import { drag, LONG_PRESS } from './support/gestures';
import { button, chooseToday, press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import { expect, test } from './support/test';

const [ROBOT, OTHER] = ['VL392127', 'TEVL5452'];
/**
 * Names the same request to the simulator and, as a pattern, to the browser's own routing.
 */
const CYCLES = `RobotData/Cycles/${ROBOT}`;

async function openActivity(page: Page, serial = ROBOT): Promise<void> {
  await page.locator('robot-list-item').filter({ hasText: serial }).locator('.robot').click();
  await press(page, 'Activity');
  await expect(shown(page).locator('history-graph')).toBeVisible();
}

const columns = (page: Page) => shown(page).locator('history-graph day-column');
/** How many there are: the latest week is drawn at once, the days before it one after the other. */
async function drawnDays(page: Page): Promise<number> {
  // Two looks in a row must agree, 300 ms apart, and find something. Counts of 7, 14 and 14 give
  // 14; the first look can't pass, as it is compared with 0.
  let days = 0;
  await expect(async () => {
    const before = days;
    days = await columns(page).count();
    expect(days).toBeGreaterThan(0);
    expect(days).toBe(before);
  }).toPass({ intervals: [300] });
  return days;
}
const title = (page: Page) => shown(page).locator('cycle-switch h2');
const toast = (page: Page, text: string | RegExp) => page.locator('custom-toast').getByText(text);
/** Where the chart stands. */
const place = (page: Page) =>
  shown(page)
    .locator('history-graph .scroller')
    .evaluate(({ scrollLeft, scrollTop, scrollHeight }) => [scrollLeft, scrollTop, scrollHeight]);

/** A finger that rests on the day nearest to a point of the chart, in shares of it: there are gaps between the days. */
async function holdAt(page: Page, x: number, y: number): Promise<void> {
  // A chart that still moves would go on under the finger.
  await expect(async () => {
    // Two equal readings 300 ms apart count as standing still; otherwise toPass starts over.
    const before = await place(page);
    await page.waitForTimeout(300);
    expect(await place(page)).toEqual(before);
  }).toPass();
  const box = (await shown(page).locator('history-graph').boundingBox())!;
  // From a share to pixels: a chart that starts at 20 and is 400 wide puts 0.5 at 220. The middle
  // of the day closest to that is pressed.
  const wanted = box.x + box.width * x;
  const middles = await columns(page).evaluateAll((days) =>
    days.map((day) => {
      const { left, width } = day.getBoundingClientRect();
      return left + width / 2;
    }),
  );
  const [nearest] = middles.sort((a, b) => Math.abs(a - wanted) - Math.abs(b - wanted));
  await page.mouse.move(nearest, box.y + box.height * y);
  await page.mouse.down();
  // Between down and up the mouse has to rest this long; a shorter press would not count as
  // holding.
  await page.waitForTimeout(LONG_PRESS);
  await page.mouse.up();
}

/**
 * An hour of yesterday in local time, written as UTC. On the first of a month setDate gets 0,
 * which JavaScript takes as the last day of the month before.
 */
const at = (hour: number) => {
  const day = new Date();
  day.setDate(day.getDate() - 1);
  day.setHours(hour, 0, 0, 0);
  return day.toISOString();
};
/** Yesterday, for some hours from one on. */
const cycle = (CycleId: number, hour: number, more: object = {}) => ({
  CycleId,
  StartT: at(hour),
  EndT: at(hour + 2),
  SubCycles: [{ S: 'Work', T: at(hour) }],
  Durations: { Work: { Duration: 1.5 }, Charge: { Duration: 0.5 } },
  ...more,
});

// These ways are long, and a busy machine needs its time for each page.
test.describe.configure({ timeout: 90_000 });

test('from the days to a cycle, to its path and back, twice: all stands where it stood @tablet', async ({
  page,
  simulator,
}) => {
  await signIn(page, 'technician@example.com');
  await openActivity(page);
  await expect(columns(page).last()).toBeInViewport();
  const { width, height } = page.viewportSize()!;
  // Just for a screen in landscape: it is turned upright and back, and the latest day has to stay
  // in sight.
  if (width > height) {
    // Fewer days side by side, and still the latest ones.
    await page.setViewportSize({ width: height, height: width });
    // Half a pixel may be missing.
    await expect(columns(page).last()).toBeInViewport({ ratio: 0.95 });
    await page.setViewportSize({ width, height });
  }
  await press(page, 'Zoom in');
  // Zoom and drag take the chart away from where it opens. Otherwise a chart that simply started
  // afresh would pass for one that was restored.
  await drag(shown(page).locator('history-graph'), 'touch', { x: 100, y: 200 }, { x: 260, y: 200 });
  const before = await place(page);

  // A second round starts from a chart that has already been returned to, and must end at the same
  // place.
  for (let round = 0; round < 2; round++) {
    await holdAt(page, 0.5, 0.5);
    await expect(title(page)).toHaveText(/Cycle \d+/);
    const first = (await title(page).textContent())!;
    // A cycle whose number never reached the cloud leaves its neighbours without a way to it.
    const backwards = await button(page, 'Previous cycle').isVisible();
    const [there, back] = backwards
      ? ['Previous cycle', 'Next cycle']
      : ['Next cycle', 'Previous cycle'];
    // The cycle page now shows a neighbour, so that it differs from the one that was held in the
    // chart.
    await press(page, there);
    await expect(title(page)).not.toHaveText(first);
    const chosen = (await title(page).textContent())!;
    await press(page, 'Show on the map');
    await expect(shown(page).locator('map-view ~ day-strip')).toBeVisible({ timeout: 30_000 });
    await expect(title(page)).toHaveText(chosen);
    // Changing the cycle on the map is a matter of the map: after Back the cycle page still shows
    // the one it was left with.
    await press(page, back);
    await expect(title(page)).toHaveText(first);
    await press(page, 'Back');
    await expect(title(page)).toHaveText(chosen);
    await expect(shown(page).getByText('Durations')).toBeVisible();
    await press(page, 'Back');
    await expect(columns(page).first()).toBeAttached();
    expect(await place(page)).toEqual(before);
  }
  // Both rounds, with map and return, live on the days fetched at the start.
  expect(await simulator.requests(CYCLES)).toHaveLength(1);
});

test('a failure, an empty history and a missing network are told apart, and take nothing away', async ({
  page,
  context,
  simulator,
}) => {
  await signIn(page, 'technician@example.com');
  await simulator.fail(CYCLES);
  await openActivity(page);
  await expect(toast(page, 'Error with RobotData/Cycles!')).toBeVisible();
  await expect(shown(page).getByText('Something went wrong.')).toBeVisible();

  // An empty list for one request: a robot without history is told in other words than a failure,
  // and the next refresh gets real days.
  await simulator.answer(CYCLES, { body: [], failures: 1 });
  await button(page, 'Refresh').last().click();
  await expect(shown(page).getByText('No Results!')).toBeVisible();

  await button(page, 'Refresh').last().click();
  const days = await drawnDays(page);
  // The message of the first failure has gone.
  await expect(toast(page, 'Error with RobotData/Cycles!')).toBeHidden();
  await simulator.fail(CYCLES);
  await press(page, 'Refresh');
  await expect(toast(page, 'Error with RobotData/Cycles!')).toBeVisible();
  await context.setOffline(true);
  await press(page, 'Refresh');
  await expect(toast(page, 'Please activate network!')).toBeVisible();
  // Neither the failed refresh nor the one without network may have removed a day that was drawn.
  await expect(columns(page)).toHaveCount(days);
});

test('days that were chosen and could not be had are asked for again', async ({
  page,
  simulator,
}) => {
  await signIn(page, 'technician@example.com');
  await openActivity(page);
  const days = await drawnDays(page);
  await simulator.fail(CYCLES);
  await press(page, /^Start date/);
  await chooseToday(page);
  await expect(toast(page, 'Error with RobotData/Cycles!')).toBeVisible();
  // The chosen days could not be had, so the old ones stay in the chart.
  await expect(columns(page)).toHaveCount(days);
  await press(page, 'Refresh');
  await expect(columns(page)).not.toHaveCount(days);
  // The first address is that of the opening. The others must be exactly two and alike: the choice
  // that failed, and the refresh that has to repeat it instead of falling back to the usual days.
  const [usual, ...chosen] = (await simulator.requests(CYCLES)).map(({ url }) => url);
  expect(chosen).toEqual([chosen[0], chosen[0]]);
  expect(chosen[0]).not.toBe(usual);
});

test('a late answer to an older question never shows', async ({ page }) => {
  await signIn(page, 'technician@example.com');
  // The Promise runs its function at once, so the resolver is set before anybody calls it; the
  // mark tells TypeScript so.
  let answer!: () => void;
  const isLate = new Promise<void>((resolve) => (answer = resolve));
  const older = new Promise<void>((resolve) => {
    void page.route(
      new RegExp(CYCLES),
      async (route) => {
        // Tells the test that the first request is out. It is held until answer() is called, and
        // because of times: 1 the later one goes through to the simulator.
        resolve();
        await isLate;
        await route.fulfill({ json: [cycle(1, 8)] });
      },
      { times: 1 },
    );
  });
  await openActivity(page);
  // Refreshing before the first request is caught would let the second one be held instead.
  await older;
  await press(page, 'Refresh');
  const days = await drawnDays(page);
  // The held answer has a single cycle. With more than one day drawn, the chart would visibly
  // change if that answer were taken.
  expect(days).toBeGreaterThan(1);
  answer();
  // Nothing is to happen, so there is nothing to wait for but time. Without the pause the count
  // would be right before the late answer had been read.
  await page.waitForTimeout(500);
  await expect(columns(page)).toHaveCount(days);
});

test('the alarms of a day lead to their cycle', async ({ page, simulator }) => {
  const alarm = (CycleId: number, Type: string) => ({
    Severity: 'Real',
    Type,
    SubType: null,
    StateBefore: 'Work',
    Timestamp: at(9),
    CycleId,
  });
  // Cycle 12 is listed before 10 and one alarm names a cycle 99 that isn't there, so that order
  // and missing cycles are tested as well.
  await simulator.answer(CYCLES, {
    body: [
      cycle(12, 12, { Alarms: [alarm(12, 'ErrorLifted'), alarm(99, 'ErrorTilted')] }),
      cycle(10, 8, {
        Alarms: [alarm(10, 'TaskFailureBlocked')],
        Warnings: [{ WarningId: 4 }, { WarningId: 4 }],
      }),
    ],
  });
  await signIn(page, 'technician@example.com');
  await openActivity(page);
  // Blocked, Lifted and Tilted make three alarms; the two warnings have the same WarningId and
  // count as one.
  await press(page, /: 3 Alarms, 1 Warning$/);
  const items = page.getByRole('dialog').locator('cycle-incident');
  // Four entries for the day, those of cycle 10 before those of 12, although the answer had them
  // the other way round.
  await expect(items).toHaveText([/Blocked.*Cycle Id: 10/, /Warning: *4.*10/, /Lifted.*12/, /99/]);
  await expect(items.first()).not.toContainText('SubType');
  // What lies inside a button can't be reached by everybody.
  await expect(items.getByRole('button', { name: 'Cycle Id' })).toHaveText([/10/, /10/, /12/]);
  await expect(page.getByRole('button').getByRole('button')).toHaveCount(0);
  // Nobody knows that cycle.
  await items.getByText('Tilted').click();
  // This tap works only if the one before has left the window open.
  await items.getByText('Blocked').click();
  await expect(title(page)).toHaveText('Cycle 10');
  // Work has 1.5 of 1.5 + 0.5 hours, which is 75.0%, and 1.5 hours are written as 01h 30m.
  await expect(shown(page).locator('.details')).toContainText(/Work *01h 30m.*75.0%.*Charge *30m/);
  // 11 is missing.
  await expect(button(page, 'Next cycle')).toBeHidden();
});

test('the table of events is sorted and filtered as its reader likes it, for every robot @tablet', async ({
  page,
}) => {
  const table = page.getByRole('dialog').getByRole('table');
  // Columns count from 1, as nth-child does: 2 is the duration, 3 the state. The texts are read at
  // once without waiting, so rows must be there before this is called.
  const cells = (column: number) =>
    table.locator(`.line:not(.head) > :nth-child(${column})`).allTextContents();
  const openEvents = async (serial: string) => {
    await openActivity(page, serial);
    await press(page, 'Events');
    // The head is a line too and has index 0; index 1 is the first event.
    await expect(table.locator('.line').nth(1)).toBeVisible({ timeout: 30_000 });
  };
  await signIn(page, 'technician@example.com');
  await openEvents(ROBOT);
  expect(await cells(3)).toContain('Charge');
  expect(await cells(4)).not.toContain('DaySplit');
  await table.getByRole('button', { name: 'Duration', exact: true }).click();
  await table.getByRole('button', { name: 'Duration', exact: true }).click();
  const durations = await cells(2);
  // The second tap has turned the order to ascending. Comparing as text works as long as the
  // durations are written with leading zeros.
  expect(durations).toEqual([...durations].sort());

  await table.getByRole('button', { name: 'Filter Options - States' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('checkbox', { name: 'All' }).click();
  // With 'All' taken away no state is chosen, and a filter that would hide the whole table can't
  // be applied.
  await expect(dialog.getByRole('button', { name: 'Apply' })).toBeDisabled();
  await dialog.getByRole('checkbox', { name: 'Work' }).click();
  await dialog.getByRole('button', { name: 'Apply' }).click();
  expect(new Set(await cells(3))).toEqual(new Set(['Work']));

  await dialog.getByRole('button', { name: 'Close' }).click();
  await press(page, 'Back');
  await expect(shown(page).getByRole('heading', { name: 'Robot Activity' })).toHaveCount(0);
  // Beside the list on a tablet there is nothing to go back from.
  if (await button(page, 'Back').isVisible()) await press(page, 'Back');
  // Sorting and filter were set for the first robot. Here they must hold for the other one without
  // being touched.
  await openEvents(OTHER);
  expect(await cells(3)).toContain('Work');
  expect(await cells(3)).not.toContain('Charge');
  await expect(table.getByRole('columnheader', { name: 'Duration' })).toHaveAttribute(
    'aria-sort',
    'ascending',
  );
  // Who has forgotten that filter would miss the alarms of all robots.
  await expect(dialog.getByText(/\d+ events hidden/)).toBeVisible();
  await dialog.getByRole('button', { name: 'Show all' }).click();
  await expect(dialog.getByText(/events hidden/)).toHaveCount(0);
  // More than one state shows that the filter is really gone, and not just the message about it.
  expect(new Set(await cells(3)).size).toBeGreaterThan(1);
});

test('the address of a cycle whose days are not there leads to the activity of its robot', async ({
  page,
}) => {
  await signIn(page, 'technician@example.com');
  await openActivity(page);
  const activity = page.url();
  // Opening the address directly starts the application anew, without the days a cycle is taken
  // from.
  await page.goto(`${activity}/details/12`);
  await expect(columns(page).last()).toBeInViewport();
  // The address has to be corrected too, not just the screen.
  expect(page.url()).toBe(activity);
});
