import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { AreaAnswers, FleetDashboardService } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { NEVER, of, throwError } from 'rxjs';
import { RobotsDownloaderGuard } from './robots-downloader';

const roles = (...names: string[]) => of(names.map((Name) => ({ Name })));

afterEach(() => vi.useRealTimers());

it.each([
  ['at once who has robots', 1, ['StandardUser'], NEVER, ['download']],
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
])('lets %s in', async (_case, robots, known, answer, expected) => {
  vi.useFakeTimers();
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  Object.assign(context.sessionInfo, { AmountOfRobots: robots, Roles: known });
  vi.spyOn(TestBed.inject(AreaAnswers).roles, 'read').mockReturnValue(answer);
  const done: string[] = [];
  const fleet = TestBed.inject(FleetDashboardService);
  vi.spyOn(fleet, 'GetAllFleetMobileData').mockImplementation(async () => done.push('download'));
  const guard = TestBed.runInInjectionContext(() =>
    RobotsDownloaderGuard({} as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
  );
  await vi.advanceTimersByTimeAsync(robots ? 0 : 3000);
  expect(await guard).toBe(true);
  expect(done).toEqual(expected);
});
