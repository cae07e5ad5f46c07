/*
 * Stacks several waits on the application context and checks what the indicator shows for the
 * newest and what remains once that one is cancelled. The promises never settle, so only the
 * button can end a wait.
 */
import { TestBed } from '@angular/core/testing';
import { ApplicationContext, SpinLoaderService } from '@app/core';
import { CustomActivityIndicatorComponent } from './activity-indicator';

it('shows what keeps the user waiting, also what is older than itself, and how to end it', async () => {
  const { busy, IsBusyUI } = TestBed.inject(ApplicationContext);
  const { activeRequests } = TestBed.inject(SpinLoaderService);
  // The request and the first wait begin before the component exists, so it has to pick up the
  // current state and not just later changes.
  activeRequests.next(1);
  const cancel = vi.fn();
  void busy.during(true, new Promise(() => {}));
  const fixture = TestBed.createComponent(CustomActivityIndicatorComponent);
  const element: HTMLElement = fixture.nativeElement;
  // First whether the page is blocked with a spinner, then the texts of message and button.
  const seen = () => {
    fixture.detectChanges();
    const texts = [...element.querySelectorAll('p, button')].map((part) => part.textContent);
    return [element.matches('.blocking') && !!element.querySelector('.spinner'), ...texts];
  };
  expect(seen()).toEqual([true]);
  element.querySelector<HTMLElement>('.box')!.click();

  void busy.during('Reading', new Promise(() => {}), { cancel });
  expect(seen()).toEqual([true, 'Reading', 'Cancel']);
  void busy.during('Writing', new Promise(() => {}), { cancel, label: 'Leave' });
  expect(seen()).toEqual([true, 'Writing', 'Leave']);
  expect(fixture.componentInstance.IsBackgroundLoading).toBe(true);
  element.querySelector('button')!.click();
  // Both waits share this function, so a single call shows that only the newest was cancelled;
  // Reading then comes back.
  expect(cancel).toHaveBeenCalledOnce();
  expect([IsBusyUI.value, activeRequests.value]).toEqual([false, 0]);
  expect(fixture.componentInstance.IsBackgroundLoading).toBe(false);
  expect(seen()).toEqual([true, 'Reading', 'Cancel']);
});
