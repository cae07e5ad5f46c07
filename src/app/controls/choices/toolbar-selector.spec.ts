/*
 * Replaces the popup menu with a stub whose answer the test controls, so that the entries can
 * change between opening the menu and the choice.
 */
import { TestBed } from '@angular/core/testing';
import { PopupMenu } from '@app/platform';
import { ToolbarSelectorComponent } from './toolbar-selector';

it('finds the chosen entry among those that the host has by then, and shows its place', async () => {
  const menu = { choose: vi.fn() };
  TestBed.configureTestingModule({ providers: [{ provide: PopupMenu, useValue: menu }] });
  const fixture = TestBed.createComponent(ToolbarSelectorComponent);
  const show = (data: string[], currentIndex: number) => {
    fixture.componentRef.setInput('data', data);
    fixture.componentRef.setInput('currentIndex', currentIndex);
    fixture.detectChanges();
  };
  const middle = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.list')!;
  const chosen: unknown[] = [];
  fixture.componentInstance.onSelectEmitter.subscribe((entry) => chosen.push(entry));

  show(['Alarm', 'Charge', 'Work'], 1);
  // New data arrives while the menu is open. The stub still answers 2, the place of "Work" in the
  // old entries, where the new ones have "GoStation".
  menu.choose.mockImplementation(async () => {
    show(['Alarm', 'Charge', 'GoStation', 'Work'], 1);
    return 2;
  });
  middle().click();
  await vi.waitFor(() => expect(chosen).toEqual([{ label: 'Work', index: 3 }]));
  // The index from outside is 1 as before, but the new array makes it count again over the chosen
  // 3.
  show(['Charge', 'Work'], 1);
  expect(middle().textContent).toContain('2 / 2');
});
