/*
 * Checks what a tap on a toast does, and how far messages are lowered so that they don't lie on
 * toolbars or fields. The first part draws the component with one toast and taps it; the second
 * calls `roomAbove` with plain rectangles and needs no component.
 */
import { TestBed } from '@angular/core/testing';
import { ToastsService } from '@app/core';
import { ToastMessage } from '@app/model';
import { CustomToastComponent, roomAbove } from './toast-list';

describe('CustomToastComponent', () => {
  const onAction = vi.fn();
  const Actions = ['Show'];

  // The columns are the case, what the toast has beyond its text, the element to tap, whether the
  // toast stays, and the labels its callback gets.
  it.each<[string, Partial<ToastMessage>, string, boolean, string[]]>([
    ['a plain one goes with a tap', {}, '.message', false, []],
    ['one with a button stays', { Actions, onAction }, '.message', true, []],
    ['unless it says so', { Actions, onAction, Cancelable: true }, '.message', false, []],
    ['its button answers', { Actions, onAction }, 'button', false, ['Show']],
    ['a label without a callback is no button', { Actions }, '.message', false, []],
  ])('%s', (_case, more, tapped, stays, answers) => {
    // The rows share this mock, so calls from an earlier one would be counted again.
    onAction.mockClear();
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
});

describe('messages make room', () => {
  // Reaches from 8 to 56. Lowered by 56 it takes 64 to 112, which overlaps `paneBar` and leads to
  // 112. A field from 70 to 120 is hit in the same way and gives 120, while one that begins at 112
  // is merely touched and changes nothing.
  const messages = new DOMRect(800, 8, 400, 48);
  const pageBar = new DOMRect(0, 0, 1280, 56);
  const paneBar = new DOMRect(427, 56, 853, 56);

  it.each<[string, DOMRect[], number]>([
    ['for nothing at the top of a page without a toolbar', [], 0],
    ['for the toolbars of a page and of its pane, in any order', [paneBar, pageBar], 112],
    ['not for a pane beside them', [pageBar, new DOMRect(0, 56, 427, 56)], 56],
    ['for a field that they would lie on once they are lowered', [pageBar, rect(70, 50)], 120],
    ['not for one further down', [pageBar, rect(112, 50)], 56],
    ['not for one that has scrolled away', [rect(-60, 50)], 0],
  ])('%s', (_case, others, lowered) => expect(roomAbove(messages, others)).toBe(lowered));

  function rect(top: number, height: number) {
    // From 700 to 1100 across, which overlaps the messages at 800 to 1200, so in these rows only
    // the height decides.
    return new DOMRect(700, top, 400, height);
  }
});
