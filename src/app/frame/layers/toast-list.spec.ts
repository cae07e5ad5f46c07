import { TestBed } from '@angular/core/testing';
import { ToastsService } from '@app/core';
import { ToastMessage } from '@app/model';
import { MeasuredSize } from '@app/platform';
import { EMPTY, of } from 'rxjs';
import { CustomToastComponent } from './toast-list';

describe('CustomToastComponent', () => {
  const onAction = vi.fn();
  const Actions = ['Show'];

  it.each<[string, Partial<ToastMessage>, string, boolean, string[]]>([
    ['a plain one goes with a tap', {}, '.message', false, []],
    ['one with a button stays', { Actions, onAction }, '.message', true, []],
    ['unless it says so', { Actions, onAction, Cancelable: true }, '.message', false, []],
    ['its button answers', { Actions, onAction }, 'button', false, ['Show']],
    ['a label without a callback is no button', { Actions }, '.message', false, []],
  ])('%s', (_case, more, tapped, stays, answers) => {
    onAction.mockClear();
    TestBed.overrideProvider(MeasuredSize, { useValue: { of: () => EMPTY } });
    const toasts = TestBed.inject(ToastsService);
    const toast = Object.assign(new ToastMessage(''), more);
    toasts.Collection = [toast];
    const fixture = TestBed.createComponent(CustomToastComponent);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    expect(element.textContent).toContain(' ... ');
    expect(element.querySelectorAll('button')).toHaveLength(more.onAction ? 1 : 0);
    element.querySelector<HTMLElement>(tapped)!.click();
    expect(toasts.Collection).toEqual(stays ? [toast] : []);
    expect(onAction.mock.calls).toEqual(answers.map((label) => [label]));
  });

  describe('finds its place', () => {
    const places = new Map<Element, DOMRect>();
    const place = <T extends Element>(element: T, ...box: [number, number, number, number]) => {
      places.set(element, new DOMRect(...box));
      return element;
    };

    beforeEach(() => {
      TestBed.overrideProvider(MeasuredSize, { useValue: { of: () => of({}) } });
      TestBed.inject(ToastsService).Collection = [new ToastMessage('Saved')];
      vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (
        this: Element,
      ) {
        return places.get(this) ?? new DOMRect(800, 8, 400, 48);
      });
    });
    afterEach(() => {
      document.body.replaceChildren();
      places.clear();
      vi.restoreAllMocks();
    });

    function show() {
      const fixture = TestBed.createComponent(CustomToastComponent);
      fixture.detectChanges();
      const list = fixture.nativeElement.querySelector('.list') as HTMLElement;
      return { moved: () => list.style.translate, bottom: fixture.componentInstance.Bottom };
    }

    it('below the field that somebody fills in, and goes back afterwards', () => {
      const field = (...box: [x: number, y: number, width: number, height: number]) =>
        place(document.body.appendChild(document.createElement('input')), ...box);
      const covered = field(700, 44, 400, 50);
      const beside = field(100, 44, 400, 50);
      const below = field(700, 144, 400, 50);

      covered.focus();
      const { moved, bottom } = show();
      expect(moved()).toBe('0 94px');
      // A question makes room for them where they belong.
      expect(bottom).toBe(64);
      for (const clear of [beside, below]) {
        clear.focus();
        expect(moved()).toBe('');
        covered.focus();
        expect(moved()).toBe('0 94px');
      }
      place(covered, 700, 244, 400, 50);
      covered.dispatchEvent(new Event('scroll'));
      expect(moved()).toBe('');
    });

    it('below the toolbars on screen, that of a pane too', () => {
      document.body.innerHTML =
        '<app-pages><div inert><app-toolbar></app-toolbar></div><div><app-toolbar></app-toolbar></div></app-pages><app-toolbar></app-toolbar>';
      const [covered, page, pane] = document.querySelectorAll('app-toolbar');
      place(covered, 0, 0, 1280, 200);
      place(page, 0, 0, 1280, 56);
      place(pane, 427, 56, 853, 56);
      expect(show()).toMatchObject({ bottom: 120 + 48 + 8 });
      place(pane, 0, 56, 427, 56);
      expect(show().moved()).toBe('0 56px');
    });
  });
});
