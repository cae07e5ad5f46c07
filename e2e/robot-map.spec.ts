/*
 * Checks the robot map by its markers, its popups and the pixels drawn on its canvas. The
 * simulator is given positions, alarms and paths at known distances from one station, and can
 * delay or fail them; the tests then look at what stands where. The robot's place is set before
 * each test, ahead of the sign-in. Where a request is meant to overlap with a tap, the delay is
 * set first and the tap comes while the answer is out.
 */
import type { Locator, Page } from '@playwright/test';
import { button, chooseToday, hearToasts, press, shown } from './support/screen';
import { fillIn, signIn } from './support/sign-in';
import { expect, test } from './support/test';

const SERIAL = 'VL204518';
const LAWN = { latitude: 51.9134, longitude: -2.0757 };
/**
 * Six hex digits with the sign in front, since drawn cuts each colour into pairs from the second
 * character on.
 */
const WORK = '#058664';
const CHARGE = '#2F75F4';
const PATH = '#E00215';

/**
 * Going north-east splits the distance: place(40) adds 40 / 157,000, about 0.000255 degrees of
 * latitude, and 40 / 97,000, about 0.00041 degrees of longitude, which here is some 28 m north and
 * 28 m east. Negative metres lead south-west.
 */
type Position = ReturnType<typeof place>;
/** So many metres north-east of the robot's station. */
const place = (metres: number) => ({
  Latitude: LAWN.latitude + metres / 157_000,
  Longitude: LAWN.longitude + metres / 97_000,
});
/**
 * Zero for both stands for a position without a fix. It must get no pin, no part in the path, and
 * no say in what the map frames.
 */
const nowhere: Position = { Latitude: 0, Longitude: 0 };
const date = '2026-05-14T10:00:00Z';
const cycle = (CycleId: number, ...positions: [string, Position][]) => ({
  ...{ CycleId, From: date, To: date, Alarms: [] },
  Positions: positions.map(([Status, at]) => ({ ...at, Status, DateTime: date })),
});
const way = (...positions: Position[]) => ({
  Positions: positions.map((at, Index) => ({ ...at, Index, Date: date })),
});

/**
 * The map's address is opened before anybody is signed in, so the sign-in has to lead on to it
 * with its query intact.
 */
async function open(page: Page, query = ''): Promise<void> {
  await page.goto(`/robot-map/${SERIAL}${query}`);
  await fillIn(page, 'owner@example.com');
  await expect(shown(page).locator('canvas')).toBeVisible({ timeout: 60_000 });
}
const onAlarm = (alarm: object) =>
  `?action=centerOnAlarm&payload=${encodeURIComponent(JSON.stringify(alarm))}`;

/** By its picture. */
const marker = (page: Page, picture: string) =>
  shown(page).locator('.maplibregl-marker', { has: page.locator(`img[src*="${picture}"]`) });
const robot = (page: Page) => marker(page, 'vantile');

/** In front of others that stand in the same place. */
const height = (pin: Locator) =>
  pin.evaluate((element) => Number(getComputedStyle(element).zIndex));

/** Which of the colours are drawn on the map. */
async function drawn(page: Page, ...colors: string[]): Promise<string[]> {
  const picture = await shown(page).locator('canvas').screenshot();
  // The browser decodes the PNG, as it has the tools for it. The picture travels as a data URL
  // because arguments of evaluate must be serialisable.
  return page.evaluate(
    async ([data, ...colors]) => {
      const image = await createImageBitmap(await (await fetch(data)).blob());
      const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
      context.drawImage(image, 0, 0);
      const { data: found } = context.getImageData(0, 0, image.width, image.height);
      return colors.filter((color) => {
        // The pairs at 1, 3 and 5 are red, green and blue: '#E00215' becomes 224, 2 and 21.
        const wanted = [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16));
        let count = 0;
        // Four bytes to a pixel, of which the fourth, its opacity, is not compared. Each part may
        // be off by up to 11, so a red of 224 is met by 213 to 235.
        for (let at = 0; at < found.length; at += 4)
          if (wanted.every((value, part) => Math.abs(found[at + part] - value) < 12)) count++;
        // A few pixels of a similar shade do not count as a line. The colours come back in the
        // order asked for, which the callers' toEqual relies on.
        return count > 100;
      });
    },
    [`data:image/png;base64,${picture.toString('base64')}`, ...colors],
  );
}

// Without a graphics card each frame takes its time, on a busy machine seconds.
test.use({ contextOptions: { reducedMotion: 'reduce' } });
test.describe.configure({ timeout: 120_000 });

test.beforeEach(async ({ simulator }) => {
  await simulator.robot(SERIAL, { position: LAWN });
  await simulator.answer('/geojson', { body: { Value: '' } });
});

test('the robot with its alarms, and its way in some days @tablet', async ({ page, simulator }) => {
  const alarm = (Message: string, at: Position) => ({ ...at, Message, Date: date, Key: '' });
  const Alarms = [alarm('Lift', place(40)), alarm('Lost', nowhere), alarm('Slip', place(-40))];
  await simulator.answer('/Positions/', { body: way(place(-30), nowhere, place(30)) });
  // The map asks, and so does the list when it opens.
  await simulator.fail('Alarms2', 2);
  await open(page);
  await press(page, 'Robot alarms');
  const list = shown(page).locator('alarms-list');
  await expect(list).toContainText('Something went wrong.');
  await simulator.answer('Alarms2', { body: { Alarms } });
  await list.getByRole('button', { name: 'Refresh' }).first().click();
  await expect(list.getByRole('listitem')).toHaveCount(3);
  await press(page, 'Close');
  const alarms = marker(page, 'pin-red');
  await expect(alarms).toHaveCount(2);
  for (const each of [robot(page), alarms.first(), alarms.last()])
    await expect(each).toBeInViewport({ ratio: 1 });
  // The first alarm lies 40 m to the north-east, the last as far to the south-west. Pins further
  // south overlap those behind them, and the robot lies on top of both.
  const [north, south] = await Promise.all([height(alarms.first()), height(alarms.last())]);
  expect(south).toBeGreaterThan(north);
  expect(await height(robot(page))).toBeGreaterThan(south);

  // The list asks for its alarms again. Who has chosen one by then keeps it in view.
  await simulator.answer('Alarms2', { delay: 1000, body: { Alarms } });
  await press(page, 'Robot alarms');
  const news = page.waitForResponse(/Alarms2/);
  await list.getByRole('listitem').filter({ hasText: 'Slip' }).getByRole('button').first().click();
  // The list's late answer has come by now, and must not undo the choice of Slip.
  await news;
  await expect(list).toBeHidden();
  await expect(button(page, 'Robot alarms')).toBeFocused();
  await expect(shown(page).locator('.maplibregl-popup')).toContainText('Slip');

  await press(page, 'Show the alarms');
  await expect(alarms).toHaveCount(0);
  await press(page, 'Show the path');
  await expect(marker(page, 'pin-green')).toBeInViewport({ ratio: 1 });
  const boxes = (await shown(page).locator('.boxes').boundingBox())!;
  // The alarms are hidden, so the red pin belongs to the path. It is clear of the boxes when its
  // top is below them or its left edge is more than 28 px to the left of theirs.
  const clear = async () => {
    const { x, y } = (await marker(page, 'pin-red').last().boundingBox())!;
    return y > boxes.y + boxes.height || x + 28 < boxes.x;
  };
  await expect.poll(clear).toBe(true);
  // The position without a fix is no place that the robot went to.
  await expect.poll(() => drawn(page, PATH)).toEqual([PATH]);
});

test('the robot drives on while somebody watches, and the map stays where it is', async ({
  page,
  simulator,
}) => {
  const Alarms = [{ ...place(80), Message: 'Lift', Date: date }];
  await simulator.answer('Alarms2', { body: { Alarms } });
  // The clock is installed before the app loads, so that fastForward can bring on its next reading
  // of the statuses.
  await page.clock.install();
  await signIn(page, 'owner@example.com');
  await press(page, 'Map');
  const alarm = marker(page, 'pin-red');
  await expect(alarm).toBeInViewport({ ratio: 1, timeout: 60_000 });
  const top = async (pin: Locator) => Math.round((await pin.boundingBox())!.y);
  const [start, fixed] = [await top(robot(page)), await top(alarm)];
  // The cloud tells of a change of state by itself, but not of each metre.
  const Position = { ...place(40), DateTime: date };
  const StatusesInfo = [{ Robot: SERIAL, Status: 'Work', IsOnline: true, Position }];
  await simulator.answer('LastStatuses', { body: { StatusesInfo } });
  await page.clock.fastForward(45_000);
  // Smaller values are higher on the screen, so the robot has gone north by over 50 px. The
  // alarm's pin in its old place proves that the map itself did not move.
  await expect.poll(() => top(robot(page))).toBeLessThan(start - 50);
  expect(await top(alarm)).toBe(fixed);
});

test('one cycle in the colours of its states, framed without its lost fixes', async ({
  page,
  simulator,
}) => {
  const body = cycle(
    11,
    ...([
      ['Work', nowhere],
      ['Work', place(-30)],
      ['Work', place(0)],
      ['Charge', place(30)],
    ] satisfies [string, Position][]),
  );
  await simulator.answer('cycles/path', { body });
  await open(page, '?action=centerOnCycle&payload=11');
  await expect(shown(page).getByRole('heading', { name: 'Cycle 11' })).toBeVisible();
  const ends = [marker(page, 'pin-blue'), marker(page, 'pin-black')];
  for (const end of ends) await expect(end).toBeInViewport({ ratio: 1 });
  await expect.poll(() => drawn(page, WORK, CHARGE)).toEqual([WORK, CHARGE]);

  await press(page, 'More?');
  await press(page, 'Work');
  await press(page, /^End/);
  await press(page, 'More?');
  await expect(ends[1]).toBeHidden();
  await expect.poll(() => drawn(page, WORK, CHARGE)).toEqual([CHARGE]);
});

test('goes where it is sent while the graphics card is away', async ({ page, simulator }) => {
  const Alarms = [{ ...place(80), Message: 'Lift', Date: date }];
  await simulator.answer('Alarms2', { body: { Alarms } });
  await open(page);
  await expect(marker(page, 'pin-red')).toBeInViewport({ ratio: 1 });
  const canvas = shown(page).locator('canvas');
  const { x, y, width, height } = (await canvas.boundingBox())!;
  // The handle keeps the extension object itself, because a lost context gives out no extensions,
  // and restoreContext is needed later.
  const card = await canvas.evaluateHandle((element: HTMLCanvasElement) => {
    const card = element.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
    card.loseContext();
    return card;
  });
  // With the time that a move takes.
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await press(page, 'Centre on the robot');
  await page.mouse.click(x + width / 2, y + height / 2);
  await card.evaluate((card) => card.restoreContext());
  await expect
    .poll(async () => {
      const robotBox = (await robot(page).boundingBox())!;
      return Math.abs(robotBox.x + robotBox.width / 2 - x - width / 2);
    })
    .toBeLessThan(3);
});

test('an alarm from the address is text, beside the robot', async ({ page }) => {
  const { Latitude, Longitude } = place(40);
  // Read as markup, this would make an image whose error handler changes the title. The popup has
  // to show the characters and hold no image.
  const Message = '<img src=x onerror="document.title=1">';
  await open(page, onAlarm({ Id: 7, Message, Date: date, Latitude, Longitude, shape: 'line' }));
  const window = shown(page).locator('.maplibregl-popup');
  await expect(window).toContainText(`7: ${Message}`);
  await expect(window.locator('img')).toHaveCount(0);
  await expect(robot(page)).toBeInViewport({ ratio: 1 });
  await expect(marker(page, 'pin-red')).toBeInViewport({ ratio: 1 });
});

test('of two quick choices only the last one is shown', async ({ page, simulator }) => {
  await simulator.answer('Alarms2', { body: { Alarms: [] } });
  await open(page);
  // Later than anybody chooses.
  await simulator.answer('/Positions/', { delay: 60_000, body: way(place(-30), place(30)) });
  await press(page, 'Show the path');
  await press(page, /^Start date/);
  // A robot that went nowhere today.
  await simulator.answer('/Positions/', { body: way() });
  // A request that the page gives up is reported as failed. Waiting for that shows that the first
  // choice was dropped and not merely overtaken.
  const dropped = page.waitForEvent('requestfailed', (request) =>
    request.url().includes('/Positions/'),
  );
  await chooseToday(page);
  await expect(shown(page).locator('.maplibregl-popup')).toContainText('Last known position');
  await dropped;
  await expect(marker(page, 'pin-green')).toHaveCount(0);
});

test('the dates are those of the path on show, and a path put away stays away', async ({
  page,
  simulator,
}) => {
  await simulator.answer('/Positions/', { body: way(place(-30), place(30)) });
  await open(page);
  await press(page, 'Show the path');
  const path = marker(page, 'pin-green');
  await expect(path).toBeVisible();
  const range = button(page, /^Start date/);
  const dates = (await range.textContent())!;
  // The new dates cannot be loaded, so button and path must go on showing the old ones together.
  await simulator.fail('/Positions/');
  await range.click();
  await chooseToday(page);
  await expect(page.locator('custom-toast')).toContainText('Error with RobotData/Positions!');
  await expect(range).toHaveText(dates);
  await expect(path).toBeVisible();

  await press(page, 'Show the path');
  await expect(path).toHaveCount(0);
  await simulator.answer('/Positions/', { delay: 1500, body: way(place(-30), place(30)) });
  // On and off again while the answer is still out. The wait of 2.5 s is longer than its delay of
  // 1.5 s, so a late path would have shown itself.
  await press(page, 'Show the path');
  await press(page, 'Show the path');
  await page.waitForTimeout(2500);
  await expect(path).toHaveCount(0);
});

test('a robot is never shown with the base of another', async ({ page, simulator }) => {
  const openMap = async (serial: string) => {
    await page.locator('robot-list-item').filter({ hasText: serial }).locator('.robot').click();
    await press(page, 'Map');
    await expect(shown(page).locator('canvas')).toBeVisible({ timeout: 60_000 });
    await expect(shown(page).locator('.maplibregl-marker').first()).toBeVisible();
  };
  await signIn(page, 'technician@example.com');
  await openMap('VL392127');
  await expect(button(page, 'Centre on the RTK base')).toBeVisible();
  await press(page, 'Back');
  await press(page, 'Back');
  // The second robot's base cannot be read now, so a base on its map could only be the one left
  // from the first.
  await simulator.fail('GetConfig');
  await openMap('TEVL5452');
  await expect(button(page, 'Centre on the robot')).toBeVisible();
  await expect(marker(page, 'rtkbase')).toHaveCount(0);
});

test('without a network everything stays, and a closed map says nothing more', async ({
  page,
  simulator,
}) => {
  await simulator.answer('/Positions/', { body: way(place(-30), place(30)) });
  await open(page);
  await press(page, 'Show the path');
  await expect(marker(page, 'pin-green')).toBeVisible();
  await page.context().setOffline(true);
  await press(page, 'Refresh');
  await expect(page.locator('custom-toast')).toContainText('Please activate network!');
  await expect(marker(page, 'pin-green')).toBeVisible();
  await expect(robot(page)).toBeVisible();
  await page.context().setOffline(false);
  await expect(page.locator('custom-toast')).toContainText('Network successful!');

  await simulator.answer('/Positions/', { status: 500, delay: 800 });
  // The first press puts the path away, the second asks for it again, and that request fails after
  // 800 ms. By then the map is closed; the wait of 1.2 s outlasts it.
  await press(page, 'Show the path');
  await press(page, 'Show the path');
  const told = await hearToasts(page);
  await press(page, 'Back');
  await expect(shown(page).locator('canvas')).toHaveCount(0);
  await page.waitForTimeout(1200);
  expect(await told()).toEqual([]);
});
