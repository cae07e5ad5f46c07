/*
 * Opens modals as screens do and follows each one from the call that opens it to the value its
 * promise gives. A test waits in `shown` until buttons of a frame are in the document, acts by
 * clicks, events or direct calls, and then awaits the result. The document is shared by the tests,
 * so the hook after each one waits until no frame is left; a modal still open there would fail it.
 */
import { ApplicationRef, Component, inject, type OnDestroy, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { DialogService, keepEdits, ModalSharedService } from '@app/core';
import { DateTimeUtils, LanguageUtils, ModalKey, ToolbarActions } from '@app/model';
import { Modals, OpenLayers, Pages } from '@app/platform';
import type { DateRange } from '../time/calendar-days';
import type { CalendarDaySelectorComponent } from './day-selector';
import { ListItemPickerComponent } from './list-picker';
import { ModalOpener } from './opener';

// The first test waits for all that it loads.
vi.setConfig({ testTimeout: 20_000 });

const opener = () => TestBed.inject(ModalOpener);
const registry = () => TestBed.inject(ModalSharedService);
const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('app-modal-frame button')];
/**
 * The label comes before the text, as a button with only a picture has no text to be found by.
 */
const button = (name: string) =>
  buttons().find(({ ariaLabel, textContent }) => (ariaLabel ?? textContent).trim() === name)!;
/**
 * Runs change detection at once, so that the next query sees what a click or an event has changed.
 */
const refresh = () => TestBed.inject(ApplicationRef).tick();

/** The modals are loaded when they are opened. */
async function shown<R>(result: Promise<R>): Promise<{ result: Promise<R> }> {
  await vi.waitFor(() => expect(buttons().length).toBeGreaterThan(0), { timeout: 10_000 });
  // Wrapped in an object: an async function that returned the promise itself would wait for it,
  // and so for a modal that nobody has closed yet.
  return { result };
}

function press(name: string): void {
  button(name).click();
  refresh();
}

afterEach(() => vi.waitFor(() => expect(document.querySelector('app-modal-frame')).toBeNull()));

describe('list picker', () => {
  // Six entries, so index 6 is the first one outside. `Asia/Tokyo` and `TOKYO` differ enough to
  // show that `selected` is compared exactly: it gives 2, not 0.
  const items = ['Asia/Tokyo', 'Africa/Cairo', 'TOKYO', '', 'America/New_York', 'Österreich'];

  it.each([
    ['index 0', { index: 0, selected: 'TOKYO' }, 0],
    ['a selected entry', { selected: 'TOKYO' }, 2],
    ['an index outside', { index: 6, selected: 'Africa/Cairo' }, 1],
    ['nothing', {}, 0],
  ])('starts with %s', async (_, start, expected) => {
    // An index within the list wins over `selected`, and 0 counts as one: the first row gives 0
    // although `TOKYO` stands at 2.
    const { result } = await shown(opener().openListPicker({ items, ...start }));
    press('Select');
    expect(await result).toBe(expected);
  });

  it('chooses nothing in the place of an entry that is missing', async () => {
    const { result } = await shown(opener().openListPicker({ items, selected: 'Rome' }));
    // An entry that was named but isn't in the list is not the same as none named, which starts at
    // 0.
    expect(button('Select').disabled).toBe(true);
    press('Close');
    expect(await result).toBeNull();
  });

  it('gives the position in the whole list, also of a choice that the search hides', async () => {
    const { result } = await shown(opener().openListPicker({ items }));
    // Setting `value` fires no event, so the input event is sent by hand. Gives the texts of the
    // rows that are left.
    const search = (text: string) => {
      const field = document.querySelector<HTMLInputElement>('app-modal-frame input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      refresh();
      return [...document.querySelectorAll('[role=option]')].map((row) => row.textContent.trim());
    };
    expect(search('new york')).toEqual(['America/New_York']);
    expect(search('osterr')).toEqual(['Österreich']);
    expect(search('tok')).toEqual(['Asia/Tokyo', 'TOKYO']);
    // Each tap turns the choice over: chosen, taken back, chosen again. The search for Cairo then
    // hides the row, but the result is still 2, its place in `items`.
    press('TOKYO');
    press('TOKYO');
    expect(button('Select').disabled).toBe(true);
    press('TOKYO');
    expect(search('cairo')).toEqual(['Africa/Cairo']);
    press('Select');
    expect(await result).toBe(2);
  });
});

it.each([
  ['page', () => (TestBed.inject(Pages).history = [{} as Pages['history'][0]])],
  ['modal', () => TestBed.inject(Modals).dismissAll()],
  ['reason', () => registry().closeModal(ModalKey.WebWrapperComponent)],
])('shows nothing whose %s has gone while it was being loaded', async (_, leave) => {
  // Something has to lie open for the row that dismisses all modals to take away.
  void TestBed.inject(Modals).open(ListItemPickerComponent);
  let arrive = (_component: Type<unknown>) => {};
  const load = () => new Promise<Type<unknown>>((resolve) => (arrive = resolve));
  // The loader is called before `open` first waits, so `arrive` is already the real resolver when
  // `leave` runs, and the component comes only after the user has gone.
  const result = opener().open(ModalKey.WebWrapperComponent, load);
  leave();
  arrive(ListItemPickerComponent);
  expect(await result).toBeNull();
  // Closes the picker from the start where the row has left it open.
  TestBed.inject(Modals).dismissAll();
});

it('gives a language only when the wheel was turned', async () => {
  const french = LanguageUtils.GetLanguageInfosByIso('fra');
  // Up and down end on French again, yet the result is French and not null: the turning counts,
  // not a difference in value.
  for (const [keys, expected] of [
    [[], null],
    [['ArrowUp', 'ArrowDown'], french],
  ] as const) {
    const { result } = await shown(opener().openLanguagePicker(french));
    const wheel = document.querySelector('app-wheel')!;
    expect(wheel.ariaValueText ?? wheel.getAttribute('aria-valuetext')).toBe('Français');
    for (const key of keys) wheel.dispatchEvent(new KeyboardEvent('keydown', { key }));
    press('Apply Selected Language');
    expect(await result).toBe(expected);
  }
});

describe('day selector', () => {
  // Months count from 0, so these are days of May 2024.
  const day = (date: number) => DateTimeUtils.ToDateTime(new Date(2024, 4, date));
  const range = (from: number, to: number) => ({
    start: day(from),
    end: day(to).hour(23).minute(59),
  });
  // The same days as `range(1, 7)`, which is why that report doesn't count as new below.
  const given = { dateFrom: day(1), dateTo: range(1, 7).end, minDateFrom: day(1) };

  // The reports come in order and the last one decides: a first day without an end also withdraws
  // the complete range before it.
  it.each<[string, DateRange[], boolean]>([
    ['untouched', [], false],
    ['a new range', [{ start: day(3), end: null }, range(3, 10)], true],
    ['the range that was given', [{ start: day(1), end: null }, range(1, 7)], false],
    ['a first day alone', [range(3, 10), { start: day(4), end: null }], false],
  ])(
    'hands over a new range when it is complete, however it is closed: %s',
    async (_, reports, counts) => {
      const expected = counts ? reports.at(-1) : null;
      for (const close of ['Apply', 'Close', 'back']) {
        const { result } = await shown(opener().openDaySelector(given));
        const { modal } = registry().getModal(ModalKey.CalendarDaySelectorComponent)!;
        for (const report of reports)
          (modal as CalendarDaySelectorComponent).OnRangeSelected(report);
        refresh();
        expect(button('Apply').disabled).toBe(!counts);
        // A disabled button ignores the click and the result would never come, so rows that don't
        // count leave by the back way in each round.
        if (close === 'back' || !counts) TestBed.inject(OpenLayers).dismissNewest();
        else press(close);
        expect(await result).toEqual(expected);
        // The next round opens the same kind again, which needs the registry to be free of this
        // one.
        expect(registry().hasModals()).toBe(false);
      }
    },
  );
});

it('gives way to another of its kind, which keeps its place in the registry', async () => {
  const { result } = await shown(opener().openListPicker({ items: ['A'] }));
  // Opened past the opener, which would give null while another picker is open.
  const successor = TestBed.inject(Modals).open(ListItemPickerComponent, {
    context: { items: ['B'] },
  });
  expect(await result).toBeNull();
  // The end of the first picker must not take the entry of the second with it; otherwise
  // `closeLastModal` would find nothing to close.
  expect(registry().hasModals()).toBe(true);
  registry().closeLastModal();
  expect(await successor).toBeNull();
});

it('asks before a window goes with its edits, but not about those that lie below it', async () => {
  const { dialogs, layers, modals } = TestBed.runInInjectionContext(() => {
    // Stands for a page below with edits that never go. Closing an unchanged window must not ask
    // about them.
    keepEdits(() => true);
    return { dialogs: inject(DialogService), layers: inject(OpenLayers), modals: inject(Modals) };
  });
  let isEdited = false;

  @Component({ template: '' })
  class Editor {
    constructor() {
      keepEdits(() => isEdited);
    }
  }
  const unchanged = modals.open(Editor);
  layers.dismissNewest();
  expect(dialogs.IsAsking).toBe(false);
  await unchanged;

  isEdited = true;
  const edited = modals.open(Editor);
  // The order matters: after Cancel the window is still there to be asked about again, after Quit
  // it is gone.
  for (const [answer, isLeft] of [
    ['Cancel', false],
    ['Quit', true],
  ] as const) {
    layers.dismissNewest();
    expect(dialogs.IsAsking).toBe(true);
    dialogs.answer(answer);
    // Lets the promises that wait for the answer run before the layers are looked at.
    await new Promise((resolve) => setTimeout(resolve));
    expect(layers.any).toBe(!isLeft);
  }
  await edited;
});

describe('a modal around a component', () => {
  let ended: boolean;

  @Component({ template: '<button>Inside</button>' })
  class Content implements OnDestroy {
    readonly Actions = new Subject<{ action: ToolbarActions; payload?: unknown }>();
    ngOnDestroy() {
      ended = true;
    }
  }

  it('gives the payload of its closing action, when the component has ended', async () => {
    ended = false;
    let content!: Content;
    const { result } = await shown(
      opener().openContent((container) => {
        content = container.createComponent(Content).instance;
        return content;
      }),
    );
    // One of a kind: a second tap on the button that opens it does nothing.
    expect(await opener().openContent(() => content)).toBeNull();
    // Only the closing action ends the modal; a payload with another action changes nothing.
    content.Actions.next({ action: ToolbarActions.Refresh, payload: 1 });
    expect(ended).toBe(false);
    content.Actions.next({ action: ToolbarActions.Close, payload: 100 });
    // Checked before the result is awaited: the component has already been destroyed when `next`
    // returns.
    expect(ended).toBe(true);
    expect(await result).toBe(100);
  });
});
