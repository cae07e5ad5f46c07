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

  it('lies below the field that somebody fills in, and goes back afterwards', () => {
    TestBed.overrideProvider(MeasuredSize, { useValue: { of: () => of({}) } });
    TestBed.inject(ToastsService).Collection = [new ToastMessage('Saved')];
    const places = new Map<Element, DOMRect>();
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (
      this: Element,
    ) {
      return places.get(this) ?? new DOMRect(800, 64, 400, 48);
    });
    const field = (...place: [x: number, y: number, width: number, height: number]) => {
      const input = document.body.appendChild(document.createElement('input'));
      places.set(input, new DOMRect(...place));
      return input;
    };
    const covered = field(700, 100, 400, 50);
    const beside = field(100, 100, 400, 50);
    const below = field(700, 200, 400, 50);

    covered.focus();
    const fixture = TestBed.createComponent(CustomToastComponent);
    fixture.detectChanges();
    const list = fixture.nativeElement.querySelector('.list') as HTMLElement;
    const moved = () => list.style.translate;
    expect(moved()).toBe('0 94px');
    // A question makes room for them where they belong.
    expect(fixture.componentInstance.Bottom).toBe(120);
    for (const clear of [beside, below]) {
      clear.focus();
      expect(moved()).toBe('');
      covered.focus();
      expect(moved()).toBe('0 94px');
    }
    places.set(covered, new DOMRect(700, 300, 400, 50));
    covered.dispatchEvent(new Event('scroll'));
    expect(moved()).toBe('');
    for (const input of places.keys()) input.remove();
    vi.restoreAllMocks();
  });
});
