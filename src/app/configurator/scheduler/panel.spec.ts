/*
 * Renders the panel with a start of 8:20 and an end of 10:15 and reads the wheels back through
 * `aria-valuetext`: hour before minute, start before end.
 */
import { TestBed } from '@angular/core/testing';
import { PeriodPanel } from './panel';

it('shows the very time of a period that stands off the quarter hours', () => {
  const fixture = TestBed.createComponent(PeriodPanel);
  fixture.componentRef.setInput('start', { time: 8 * 60 + 20, min: 0, max: 1000 });
  fixture.componentRef.setInput('end', { time: 10 * 60 + 15, min: 600, max: 1440 });
  fixture.detectChanges();
  const wheels: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('[aria-valuetext]')];
  expect(wheels.map((wheel) => wheel.getAttribute('aria-valuetext'))).toEqual([
    '08',
    '20',
    '10',
    '15',
  ]);
});
