/*
 * Opens real modals and menus in the document and closes them in the ways a user or their own
 * content can, then checks what the returned promise gives. The sample component puts itself into
 * `shown` as it is created, which lets a test close a modal from within.
 * `OpenLayers.dismissNewest` stands for the back button. Most cases also look for what is left
 * behind: frames in the document or layers still counted as open.
 */
import { ApplicationRef, ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MODAL_CONTEXT, ModalRef, Modals } from './modals';
import { OpenLayers } from './open-layers';
import { PopupMenu } from './popup-menu';

/**
 * In the order of opening, emptied before each test.
 */
let shown: Sample[];

@Component({ template: '{{ context.name }}' })
class Sample {
  readonly context = inject(MODAL_CONTEXT) as { name: string };
  readonly modal = inject<ModalRef<string>>(ModalRef);

  constructor() {
    shown.push(this);
  }
}

/**
 * Throws while it is being created, so opening it has to fail.
 */
@Component({ template: '' })
class Broken {
  constructor() {
    throw new Error('no such robot');
  }
}

/**
 * Queried anew at each call, in document order: with two modals open, the older comes first.
 */
const dialogs = () => [...document.querySelectorAll<HTMLElement>('app-modal-frame')];
/**
 * Bubbles, because tests send it from a frame, the body or the focused menu entry, and the
 * listener may sit further out.
 */
const escape = () => new KeyboardEvent('keydown', { key: 'Escape', bubbles: true });

beforeEach(() => (shown = []));

describe('Modals', () => {
  it.each<[string, string | null, (sample: Sample) => void]>([
    ['the result given', 'a', ({ modal }) => modal.close('a')],
    ['only the first result', 'a', ({ modal }) => ['a', 'b'].forEach((text) => modal.close(text))],
    ['null when dismissed', null, () => TestBed.inject(OpenLayers).dismissNewest()],
    [
      'what a dismissed modal hands over',
      'range',
      ({ modal }) => {
        // Subscribed before Escape is sent: the listener closes with a value while the dismissal
        // is under way, and that value replaces the null.
        modal.closed$.subscribe(() => modal.close('range'));
        dialogs()[0].dispatchEvent(escape());
      },
    ],
    [
      'the result, also when the modal closes once more as it goes',
      'a',
      ({ modal }) => {
        // The reverse case: the result "a" is already settled when the listener closes again, so
        // its null must not win.
        modal.closed$.subscribe(() => modal.close(null));
        modal.close('a');
      },
    ],
  ])('gives %s', async (_, result, act) => {
    const opened = TestBed.inject(Modals).open<string>(Sample, { context: { name: 'Lawn' } });
    expect(dialogs()[0].textContent).toContain('Lawn');
    // The component exists as soon as `open` has returned, so the test can act before it awaits
    // the result.
    act(shown[0]);
    expect(await opened).toBe(result);
    expect(dialogs()).toEqual([]);
    expect(TestBed.inject(OpenLayers).any).toBe(false);
  });

  it('lets nothing but its own buttons close a modal that is not cancelable', async () => {
    const opened = TestBed.inject(Modals).open<string>(Sample, { cancelable: false });
    dialogs()[0].dispatchEvent(escape());
    dialogs()[0].querySelector<HTMLElement>('.modal-veil')!.click();
    // True although the modal stays: the back button counts as used, so it does nothing else
    // behind the modal.
    expect(TestBed.inject(OpenLayers).dismissNewest()).toBe(true);
    expect(dialogs()).toHaveLength(1);
    shown[0].modal.close('done');
    expect(await opened).toBe('done');
  });

  it('may be closed by the back button and Escape, and not by a tap beside it', async () => {
    for (const act of [
      () => TestBed.inject(OpenLayers).dismissNewest(),
      () => dialogs()[0].dispatchEvent(escape()),
    ]) {
      const opened = TestBed.inject(Modals).open(Sample, { cancelable: 'back' });
      const closed = vi.fn();
      // Catches a close by the tap on the veil, which the final null alone couldn't tell from the
      // permitted way that follows.
      shown.at(-1)!.modal.closed$.subscribe(closed);
      dialogs()[0].querySelector<HTMLElement>('.modal-veil')!.click();
      expect(closed).not.toHaveBeenCalled();
      act();
      expect(await opened).toBeNull();
    }
  });

  it('waits below what covers the whole application', async () => {
    const opened = TestBed.inject(Modals).open(Sample);
    // An inert body stands for something that covers the whole application. The same Escape is
    // ignored under it and closes the modal once it is gone.
    document.body.toggleAttribute('inert', true);
    document.body.dispatchEvent(escape());
    document.body.toggleAttribute('inert', false);
    expect(dialogs()).toHaveLength(1);
    document.body.dispatchEvent(escape());
    expect(await opened).toBeNull();
  });

  it('gives the back button to the newest, and only that can be reached', async () => {
    const modals = TestBed.inject(Modals);
    const results = [modals.open(Sample), modals.open(Sample)];
    // The older modal is inert while the newer one is open, and can be reached again when that has
    // closed.
    expect(dialogs().map((dialog) => dialog.inert)).toEqual([true, false]);
    TestBed.inject(OpenLayers).dismissNewest();
    expect(await results[1]).toBeNull();
    expect(dialogs().map((dialog) => dialog.inert)).toEqual([false]);
    shown[0].modal.close('first');
    expect(await results[0]).toBe('first');
  });

  it('looks at nothing that a full screen hides, and at all of it again afterwards', async () => {
    const look = vi.fn((_name: string) => '');
    // Checked eagerly, its template calls `look` with its name whenever its view is visited. A
    // name missing after a tick therefore means that the view was left out.
    @Component({ template: '{{ look(name) }}', changeDetection: ChangeDetectionStrategy.Eager })
    class Area {
      readonly name = (inject(MODAL_CONTEXT) as { name: string }).name;
      readonly look = look;
      readonly modal = inject<ModalRef>(ModalRef);

      constructor() {
        close.push(() => this.modal.close());
      }
    }
    // Filled in the order of opening: 0 is "below", 1 is "full", 2 is "window".
    const close: (() => void)[] = [];
    const [modals, application] = [TestBed.inject(Modals), TestBed.inject(ApplicationRef)];
    const looked = () => {
      // Forgets earlier calls, so that just this one tick counts; the set removes names that were
      // looked at twice.
      look.mockClear();
      application.tick();
      return [...new Set(look.mock.calls.flat())];
    };
    void modals.open(Area, { fullscreen: false, context: { name: 'below' } });
    const opened = modals.open(Area, { fullscreen: true, context: { name: 'full' } });
    expect(looked()).toEqual(['full']);
    const window = modals.open(Area, { fullscreen: false, context: { name: 'window' } });
    // A window above the full screen hides nothing, so both are looked at, while "below" stays
    // left out.
    expect(looked()).toEqual(['full', 'window']);
    close[2]();
    await window;
    close[1]();
    await opened;
    expect(looked()).toEqual(['below']);
  });

  it('fades without another look at what has ended with the session', async () => {
    const name = vi.fn(() => 'North');
    @Component({ template: '{{ name() }}', changeDetection: ChangeDetectionStrategy.Eager })
    class Area {
      readonly name = name;
    }
    const [modals, application] = [TestBed.inject(Modals), TestBed.inject(ApplicationRef)];
    const opened = modals.open(Area);
    application.tick();
    expect(name).toHaveBeenCalled();
    modals.dismissAll();
    // Cleared after the dismissal and before the tick: a call from here on would mean that a view
    // on its way out is still being checked.
    name.mockClear();
    application.tick();
    expect(await opened).toBeNull();
    expect(name).not.toHaveBeenCalled();
    expect(dialogs()).toEqual([]);
  });

  it('fails and leaves nothing behind when the component cannot be shown', async () => {
    await expect(TestBed.inject(Modals).open(Broken)).rejects.toThrow('no such robot');
    expect(dialogs()).toEqual([]);
    expect(TestBed.inject(OpenLayers).any).toBe(false);
  });
});

describe('PopupMenu', () => {
  // The second label looks like markup. Its text must come back with the tags, which proves that
  // labels are inserted as text.
  const labels = ['Stop', '<b>Go</b>'];
  const items = () => [...document.querySelectorAll<HTMLElement>('[role=menuitem]')];

  // Labels answer with their index. The cancel entry is the third item, yet gives -1 like the back
  // button and Escape.
  it.each<[string, number, () => void]>([
    ['a label', 1, () => items()[1].click()],
    ['the cancel entry', -1, () => items()[2].click()],
    ['the back button', -1, () => TestBed.inject(OpenLayers).dismissNewest()],
    ['Escape', -1, () => document.activeElement!.dispatchEvent(escape())],
  ])('answers to %s', async (_, index, act) => {
    const choice = TestBed.inject(PopupMenu).choose(document.body, labels, 'Cancel');
    expect(items().map((item) => item.textContent)).toEqual([...labels, 'Cancel']);
    // The first entry takes the focus at once; the Escape case relies on it when it sends the key
    // to the active element.
    expect(document.activeElement).toBe(items()[0]);
    act();
    expect(await choice).toBe(index);
    expect(items()).toEqual([]);
  });

  it('cancels an open menu for a new one', async () => {
    const menu = TestBed.inject(PopupMenu);
    const first = menu.choose(document.body, labels, '');
    const second = menu.choose(document.body, labels, '');
    // The first promise settles although nobody chose, so its caller isn't left waiting. The click
    // that follows belongs to the second menu.
    expect(await first).toBe(-1);
    items()[0].click();
    expect(await second).toBe(0);
  });
});
