import { inject, Injectable } from '@angular/core';
import { FleetDashboardService } from '../fleet/fleet-dashboard';
import { NotificationsService } from '../notifications/notifications';
import { SignalRService } from './signal-r';

/** Robots that change together are asked about together. */
const GATHER = 1000;

/** Keeps the logged-in area up to date: counts the unread notifications, and looks after what the cloud says has changed. */
@Injectable({ providedIn: 'root' })
export class LiveUpdates {
  private readonly channel = inject(SignalRService);
  private readonly notifications = inject(NotificationsService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly changed = new Set<string>();
  private isRefreshing = false;

  constructor() {
    this.channel.OnMessageReceived.subscribe((text) => this.react(text));
    this.channel.Reopened.subscribe(() => {
      this.notifications.RefreshUnreadCount.next();
      this.fleet.catchUp();
    });
  }

  /** At every entry into the area: a logout and the direct link to a robot end both. */
  start(): void {
    if (!this.notifications.IsCounting) this.notifications.startNotificationCountTimer();
    this.channel.connect();
  }

  /** The cloud sends "notifications", or "robot" and a serial number. */
  private react(text: string): void {
    if (text === 'notifications') return this.notifications.RefreshUnreadCount.next();
    const [subject, serial] = text.split(' ');
    if (subject !== 'robot' || !this.fleet.getRobotItem(serial)) return;
    this.changed.add(serial);
    if (!this.isRefreshing) void this.refreshChanged();
  }

  private async refreshChanged(): Promise<void> {
    this.isRefreshing = true;
    while (this.changed.size) {
      await new Promise((resolve) => setTimeout(resolve, GATHER));
      const serials = [...this.changed];
      this.changed.clear();
      await this.fleet.GetRobotsLastStatuses(serials);
    }
    this.isRefreshing = false;
  }
}
