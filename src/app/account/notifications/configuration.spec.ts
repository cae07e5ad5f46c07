import { TestBed } from '@angular/core/testing';
import { FleetDashboardService, NotificationsService, provideCloud } from '@app/cloud';
import { FleetRobotItem, NotificationConfiguration } from '@app/model';
import { MODAL_CONTEXT } from '@app/platform';
import { ApplicationContext, Unanswered } from '@app/core';
import { of, throwError } from 'rxjs';
import { NotificationConfigComponent } from './configuration';

it.each([
  ['has not told them with the save', of(null)],
  ['has not answered', throwError(() => new Unanswered())],
])('takes a choice back by its ids, also when the cloud %s', async (_, answer) => {
  const robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL1', Notifications: null });
  TestBed.configureTestingModule({
    providers: [provideCloud(), { provide: MODAL_CONTEXT, useValue: { selected: robot } }],
  });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  const busy = context.IsBusy;
  const notifications = TestBed.inject(NotificationsService);
  const channels = [{ Id: 4, Name: 'E-mail', ResourceKey: 'mail', Order: 1 }];
  vi.spyOn(notifications, 'GetChannels').mockReturnValue(of(channels) as never);
  vi.spyOn(notifications, 'AddConfiguration').mockReturnValue(answer as never);
  const remove = vi.spyOn(notifications, 'DeleteConfigurations').mockReturnValue(of(null));
  vi.spyOn(TestBed.inject(FleetDashboardService), 'GetNotificationListConfigs').mockImplementation(
    async () => {
      robot.Notifications = Object.assign(new NotificationConfiguration(), {
        ...{ Ids: [71], ChannelIds: [4], RobotSerial: 'VL1', NotificationTypeId: 1 },
      }) as never;
    },
  );
  const turn = async (isOn: boolean) => {
    const settings = TestBed.createComponent(NotificationConfigComponent).componentInstance;
    settings.ngOnInit();
    await vi.waitFor(() => expect(settings.Channels).toHaveLength(1));
    settings.onChannelChange(isOn, channels[0]);
    settings.Update();
    await vi.waitFor(() => expect(busy.value).toBeNull());
  };
  await turn(true);
  await turn(false);
  expect(remove).toHaveBeenCalledExactlyOnceWith([71]);
});
