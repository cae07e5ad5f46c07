/*
 * Guards against a wheel that still counts as guided after a key press at its end, since `show`
 * skips a guided wheel.
 */
import { TestBed } from '@angular/core/testing';
import { Wheel } from './wheel';

it('shows what its host chooses after a key that has led nowhere', () => {
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(Wheel);
  const { componentRef, nativeElement: wheel } = fixture;
  componentRef.setInput('items', ['00', '01', '02', '03']);
  componentRef.setInput('aria-label', 'hour');
  fixture.detectChanges();
  wheel.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp' }));
  // ArrowUp at 0 scrolls nothing; only the 120 ms rest timer ends the guidance.
  vi.runAllTimers();
  componentRef.setInput('index', 3);
  fixture.detectChanges();
  expect(wheel.querySelector('.list').scrollTop).toBe(3 * 40);
  vi.useRealTimers();
});
