/*
 * Runs the dropdown together with a real layer under fake timers, because the choice is told after
 * a delay. The host template supplies the layout and the layer that the dropdown needs to open.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CustomDropdownComponent } from './dropdown';
import { CustomLayerComponent } from './layer';

@Component({
  imports: [CustomDropdownComponent, CustomLayerComponent],
  template: `
    <div #layout>
      <custom-dropdown
        [Items]="['A', 'B']"
        [Parent]="layout"
        [Layer]="layer"
        (onSelect)="picked.push($event)"
      />
      <custom-layer #layer />
    </div>
  `,
})
class Host {
  readonly picked: unknown[] = [];
}

afterEach(() => void vi.useRealTimers());

it('tells a choice once, however often its row is tapped', () => {
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(Host);
  fixture.detectChanges();
  const element: HTMLElement = fixture.nativeElement;
  element.querySelector<HTMLElement>('.cd-container')!.click();
  const row = element.querySelectorAll<HTMLElement>('[role=option]')[1];
  row.click();
  // Still inside the 150 ms wait, so the second tap restarts it: the choice is told at 250 ms,
  // once, and the list is gone by the end.
  vi.advanceTimersByTime(100);
  row.click();
  vi.advanceTimersByTime(500);
  expect(fixture.componentInstance.picked).toEqual(['B']);
  expect(element.querySelector('[role=option]')).toBeNull();
});
