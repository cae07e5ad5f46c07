/*
 * Checks which button of a question is filled as the main one and which is marked as dangerous.
 * The questions go in through `DialogService`, and the answer is read from the classes of the
 * drawn buttons.
 */
import { TestBed } from '@angular/core/testing';
import { type CustomDialogOption, DialogService } from '@app/core';
import { CustomDialogComponent } from './dialog-stack';

it.each<[string, Partial<CustomDialogOption>, string[], string[]]>([
  ['what stands first', { actions: ['Save', 'Quit'] }, ['Save'], []],
  [
    'what loses nothing',
    { actions: ['Delete', 'Cancel'], destroys: ['Delete'] },
    ['Cancel'],
    ['Delete'],
  ],
  ['what the caller says', { actions: ['Cancel', 'Ok'], main: 'Ok' }, ['Ok'], []],
  ['nothing where all is lost', { actions: ['Quit'], destroys: ['Quit'] }, [], ['Quit']],
  ['nothing when the caller says so', { actions: ['Ok'], main: null }, [], []],
])('fills %s', (_, question, filled, marked) => {
  const fixture = TestBed.createComponent(CustomDialogComponent);
  TestBed.inject(DialogService).CustomOptionsDialog.next({
    cancelable: true,
    actions: [],
    ...question,
  });
  fixture.detectChanges();
  const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('footer > button')];
  // Labels of the buttons that have the class, or lack it when `isThere` is false. Filled is what
  // has no `button--outline`, so that call passes false.
  const labels = (mark: string, isThere: boolean) =>
    buttons
      .filter(({ classList }) => classList.contains(mark) === isThere)
      .map(({ textContent }) => textContent.trim());
  expect(labels('button--outline', false)).toEqual(filled);
  expect(labels('button--danger', true)).toEqual(marked);
});
