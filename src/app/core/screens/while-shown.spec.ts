/*
 * Drives a page life by hand and reads the signal through a `computed`, which shows both when the
 * stream is subscribed to and whether a value counts as new. The robot stays the same object
 * throughout.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { computed } from '@angular/core';
import { PageLife, PageLifeSource } from '@app/platform';
import { whileShown } from './while-shown';

it('hears a stream only while the page is on screen, and again about a record that has changed in place', () => {
  const life = new PageLifeSource();
  TestBed.configureTestingModule({ providers: [{ provide: PageLife, useValue: life }] });
  const robot = { battery: 80 };
  const robots = new BehaviorSubject(robot);
  const shown = TestBed.runInInjectionContext(() => whileShown(robots, { battery: 0 }));
  const battery = computed(() => shown().battery);
  const charge = (percent: number) => {
    robot.battery = percent;
    robots.next(robot);
    return battery();
  };

  expect([battery(), robots.observed]).toEqual([0, false]);
  life.show();
  expect([battery(), charge(81)]).toEqual([80, 81]);
  life.hide();
  // While hidden, the computed value stays at 81; the subject holds the record with 82, which
  // arrives on the next subscription.
  expect([charge(82), robots.observed]).toEqual([81, false]);
  life.show();
  expect(battery()).toBe(82);
  TestBed.resetTestingModule();
  expect(robots.observed).toBe(false);
});
