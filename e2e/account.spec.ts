/*
 * Plays the life of an account in the browser: registering, adding robots, editing the profile,
 * deleting it all. The simulator stands in for the cloud; it can be told to refuse, delay or drop
 * an answer, and lists the requests that reached it, so that the tests compare what the screen
 * says with what was really sent. Robots come from the simulator's own list: one without an
 * entityId can still be added, one with it belongs to somebody. Faults are set up before the tap
 * that is to meet them.
 */
import type { Page } from '@playwright/test';
import { privateRobots } from '../simulator/fleet/private-robots';
import { loseAnswer } from './support/lost-answer';
import { button, press, shown } from './support/screen';
import { fillIn, signIn } from './support/sign-in';
import { expect, test } from './support/test';

/**
 * The same address and password register, sign in and are tried once more after the deletion, so
 * the refusal at the end is about this very account.
 */
const email = 'ada.newman@example.com';
const password = 'grass-is-green';

/**
 * Without the exact match 'Password' would also find 'Password (confirmation)', and Playwright
 * refuses to fill when two fields answer.
 */
const field = (page: Page, name: string) => shown(page).getByRole('textbox', { name, exact: true });

/** The one that is shown: the others stand beside it, and hold buttons of the same names. */
const slide = (page: Page) => shown(page).locator('.state-container > :not([inert])');
/**
 * Bound to the slide without inert, because 'Validate' and its like can stand on a neighbour too.
 */
const onSlide = (page: Page, name: string) =>
  slide(page).getByRole('button', { name, exact: true });

/**
 * The keys are the labels on screen. Fields are filled one after the other, as each takes the
 * focus from the last, and what stood in them is replaced.
 */
async function fillAll(page: Page, texts: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(texts)) await field(page, name).fill(text);
}

/**
 * What the first slide of the registration asks for. Tests spread it and change single entries to
 * get a faulty form.
 */
const person = {
  'First name': 'Ada',
  'Last name': 'Newman',
  'E-mail address': email,
  Password: password,
  'Password (confirmation)': password,
};

const site = {
  'Site name': 'Home',
  'Street Name': 'Mill Lane',
  'N°': '12',
  City: 'Bedford',
  'Postal code': 'MK40 1AA',
  'Phone number': '+44 1234 567890',
};

test('somebody new registers, adds a robot, and deletes the account in the end @tablet', async ({
  page,
  simulator,
}) => {
  // The whole road takes its time.
  test.slow();
  // The mark at the end promises that the simulator has a robot without an owner; take the last
  // such robot from its list and these tests break here.
  const robot = privateRobots.find(({ entityId }) => !entityId)!;
  await page.goto('/');
  await press(page, 'Create an account');
  await fillAll(page, person);
  await onSlide(page, 'Next').click();
  await fillAll(page, site);
  await onSlide(page, 'Confirmation').click();
  await expect(slide(page).getByRole('heading', { name: 'Thank you!' })).toBeVisible();
  await press(page, 'OK');

  const [mail] = await simulator.mails();
  expect(mail.to).toBe(email);
  // Follows the link of the mail beside the page, which stays where it is. Before this the account
  // isn't confirmed, so the sign-in comes after it.
  await page.request.get(mail.link);
  await fillIn(page, email, password);
  await page.getByText('I have read and agree').click();
  await press(page, 'Approve');

  // A locator, not a button found once: the same words serve for the greeting now and for the
  // window after the robot is added.
  const ok = page.getByRole('dialog').getByRole('button', { name: 'Ok', exact: true });
  await ok.click();
  // Typed in small letters on purpose: the robot has to be found all the same.
  await fillAll(page, {
    'Serial number': robot.serial.toLowerCase(),
    'Validation code': robot.code.toLowerCase(),
  });
  await press(page, 'Menu');
  await press(page, 'My profile');
  // Leaving a half-filled form asks first. Cancel has to keep both entries, since the return key
  // below sends them without typing them again.
  await expect(page.getByText('quit without save')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel', exact: true }).click();
  await field(page, 'Validation code').press('Enter');
  // The name offered comes with the answer of the cloud. Waiting for it also keeps a late answer
  // from writing over 'Shaun'.
  await expect(field(page, 'Robot name')).toHaveValue(robot.site.name);
  await fillAll(page, { 'Robot name': 'Shaun', 'Station identifier': 'Garage' });
  await onSlide(page, 'Validate').click();
  await ok.click();
  await expect(page).toHaveURL('/robots-list');
  await expect(shown(page).getByText('Shaun').first()).toBeVisible();

  await press(page, 'Menu');
  await press(page, 'My profile');
  await expect(field(page, 'First name')).toHaveValue('Ada');
  const save = shown(page).getByRole('button', { name: 'Save' });
  // Nothing has been changed yet, so there is nothing to save. The same holds again right after
  // saving.
  await expect(save).toBeDisabled();
  await shown(page)
    .getByRole('button', { name: /^Date format/ })
    .click();
  await page.getByText('YYYY/MM/DD').click();
  await save.click();
  await expect(page.getByText('Your profile has been saved.')).toBeVisible();
  await expect(save).toBeDisabled();
  // Loading anew throws away what the open page remembers; the format must come back from where it
  // was saved.
  await page.reload();
  await expect(shown(page).getByRole('button', { name: /^Date format/ })).toHaveText('YYYY/MM/DD');

  // Until the next start, the device knows the password that was typed.
  await press(page, 'Menu');
  await press(page, 'Logout');
  await fillIn(page, email, password);
  await press(page, 'Menu');
  await press(page, 'My profile');
  await press(page, 'Delete my user account');
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByText('Your account has been deleted.')).toBeVisible();
  // After a deletion both fields are empty, whereas a plain logout leaves them filled in, as the
  // sign-in a few lines above can meet them.
  await expect(page.locator('#InputLogin')).toHaveValue('');
  await expect(page.locator('#InputPassword')).toHaveValue('');
  await fillIn(page, email, password);
  await expect(page.getByText('There is no account with this e-mail address.')).toBeVisible();
});

test('a registration is sent once, and survives refusals and a lost network', async ({
  page,
  context,
  simulator,
}) => {
  await page.goto('/');
  await press(page, 'Create an account');
  // The greyed button says what is missing.
  await field(page, 'Last name').click();
  // Playwright would wait for a disabled button until the time is up. With force the tap lands,
  // and the first missing field, not the one last touched, has to get the focus.
  await onSlide(page, 'Next').click({ force: true });
  await expect(field(page, 'First name')).toBeFocused();
  // Two faults at once: an address that already has an account, which only the cloud can tell, and
  // a password unlike its confirmation, which the form tells by itself.
  await fillAll(page, { ...person, 'E-mail address': 'owner@example.com', Password: 'short' });
  await field(page, 'Password (confirmation)').blur();
  await expect(page.getByText('The passwords must be identical')).toBeVisible();
  await fillAll(page, { Password: password });
  await expect(page.getByText('The passwords must be identical')).toBeHidden();
  await onSlide(page, 'Next').click();
  await fillAll(page, site);
  // A phone's keyboard takes half of the window.
  const size = page.viewportSize()!;
  // A ratio of 1 in the next check asks for the whole field, not just an edge of it, to be
  // scrolled into what is left of the window.
  await page.setViewportSize({ ...size, height: 480 });
  await expect(field(page, 'Phone number')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize(size);
  // The back button leads from slide to slide, and asks before all of it is lost.
  await page.goBack();
  await expect(onSlide(page, 'Next')).toBeVisible();
  // On the first slide there is no slide to go back to, so this step would leave the form and
  // brings up the question.
  await page.goBack();
  const question = page.getByRole('alertdialog');
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(field(page, 'First name')).toHaveValue('Ada');
  await onSlide(page, 'Next').click();

  await onSlide(page, 'Confirmation').click();
  // First request of three. The refused address is emptied and the rest of the form is kept, so
  // typing another one is enough to go on.
  await expect(page.getByText('Provided email already exists!')).toBeVisible();
  await expect(field(page, 'E-mail address')).toHaveValue('');
  await fillAll(page, { 'E-mail address': email });
  await onSlide(page, 'Next').click();

  // The request leaves, and no answer comes back.
  await simulator.answer('user/createuser', { delay: 20_000, failures: 1 });
  await onSlide(page, 'Confirmation').click();
  // The network may go only after the second request has arrived. Cut earlier, the tap would just
  // be told that there is no network.
  await expect.poll(async () => (await simulator.requests('user/createuser')).length).toBe(2);
  await context.setOffline(true);
  await expect(page.getByText('The cloud has not answered.')).toBeVisible();
  // Without a network nothing is sent; the count at the end would be four otherwise.
  await onSlide(page, 'Confirmation').click();
  await expect(page.getByText('Please activate network!')).toBeVisible();
  await expect(field(page, 'City')).toHaveValue('Bedford');
  await context.setOffline(false);
  await expect(page.getByText('Please activate network!')).toBeHidden();

  // Two seconds without an answer leave time to see 'Sending…', and the second half of the double
  // click falls into them.
  await simulator.answer('user/createuser', { delay: 2000 });
  await onSlide(page, 'Confirmation').dblclick();
  await expect(onSlide(page, 'Sending…')).toBeVisible();
  await expect(slide(page).getByRole('heading', { name: 'Thank you!' })).toBeVisible();
  // The refused one, the one without an answer, and one for the double click: 1 + 1 + 1 = 3.
  expect(await simulator.requests('user/createuser')).toHaveLength(3);
  // A finished registration can't be stepped back into: the way leads to the login and not to the
  // filled slides.
  await page.goBack();
  await expect(page.locator('app-login:not([inert])')).toBeVisible();
});

test('adding a robot and saving a profile say what went wrong and keep what can be kept', async ({
  page,
  context,
  simulator,
}) => {
  test.slow();
  await signIn(page, 'owner@example.com');
  await press(page, 'Menu');
  await press(page, 'Add another robot');
  const enter = (serial: string, code: string) =>
    fillAll(page, { 'Serial number': serial, 'Validation code': code });
  // Somebody who was too quick corrects himself, and the return key does the rest.
  await onSlide(page, 'Validate').hover();
  // As with the registration, force gets the tap through to a button that isn't ready, and the
  // field to be filled gets the focus.
  await onSlide(page, 'Validate').click({ force: true });
  await expect(field(page, 'Serial number')).toBeFocused();
  // A serial number with a wrong code gets the same words as an unknown one, and the number is
  // emptied.
  await enter('VL204518', 'XXXX');
  await field(page, 'Validation code').press('Enter');
  await expect(page.getByText('No robot has this serial number')).toBeVisible();
  await expect(field(page, 'Serial number')).toHaveValue('');

  const robot = privateRobots.find(({ entityId }) => !entityId)!;
  await enter(robot.serial, robot.code);
  // Nobody is held by a robot that no dealer has sold, or has to type anything twice.
  await simulator.answer('Robot/Find', { status: 200, body: { Name: 'Lawn' }, failures: 1 });
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('This robot has no dealer yet.')).toBeVisible();
  await fillAll(page, { 'Robot name': 'Second', 'Station identifier': 'Shed' });
  // Going back and validating once more must bring back 'Shed', also after a try without network
  // in between.
  await onSlide(page, 'Back').click();
  await expect(field(page, 'Serial number')).toHaveValue(robot.serial);
  await context.setOffline(true);
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('Please activate network!')).toBeVisible();
  await expect(field(page, 'Serial number')).toHaveValue(robot.serial);
  await context.setOffline(false);
  await expect(page.getByText('Please activate network!')).toBeHidden();
  await onSlide(page, 'Validate').click();
  await expect(field(page, 'Station identifier')).toHaveValue('Shed');
  // This refusal is the first request to add the robot; the one whose answer is held back below
  // makes two.
  await simulator.fail('Robot/AddRobot');
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('The cloud could not do this.')).toBeVisible();
  await expect(field(page, 'Robot name')).toHaveValue('Second');
  // The robot is added, but the answer is lost: trying again finds it there.
  await simulator.answer('Robot/AddRobot', { delay: 6000, failures: 1 });
  await onSlide(page, 'Validate').click();
  await expect.poll(async () => (await simulator.requests('Robot/AddRobot')).length).toBe(2);
  // Another request fails meanwhile. The button stays covered all the same.
  await simulator.fail('NotificationMobile/unread');
  await simulator.tell('_push', { text: 'notifications' });
  // The status of the latest such request, or undefined while there is none, which keeps the poll
  // waiting.
  const count = async () => (await simulator.requests('NotificationMobile/unread')).at(-1)?.status;
  await expect.poll(count).toBe(500);
  // The button is pressed while the earlier request is still out. The count stays at two if the
  // tap was swallowed; the short pause gives a wrong third request time to show up.
  await onSlide(page, 'Validate').click({ timeout: 500, force: true });
  await page.waitForTimeout(300);
  expect(await simulator.requests('Robot/AddRobot')).toHaveLength(2);
  await context.setOffline(true);
  await expect(page.getByText('Nobody knows whether this has arrived')).toBeVisible();
  await page.waitForTimeout(1000);
  await context.setOffline(false);
  // The page learns a moment later that the network is back. A tap before that would be answered
  // with the request to activate it.
  await expect.poll(() => page.evaluate(() => navigator.onLine)).toBe(true);
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('The robot has been added.')).toBeVisible();
  await expect(field(page, 'Serial number')).toHaveValue('');

  await press(page, 'Menu');
  // Loading the profile fails once; Retry has to fill the form without leaving the page.
  await simulator.fail('GET /api/user/self/settings');
  await press(page, 'My profile');
  await press(page, 'Retry');
  await expect(field(page, 'First name')).not.toHaveValue('');
  // A field counts as left when the button is tapped.
  await field(page, 'First name').fill('x'.repeat(51));
  await press(page, 'Save');
  await expect(page.getByText('This field should not exceed 50 characters!')).toBeVisible();
  await expect(field(page, 'First name')).toBeFocused();
  // The form refuses 51 characters on its own, one above the limit, so no request may have gone
  // out.
  expect(await simulator.requests('PUT /api/user')).toHaveLength(0);
  // The name is saved, the formats are not: only these are still to be saved.
  await simulator.fail('PUT /api/user/self/settings');
  await field(page, 'First name').fill('Olive');
  await shown(page)
    .getByRole('button', { name: /^Time format/ })
    .click();
  await page.getByText('hh:mm:ss (AM/PM)').click();
  await press(page, 'Save');
  await expect(page.getByText('The cloud could not do this.')).toBeVisible();
  // The second tap needs no new edit: the button must still be live, because part of the changes
  // has not been saved.
  await press(page, 'Save');
  await expect(page.getByText('Your profile has been saved.')).toBeVisible();
  // An account can't be deleted without a network, so the tap gets the message instead of the
  // question.
  await context.setOffline(true);
  await press(page, 'Delete my user account');
  await expect(page.getByText('Please activate network!')).toBeVisible();
});

test("who sees a customer's robot is not told that it was added to his own", async ({ page }) => {
  // Here the robot with an entityId is wanted, the opposite of the other tests: it already has an
  // owner, and staff may look at it.
  const robot = privateRobots.find(({ entityId }) => entityId)!;
  await signIn(page, 'staff@example.com');
  await press(page, 'Menu');
  await press(page, 'Add another robot');
  await fillAll(page, { 'Serial number': robot.serial, 'Validation code': robot.code });
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('This robot belongs to another account.')).toBeVisible();
});

/** Somebody new is one tap away from his first robot. `lid` is what stands under its lid. */
async function nameFirstRobot(page: Page) {
  // Stops on the slide with the name, before the last Validate, so that the caller can first
  // arrange what happens to that request. The window's button is returned as a locator and finds
  // the greeting again should it come back.
  const robot = privateRobots.find(({ entityId }) => !entityId)!;
  const lid = { 'Serial number': robot.serial, 'Validation code': robot.code };
  await signIn(page, 'new@example.com');
  const ok = page.getByRole('dialog').getByRole('button', { name: 'Ok', exact: true });
  await ok.click();
  await fillAll(page, lid);
  await onSlide(page, 'Validate').click();
  await fillAll(page, { 'Robot name': 'Shaun', 'Station identifier': 'Garage' });
  return { lid, ok };
}

test('a first robot whose answer was lost is there all the same, with all that an owner may do', async ({
  page,
}) => {
  test.slow();
  const { ok } = await nameFirstRobot(page);
  // Has to stand before the tap: the robot gets added while its answer doesn't reach the
  // application.
  await loseAnswer(page, /Robot\/AddFirst/);
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('The robot has been added.')).toBeVisible();
  await ok.click();
  await expect(page).toHaveURL('/robots-list');
  await expect(shown(page).getByText('Shaun').first()).toBeVisible();
  // The greeting is for somebody without a robot. That it stays away shows that the application
  // has taken note of the new one.
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

for (const end of ['when that comes back', 'for who adds it once more'])
  test(`a first robot whose answer was lost with the network is there ${end}`, async ({
    page,
    context,
  }) => {
    test.slow();
    const { ok: welcome, lid } = await nameFirstRobot(page);
    // The order makes the case: the request reaches the cloud, then the network goes, then the
    // page gets its failure. Aborting first would let the application ask again while the network
    // is still there.
    await page.route(/Robot\/AddFirst/, async (route) => {
      await route.fetch();
      await context.setOffline(true);
      await route.abort();
    });
    await onSlide(page, 'Validate').click();
    await expect(page.getByText('Nobody knows whether this has arrived')).toBeVisible();
    await press(page, 'Menu');
    await press(page, 'My robot');
    // Leaves in spite of the unsaved form, so that nothing typed there can help later.
    await page.getByRole('button', { name: 'Quit' }).click();
    // As far as the device knows there is still no robot, so the greeting comes back.
    await expect(welcome).toBeVisible();
    // Either the network returns and the list finds the robot without a tap, or the same robot is
    // entered again and its second adding has to end as a success, not as a refusal.
    if (end === 'when that comes back') {
      await context.setOffline(false);
    } else {
      await welcome.click();
      await fillAll(page, lid);
      await context.setOffline(false);
      await expect.poll(() => page.evaluate(() => navigator.onLine)).toBe(true);
      await onSlide(page, 'Validate').click();
      await expect(page.getByText('The robot has been added.')).toBeVisible();
      await welcome.click();
    }
    await expect(shown(page).getByText('Shaun').first()).toBeVisible();
    // The greeting must go by itself in the first case; in the second it was tapped away.
    await expect(welcome).toBeHidden();
    // What only an owner may do.
    await expect(button(page, /^Parameters/)).toBeVisible();
  });

test('whoever loses the cloud right after adding the first robot goes on, also after a restart', async ({
  page,
  simulator,
}) => {
  test.slow();
  const { ok } = await nameFirstRobot(page);
  // The cloud is closed after it has added the robot and before its answer is handed over. So the
  // application hears of the success, and whatever it asks next fails.
  await page.route(/Robot\/AddFirst/, async (route) => {
    const response = await route.fetch();
    await simulator.answer('/api', { close: true });
    await route.fulfill({ response });
  });
  await onSlide(page, 'Validate').click();
  await expect(page.getByText('The robot has been added.')).toBeVisible();
  await ok.click();
  await press(page, 'Menu');
  await press(page, 'My robot');
  await expect(page).toHaveURL('/robots-list');
  // A restart forgets what was only in memory. That the address stays shows that the device still
  // knows there is a robot.
  await page.reload();
  await expect(page).toHaveURL('/robots-list');
  await simulator.heal('/api');
  // Nobody taps after the cloud is back: the application has to try again by itself, which the
  // longer time allows for.
  await expect(shown(page).getByText('Shaun').first()).toBeVisible({ timeout: 15_000 });
  await expect(button(page, /^Parameters/)).toBeVisible();
});

test('edits of a profile outlive a cloud that is being updated, and are asked for on every way out', async ({
  page,
  simulator,
}) => {
  test.slow();
  await signIn(page, 'owner@example.com');
  await press(page, 'Menu');
  await press(page, 'My profile');
  const name = field(page, 'First name');
  // An empty field means that the profile is still loading, and its arrival could write over an
  // edit made too early.
  await expect(name).not.toHaveValue('');
  await name.fill('Olive');

  // What nobody has asked for fails without a word.
  await simulator.answer('NotificationMobile/unread', { status: 503 });
  await simulator.tell('_push', { text: 'notifications' });
  const count = async () => (await simulator.requests('NotificationMobile/unread')).at(-1)?.status;
  // Waits until the background request has really failed, so that its failure lies before the save
  // that follows.
  await expect.poll(count).toBe(503);
  // One refusal, met by the save. The edit must still be there when Retry has been tapped.
  await simulator.answer('PUT /api/user', { status: 503, failures: 1 });
  await press(page, 'Save');
  await expect(page.getByText('The servers are being updated')).toBeVisible();
  // The second tap of an impatient finger leads no further.
  await button(page, 'Retry').dblclick();
  await expect(name).toHaveValue('Olive');

  const question = page.getByText('quit without save');
  // Another page, the very page that is open, and signing out: three ways out that have to ask the
  // same question, and Cancel must keep 'Olive' each time.
  for (const way of ['Documentation', 'My profile', 'Logout']) {
    await press(page, 'Menu');
    await press(page, way);
    await expect(question).toBeVisible();
    await page.getByRole('button', { name: 'Cancel', exact: true }).click();
    await expect(question).toBeHidden();
    await expect(name).toHaveValue('Olive');
  }
  // The listener is set before the page is closed, or the browser's question could come and go
  // unheard. Dismissing it keeps the page open for the rest of the test.
  const browserAsks = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  await (await browserAsks).dismiss();
  // Without scripts the next page can't be loaded, though leaving was agreed to. Reload is then
  // one more way to lose the edit and has to ask as well.
  await page.route('**/*.js', (route) => route.abort());
  await press(page, 'Menu');
  await press(page, 'Documentation');
  await page.getByRole('button', { name: 'Quit', exact: true }).click();
  await page.getByRole('button', { name: 'Reload' }).click();
  await expect(question).toBeVisible();
  await page.getByRole('button', { name: 'Cancel', exact: true }).click();
  await expect(name).toHaveValue('Olive');
  await page.unroute('**/*.js');

  // A window asks for itself: what lies below it stays.
  await press(page, /^Change (my|your) password$/);
  const password = page.locator('user-password');
  await password.locator('input:visible').first().fill('robots');
  await password.locator('input:visible').nth(1).fill('twelve-letters');
  // Close button, Escape and the back button are tried in turn. Two are called off and leave the
  // window, so its count stays 1; the last is confirmed and makes it 0, while the profile below
  // keeps its own edit.
  for (const [way, answer] of [
    [() => password.getByRole('button', { name: 'Close' }).click(), 'Cancel'],
    [() => page.keyboard.press('Escape'), 'Cancel'],
    [() => page.goBack(), 'Quit'],
  ] as const) {
    await way();
    await page.getByRole('alertdialog').getByRole('button', { name: answer }).click();
    await expect(password).toHaveCount(answer === 'Quit' ? 0 : 1);
  }
  await expect(name).toHaveValue('Olive');

  // The pattern ends after the number of the user, so the save of the person loses its answer and
  // the request for the settings isn't touched. The change has arrived, and has to be reported as
  // saved.
  await loseAnswer(page, /api\/user\/\d+$/);
  await press(page, 'Save');
  await expect(page.getByText('Your profile has been saved.')).toBeVisible();
  await press(page, 'Menu');
  await press(page, 'Logout');
  // Whoever comes next doesn't read the password.
  await expect(page.locator('#InputPassword')).toHaveValue('robots');
  const eye = page.getByRole('button', { name: 'Show', exact: true });
  await expect(eye).toBeHidden();
  // A password that was filled in can't be shown. Once the field has been emptied, what is in it
  // was typed by whoever sits there, and the button to show it appears.
  await page.locator('#InputPassword').fill('');
  await page.locator('#InputPassword').fill('mine');
  await expect(eye).toBeVisible();
});
