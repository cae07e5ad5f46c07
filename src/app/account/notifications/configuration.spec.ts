/*
 * Runs the notification window's component by calling its methods directly, against a cloud whose
 * reads come from `stored`. The mocked GetNotificationListConfigs puts `stored` on the robot, and
 * `turn` takes a fresh component through loading, switching and saving. Each test sets `stored`
 * and its write spies first, then checks which ids or channels were sent. One robot object serves
 * every turn of a test, so a second window starts with whatever the first one left on it.
 */
import { TestBed } from '@angular/core/testing';
import { FleetDashboardService, NotificationsService, provideCloud } from '@app/cloud';
import { FleetRobotItem, NotificationConfiguration } from '@app/model';
import { MODAL_CONTEXT } from '@app/platform';
import { ApplicationContext, Unanswered } from '@app/core';
import { of, throwError } from 'rxjs';
import { NotificationConfigComponent } from './configuration';

const channels = [4, 5].map((Id) => ({ Id, Name: `Channel ${Id}`, ResourceKey: '', Order: Id }));
const through = (...ChannelIds: number[]) =>
  Object.assign(new NotificationConfiguration(), {
    ...{ Ids: [71], ChannelIds, RobotSerial: 'VL1', NotificationTypeId: 1 },
  });

let robot: FleetRobotItem;
let notifications: NotificationsService;
/** What the cloud has. */
let stored: NotificationConfiguration | null;

beforeEach(() => {
  robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL1', Notifications: null });
  TestBed.configureTestingModule({
    providers: [provideCloud(), { provide: MODAL_CONTEXT, useValue: { selected: robot } }],
  });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  notifications = TestBed.inject(NotificationsService);
  vi.spyOn(notifications, 'GetChannels').mockReturnValue(of(channels) as never);
  vi.spyOn(TestBed.inject(FleetDashboardService), 'GetNotificationListConfigs').mockImplementation(
    async () => void (robot.Notifications = stored),
  );
});

/** Opens the window, turns the first channel and saves. */
async function turn(isOn: boolean): Promise<void> {
  const settings = TestBed.createComponent(NotificationConfigComponent).componentInstance;
  settings.ngOnInit();
  // Channels is filled in the same synchronous stretch that makes the component ready, so a choice
  // made after this wait is not overwritten by the load.
  await vi.waitFor(() => expect(settings.Channels).toHaveLength(2));
  settings.onChannelChange(isOn, channels[0]);
  settings.Update();
  // Without this wait the next turn, or the expectations, would run in the middle of the save.
  await vi.waitFor(() => expect(TestBed.inject(ApplicationContext).IsBusy.value).toBeNull());
}

it.each([
  ['has not told them with the save', of(null)],
  ['has not answered', throwError(() => new Unanswered())],
])('takes a choice back by its ids, also when the cloud %s', async (_, answer) => {
  // The first turn adds channel 4 and gets no ids back. The second one reads 71 from `stored`,
  // switches channel 4 off and so has an empty list, which is deleted by that id.
  stored = null;
  vi.spyOn(notifications, 'AddConfiguration').mockImplementation(() => {
    stored = through(4);
    return answer as never;
  });
  const remove = vi.spyOn(notifications, 'DeleteConfigurations').mockReturnValue(of(null));
  await turn(true);
  await turn(false);
  expect(remove).toHaveBeenCalledExactlyOnceWith([71]);
});

it('keeps a channel that was switched on elsewhere since the fleet was loaded', async () => {
  stored = through(5);
  const update = vi.spyOn(notifications, 'UpdateConfiguration').mockReturnValue(of([71]) as never);
  await turn(true);
  // Channel 5 comes from the fresh read and 4 is appended to it, hence the order 5, 4.
  expect(update).toHaveBeenCalledExactlyOnceWith(through(5, 4));
});
