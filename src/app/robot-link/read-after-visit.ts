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
import { SavedOnSite } from './saved-on-site';

/**
 * Has the cloud read the robots that this phone has changed on site. Until it has, whoever sends from another device
 * undoes that unasked. A robot that is offline has to wait until somebody looks at the phone again.
 */
@Injectable({ providedIn: 'root' })
export class ReadAfterVisit extends BaseService {
  private readonly saved = inject(SavedOnSite);
  private readonly fleet = inject(FleetDashboardService);
  private readonly configurations = inject(RobotConfigService);

  start(): void {
    const fleetIsThere = this.fleet.DownloadingRobots.pipe(filter((downloading) => !downloading));
    const catchUp = () =>
      from(this.saved.serials.filter((serial) => this.fleet.findInFleet(serial))).pipe(
        concatMap((serial) => this.readIfOlder(serial)),
      );
    this.eachSession(() =>
      merge(fleetIsThere, this.comesBack()).pipe(exhaustMap(catchUp)),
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
