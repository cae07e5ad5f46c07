/*
 * Renders `DayDates` with a single day to check that the user's date format decides whether day or
 * month comes first, and that the year is left out.
 */
import { TestBed } from '@angular/core/testing';
import type { DayData } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { DayDates } from './chart/day-dates';

it.each([
  ['DD/MM/YYYY', '03/04'],
  ['YYYY/MM/DD', '04/03'],
  ['MM/DD/YYYY', '04/03'],
  ['', '03/04'],
])('who writes %s reads the third of April as %s', (format, shown) => {
  TestBed.inject(ApplicationContext).sessionInfo.DateFormat = format;
  const dates = TestBed.createComponent(DayDates);
  // Months count from 0 here, so 3 is April.
  const day: Partial<DayData> = { Index: '0', Start: new Date(2025, 3, 3).getTime() };
  dates.componentRef.setInput('days', [day]);
  dates.componentRef.setInput('hasDetails', false);
  dates.detectChanges();
  expect(dates.nativeElement.textContent.trim()).toBe(shown);
});
