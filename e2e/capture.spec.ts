/*
 * Drives a simulated robot around a flower bed with the stick of the remote control and follows
 * the border from its first point to the robot's own storage. A border is recorded, then checked,
 * then saved, in that order, because the page offers Save only after a check. The outcome is read
 * on two sides: in the page, and through the simulator, which logs what was sent and plays another
 * phone that changes the same lists meanwhile. A border of four points arrives as five
 * coordinates, the last repeating the first.
 */
import type { Page } from '@playwright/test';
import type { NavigationParameters } from '@app/config-model';
import { RemoteControl } from './support/remote-control';
import { button, press, shown } from './support/screen';
import type { Simulator } from './support/simulator';
import { expect, test } from './support/test';

test.describe.configure({ timeout: 150_000 });

const STORE = 'Store this point';
const CHECK = 'Check by the robot';
const TECHNICIAN = 'technician@example.com';
const BED = 'Flower bed';

/**
 * Exactness has no effect on a regular expression, so a pattern has to bring its own anchors, as
 * /^ok$/i does.
 */
const answer = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).click();
/**
 * Callers compare only a part of this text: "Nr. Points 1" would be found in "Nr. Points 12" too,
 * so the numbers expected here stay below ten.
 */
const count = (page: Page) => shown(page).locator('.pose', { hasText: 'Nr. Points' });

/** Along a bend that ends before it meets its beginning, with a point now and then. */
async function record(remote: RemoteControl, points: number): Promise<void> {
  // Starts at 1 because the number is compared with the counter on the page: nothing may be stored
  // yet when this is called.
  for (let point = 1; point <= points; point++) {
    await press(remote.page, STORE);
    // Whoever drives on before that doesn't know where the point will be.
    await expect(count(remote.page)).toContainText(`Nr. Points ${point}`);
    // The same deflection in each round gives the bend, and 900 ms of it the distance: a point
    // stored where the last one lies is refused as too close.
    await remote.push(0.4, -0.7);
    await remote.page.waitForTimeout(900);
    await remote.lift();
    // The place where it has stopped is asked for at once.
    await remote.page.waitForTimeout(400);
  }
}

async function check(page: Page): Promise<void> {
  await press(page, CHECK);
  await expect(page.getByText('The new GPS zone is valid!')).toBeVisible();
  await answer(page, /^ok$/i);
}

/** The border of the flower bed in the last configuration that the robot was sent, in pairs. */
async function sentBorder(simulator: Simulator) {
  const { messages } = await simulator.linkLog('setparams');
  // Without any message the body is undefined. The names are then empty and the border is
  // undefined, so the test fails on its expectations and not in here.
  const body = messages.at(-1)?.body as Record<string, { _name: string; Coordinates: object[] }[]>;
  const zones = body?.['Navigation/UserParameters/GpsNoGoZones'] ?? [];
  return {
    names: Object.keys(body ?? {}),
    border: zones.find(({ _name }) => _name === BED)?.Coordinates,
  };
}

const PARAMETERS = 'Navigation/UserParameters';

/** What the robot has, as another phone reads it. */
async function onBoard(simulator: Simulator): Promise<NavigationParameters> {
  // The answer is keyed by the path that was asked for, so the parameters are taken out of it
  // under the same path.
  const question = { Paths: [PARAMETERS] };
  return (await simulator.ask<Record<string, NavigationParameters>>('getparams', question))[
    PARAMETERS
  ];
}

/** Another phone stores these. */
const store = (simulator: Simulator, lists: Partial<NavigationParameters>) =>
  simulator.ask(
    'setparams',
    Object.fromEntries(
      Object.entries(lists).map(([name, list]) => [`${PARAMETERS}/${name}`, list]),
    ),
  );

/** The object that is recorded is the one thing on the map that is black. Around the robot there is none at first. */
async function blackPixels(page: Page): Promise<number> {
  // A map that isn't visible has no bounding box, and the next lines then throw. The clip is a
  // square around the centre: a map 800 wide at x = 0 is cut from 300 to 500.
  const { x, y, width, height } = (await page.locator('map-view').boundingBox())!;
  const clip = { x: x + width / 2 - 100, y: y + height / 2 - 100, width: 200, height: 200 };
  const picture = (await page.screenshot({ clip })).toString('base64');
  // The picture is decoded in the page, which has an image decoder and a canvas. Arguments are
  // serialized on their way there, hence the base64 text.
  return page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    // Drawn before it is decoded, the image could leave the canvas empty, and an empty canvas
    // counts as black all over.
    await image.decode();
    const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    canvas.drawImage(image, 0, 0);
    const { data: pixels } = canvas.getImageData(0, 0, image.width, image.height);
    let black = 0;
    // Four bytes make a pixel: red, green, blue and alpha, which is left out of the sum.
    for (let at = 0; at < pixels.length; at += 4) {
      // Nearly black is enough: 9 + 9 + 9 = 27 counts, 10 + 10 + 10 = 30 doesn't.
      if (pixels[at] + pixels[at + 1] + pixels[at + 2] < 30) black++;
    }
    return black;
  }, picture);
}

test('a border is driven, checked, saved and found again @tablet', async ({ page, simulator }) => {
  const remote = await RemoteControl.open(page, simulator, TECHNICIAN, BED);
  // A map that has drawn nothing yet could pass for one without the object, so something has to be
  // on it before the pixels are counted.
  await page.locator('.maplibregl-marker').waitFor();
  // What is being loaded may be dark.
  await expect.poll(() => blackPixels(page)).toBe(0);

  await test.step('only what the robot has checked can be saved', async () => {
    await press(page, STORE);
    await expect(count(page)).toContainText('Nr. Points 1');
    await press(page, STORE);
    await expect(page.getByText('too close from the last stored position')).toBeVisible();
    // Takes back the one point that was accepted, so that the four below are all from the drive.
    await press(page, 'Undo');
    await record(remote, 4);
    await expect(count(page)).toContainText('Nr. Points 4');
    await expect(button(page, 'Save')).toHaveCount(0);
    await check(page);
    await expect(button(page, STORE)).toHaveCount(0);
    // Undo after a check takes back the check and not just a point: Save disappears, and the
    // border has to be checked again.
    await press(page, 'Undo');
    await expect(button(page, 'Save')).toHaveCount(0);
    await check(page);
  });

  await test.step('a link that is cut before the save, and a robot that refuses it', async () => {
    // Cut ends the present connection and refuse keeps new ones out, so the page stays without a
    // robot until refuse is lifted.
    await simulator.link({ cut: true, refuse: true });
    await expect(page.getByText('Connection Status: ?')).toBeVisible();
    await simulator.link({ refuse: false });
    await remote.isReady();
    const match = 'setparams';
    // Only messages that match get this answer; the rest of the link works on, so the page stays
    // connected while its save fails.
    await simulator.link({ match, answer: { Result: false, Error: 'Storage is full' } });
    await press(page, 'Save');
    await expect(page.getByText('Storage is full')).toBeVisible();
    await simulator.link({ match });
    // A failure stays until it has been read, and may lie above the buttons.
    await page.getByText('Storage is full').click();
    await remote.isReady();
  });

  await test.step('a link that is cut when the robot has the border, but has not said so', async () => {
    const match = 'setparams';
    const sent = async () => (await simulator.linkLog(match)).messages.length;
    // The refused save is in the log already, so the next one is recognized by a higher count, not
    // by there being one.
    const before = await sent();
    // Longer than the waits that follow: the success expected below can't come from this answer.
    await simulator.link({ match, delay: 60_000 });
    await press(page, 'Save');
    await expect.poll(sent, { timeout: 15_000 }).toBeGreaterThan(before);
    await page.waitForTimeout(500);
    await simulator.link({ match, cut: true });
    await expect(page.getByText('Border discovery was successful!')).toBeVisible({
      timeout: 30_000,
    });
  });

  const { names, border } = await sentBorder(simulator);
  expect(names).toEqual(['Navigation/UserParameters/GpsNoGoZones']);
  // Four points were recorded, at 0 to 3; the fifth coordinate closes the ring and equals the
  // first.
  expect(border).toHaveLength(5);
  expect(border![4]).toEqual(border![0]);
  await answer(page, 'Quit');

  await test.step('on the next visit', async () => {
    await remote.choose(BED);
    await answer(page, 'Cancel');
    await expect.poll(() => blackPixels(page)).toBeGreaterThan(10);
  });
});

test('a capture outlives the application and the number of its object, and replaces no border unseen @tablet', async ({
  page,
  context,
  simulator,
}) => {
  const remote = await RemoteControl.open(page, simulator, TECHNICIAN, BED);
  await record(remote, 3);
  // The thumb is still on the stick: what has been recorded is stored all the same.
  await press(page, STORE);
  await remote.push(0.4, -0.7);
  await expect(count(page)).toContainText('Nr. Points 4');
  await page.waitForTimeout(1000);
  // Session storage belongs to one tab and is gone with it, so it is copied before the page is
  // closed.
  const tab = await page.evaluate(() => ({ ...sessionStorage }));
  await page.close();
  const { GpsNoGoZones } = await onBoard(simulator);
  const [mast, bed] = GpsNoGoZones!;
  const drawAnew = (points: number) => {
    // The bed keeps its name but moves to number 120, while its old number goes to a pond. Whoever
    // looks for the bed by number alone finds the wrong object. Each call cuts its coordinates
    // from the bed as first read, so 4 and then 3 are independent of each other.
    const anew = { ...bed, Id: 120, Coordinates: bed.Coordinates!.slice(-points) };
    return store(simulator, { GpsNoGoZones: [mast, { ...mast, Id: bed.Id, _name: 'Pond' }, anew] });
  };
  await drawAnew(4);

  // A browser opens the tab again with what belonged to it; a phone has it all in one place.
  const next = await context.newPage();
  // Runs on each navigation, before the page's own scripts. The condition keeps a later load from
  // overwriting what the page has stored since.
  await next.addInitScript((entries) => {
    if (!sessionStorage.length) Object.assign(sessionStorage, entries);
  }, tab);
  const again = await RemoteControl.enter(next, simulator, BED);
  await next.getByText('Do you want to recover last unsaved').waitFor();
  await answer(next, /^ok$/i);
  await expect(count(next)).toContainText('Nr. Points 4');
  await again.isReady();
  await check(next);

  // Somebody presses the red button on the robot.
  await simulator.link({ fault: 'manualstop' });
  await answer(next, 'Quit');
  await expect(next.getByText('GPS zone creation unsaved!')).toBeVisible();
  await answer(next, /^ok$/i);
  const question = next.getByText(`Somebody else has recorded "${BED}" anew`);
  await question.waitFor();
  await answer(next, 'Cancel');
  // The bed is last in the list and still has the four coordinates of the other phone; a border
  // saved from here would have five.
  expect((await onBoard(simulator)).GpsNoGoZones?.at(-1)?.Coordinates).toHaveLength(4);
  await press(next, 'Refresh');
  await again.isReady();
  await press(next, 'Save');
  await question.waitFor();
  // The bed changes while the question is open, so the consent about to be given is for four
  // coordinates that are no longer there.
  await drawAnew(3);
  // A handle stays with this one element, whereas the locator would find the second question just
  // as well and couldn't tell when the first has gone.
  const first = await question.elementHandle();
  await answer(next, 'Replace');
  // The same question comes again so soon that nobody may have looked in between.
  await first!.waitForElementState('hidden');
  await question.waitFor();
  await answer(next, 'Replace');
  await expect(next.getByText('Border discovery was successful!')).toBeVisible();
  const { GpsNoGoZones: zones } = await onBoard(simulator);
  // Mast and pond keep the mast's coordinates, and the bed is replaced under its new number 120:
  // four points and the closing one.
  expect(zones!.map(({ Id, Coordinates }) => [Id, Coordinates?.length])).toEqual([
    ...[mast.Id, bed.Id].map((id) => [id, mast.Coordinates!.length]),
    [120, 5],
  ]);
  await answer(next, 'Start Verification');
  await expect(shown(next).locator('section:not([inert]) h1')).toHaveText('Robot Border Check');
});

test('a border that is recorded in two windows ends in one', async ({
  page,
  context,
  simulator,
}) => {
  const first = await RemoteControl.open(page, simulator, TECHNICIAN, BED);
  await record(first, 3);
  const tab = await page.evaluate(() => ({ ...sessionStorage }));
  const other = await context.newPage();
  // Gives the second window the same session entries as the first, which stays open, as when a tab
  // is duplicated.
  await other.addInitScript((entries) => Object.assign(sessionStorage, entries), tab);
  const second = await RemoteControl.enter(other, simulator, BED);
  // The first one may hold the robot still, or once more.
  const isOthers = other.getByText('Another phone drives this robot');
  // Either state may come first and change again. Visibility is read at once without waiting, so
  // one of the two texts must have appeared before it.
  await expect(async () => {
    await isOthers.or(other.getByText('Connection Status: ready')).waitFor();
    if (await isOthers.isVisible()) await press(other, 'Refresh');
    await second.isReady();
  }).toPass();
  await simulator.drive(0.8, 0.2, 1000);
  // The short wait inside lets a press that had no effect be repeated soon.
  await expect(async () => {
    await press(other, STORE);
    await expect(count(other)).toContainText('Nr. Points 1', { timeout: 1000 });
  }).toPass();
  const warning = other.getByText('is being recorded in another window');
  await expect(warning).toBeVisible();
  // Nobody looks at the first one any more.
  await page.evaluate(() => Object.defineProperty(document, 'hidden', { value: true }));
  // The recovery is offered once the first window reports itself as hidden; the property set on
  // the document covers the browser's own.
  await other.getByText('Do you want to recover last unsaved').waitFor();
  await answer(other, /^ok$/i);
  // Three points from the first window and one from this one.
  await expect(count(other)).toContainText('Nr. Points 4');
  await expect(warning).toBeHidden();
});

test('a border lands in its own object, whatever another phone has done to it meanwhile @tablet', async ({
  page,
  simulator,
}) => {
  const remote = await RemoteControl.open(page, simulator, TECHNICIAN, BED);
  await record(remote, 4);
  await check(page);
  const { GpsNoGoZones, GpsDefinedZones } = await onBoard(simulator);
  const [mast, bed] = GpsNoGoZones!;
  const pond = { ...mast, Id: bed.Id, _name: 'Pond' };

  await test.step('a robot that is not heard gets nothing', async () => {
    await store(simulator, { GpsNoGoZones: [mast, bed, { ...pond, Id: 120 }] });
    // The page reads the robot's lists before it sends a border, so losing these answers has to
    // stop the save.
    await simulator.link({ match: 'getparams', lose: 100 });
    await press(page, 'Save');
    const told = page.getByText('The robot has not answered. Nothing has been sent');
    await told.click({ timeout: 30_000 });
    await simulator.link({ match: 'getparams' });
    expect((await onBoard(simulator)).GpsNoGoZones).toHaveLength(3);
  });

  await test.step('another object with its number', async () => {
    // The bed is gone and the pond has its number. Both questions are declined, and the lists must
    // then be exactly as stored here.
    await store(simulator, { GpsNoGoZones: [mast, pond] });
    await press(page, 'Save');
    await expect(page.getByText(`You have chosen "${BED}".`)).toContainText('"Pond"');
    await answer(page, 'No');
    await expect(page.getByText(`the robot no longer has "${BED}".`)).toBeVisible();
    await answer(page, 'No');
    expect((await onBoard(simulator)).GpsNoGoZones).toEqual([mast, pond]);
  });

  await test.step('its number belongs to an area', async () => {
    // Areas carry their number as ParcelId and no-go zones as Id, yet a number taken by one can't
    // be used by the other: the bed comes back under the next one. A share of 0 leaves the sum of
    // the areas as it was.
    const area = { ...GpsDefinedZones![0], ParcelId: bed.Id, _name: 'Lawn', Percentage: 0 };
    await store(simulator, { GpsNoGoZones: [mast], GpsDefinedZones: [...GpsDefinedZones!, area] });
    await press(page, 'Save');
    await expect(page.getByText('Border discovery was successful!')).toBeVisible();
    const { GpsNoGoZones: zones } = await onBoard(simulator);
    expect(zones!.map(({ Id, _name, Coordinates }) => [Id, _name, Coordinates?.length])).toEqual([
      [mast.Id, mast._name, mast.Coordinates?.length],
      [bed.Id! + 1, BED, 5],
    ]);
  });
});
