/*
 * Plays the return from a site visit against a faked cloud: serials are noted as saved on site,
 * the reader is started, and each emission of the foreground subject makes it ask again. The
 * answers carry a configuration date before or after the visit, and the last URL segments that
 * were asked are compared in order. Steps build on each other, since what one answer settles
 * decides whether the next return asks anything.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FleetDashboardService, provideCloud } from '@app/cloud';
import { announceUpdate, ApplicationContext } from '@app/core';
import { FleetRobotItem } from '@app/model';
import { Foreground } from '@app/platform';
import { Subject } from 'rxjs';
import { ReadAfterVisit } from './read-after-visit';
import { SavedOnSite } from './saved-on-site';

const HOUR = 3_600_000;

it('has the cloud read a robot of the fleet until it knows what was changed on site', () => {
  const foreground = new Subject<boolean>();
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      { provide: Foreground, useValue: { changes$: foreground } },
    ],
  });
  const cloud = TestBed.inject(HttpTestingController);
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const fleet = TestBed.inject(FleetDashboardService);
  const join = (SerialNumber: string) => {
    const robot = Object.assign(new FleetRobotItem(), { SerialNumber, IsOnline: true });
    fleet.RobotsMap.set(SerialNumber, robot);
    fleet.Robots = [...fleet.Robots, robot];
    return robot;
  };
  const robot = join('VL204518');
  const saved = TestBed.inject(SavedOnSite);
  // The first serial never joins the fleet, so no expected list below contains it.
  for (const serial of ['VL204733', robot.SerialNumber]) saved.note(serial);

  const open = () => cloud.match(() => true);
  /** What the cloud is asked when its copy is as many hours newer than the visit. */
  const answer = (hours: number, ConfigValidated = true) => {
    // With -1 the copy dates from an hour before the notes made above, with 1 from an hour after
    // them.
    const ConfigDateTime = new Date(Date.now() + hours * HOUR).toISOString();
    const asked: string[] = [];
    // Each flush may open the next request, so the loop looks again until none is left. It answers
    // only the first per round, while `match` takes out all: requests must come one at a time.
    for (let [next] = open(); next; [next] = open()) {
      asked.push(next.request.urlWithParams.split('/').at(-1)!);
      next.flush({ ConfigDateTime, ConfigValidated });
    }
    return asked;
  };
  const comeBack = (...copy: Parameters<typeof answer>) => {
    foreground.next(true);
    return answer(...copy);
  };
  TestBed.inject(ReadAfterVisit).start();
  // The fleet is there, but no answer comes.
  cloud.expectOne(() => true).error(new ProgressEvent('error'));

  const look = 'VL204518?reload=false';
  const read = 'VL204518?reload=true';
  // Something sent from home still waits for the robot.
  expect(comeBack(-1, false)).toEqual([look]);
  // The first time may have failed.
  expect([comeBack(-1), comeBack(-1)]).toEqual([
    [look, read],
    [look, read],
  ]);
  // The cloud can't reach it. It is read as soon as that is over.
  robot.IsOnline = false;
  expect([comeBack(-1), comeBack(-1)]).toEqual([[], []]);
  announceUpdate(robot);
  cloud.verify();
  robot.IsOnline = true;
  announceUpdate(robot);
  expect(answer(-1)).toEqual([look, read]);
  // Once look and read are through, another update alone asks nothing.
  announceUpdate(robot);
  cloud.verify();
  // The newer copy needs no read and settles the robot, so the second return stays silent.
  expect([comeBack(1), comeBack(1)]).toEqual([[look], []]);

  // The network of a whole site is there again.
  const robots = ['LU419556', 'LU419557'].map(join);
  for (const robot of robots) {
    saved.note(robot.SerialNumber);
    robot.IsOnline = false;
  }
  expect(comeBack(-1)).toEqual([]);
  for (const robot of robots) {
    robot.IsOnline = true;
    announceUpdate(robot);
  }
  // Only the reads are compared, in the order of the robots.
  expect(answer(-1).filter((asked) => asked.endsWith('true'))).toEqual([
    'LU419556?reload=true',
    'LU419557?reload=true',
  ]);
});
