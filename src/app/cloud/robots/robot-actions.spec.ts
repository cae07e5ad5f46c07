import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Subscription } from 'rxjs';
import { ApplicationContext, Unanswered } from '@app/core';
import { ApplicationEnvironment, DataProfile, Features, FleetRobotItem } from '@app/model';
import { provideCloud } from '../http/provide-cloud';
import { ActionStatus, type RobotCurrentAction, RobotActionsService } from './robot-actions';

const url = `${ApplicationEnvironment.HostApiUrl}/api/RobotAction`;
const { None, Done, Pending, Error: Failed } = ActionStatus;

let actions: RobotActionsService;
let cloud: HttpTestingController;
let context: ApplicationContext;
let robot: FleetRobotItem;
let seen: [number, ActionStatus][];
let listening: Subscription;

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  cloud = TestBed.inject(HttpTestingController);
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.RobotDataProfiles = { [Features.RobotActions]: [DataProfile.Premium] };
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  actions = TestBed.inject(RobotActionsService);
  seen = [];
  const see = ({ ActionId, Status }: RobotCurrentAction) => void seen.push([ActionId, Status]);
  actions.ActionAdded$.subscribe(see);
  listening = actions.CurrentRobotAction.subscribe(see);
  robot = Object.assign(new FleetRobotItem(), {
    ...{ SerialNumber: 'VL1', IsOnline: true, DataProfile: DataProfile.Premium },
  });
});

afterEach(() => {
  actions.stopActionTimer();
  vi.useRealTimers();
});

const polls = () => cloud.match(`${url}/VL1/current`).filter(({ cancelled }) => !cancelled);
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

it('waits for a slow answer, tries again after a failure, and asks only while the robot is online', async () => {
  actions.setActionTimerFor(robot);
  await pass(12);
  const [slow, ...others] = polls();
  expect(others).toEqual([]);
  slow.flush({ ActionId: 4, Status: Pending });
  expect(seen).toEqual([[4, Pending]]);
  await pass(3);
  polls()[0].flush(null, { status: 404, statusText: 'none' });
  await pass(4.9);
  expect(polls()).toEqual([]);
  await pass(0.1);
  expect(polls()).toHaveLength(1);
  actions.setActionTimerFor(robot);
  robot.IsOnline = false;
  await pass(30);
  expect(polls()).toEqual([]);
  robot.IsOnline = true;
  await pass(5);
  expect(polls()).toHaveLength(1);

  // Behind a window nobody would hear of its end.
  robot.IsOnline = false;
  actions.stopActionTimer();
  robot.IsOnline = true;
  await pass(20);
  expect(polls()).toEqual([]);
});

it('does not follow a robot that takes no commands, or when nobody listens', async () => {
  actions.setActionTimerFor(Object.assign(robot, { DataProfile: DataProfile.Offline }));
  await pass(20);
  listening.unsubscribe();
  actions.setActionTimerFor(Object.assign(robot, { DataProfile: DataProfile.Premium }));
  await pass(20);
  expect(polls()).toEqual([]);
});

it('hears nothing of a command without a network', async () => {
  actions.setActionTimerFor(robot);
  context.ConnectivityIsEnabled = false;
  await pass(10);
  expect(seen).toEqual([]);
});

it('never takes the command before for the one that was just sent, and tells when that one failed', async () => {
  actions.setActionTimerFor(robot);
  await pass(5);
  const [before] = cloud.match(`${url}/VL1/current`);
  actions.SetMode('VL1', 'work').subscribe({ error: () => undefined });
  expect(before.cancelled).toBe(true);
  await pass(11);
  expect(polls()).toEqual([]);
  const sent = cloud.expectOne(`${url}/SetMode`);
  expect(JSON.parse(sent.request.body as string)).toEqual({ RobotId: 'VL1', Mode: 'work' });
  sent.flush(null, { status: 403, statusText: 'refused' });
  await pass(5);
  polls()[0].flush({ ActionId: 3, Status: Done });
  expect(seen).toEqual([
    [-1, None],
    [-1, Failed],
    [3, Done],
  ]);
});

it('tells when nobody waits for the answer any more', () => {
  const failed = vi.fn();
  actions.SetMode('VL1', 'work').subscribe({ error: failed });
  actions.CancelPendingRequests();
  expect(failed).toHaveBeenCalledExactlyOnceWith(expect.any(Unanswered));
  expect(seen.at(-1)).toEqual([-1, Failed]);
});
