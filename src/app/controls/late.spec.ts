/*
 * Puts a component behind a promise into `app-late` and reads the page before the promise settles,
 * after that, and after a plain array has grown in place.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Late } from './late';

const robotsInAlarm = ['VL1'];

@Component({ template: '{{ robots.length }}', changeDetection: ChangeDetectionStrategy.Eager })
class Count {
  /**
   * The same array, not a copy. No signal tells of the push, so the new count appears only if this
   * view is checked again along with the page.
   */
  protected readonly robots = robotsInAlarm;
}

@Component({
  imports: [Late],
  template: '<app-late [load]="load">-</app-late>',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  protected readonly load = () => Promise.resolve(Count);
}

it('shows a component as soon as it is there, and draws it again with the page', async () => {
  const fixture = TestBed.createComponent(Page);
  const text = () => {
    fixture.detectChanges();
    return fixture.nativeElement.textContent;
  };
  expect(text()).toBe('-');
  // Gives the promise time to settle; the next `text()` then renders the component.
  await fixture.whenStable();
  expect(text()).toBe('1');
  robotsInAlarm.push('VL2');
  expect(text()).toBe('2');
});
