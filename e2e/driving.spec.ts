/*
 * Drives a simulated robot by touch, by mouse and by the button of a fault dialog, and checks on
 * the robot's side that it stops when it has to. Each test opens the page through
 * RemoteControl.open; the usual round is then drive, expectStop with the event under test, lift
 * and isReady, which leaves the page fit for the next round. simulator.link creates the conditions
 * on the line, while remote.commands and simulator.linkLog tell what arrived and when. A start
 * time is taken before an event wherever earlier messages must not count. Tests that switch the
 * watchdog off do so before opening the page, so that a stop can't be the robot's own doing.
 */
import type { Locator } from '@playwright/test';
import { press } from './support/screen';
import { RemoteControl } from './support/remote-control';
import { expect, test } from './support/test';

// Driving takes its time, and a busy machine takes more.
test.describe.configure({ timeout: 90_000 });

test('whatever takes the thumb or the view away stops the robot @tablet', async ({
  page,
  simulator,
}) => {
  const remote = await RemoteControl.open(page, simulator);
  // Overrides what the document says of itself and sends the matching event by hand, so the page
  // believes it is hidden while the test can go on using it. The property is configurable because
  // it is defined a second time to undo this.
  const hide = (hidden: boolean) =>
    page.evaluate((isHidden) => {
      Object.defineProperty(document, 'hidden', { value: isHidden, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, hidden);
  /** As each dialog and each modal does. */
  const cover = (inert: boolean) =>
    page
      .locator('app-pages')
      .evaluate((pages, isInert) => void pages.toggleAttribute('inert', isInert), inert);
  const size = page.viewportSize()!;
  const turned = { width: size.height, height: size.width };
  // Each entry has a name, the act that must stop the robot and, where the act leaves something
  // behind, a way to undo it. An act without a third part needs no more than the lifted thumb.
  const reasons: [string, () => Promise<unknown>, (() => Promise<unknown>)?][] = [
    ['a lifted thumb', () => remote.lift()],
    ['a second finger on the stick', () => remote.secondFingerOnStick()],
    ['a touch on the picture', () => remote.touchPicture()],
    [
      'another state',
      () => simulator.link({ state: 'setup' }),
      () => simulator.link({ state: 'ready' }),
    ],
    ['a second phone', () => simulator.link({ controller: 'other' }), () => press(page, 'Refresh')],
    ['something above the page', () => cover(true), () => cover(false)],
    [
      'a fault and its dialog',
      () => simulator.link({ fault: 'Bumper' }),
      () => page.getByRole('button', { name: /^ok$/i }).click(),
    ],
    ['a window that loses the focus', () => page.evaluate(() => dispatchEvent(new Event('blur')))],
    ['a hidden application', () => hide(true), () => hide(false)],
    ['a turned screen', () => page.setViewportSize(turned), () => page.setViewportSize(size)],
  ];
  for (const [reason, act, undo] of reasons) {
    await test.step(reason, async () => {
      await remote.drive();
      await remote.expectStop(act);
      // The finger is lifted before the undoing, even where the act has already lifted it.
      // Otherwise a thumb still resting on the stick could blur whether the page is ready again or
      // simply goes on driving.
      await remote.lift();
      await undo?.();
      // Waiting for readiness here keeps one reason from spoiling the next, since they all share
      // one page.
      await remote.isReady();
    });
  }
});

test("the open status strip is in nobody's way @tablet", async ({ page, simulator }) => {
  const remote = await RemoteControl.open(page, simulator);
  // The strip is opened anew in each round, because driving closes it: at the end of a round its
  // content must be inert again.
  for (const stop of [() => remote.lift(), () => remote.touchPicture()]) {
    await press(page, 'More');
    await expect(page.locator('remote-status-bar .content:not([inert])')).toBeVisible();
    await remote.drive();
    await remote.expectStop(stop);
    await remote.lift();
    await expect(page.locator('remote-status-bar .content[inert]')).toHaveCount(1);
  }
});

test('a robot that frees itself stops for a touch anywhere @tablet', async ({
  page,
  simulator,
}) => {
  // Without the watchdog the simulated robot keeps its last speed, so a stop seen below has to
  // come from the touch or from the end of the manoeuvre.
  await simulator.link({ watchdog: false });
  const remote = await RemoteControl.open(page, simulator);
  const faults = page.getByRole('alertdialog');
  // The limit of a second lets an attempt fail soon when a place isn't on screen; the test step
  // then begins a new attempt while there is still time for one. A place at x 100 with a width of
  // 80 is touched at x 140.
  const middleOf = async (place: Locator) => {
    const { x, y, width, height } = (await place.boundingBox({ timeout: 1000 }))!;
    return [x + width / 2, y + height / 2] as const;
  };
  const places: [string, Locator][] = [
    ['the stick', page.locator('custom-joystick .area')],
    ['the title', page.getByRole('heading', { name: 'Robot Remote Control' })],
    ['the status strip', page.locator('#TopCenterControl')],
    ['the message', page.getByText('Robot is auto moving')],
  ];
  for (const [name, place] of places) {
    // The whole sequence can be repeated: each attempt reports the faults anew and takes its own
    // start time, so commands of a failed attempt don't count in the next.
    const stopThere = async () => {
      await simulator.link({ fault: 'Long Collision,Bumper' });
      await expect(faults).toContainText('Long Collision');
      await expect(faults).toContainText('Bumper');
      const start = Date.now();
      await faults.getByRole('button', { name: 'Go Backward' }).click();
      const steps = async () =>
        (await remote.commands(start)).filter(({ linear }) => linear === -0.3).length;
      // One step backward must have arrived before the finger comes, or the touch would prove
      // nothing. The short interval matters as the movement is over after ten steps.
      await expect.poll(steps, { intervals: [100] }).toBeGreaterThan(0);
      await remote.expectStop(async () => page.touchscreen.tap(...(await middleOf(place))));
      // It ends by itself after ten.
      expect(await steps()).toBeLessThan(10);
      expect((await simulator.linkLog()).speed).toEqual({ left: 0, right: 0 });
    };
    // On a busy machine the finger may come too late.
    await test.step(name, () => expect(stopThere).toPass({ timeout: 40_000 }));
  }
  // After all the interrupted manoeuvres the stick must still work as usual.
  await remote.drive();
  await remote.lift();
});

for (const units of ['Metric', 'Imperial']) {
  test(`nothing drives faster than its owner allows: ${units}`, async ({ page, simulator }) => {
    const user = 'Navigation/UserParameters';
    // The limits are stored in the robot before the page is opened, so they are in place whenever
    // the page reads them.
    await simulator.ask('setparams', { [`${user}/UnitSystem`]: units });
    await simulator.ask('setparams', { [`${user}/NormalSpeed`]: 0.25 });
    const remote = await RemoteControl.open(page, simulator);
    // Collects the different speeds of the whole test, leaving out 0 because Boolean drops it.
    // Commands of 0, 0.25, 0.25 and 0 give a set with 0.25 alone, so a single faster command would
    // show up as a second entry.
    const speeds = async () =>
      new Set((await remote.commands()).map(({ linear }) => linear).filter(Boolean));
    // The stick is pushed all the way; up is negative on the screen and forward for the robot. The
    // full push has to arrive as exactly the allowed 0.25, in both systems of units.
    await remote.push(0, -1);
    await expect.poll(speeds).toEqual(new Set([0.25]));
    await remote.lift();
    await simulator.link({ fault: 'Long Collision' });
    await page.getByRole('button', { name: 'Go Backward' }).click();
    // The limit holds for the button in the dialog, too: where the test above sees it send -0.3,
    // only -0.25 may arrive here. The 0.25 from the stick is still in the set, as the log is read
    // from the beginning.
    await expect.poll(speeds).toEqual(new Set([0.25, -0.25]));
  });
}

test('a phone from which control was taken moves nothing until it takes it back', async ({
  page,
  simulator,
}) => {
  await simulator.link({ watchdog: false });
  const remote = await RemoteControl.open(page, simulator);
  await remote.drive();
  await remote.expectStop(() => simulator.link({ controller: 'other' }));
  await remote.lift();
  await expect(page.getByText('Another phone drives this robot.')).toBeVisible();
  const start = Date.now();
  await remote.push();
  // Ten moves in about a second, with the thumb going sideways between 0 and 0.1 so that each
  // differs from the one before and can't be passed over as no movement.
  for (let step = 0; step < 10; step++) {
    await remote.move(0.1 * (step % 2), -0.5);
    await page.waitForTimeout(100);
  }
  // Commands that say 0 are tolerated, as they move nothing; one other speed is enough to fail.
  expect((await remote.commands(start)).filter(({ linear }) => linear !== 0)).toEqual([]);
  await remote.lift();

  // Who opens the page anew doesn't take it, either, and hears the "ready" of the other phone once more.
  await press(page, 'Back');
  await press(page, 'Remote Control');
  await expect(page.getByText('Another phone drives this robot.')).toBeVisible();
  // Opening the page again must not disturb the other phone, whose state "ready" is still the one
  // the robot has.
  expect((await simulator.linkLog()).state).toBe('ready');
  await press(page, 'Refresh');
  await remote.isReady();
  await remote.drive();
  // Its last will ends what it has begun.
  await simulator.link({ gone: true });
  const speed = async () => (await simulator.linkLog()).speed;
  await expect.poll(speed, { timeout: 20_000 }).toEqual({ left: 0, right: 0 });
});

test('a mouse drives, too', async ({ page, simulator }) => {
  const remote = await RemoteControl.open(page, simulator);
  const { x, y, width } = (await page.locator('custom-joystick .area').boundingBox())!;
  // The pointer starts in the middle of the stick, whose area is taken to be as high as it is
  // wide. Going up to a quarter of the width is half of the way to the edge, and the ten steps
  // produce the moves in between that a real mouse would.
  await page.mouse.move(x + width / 2, y + width / 2);
  await page.mouse.down();
  await page.mouse.move(x + width / 2, y + width / 4, { steps: 10 });
  await page.waitForTimeout(1000);
  // Gives undefined as long as there is no command at all, which fails both comparisons below.
  const last = async () => (await remote.commands()).at(-1)?.linear;
  expect(await last()).toBeGreaterThan(0);
  await page.mouse.up();
  await expect.poll(last).toBe(0);
});

test('nothing old reaches the robot when the link comes back @tablet', async ({
  page,
  simulator,
}) => {
  // The robot of this test never stops by itself.
  await simulator.link({ watchdog: false });
  const remote = await RemoteControl.open(page, simulator);
  const isStill = async () => {
    await expect.poll(async () => (await simulator.linkLog()).speed).toEqual({ left: 0, right: 0 });
  };
  // Stands for a thumb that stays on the stick during a disturbance. The position is repeated
  // every 100 ms, so the page has constant occasion to send something that it shouldn't.
  const keepMoving = async (ms: number) => {
    for (const end = Date.now() + ms; Date.now() < end;) {
      await remote.move(0, -0.5);
      await page.waitForTimeout(100);
    }
  };

  await test.step('a robot that says nothing more', async () => {
    await remote.drive();
    // The connection stays open here and only the robot's messages cease, so the page has to draw
    // its own conclusion from the silence and send the stop.
    await remote.expectStop(() => simulator.link({ silent: true }));
    await remote.lift();
    await simulator.link({ silent: false });
    await remote.isReady();
  });

  await test.step('a Wi-Fi that holds everything back for a while', async () => {
    await remote.drive();
    await simulator.link({ stall: true });
    await keepMoving(4000);
    // Taken while the line is still blocked, so that whatever was held back and arrives in a burst
    // afterwards is part of the count.
    const start = Date.now();
    await simulator.link({ stall: false });
    await keepMoving(1000);
    const commands = await remote.commands(start);
    // At most the two seconds until the silence was noticed.
    expect(commands.filter((command) => command.linear !== 0).length).toBeLessThanOrEqual(5);
    // The last word must be a stop, although the thumb is still pushing the stick forward.
    expect(commands.at(-1)).toMatchObject({ linear: 0, angular: 0 });
    await isStill();
    await remote.lift();
    await remote.isReady();
  });

  await test.step('a connection that is cut', async () => {
    await remote.drive();
    await simulator.link({ cut: true, refuse: true });
    await keepMoving(1500);
    // With the connection cut and new ones refused, the phone can't reach the robot, so this stop
    // has to come about without it.
    await isStill();
    const start = Date.now();
    await simulator.link({ refuse: false });
    // The thumb has never left the stick, and yet the returning link must not set the robot in
    // motion. Commands have to arrive, but they may all be zero only; a new movement takes a lift
    // and a new touch, as the next lines do.
    await keepMoving(3000);
    await remote.isReady();
    const commands = await remote.commands(start);
    expect(commands.length).toBeGreaterThan(0);
    expect(commands.filter(({ linear, angular }) => linear !== 0 || angular !== 0)).toEqual([]);
    await remote.lift();
    await remote.drive();
    await remote.lift();
  });

  await test.step('a robot that another phone has taken meanwhile', async () => {
    await remote.drive();
    await simulator.link({ cut: true, refuse: true });
    await remote.lift();
    await simulator.link({ controller: 'other' });
    const state = async () => (await simulator.linkLog()).state;
    // The other phone must have brought the robot to "ready" before the link returns; otherwise
    // the check at the end couldn't tell whether this phone has changed the state.
    await expect.poll(state).toBe('ready');
    const start = Date.now();
    await simulator.link({ refuse: false });
    await expect(page.getByText('Another phone drives this robot.')).toBeVisible();
    // Losing the focus is one of the reasons to stop a robot. As it now belongs to another phone,
    // it must not lead to a message here.
    await page.evaluate(() => dispatchEvent(new Event('blur')));
    const { messages } = await simulator.linkLog();
    const commands = messages.filter(
      ({ time, topic }) => time >= start && /remotecontrol|io\/drive/.test(topic),
    );
    // The end of its own remote control, which is no longer there.
    expect(commands.map(({ body }) => body)).toEqual([0]);
    expect(await state()).toBe('ready');
    await press(page, 'Refresh');
    await remote.isReady();
  });

  await test.step('the way back to the menu', async () => {
    await remote.drive();
    // Taken before the thumb is lifted, so that the zero found below belongs to leaving the page
    // and not to an earlier step of this test.
    const start = Date.now();
    await remote.lift();
    await press(page, 'Back');
    const stops = async () =>
      (await simulator.linkLog('remotecontrol/')).messages.filter(
        ({ time, body }) => time >= start && body === 0,
      );
    await expect.poll(async () => (await stops()).length).toBeGreaterThan(0);
    await isStill();
    expect((await simulator.linkLog()).state).toBe('stopped');
  });
});

/**
 * Three ways for a phone to disappear without being able to take its leave. Each act gets the
 * remote control, from which it takes the page, the freezing or the simulator.
 */
const ends: [string, (remote: RemoteControl) => Promise<unknown>][] = [
  ['an application that is killed', ({ page }) => page.close()],
  ['a page that is frozen for good', (remote) => remote.freeze()],
  ['a phone that is out of range', (remote) => remote.simulator.link({ gone: true })],
];
for (const [end, act] of ends) {
  test(`the robot is stopped for ${end} @tablet`, async ({ page, simulator }) => {
    await simulator.link({ watchdog: false });
    const remote = await RemoteControl.open(page, simulator);
    await remote.drive();
    // The first drive command names the client that sent it and the time from which a stop counts.
    // The name is needed because the stop is looked for under the topic of this one client.
    const { client, time: start } = (await simulator.linkLog('io/drive')).messages[0];
    await act(remote);
    // Asks only the simulator, so it works even when the page has been closed. It gives the first
    // 0 since driving began, or undefined, which keeps the poll going.
    const stop = async () =>
      (await simulator.linkLog(`remotecontrol/${client}`)).messages.find(
        ({ time, body }) => time >= start && body === 0,
      );
    await expect.poll(stop, { timeout: 20_000 }).toBeTruthy();
    const { messages } = await simulator.linkLog();
    const will = (await stop())!;
    // The last message of whatever kind before the stop is the last sign of life. With a sign at
    // 12,000 ms and the stop at 17,000 ms the gap is 5,000 ms; from 8,000 on the robot would have
    // driven on unattended for too long.
    const lastSign = messages.filter(({ time }) => time < will.time).at(-1)!;
    expect(will.time - lastSign.time).toBeLessThan(8000);
    await expect.poll(async () => (await simulator.linkLog()).speed).toEqual({ left: 0, right: 0 });
  });
}
