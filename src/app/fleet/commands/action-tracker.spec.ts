/*
 * Runs the tracker with the cloud's command services over a fake HTTP backend, on a page that the
 * test shows and hides, and gathers the toasts in `told`. A separate component sends the command,
 * and the test chooses when its refusal arrives. Both tests expect that refusal to be told exactly
 * once, whatever the tracker shows by then.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ActionStatus, provideCloud, RobotActionsService } from '@app/cloud';
import { ApplicationContext, ToastsService } from '@app/core';
import { FleetRobotItem } from '@app/model';
import { PageLife, PageLifeSource } from '@app/platform';
import { ActionTrackerComponent } from './action-tracker';
import { WidgetRobotActionsComponent } from './robot-actions';

const robot = (SerialNumber: string) => Object.assign(new FleetRobotItem(), { SerialNumber });
const [mower, other] = [robot('VL1'), robot('VL2')];

let page: PageLifeSource;
let tracker: ComponentFixture<ActionTrackerComponent>;
let told: string[];

beforeEach(() => {
  page = new PageLifeSource();
  TestBed.configureTestingModule({
    providers: [provideCloud(), provideHttpClientTesting(), { provide: PageLife, useValue: page }],
  });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  told = [];
  const toasts = TestBed.inject(ToastsService);
  // Errors and successes share one list, so comparing all of it also proves that nothing else was
  // told.
  vi.spyOn(toasts, 'Error').mockImplementation((text) => void told.push(text));
  vi.spyOn(toasts, 'Success').mockImplementation((text) => void told.push(text));
  tracker = TestBed.createComponent(ActionTrackerComponent);
  show(mower);
  page.show();
});

function show(shown: FleetRobotItem): void {
  tracker.componentRef.setInput('Robot', shown);
  tracker.detectChanges();
}

/** Gives the refusal of the cloud, which comes when it is called. */
function send(): () => void {
  const actions = TestBed.createComponent(WidgetRobotActionsComponent).componentInstance;
  actions.SetMode('chargeAndStay', mower);
  // Fails unless exactly one such request is open; it stays unanswered until the returned function
  // is called.
  const sent = TestBed.inject(HttpTestingController).expectOne(({ url }) => /SetMode/.test(url));
  return () => sent.flush('Not now', { status: 409, statusText: 'refused' });
}

it('tells that a command was not sent after a look at another robot', () => {
  const refuse = send();
  // Switches away and back while the request is still open, so the refusal meets a tracker that
  // has changed robots twice.
  show(other);
  show(mower);
  refuse();
  expect(told).toEqual(['Not now']);
});

it('tells it on another page too, and takes no older command for that one afterwards', () => {
  const refuse = send();
  page.hide();
  refuse();
  // With the page hidden the toast names the robot, unlike the plain text in the test above.
  expect(told).toEqual(['VL1: Not now']);

  page.show();
  const { CurrentRobotAction } = TestBed.inject(RobotActionsService);
  // A finished command of the same robot must neither add a toast nor become the current one.
  CurrentRobotAction.next({ SerialNumber: 'VL1', ActionId: 7, Status: ActionStatus.Done });
  expect(told).toEqual(['VL1: Not now']);
  expect(tracker.componentInstance.HasCurrentAction).toBe(false);
});
