import { RemoteControl } from './support/remote-control';
import { expect, test } from './support/test';

test('whatever takes the thumb or the view away stops the robot @tablet', async ({
  page,
  simulator,
}) => {
  test.slow();
  const remote = await RemoteControl.open(page, simulator);
  const hide = (hidden: boolean) =>
    page.evaluate((isHidden) => {
      Object.defineProperty(document, 'hidden', { value: isHidden, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, hidden);
  const size = page.viewportSize()!;
  const turned = { width: size.height, height: size.width };
  const reasons: [string, () => Promise<unknown>, (() => Promise<unknown>)?][] = [
    ['a lifted thumb', () => remote.lift()],
    ['a second finger on the stick', () => remote.secondFingerOnStick()],
    ['a touch on the picture', () => remote.touchPicture()],
    [
      'another state',
      () => simulator.link({ state: 'setup' }),
      () => simulator.link({ state: 'ready' }),
    ],
    ['a second phone', () => simulator.link({ controller: 'other' })],
    ['a window that loses the focus', () => page.evaluate(() => dispatchEvent(new Event('blur')))],
    ['a hidden application', () => hide(true), () => hide(false)],
    ['a turned screen', () => page.setViewportSize(turned), () => page.setViewportSize(size)],
  ];
  for (const [reason, act, undo] of reasons) {
    await test.step(reason, async () => {
      await remote.drive();
      await remote.expectStop(act);
      await remote.lift();
      await undo?.();
      await remote.isReady();
    });
  }
});
