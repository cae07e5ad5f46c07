import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { firstValueFrom, type Observable, of, throwError } from 'rxjs';
import { Session, UsersService } from '@app/cloud';
import { RouterService } from '@app/core';
import { RobotsDownloaderGuard } from './robots-downloader';

const roles = (...names: string[]) => of(names.map((Name) => ({ Name })));

it.each([
  ['an owner', roles('Technician', 'StandardUser'), true, ['download']],
  ['a technician', roles('Technician'), true, []],
  ['somebody without roles', roles(), true, []],
  ['nobody when the roles fail', throwError(() => ({ status: 500 })), false, ['unavailable']],
])('lets %s in', async (_case, answer, allowed, expected) => {
  const done: string[] = [];
  vi.spyOn(TestBed.inject(UsersService), 'GetCurrentUserRoles').mockReturnValue(answer);
  vi.spyOn(TestBed.inject(RouterService), 'navigate').mockImplementation(async ([path]) => {
    done.push(`${path}`);
    return true;
  });
  vi.spyOn(TestBed.inject(Session), 'loadFleet').mockImplementation(async () =>
    done.push('download'),
  );
  const guard = TestBed.runInInjectionContext(() =>
    RobotsDownloaderGuard({} as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
  );
  expect(await firstValueFrom(guard as Observable<boolean>)).toBe(allowed);
  expect(done).toEqual(expected);
});
