/*
 * Checks whom RobotsDownloaderGuard lets in at once, whom it keeps waiting, and whether the fleet
 * is downloaded. A row gives the number of robots, the roles the session knows, the cloud's answer
 * about roles and the expected downloads. The guard has to answer true in all of them.
 */
import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { AreaAnswers, FleetDashboardService } from '@app/cloud';
import { ApplicationContext, ApplicationSessionInfos } from '@app/core';
import { defer, NEVER, of, throwError } from 'rxjs';
import { RobotsDownloaderGuard } from './robots-downloader';

const roles = (...names: string[]) => of(names.map((Name) => ({ Name })));

afterEach(() => vi.useRealTimers());

it.each([
  ['at once who has robots', 1, ['StandardUser'], NEVER, ['download']],
  ['at once an owner who has no robot any more', 0, ['StandardUser'], NEVER, []],
  ['a technician without robots', 0, ['Technician'], roles('Technician'), []],
  [
    'an owner who has not heard of his first robot',
    0,
    ['NewUser'],
    roles('StandardUser'),
    ['download'],
  ],
  ['an owner whom the device knows as new', 1, ['NewUser'], roles('StandardUser'), ['download']],
  [
    'with the roles that are known when there are no others',
    0,
    ['StandardUser'],
    throwError(() => ({ status: 500 })),
    ['download'],
  ],
  ['somebody without robots whom a slow cloud keeps waiting', 0, ['NewUser'], NEVER, []],
  [
    'an owner whose session ends meanwhile, without asking for more',
    0,
    ['StandardUser'],
    defer(() => {
      // defer runs this only when the roles are asked for, so the token disappears during the
      // request and not while the table is built.
      TestBed.inject(ApplicationSessionInfos).Token = '';
      return throwError(() => ({ status: 401 }));
    }),
    [],
  ],
])('lets %s in', async (_case, robots, known, answer, expected) => {
  // Has to come before the guard starts, or its timeout would run on the real clock.
  vi.useFakeTimers();
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  Object.assign(context.sessionInfo, {
    Token: '0f8fad5b-d9cb-469f-a165-70867728950e',
    AmountOfRobots: robots,
    Roles: known,
  });
  vi.spyOn(TestBed.inject(AreaAnswers).roles, 'read').mockReturnValue(answer);
  const done: string[] = [];
  const fleet = TestBed.inject(FleetDashboardService);
  vi.spyOn(fleet, 'GetAllFleetMobileData').mockImplementation(async () => done.push('download'));
  const guard = TestBed.runInInjectionContext(() =>
    RobotsDownloaderGuard({} as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
  );
  // With 0 only settled promises move on: a guard that waited for its timeout would never finish
  // here. The other rows let the full three seconds pass.
  await vi.advanceTimersByTimeAsync(known.includes('StandardUser') ? 0 : 3000);
  expect(await guard).toBe(true);
  expect(done).toEqual(expected);
});
