/*
 * Checks with fake timers that the first gauge starts at 0, reaches the robot's score after the
 * delay, and follows a change made inside the same record.
 */
import { TestBed } from '@angular/core/testing';
import { FleetRobotItem } from '@app/model';
import { RobotGauges } from './robot-gauges';

it('rises for each robot, and follows a record that is downloaded anew', async () => {
  vi.useFakeTimers();
  const robot = Object.assign(new FleetRobotItem(), { LastScore: 12 });
  const fixture = TestBed.createComponent(RobotGauges);
  const score = async () => {
    fixture.detectChanges();
    // As long as the delay in the component; the check before it starts the timer, the one after
    // it renders the result.
    await vi.advanceTimersByTimeAsync(25);
    fixture.detectChanges();
    const [first] = (fixture.nativeElement as HTMLElement).querySelectorAll('[role=meter]');
    return first.getAttribute('aria-valuenow');
  };
  fixture.componentRef.setInput('robot', robot);
  fixture.detectChanges();
  expect(fixture.nativeElement.querySelector('[role=meter]').ariaValueNow).toBe('0');
  expect(await score()).toBe('12');
  // No setInput here: the object stays the same, so ngDoCheck has to notice the new score.
  robot.LastScore = 15;
  expect(await score()).toBe('15');
  vi.useRealTimers();
});
