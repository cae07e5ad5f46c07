/*
 * Drives the app's screens for GPS zones in a browser while a simulated robot takes the changes. A
 * test reads the robot's stored parameters through onBoard, lets connect bring the app to that
 * robot, works through the screens and reads the parameters again. The comparisons mostly cover
 * the whole parameter object, so a side effect in a neighbouring list or the schedule fails as
 * well. The simulator also plays the world outside the app: a second phone, another robot, a
 * refusal, a lost answer. Within a test the steps build on each other and can't be reordered.
 */
import type { Page } from '@playwright/test';
import type { NavigationParameters } from '@app/config-model';
import { button, press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import type { Simulator } from './support/simulator';
import { expect, test } from './support/test';

// Some single waits may last 20 seconds, and recording a border alone pauses for 4 × 3.5 = 14
// seconds.
test.describe.configure({ timeout: 150_000 });

const question = (page: Page) => page.getByRole('alertdialog');
const answer = (page: Page, label: string) =>
  question(page).getByRole('button', { name: label, exact: true }).click();
/**
 * The call returns without waiting for a navigation, which suits the places where a question holds
 * the user back.
 */
const pressBack = (page: Page) => page.evaluate(() => history.back());
const toast = (page: Page, text: string) => page.locator('custom-toast').getByText(text);
const field = (page: Page, name: string) => shown(page).getByLabel(name, { exact: true });

/** What the robot itself works with. */
async function onBoard(simulator: Simulator): Promise<NavigationParameters> {
  // The path is one flat key, slash included: it goes out in the request and picks the value from
  // the answer.
  const path = 'Navigation/UserParameters';
  return (
    await simulator.ask<Record<string, NavigationParameters>>('getparams', { Paths: [path] })
  )[path];
}

async function connect(page: Page, simulator: Simulator): Promise<void> {
  await simulator.link({ pace: 5 });
  await signIn(page, 'technician@example.com');
  // The menu shows that signing in is through. The goto below loads the page anew and could
  // otherwise cut it off.
  await button(page, 'Menu').waitFor();
  await page.goto('/robot-direct-link');
  await press(page, /^ok$/i);
  await press(page, /connect to robot/i);
}

test('a zone from its name to its end', async ({ page, simulator }) => {
  const before = await onBoard(simulator);
  await connect(page, simulator);

  await test.step('create it', async () => {
    await press(page, 'Discover GPS Area');
    await press(page, 'Add');
    await press(page, 'No Wire Zone');
    // Typed in lower case on purpose: the app saves it as "Practice green", and the later steps
    // look for that spelling.
    await field(page, 'GPS Zone Name').fill('practice green');
    await press(page, /^Select a neighbor parcel/);
    await page.getByRole('option', { name: 'South' }).click();
    await press(page, 'Save Settings');
    // Waiting for the new button keeps the read below from running before the robot has the zone.
    await expect(button(page, 'Practice green')).toBeVisible({ timeout: 20_000 });
  });
  const created = await onBoard(simulator);
  // A new zone is expected at the end of the list, so the last entry is the one just created.
  const zone = created.GpsDefinedZones!.at(-1)!;
  expect(zone).toMatchObject({ _name: 'Practice green', Percentage: 0, Coordinates: [] });
  const { ParcelId } = zone;
  // Taken apart by position: South, the neighbour chosen in the form, has to be the second of
  // three parcels.
  const [north, south, ring] = before.Parcels!;
  // Creating a zone touches three places: the zone list, the neighbours of South, and the
  // schedule, which gains an enabled entry for the new ParcelId. Whatever else differs from the
  // first reading fails here.
  expect(created).toEqual({
    ...before,
    GpsDefinedZones: [...before.GpsDefinedZones!, zone],
    Parcels: [
      north,
      { ...south, NeighborsParcelsId: [...south.NeighborsParcelsId!, ParcelId] },
      ring,
    ],
    Schedule: {
      ...before.Schedule,
      ParcelSchedules: [
        ...before.Schedule.ParcelSchedules,
        expect.objectContaining({ ParcelId, Enabled: true }),
      ],
    },
  });

  await test.step('record and save it', async () => {
    await press(page, 'Practice green');
    await expect(page.getByText('Connection Status: ready')).toBeVisible({ timeout: 20_000 });
    for (const count of [1, 2, 3, 4]) {
      await press(page, 'Store this point');
      // The counter has to show the point before the robot drives on, or the next press could
      // store the wrong place.
      await expect(shown(page).locator('.pose')).toContainText(`Nr. Points ${count}`);
      await simulator.drive(0.8, 0.2, 1200);
      // The place where it has stopped is asked for now and then.
      await page.waitForTimeout(3500);
    }
    await press(page, 'Check by the robot');
    await answer(page, 'Ok');
    await press(page, 'Save');
  });
  // This question stays open across the checks below. The next step starts by answering it.
  await expect(question(page)).toContainText('Border discovery was successful!', {
    timeout: 20_000,
  });
  const recorded = await onBoard(simulator);
  const { Coordinates } = recorded.GpsDefinedZones!.at(-1)!;
  // Four stored points arrive as five coordinates, one more than the counter showed.
  expect(Coordinates).toHaveLength(5);
  // The coordinates are taken from the robot's own answer, so their values aren't judged here,
  // just their number above. Validity must have become true and the rest must be as it was after
  // creation.
  expect(recorded).toEqual({
    ...created,
    GpsDefinedZones: [...before.GpsDefinedZones!, { ...zone, Coordinates, Validity: true }],
  });

  await test.step('let its border be checked', async () => {
    await answer(page, 'Start Verification');
    await press(page, 'Practice green');
    await answer(page, 'Ok');
    await expect(question(page)).toContainText('Practice green', { timeout: 20_000 });
    await answer(page, 'Ok');
    await expect(toast(page, 'successfuly verified the gps zone Practice green')).toBeVisible();
  });
  // A verification that succeeds leaves the stored parameters as the recording left them.
  expect(await onBoard(simulator)).toEqual(recorded);

  await test.step('let it take over the work of a zone that goes with its children', async () => {
    await press(page, 'Back');
    await press(page, 'Discover GPS Area');
    await press(page, 'Delete Training field');
    // The question names the child that goes along, so one confirmation removes both zones.
    await expect(question(page)).toContainText('- 102: Training goal');
    await answer(page, 'Delete');
    // Without the deleted zones the shares add up to 75%, and the new zone still stands at 0. It
    // has to take over the missing 25.
    await expect(question(page)).toContainText('Current value is 75%.');
    await answer(page, 'Modify');
    const shares = page.getByRole('dialog');
    const slider = shares.getByRole('slider', { name: 'Practice green' });
    // Two PageUp and five ArrowRight must lift the slider from 0 to 25, as steps of 10 and 1 do: 2
    // × 10 + 5 × 1.
    for (const key of ['PageUp', 'PageUp', ...Array<string>(5).fill('ArrowRight')]) {
      await slider.press(key);
    }
    await expect(shares.getByRole('status')).toHaveText('Total: 100%');
    await shares.getByRole('button', { name: 'Close', exact: true }).click();
    await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 20_000 });
    await expect(button(page, 'Training goal')).toHaveCount(0);
  });
  const shared = await onBoard(simulator);
  const [goalArea] = before.GpsDefinedZones!;
  // Of the zones from the beginning just the first is left, unchanged, followed by the new one
  // with its 25%.
  expect(shared.GpsDefinedZones).toEqual([
    goalArea,
    { ...recorded.GpsDefinedZones!.at(-1)!, Percentage: 25 },
  ]);
  // The schedule is a separate list that refers to zones by ParcelId, so removed zones have to be
  // taken out there too.
  const areas = shared.Schedule.ParcelSchedules.map((entry) => entry.ParcelId);
  expect(areas).not.toContain(101);
  expect(areas).not.toContain(102);
  expect(shared.GpsNoGoZones).toEqual(before.GpsNoGoZones);
});

test('whoever comes back to the check of borders sees what has been found since', async ({
  page,
  simulator,
}) => {
  await connect(page, simulator);
  await press(page, 'Verify GPS Area');
  const unverified = page.locator('robot-border-check .unverified');
  // Without this the last check would also pass on a list that was empty or not loaded yet.
  await expect(unverified).not.toHaveCount(0);
  const { GpsDefinedZones, GpsNoGoZones } = await onBoard(simulator);
  for (const [key, zones] of Object.entries({ GpsDefinedZones, GpsNoGoZones })) {
    const found = zones!.map((zone) => ({ ...zone, Validity: true }));
    // Written straight to the robot, past the app, which therefore can't know of it until it asks
    // again.
    await simulator.ask('setparams', { [`Navigation/UserParameters/${key}`]: found });
  }
  // First hidden, then visible again: the app is told of both changes, as when a phone is put away
  // and taken up.
  for (const isHidden of [true, false]) {
    await page.evaluate((hidden) => {
      // An own property on the document covers the browser's read-only one. It must be
      // configurable, or the second round couldn't define it again with false.
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, isHidden);
  }
  await expect(unverified).toHaveCount(0);
});

test('a no-go zone that another phone has stored meanwhile stays', async ({ page, simulator }) => {
  await connect(page, simulator);
  await press(page, 'Discover GPS Area');
  // The app must have loaded the old list before the other phone changes it.
  await button(page, 'Flower bed').waitFor();
  const [mast, bed] = (await onBoard(simulator)).GpsNoGoZones!;
  const pond = { ...mast, Id: 120, _name: 'Pond' };
  const store = (GpsNoGoZones: object[]) =>
    simulator.ask('setparams', { 'Navigation/UserParameters/GpsNoGoZones': GpsNoGoZones });
  await store([mast, bed, pond]);
  await press(page, 'Edit GPS Object Flower bed');
  await field(page, 'GPS Zone Name').fill('rose bed');
  // And once more while the form is open, where the object itself is made anew.
  const anew = { ...bed, Id: 121, Coordinates: [...bed.Coordinates!].reverse() };
  // The zone now has another Id, reversed coordinates and the third place instead of the second.
  // Its name is still "Flower bed".
  await store([mast, pond, anew]);
  await press(page, 'Save Settings');
  await expect(button(page, 'Rose bed')).toBeVisible({ timeout: 20_000 });
  const { GpsNoGoZones } = await onBoard(simulator);
  // The new name lands on the remade zone with Id 121, whose reversed coordinates survive, and the
  // pond is kept.
  expect(GpsNoGoZones).toEqual([mast, pond, { ...anew, _name: 'Rose bed' }]);

  // And at the same moment: whoever comes later replaces the whole list.
  const match = 'setparams';
  const sent = async () => (await simulator.linkLog(match)).messages.length;
  const before = await sent();
  await press(page, 'Edit GPS Object Rose bed');
  await field(page, 'GPS Zone Name').fill('tulips');
  // The late answer opens a gap of 1.5 seconds in which the other phone can write after the robot
  // has received the save.
  await simulator.link({ match, delay: 1500 });
  await press(page, 'Save Settings');
  // The list may be replaced only once the save has arrived. Stored earlier, it would be
  // overwritten by the save instead.
  await expect.poll(sent).toBeGreaterThan(before);
  await store(GpsNoGoZones!);
  await expect(toast(page, 'your change is gone again')).toBeVisible({ timeout: 20_000 });
  await simulator.link({ match });
  // The form is still open with "tulips" in it, so the same edit can be sent again without typing.
  await press(page, 'Save Settings');
  await expect(button(page, 'Tulips')).toBeVisible({ timeout: 20_000 });
});

test('what is called off, or refused, changes nothing @tablet', async ({ page, simulator }) => {
  const before = await onBoard(simulator);
  await connect(page, simulator);
  await press(page, 'Discover GPS Area');

  await press(page, 'Edit GPS Object Flower bed');
  await field(page, 'GPS Zone Name').fill('rose bed');
  await press(page, 'Close');
  await answer(page, 'Cancel');
  await expect(field(page, 'GPS Zone Name')).toHaveValue('rose bed');
  await press(page, 'Close');
  await answer(page, 'Quit');
  await press(page, 'Delete Goal area');
  await answer(page, 'Delete');
  await answer(page, 'Modify');
  const shares = page.getByRole('dialog');
  await shares.getByRole('slider', { name: 'North' }).press('ArrowRight');
  await shares.getByRole('button', { name: 'Close', exact: true }).click();
  // Closing the shares after a single step up sends nothing, and the goal area stays.
  await expect(button(page, 'Goal area')).toBeVisible();

  // The next change goes alone.
  await press(page, 'Delete Floodlight mast');
  await answer(page, 'Delete');
  await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 20_000 });
  await expect(button(page, 'Floodlight mast')).toHaveCount(0);
  const [, flowerBed] = before.GpsNoGoZones!;
  // The rename that was quit and the deletion that was called off must not travel along with this
  // change.
  expect(await onBoard(simulator)).toEqual({ ...before, GpsNoGoZones: [flowerBed] });

  const match = 'setparams';
  await simulator.link({ match, answer: { Result: false, Error: 'Storage is full' } });
  await press(page, 'Delete Flower bed');
  await answer(page, 'Delete');
  await expect(toast(page, 'Storage is full')).toBeVisible({ timeout: 20_000 });
  await expect(button(page, 'Flower bed')).toBeVisible();
  // The same message is expected again further down. Left standing, this toast would satisfy that
  // check before the second refusal.
  await toast(page, 'Storage is full').click();

  // An edit stays in its editor alone: the robot must never mow where it must not go.
  await press(page, 'Edit GPS Object Flower bed');
  // The new type would move the object from the no-go zones to the zones that are mown, so a
  // refusal concerns two lists.
  await press(page, 'GPS Object Type');
  await press(page, 'No Wire Zone');
  await field(page, 'GPS Zone Name').fill('meadow');
  await press(page, 'Save Settings');
  await expect(toast(page, 'Storage is full')).toBeVisible({ timeout: 20_000 });
  await expect(field(page, 'GPS Zone Name')).toHaveValue('meadow');
  await toast(page, 'Storage is full').click();
  await press(page, 'Close');
  await answer(page, 'Quit');
  await simulator.link({ match });
  await press(page, 'Edit GPS Object Goal area');
  await field(page, 'GPS Zone Name').fill('penalty area');
  await press(page, 'Save Settings');
  await expect(button(page, 'Penalty area')).toBeVisible({ timeout: 20_000 });
  const [goalArea, ...others] = before.GpsDefinedZones!;
  // Saving another zone afterwards shows that the refused edit left no trace: no "meadow", and the
  // flower bed is still a no-go zone.
  expect(await onBoard(simulator)).toEqual({
    ...before,
    GpsDefinedZones: [{ ...goalArea, _name: 'Penalty area' }, ...others],
    GpsNoGoZones: [flowerBed],
  });
});

test('an edit outlasts its link and another robot, and is saved where it belongs', async ({
  page,
  simulator,
  context,
}) => {
  const before = await onBoard(simulator);
  await connect(page, simulator);
  await press(page, 'Discover GPS Area');
  await press(page, 'Edit GPS Object Flower bed');
  await field(page, 'GPS Zone Name').fill('rose bed');
  await simulator.link({ serial: 'LU310044' });
  await expect(toast(page, 'LU310044 is connected now.')).toBeVisible({ timeout: 15_000 });
  await press(page, 'Save Settings');
  await expect(toast(page, 'Nothing has been sent.')).toBeVisible();
  // An empty log proves that the other robot wasn't written to, which the toast alone wouldn't.
  expect((await simulator.linkLog('setparams')).messages).toEqual([]);
  await simulator.link({ serial: 'VL204518' });
  await expect(toast(page, 'Nothing has been sent.')).toBeHidden({ timeout: 15_000 });

  // The robot takes it, and the phone is out of reach before it hears of that.
  await simulator.link({ match: 'setparams', lose: 1 });
  await press(page, 'Save Settings');
  // The earlier attempt sent nothing, so one message means this save. Going offline before it
  // arrives would test a save that never reached the robot.
  await expect.poll(async () => (await simulator.linkLog('setparams')).messages.length).toBe(1);
  await context.setOffline(true);
  await simulator.link({ cut: true });
  await expect(shown(page).getByText('seems not enabled')).toBeVisible();
  await pressBack(page);
  // Going back asks first because of the unsaved edit, and Cancel keeps the form for the time
  // after reconnecting.
  await answer(page, 'Cancel');
  await context.setOffline(false);
  await press(page, /connect to robot/i);
  await expect(field(page, 'GPS Zone Name')).toHaveValue('rose bed');
  const failure = toast(page, 'Error while updating robot');
  await expect(failure).toBeVisible();
  // The robot already has this name from the save whose answer was lost. Saving again must succeed
  // and leave one "Rose bed", not two.
  await press(page, 'Save Settings');
  await expect(button(page, 'Rose bed')).toBeVisible({ timeout: 20_000 });
  await expect(failure).toBeHidden();
  const [mast, bed] = before.GpsNoGoZones!;
  expect(await onBoard(simulator)).toEqual({
    ...before,
    GpsNoGoZones: [mast, { ...bed, _name: 'Rose bed' }],
  });

  // These are not the objects of the robot that is there now.
  await press(page, 'Edit GPS Object Rose bed');
  await field(page, 'GPS Zone Name').fill('tulips');
  await simulator.link({ serial: 'LU310044' });
  await expect(toast(page, 'LU310044 is connected now.')).toBeVisible({ timeout: 15_000 });
  await pressBack(page);
  await answer(page, 'Quit');
  await expect(shown(page)).toContainText('LU310044');
});
