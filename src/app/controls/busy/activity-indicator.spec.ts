import { TestBed } from '@angular/core/testing';
import { ApplicationContext, type BusyState, SpinLoaderService } from '@app/core';
import { CustomActivityIndicatorComponent } from './activity-indicator';

describe('CustomActivityIndicatorComponent', () => {
  let context: ApplicationContext;
  const cancelable = vi.fn();

  beforeEach(() => (context = TestBed.inject(ApplicationContext)));

  function show() {
    const fixture = TestBed.createComponent(CustomActivityIndicatorComponent);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const after = (state: BusyState) => {
      context.IsBusy.next(state);
      fixture.detectChanges();
      const spinner = element.querySelector('.spinner') ? 'spinner' : '';
      const blocks = fixture.componentInstance.IsLoading ? 'blocks' : '';
      const texts = [...element.querySelectorAll('p, button')].map((part) => part.textContent);
      return [blocks, spinner, ...texts].filter(Boolean).join(' ');
    };
    return { after, element, overlay: fixture.componentInstance };
  }

  it('shows what keeps the user waiting', () => {
    context.IsBusy.next('Older than the overlay');
    const { after, element } = show();
    expect(element.textContent.trim()).toBe('');
    const states: [BusyState, string][] = [
      [true, 'blocks spinner'],
      ['Saving', 'blocks spinner Saving'],
      [{ text: 'Downloading', cancelable }, 'blocks spinner Downloading Cancel'],
      ['Still downloading', 'blocks spinner Still downloading Cancel'],
      [{ showSimpleLoader: true }, 'blocks spinner'],
      [{ showSimpleLoader: false }, 'blocks spinner Still downloading Cancel'],
      [{ showSimpleLoader: true }, 'blocks spinner'],
      [false, 'spinner'],
      [{ showSimpleLoader: false }, ''],
      ['Saving', 'blocks spinner Saving'],
      ['', ''],
    ];
    expect(states.map(([state]) => after(state))).toEqual(states.map(([, seen]) => seen));
  });

  it('cancels once, and only what can be cancelled', () => {
    const { activeRequests } = TestBed.inject(SpinLoaderService);
    const { after, element, overlay } = show();
    after('Saving');
    element.querySelector<HTMLElement>('.box')!.click();
    expect(context.IsBusy.value).toBe('Saving');

    activeRequests.next(1);
    expect(overlay.IsBackgroundLoading).toBe(true);
    after({ text: '', cancelable });
    element.querySelector('button')!.click();
    expect(cancelable).toHaveBeenCalledOnce();
    expect([context.IsBusy.value, context.IsBusyUI.value, activeRequests.value]).toEqual([
      false,
      false,
      0,
    ]);
    expect(overlay.IsBackgroundLoading).toBe(false);
  });
});
