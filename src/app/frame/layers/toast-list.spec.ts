import { TestBed } from '@angular/core/testing';
import { ToastsService } from '@app/core';
import { ToastMessage } from '@app/model';
import { MeasuredSize } from '@app/platform';
import { EMPTY } from 'rxjs';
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
});
