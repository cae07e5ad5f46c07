/*
 * Drives the sample controls of a gallery by touch, mouse and keys, and checks what a person or a
 * screen reader is told. A test usually goes to one section through `open`, picks a sample by its
 * id, acts on it and reads the sample's `output` through `told`. Roles, styles and measured boxes
 * cover what that output can't tell. The last three tests load the whole gallery instead and look
 * at names, cut-off text and animations. Steps on one opened page share its state, so an
 * expectation can depend on the steps before it.
 */
import type { Locator, Page } from '@playwright/test';
import { drag, LONG_PRESS, pointer, type Pointer } from './support/gestures';
import { expect, test } from './support/test';

const pointers: Pointer[] = ['touch', 'mouse'];

/** Opens a section of the gallery; gives its samples by id. */
async function open(page: Page, section: string): Promise<(id: string) => Locator> {
  await page.goto(`/gallery/${section}`);
  // The first sample stands for a rendered section. Reads that don't retry, such as the `all()`
  // calls below, would find nothing on a page that is still empty.
  await page.locator('app-sample').first().waitFor();
  return (id) => page.locator(`app-sample#${id}`);
}

/**
 * The text is expected as JSON: a bare number such as 35, an object, or a string still in its
 * quotes, as in "C". Some samples have no `output` until the control first reports, so a count of
 * 0 means that nothing was told.
 */
const told = (sample: Locator) => sample.locator('output');

// The `plain` rows fit a track of 300 pixels for 0 to 100, or 3 pixels a unit: 120 is its first
// value of 40, 138 gives 46, and 400 lies beyond the end and gives 100. In `bands`, 50 and 55 both
// give 35, since a finger may end between two steps.
test.describe('slider', () => {
  /** Where on the track the finger ends, and what the slider says then. */
  const moves: [sample: string, start: number, position: number, value: string][] = [
    ['plain', 120, 138, '{"value":46}'],
    ['plain', 120, 400, '{"value":100}'],
    ['bands', 20, 43, '30'],
    ['bands', 20, 55, '35'],
    ['bands', 20, 50, '35'],
    ['halves', 75, 101, '0'],
    ['halves', 75, 0, '-10'],
  ];
  for (const kind of pointers) {
    test(`gives whole steps by ${kind}`, async ({ page }) => {
      const sample = await open(page, 'slider');
      // The rows run one after another on the same page, so from its second row on a sample no
      // longer stands at its first value.
      for (const [name, start, position, value] of moves) {
        const slider = sample(name).getByRole('slider');
        // Positions in `moves` count from the start of the track, but `drag` takes them within the
        // slider element, where the track begins 12 pixels in. So 120 to 138 becomes 132 to 150.
        const margin = 12;
        await drag(
          slider,
          kind,
          { x: start + margin, y: 28 },
          { x: position + margin, y: 28 },
          name === 'bands' ? 1 : 2,
        );
        await expect(told(sample(name)), `${name} at ${position}`).toHaveText(value);
      }
    });
  }

  test('tells when a finger is on it; a tap moves nothing, a locked one does nothing', async ({
    page,
  }) => {
    const sample = await open(page, 'slider');
    const slider = sample('plain').getByRole('slider');
    // Pixel 250 is 238 on the track, which would make about 79 if a tap set the value. It has to
    // stay at 40.
    await slider.tap({ position: { x: 250, y: 28 } });
    await expect(sample('plain')).toContainText('Nobody touches it');
    await expect(slider).toHaveAttribute('aria-valuenow', '40');
    await page.mouse.down();
    await expect(sample('plain')).toContainText('Nobody touches it');
    await page.mouse.up();
    const locked = sample('locked').getByRole('slider');
    await drag(locked, 'mouse', { x: 100, y: 28 }, { x: 200, y: 28 });
    await expect(told(sample('locked'))).toHaveCount(0);
  });

  test('keeps its value while a finger on it scrolls the page', async ({ page }) => {
    const sample = await open(page, 'slider');
    const slider = sample('plain').getByRole('slider');
    // The finger goes 88 pixels up and only 6 aside. At 3 pixels a unit those 6 would make 42, so
    // a slider that takes the sideways part of a scroll fails here.
    await drag(slider, 'touch', { x: 250, y: 28 }, { x: 256, y: -60 });
    await expect(slider).toHaveAttribute('aria-valuenow', '40');
    // Playwright's own touchscreen offers only a tap, so the moves go to the browser as raw
    // DevTools events. Such a session exists only in Chromium.
    const browser = await page.context().newCDPSession(page);
    // Plays one touch through the offsets in `ways`, ends it as told and expects the value still
    // at 40. Offsets count from the start of the touch, not from the point before: `[1, 40], [1,
    // 80]` goes down by 40 pixels twice.
    const slide = async (end: 'touchEnd' | 'touchCancel', ...ways: [number, number][]) => {
      // Measured anew for each touch, because the one before may have scrolled the page and these
      // events take viewport coordinates.
      const { x, y } = (await slider.boundingBox())!;
      const touch = (type: 'touchStart' | 'touchMove', [aside, along]: [number, number]) =>
        browser.send('Input.dispatchTouchEvent', {
          type,
          touchPoints: [{ x: x + 250 + aside, y: y + 28 + along }],
        });
      await touch('touchStart', [0, 0]);
      for (const way of ways) await touch('touchMove', way);
      await browser.send('Input.dispatchTouchEvent', { type: end, touchPoints: [] });
      await expect(slider).toHaveAttribute('aria-valuenow', '40');
    };
    // A thumb that trembles before it scrolls, and the gesture for "back".
    await slide('touchEnd', [1, 0], [1, 40], [1, 80]);
    // Here the finger does move along the track, by 60 pixels or 20 units, but the touch is
    // cancelled instead of lifted. That must leave 40 and not 60.
    await slide('touchCancel', [20, 0], [60, 0]);
    await expect(sample('plain')).toContainText('Nobody touches it');
  });

  test('follows the keys through its bands', async ({ page }) => {
    const sample = await open(page, 'slider');
    const slider = sample('bands').getByRole('slider');
    await slider.focus();
    // The step depends on the band: 2.5 up to 30 and 5 beyond it. On the way back from 35 the same
    // values have to come up. Each row starts from the value that the row before has left.
    for (const [key, value] of [
      ['ArrowRight', '27.5'],
      ['ArrowRight', '30'],
      ['ArrowRight', '35'],
      ['ArrowLeft', '30'],
      ['ArrowLeft', '27.5'],
      ['End', '100'],
      ['Home', '20'],
    ]) {
      await page.keyboard.press(key);
      await expect(told(sample('bands'))).toHaveText(value);
    }
  });
});

test.describe('time picker', () => {
  const row = 40;
  // Positive `rows` drag the finger up, to later entries. One row by mouse goes from y 60 to 20.
  // By touch the extra 12 pixels make it 8, and the wheel has to settle on the same entry from
  // there. `Math.sign` keeps the surplus in the direction of the drag, so minus one row ends at
  // 112.
  const turn = (wheel: Locator, kind: Pointer, rows: number) => {
    // A wheel that follows the finger exactly stops between two entries.
    const way = rows * row + Math.sign(rows) * (kind === 'touch' ? 12 : 0);
    return drag(wheel, kind, { x: 22, y: 60 }, { x: 22, y: 60 - way }, 12);
  };

  for (const kind of pointers) {
    test(`reports what its wheels show, turned by ${kind}`, async ({ page }) => {
      const sample = await open(page, 'time-picker');
      const wheels = (name: string) => sample(name).getByRole('slider');
      await expect(told(sample('minutes'))).toHaveCount(0);

      // From 2:10 to the first hour: the minutes now start at 30 and keep their place, the eleventh.
      await turn(wheels('minutes').first(), kind, -1);
      // In minutes: 1:40 is 60 + 40. The eleventh entry is 10 in a list from 0 and 40 in a list
      // from 30.
      await expect(told(sample('minutes'))).toHaveText('100');
      await expect(wheels('minutes').nth(1)).toHaveAttribute('aria-valuetext', '40');

      // 1:29:45 to 1:30, which has no second but its first.
      await turn(wheels('seconds').nth(1), kind, 1);
      // In seconds: 1:30 is 3600 + 1800. With the 45 seconds kept it would be 5445.
      await expect(told(sample('seconds'))).toHaveText('5400');
      await expect(wheels('seconds').nth(2)).toHaveAttribute('aria-valuetext', '00');

      await turn(wheels('locked').first(), kind, 1);
      await expect(told(sample('locked'))).toHaveCount(0);
    });
  }

  test('turns by keys; the minutes keep their place in each new list', async ({ page }) => {
    const sample = await open(page, 'time-picker');
    const hours = sample('period').getByRole('slider', { name: 'hour' });
    await expect(hours).toHaveAttribute('aria-valuetext', '08');
    await hours.press('ArrowDown');
    // Nine hours are 540 minutes, so `ArrowDown` goes to the next later hour.
    await expect(told(sample('period'))).toHaveText('540');
    await hours.press('End');
    // At 15:00 only the full hour is left.
    await expect(told(sample('period'))).toHaveText('900');
  });
});

test('gauge lights its slots and moves its mark as far as the value', async ({ page }) => {
  const sample = await open(page, 'gauge');
  const amount = page.getByRole('slider', { name: 'Amount' });
  // Counts the slots whose background isn't the grey of an unlit one. `evaluateAll` reads just
  // once, which is why the check below polls it until the slots have caught up with the value.
  const lit = () =>
    sample('speed')
      .locator('.speed-slot')
      .evaluateAll(
        (slots) =>
          slots.filter((slot) => getComputedStyle(slot).backgroundColor !== 'rgb(230, 230, 230)')
            .length,
      );
  const mark = page.locator('custom-gauge .indicator').first();
  // The slots fit one for each 5 percent and one more, up to 20: 50 gives 11, 95 and 100 both give
  // 20, and 0 is the exception with none. The speeds agree with `toFixed(1)`: 0.05 becomes 0.1,
  // but 0.95 is stored slightly lower and becomes 0.9. Rows with `undefined` leave the mark
  // unchecked.
  for (const [percent, slots, speed, offset] of [
    [0, 0, '0.0', '-72px'],
    [5, 2, '0.1', undefined],
    [50, 11, '0.5', '2px'],
    [95, 20, '0.9', undefined],
    [100, 20, '1.0', '73px'],
  ] as const) {
    await amount.fill(String(percent));
    await expect.poll(lit, `slots at ${percent}`).toBe(slots);
    await expect(sample('speed').locator('.speed span')).toHaveText(speed);
    if (offset) await expect(mark).toHaveCSS('translate', offset);
  }
});

test('press button turns on and off; a bar tells its share with one decimal', async ({ page }) => {
  await open(page, 'bars');
  const [button, bar] = [page.getByRole('switch').first(), page.getByRole('progressbar').nth(1)];
  await button.tap();
  await expect(button).toHaveText('On');
  await expect(page.locator('#press-button output')).toHaveText('true');
  await button.press(' ');
  await expect(button).toHaveText('Off');
  await expect(page.locator('#press-button output')).toHaveText('false');
  await expect(bar).toHaveText('2.3%');
  await bar.tap();
  // The bar shows a percent sign, but the number that it reports has none.
  await expect(page.locator('output').last()).toHaveText('2.3');
});

test('calendar gives a range from two days, in either order, and moves by keys', async ({
  page,
}) => {
  // Set before the page loads, since the first range and the last day that can be chosen both end
  // at today, 17 July. Only the date stands still; timers go on.
  await page.clock.setFixedTime('2025-07-17T09:00:00+02:00');
  const sample = await open(page, 'dates');
  const range = () =>
    told(sample('range'))
      .textContent()
      .then((text) => JSON.parse(text!) as { start: string; end: string | null });
  const day = (name: string) =>
    sample('range').getByRole('gridcell', { name: `${name} July 2025`, exact: true });

  // Whole days in a zone two hours ahead of UTC, which the browser has to be in: 10 July begins at
  // 22:00 UTC on the 9th, and 17 July ends just before 22:00 UTC. Both days count, hence the 8
  // selected cells.
  await expect.poll(range).toEqual({
    start: '2025-07-09T22:00:00.000Z',
    end: '2025-07-17T21:59:59.999Z',
  });
  await expect(sample('range').getByRole('gridcell', { selected: true })).toHaveCount(8);

  // With a full range in place, a tap starts a new one: the 15th alone, with `end` still null.
  await day('15').tap();
  await expect.poll(range).toEqual({ start: '2025-07-14T22:00:00.000Z', end: null });
  // The second day is earlier than the first, so the 8th becomes the start and the 15th the end.
  // That end is 23:59:00 local time, not the last millisecond of the day as in the first range.
  await day('8').tap();
  await expect.poll(range).toEqual({
    start: '2025-07-07T22:00:00.000Z',
    end: '2025-07-15T21:59:00.000Z',
  });
  await expect(day('8')).toHaveClass(/cell-day-first/);
  await expect(day('15')).toHaveClass(/cell-day-last/);

  // Tomorrow can't be chosen.
  await day('18').tap({ force: true });
  // The forced tap skips Playwright's own check for disabled elements, so it is the calendar that
  // has to ignore it. Had it counted, a new range of a single day would have replaced the 8.
  await expect(sample('range').getByRole('gridcell', { selected: true })).toHaveCount(8);

  // The focus decides where the keys start: from 15 July `PageUp` goes back a month, `ArrowRight`
  // goes on a day, and `Enter` chooses 16 June, whose local midnight is 22:00 UTC on the 15th.
  await day('15').focus();
  await page.keyboard.press('PageUp');
  await expect(sample('range').getByRole('heading')).toHaveText('June 2025');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect.poll(range).toEqual({ start: '2025-06-15T22:00:00.000Z', end: null });
});

test('a moment turns from the own zone to UTC and back', async ({ page }) => {
  const sample = await open(page, 'dates');
  const moment = sample('moments').locator('datetime').first();
  // Each round checks the text and then taps for the next one, so the third text shows that the
  // second tap leads back.
  for (const text of ['14/07/2025 12:00:00', '14/07/2025 10:00:00 (utc)', '14/07/2025 12:00:00']) {
    await expect(moment).toHaveText(text);
    await moment.getByRole('button').tap();
  }
});

test('dropdown floats in its layout and tells the choice', async ({ page }) => {
  const sample = await open(page, 'choices');
  const fields = sample('dropdown').locator('.cd-container');
  const list = page.getByRole('listbox');

  await fields.first().tap();
  // Waited for because the boxes below are measured only once, and a list without its full size
  // would give wrong ones.
  await expect(list).toHaveCSS('height', '140px');
  const [field, below] = [(await fields.first().boundingBox())!, (await list.boundingBox())!];
  // The list hangs 3 pixels below its field. A precision of 0 allows a difference of less than
  // half a pixel.
  expect(below.y).toBeCloseTo(field.y + field.height + 3, 0);
  expect(below.width).toBeCloseTo(field.width, 0);
  await list.getByRole('option', { name: 'Area 3' }).tap();
  await expect(fields.first()).toHaveText('Area 3');
  await expect(told(sample('dropdown'))).toHaveText('{"id":2,"label":"Area 3"}');
  await expect(list).toHaveCount(0);

  // In the corner there is neither room below nor to the right.
  await fields.last().tap();
  const layout = (await sample('dropdown').locator('.layout').boundingBox())!;
  const held = (await list.boundingBox())!;
  expect(held.y + held.height).toBeCloseTo(layout.y + layout.height, 0);
  expect(held.x + held.width).toBeCloseTo(layout.x + layout.width, 0);

  await fields.nth(1).press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(told(sample('dropdown'))).toHaveText('"C"');
});

test('switch tells where it starts and ignores taps while it slides', async ({ page }) => {
  const sample = await open(page, 'choices');
  const cells = sample('switch').locator('switch-selector').first().getByRole('radio');
  await expect(told(sample('switch'))).toHaveText('2');
  // Gives a slide at the start time to end, as the first click below would otherwise be ignored
  // too.
  await page.waitForTimeout(600);
  // Both clicks happen in one go inside the page, so the second comes while the switch still
  // slides to the first cell. Two separate Playwright taps could lie too far apart. The result 0
  // instead of 1 shows that the second was ignored.
  await cells.evaluateAll((all) =>
    all.slice(0, 2).forEach((cell) => (cell as HTMLElement).click()),
  );
  await expect(told(sample('switch'))).toHaveText('0');
  await expect(cells.nth(0)).toBeChecked();
  // Keys mean what they say, however quick they come.
  await cells.nth(0).focus();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowRight');
  await cells.nth(3).press('Enter');
  await expect(told(sample('switch'))).toHaveText('3');
});

test('a switch turns by a tap on its text or a key; a locked one stays', async ({ page }) => {
  const sample = await open(page, 'choices');
  const row = sample('on-off').getByRole('switch', { name: 'Frost protection' });
  await row.getByText('Frost protection').tap();
  await expect(row).toBeChecked();
  await row.press('Enter');
  await expect(row).not.toBeChecked();
  await row.click();
  await expect(told(sample('on-off'))).toHaveText('true');
  for (const locked of await sample('on-off-locked').getByRole('switch').all()) {
    // Read first, because a locked switch may be on or off and only a change would be wrong.
    const state = await locked.getAttribute('aria-checked');
    await locked.tap({ force: true });
    await locked.press(' ');
    await expect(locked).toHaveAttribute('aria-checked', state!);
  }
});

test('toolbar selector steps through its entries or lists them', async ({ page }) => {
  const sample = await open(page, 'choices');
  const selector = sample('toolbar').locator('toolbar-selector').first();
  await selector.getByRole('button', { name: 'Wiesenmeister' }).tap();
  await expect(selector).toContainText('3 / 4');
  await selector.getByText('3 / 4').tap();
  await page.getByRole('menuitem', { name: 'Zander' }).tap();
  await expect(selector).toContainText('4 / 4');
  // `index` counts from 0 and the text from 1, so entry 4 / 4 has index 3.
  await expect(told(sample('toolbar'))).toHaveText('{"label":"Zander","index":3}');
  await expect(selector.getByRole('button')).toHaveCount(2);
});

test('stepper goes on and back, ends or goes round', async ({ page }) => {
  const sample = await open(page, 'stepper');
  // Slides out of use carry `inert`, so this finds the current one.
  const slide = (name: string) => sample(name).locator('.slide:not([inert])');
  const arrow = (name: string, side: 'left' | 'right') =>
    sample(name).locator(`button:has(.fa-chevron-${side})`);

  await expect(arrow('three', 'left')).toBeHidden();
  await arrow('three', 'right').tap();
  await arrow('three', 'right').tap();
  await expect(slide('three')).toHaveText('All is ready.');
  // The text alone would match before the slide has moved in; a ratio of 1 waits until the whole
  // of it is on screen.
  await expect(slide('three')).toBeInViewport({ ratio: 1 });
  await expect(arrow('three', 'right')).toBeHidden();
  await expect(sample('three').locator('.step-ball-filled')).toHaveCount(2);

  await arrow('round', 'left').tap();
  await expect(slide('round')).toHaveText('Parameters');
  await arrow('round', 'right').tap();
  await expect(slide('round')).toHaveText('Type');
});

test('the focus stays where the person is', async ({ page }) => {
  const focused = page.locator(':focus');
  let sample = await open(page, 'text-field');
  const password = page.getByRole('textbox', { name: 'Password' });
  await password.click();
  await page.keyboard.press('End');
  await page.getByRole('button', { name: 'Show' }).tap();
  // `keyboard.type` goes to whatever has the focus. The sign lands at the end of the value only if
  // the tap on `Show` has left both focus and caret in the field.
  await page.keyboard.type('!');
  await expect(password).toHaveValue('robots!');

  sample = await open(page, 'choices');
  const field = sample('dropdown').locator('.cd-container').nth(1);
  await field.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(told(sample('dropdown'))).toHaveText('"C"');
  await expect(field).toBeFocused();

  // Each arrow goes with the press that reaches the end.
  await sample('toolbar').getByRole('button', { name: 'Greenkeeper Nord' }).press('Enter');
  // A focused button that leaves the page takes the focus with it, so the selector has to hand it
  // on to something that stays.
  await expect(focused).toHaveText(/1 \/ 4/);
  sample = await open(page, 'stepper');
  const next = sample('three').locator('.next');
  await next.press('Enter');
  await next.press('Enter');
  await expect(focused).toHaveAccessibleName('Benachbarte Flächen');
  sample = await open(page, 'dates');
  // `..` steps from the icon to its parent, which takes the key. The focus then belongs on a month
  // title such as June 2025.
  await sample('day').locator('.fa-chevron-left').locator('..').press('Enter');
  await expect(focused).toHaveAccessibleName(/^\w+ \d{4}$/);
});

test('what is touched, held and dragged is told as a person does it', async ({ page }) => {
  const sample = await open(page, 'touch');
  const pad = sample('pad').locator('.pad');
  await pad.tap();
  await expect(told(sample('pad'))).toHaveText('"down, up"');
  const { x, y } = (await pad.boundingBox())!;
  const finger = await pointer(page, 'touch');
  await finger.down({ x: x + 40, y: y + 40 });
  // The finger rests before it moves, which makes this a hold followed by a drag. The text
  // expected below has only this gesture, without the tap before it.
  await page.waitForTimeout(LONG_PRESS);
  await finger.move({ x: x + 90, y: y + 40 });
  await finger.up();
  await expect(told(sample('pad'))).toHaveText('"down, hold, move, up"');

  // A mouse that leaves a narrow column still drags it.
  const column = sample('column').locator('.column');
  await drag(column, 'mouse', { x: 3, y: 20 }, { x: 120, y: 40 });
  await expect(told(sample('column'))).toHaveText('"down, move, up"');

  const cell = sample('cell').getByRole('button');
  await cell.tap();
  await expect(told(sample('cell'))).toHaveText('"tap"');
  // `delay` keeps the mouse button down for 600 ms. The release must not add a tap to the hold.
  await cell.click({ delay: 600 });
  await expect(told(sample('cell'))).toHaveText('"hold"');
});

test('text field shows a password on demand and can be emptied', async ({ page }) => {
  await open(page, 'text-field');
  const password = page.getByRole('textbox', { name: 'Password' });
  await expect(password).toHaveAttribute('type', 'password');
  await page.getByRole('button', { name: 'Show' }).tap();
  await expect(password).toHaveAttribute('type', 'text');
  const search = page.getByRole('textbox', { name: 'Search' });
  await search.fill('Area 7');
  await expect(page.locator('output')).toHaveText('"Area 7"');
  // Taken in page order: the first button clears the search field, the second belongs to a locked
  // one.
  const [clear, locked] = await page.getByRole('button', { name: 'Clear' }).all();
  await expect(locked).toBeDisabled();
  await clear.tap();
  await expect(search).toHaveValue('');
  await expect(page.locator('output')).toHaveText('""');
});

test('whole gallery in German: named for screen readers, nothing cut off @tablet', async ({
  page,
}) => {
  await page.goto('/gallery?language=6');
  await page.locator('app-sample').first().waitFor();
  await expect(page.getByRole('columnheader', { name: 'Di' }).first()).toBeVisible();
  const browser = await page.context().newCDPSession(page);
  const { nodes } = await browser.send('Accessibility.getFullAXTree');
  const roles = [
    'button',
    'slider',
    'switch',
    'checkbox',
    'radio',
    'textbox',
    'meter',
    'progressbar',
  ];
  // Ignored nodes don't reach a screen reader and need no name. The rest is compared as role and
  // node id, so a failure shows which control it is.
  const nameless = nodes.filter(
    ({ ignored, role, name }) => !ignored && roles.includes(role?.value) && !name?.value,
  );
  expect(nameless.map(({ role, backendDOMNodeId }) => [role?.value, backendDOMNodeId])).toEqual([]);

  // Runs inside the browser and can't use anything from the test around it; `page` in here is an
  // element. Findings are collected, so one run names them all.
  const faults = await page.evaluate(() => {
    const found: string[] = [];
    const describe = (element: Element) =>
      `${element.localName}.${element.className} "${element.textContent.trim().slice(0, 30)}"`;
    for (const element of document.querySelectorAll<HTMLElement>('app-sample *')) {
      const { textOverflow, overflowX } = getComputedStyle(element);
      // Text that ends in an ellipsis or can be scrolled doesn't count as cut off. Only elements
      // without children are measured, with one pixel allowed for rounding. Inline elements have a
      // `clientWidth` of 0 and are passed over.
      const cut = textOverflow !== 'ellipsis' && overflowX !== 'auto';
      if (cut && element.children.length === 0 && element.scrollWidth > element.clientWidth + 1)
        if (element.clientWidth) found.push(`cut off: ${describe(element)}`);
    }
    const page = document.querySelector('ion-content > .column')!;
    if (page.scrollWidth > page.clientWidth) found.push('wider than the page');
    return found;
  });
  expect(faults).toEqual([]);
});

test('letters twice as large still fit where they tell a value', async ({ page }) => {
  await page.goto('/gallery?language=6');
  await page.locator('app-sample').first().waitFor();
  // Enlarges what is sized in `rem`, while boxes sized in pixels stay as they are, so text can
  // outgrow them.
  await page.addStyleTag({ content: 'html { font-size: 200% !important }' });
  const cutOff = await page
    .locator(
      'custom-time-picker .item, battery .text, .switch-items > .title, .label-percentage, .button',
    )
    .evaluateAll((elements) =>
      elements
        .filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth + 1)
        .map((element) => `${element.className}: ${element.textContent.trim()}`),
    );
  expect(cutOff).toEqual([]);
});

test('nothing moves when that is asked for', async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto('/gallery');
  await page.locator('app-sample').first().waitFor();
  await page.getByRole('slider', { name: 'Amount' }).fill('90');
  await page.locator('#stepper .fa-chevron-right').first().click();
  // Asked once and without waiting, so a transition set off by the two steps before would still be
  // running and be counted.
  expect(await page.evaluate(() => document.getAnimations().length)).toBe(0);
  await expect(page.locator('#speed .speed span')).toHaveText('0.9');
});
