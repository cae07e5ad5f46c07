import { inject, Injectable } from '@angular/core';
import {
  FleetDashboardService,
  HttpService,
  NotificationsService,
  RobotActionsService,
  SignalRService,
} from '@app/cloud';
import { ApplicationContext, NetworkService } from '@app/core';

/** In the Wi-Fi of a robot there is no cloud: nothing asks it, waits for it or looks for the way there. */
@Injectable()
export class CloudRest {
  private readonly context = inject(ApplicationContext);
  private readonly http = inject(HttpService);
  private readonly network = inject(NetworkService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly actions = inject(RobotActionsService);
  private readonly notifications = inject(NotificationsService);
  private readonly channel = inject(SignalRService);

  begin(): void {
    this.http.CancelPendingRequests();
    const { IsBusyUI, IsHttpBusy } = this.context;
    for (const busy of [IsBusyUI, IsHttpBusy]) busy.next(false);
    this.network.setAutoConnectivityTest(false);
    this.network.clearTestConnectivity();
    this.fleet.stopRobotStatusTimer();
    this.actions.stopActionTimer();
    this.notifications.stopNotificationCountTimer();
    this.channel.disconnect();
  }

  /** The rest begins again with whatever page comes next. */
  end(): void {
    this.network.setAutoConnectivityTest(true);
  }
}
