import { inject, Injectable } from '@angular/core';
import {
  catchError,
  concatMap,
  EMPTY,
  exhaustMap,
  filter,
  from,
  merge,
  type Observable,
  switchMap,
} from 'rxjs';
import { BaseService, FleetDashboardService, RobotConfigService } from '@app/cloud';
import { bus } from '@app/core';
import type { FleetRobotItem } from '@app/model';
import { SavedOnSite } from './saved-on-site';

/**
 * Has the cloud read the robots that this phone has changed on site. Until it has, whoever sends from another device
 * undoes that unasked. A robot that is offline has to wait until the phone hears that it is back.
 */
@Injectable({ providedIn: 'root' })
export class ReadAfterVisit extends BaseService {
  private readonly saved = inject(SavedOnSite);
  private readonly fleet = inject(FleetDashboardService);
  private readonly configurations = inject(RobotConfigService);

  start(): void {
    const fleetIsThere = this.fleet.DownloadingRobots.pipe(filter((downloading) => !downloading));
    const away = new Set<FleetRobotItem>();
    const isReachable = (serial: string) => {
      const robot = this.fleet.findInFleet(serial);
      if (robot && !robot.IsOnline) away.add(robot);
      return !!robot?.IsOnline;
    };
    // Several may come at once, and each tells it only once.
    const whoIsBack = bus.pipe(
      concatMap(({ action, payload }) =>
        action === 'update' && payload.IsOnline && away.delete(payload)
          ? this.readIfOlder(payload.SerialNumber)
          : EMPTY,
      ),
    );
    const catchUp = () =>
      from(this.saved.serials.filter(isReachable)).pipe(
        concatMap((serial) => this.readIfOlder(serial)),
      );
    this.eachSession(() =>
      merge(merge(fleetIsThere, this.comesBack()).pipe(exhaustMap(catchUp)), whoIsBack),
    ).subscribe();
  }

  private readIfOlder(serial: string): Observable<unknown> {
    return this.configurations.GetConfig(serial).pipe(
      switchMap(({ ConfigDateTime: date, ConfigValidated }) => {
        // What was sent from home and waits for the robot would be lost.
        if (!date || !ConfigValidated) return EMPTY;
        if (this.saved.isAfter(date, serial)) return this.configurations.GetConfig(serial, true);
        this.saved.forget(serial);
        return EMPTY;
      }),
      catchError(() => EMPTY),
    );
  }
}
