/*
 * Checks the drawings of the robot map in two parts. The pure functions come first: cutting a path
 * into runs, wording alarms, ordering positions and reading an alarm from the address. The rest
 * draws on a FakeMapView set as the Map of the injected MapService, and reads the result back from
 * its shapes. Small builders turn short texts or numbers into positions, where the latitude serves
 * as a label for the place.
 */
import { TestBed } from '@angular/core/testing';
import type { RobotAlarmEntry } from '@app/cloud';
import { ConfigurationHandler } from '@app/config-model';
import { load, robotOf } from '@app/config-model/testing/loaded';
import { Logger } from '@app/core';
import { MapService } from '@app/map';
import { CycleAlarm } from '@app/model';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { AlarmsDrawing, alarmOfAddress } from './alarms';
import { BaseDrawing } from './rtk-base';
import { alarmText, CycleDrawing, type CyclePosition, cycleRuns, hasFix } from './cycle';
import { PathDrawing, pathPoints } from './path';
import { SiteDrawing } from './site';

/** "Work 1, Work 2": a state, and how far north. */
const positions = (text: string): CyclePosition[] =>
  text.split(', ').map((entry) => {
    // "Work 1" becomes the state Work at latitude 1 with the date "1", and "- 2" a position
    // without a state. Latitude 0 stands for a lost fix.
    const [Status, north] = entry.split(' ');
    const Latitude = Number(north);
    return { Status: Status === '-' ? null : Status, Latitude, Longitude: 4, DateTime: north };
  });

it.each([
  ['Work 1, Work 2, Charge 3, Charge 4', 'Work 1-2, Charge 2-3-4'],
  // The robot was charging when it was next heard of.
  ['Work 1, Charge 2, Work 3', 'Charge 1-2, Work 2-3'],
  // Without a place or a state a position tells nothing of the way.
  ['Work 0, Work 1, - 2, Work 0, work 3, Alarm 0', 'Work 1-3'],
  ['Work 1', ''],
])('cuts the path "%s" into "%s"', (path, runs) => {
  // Filters as CycleDrawing does before it cuts. The first letter is raised because a run keeps
  // the spelling of the position that opened it, here "work" in the third case.
  const found = cycleRuns(positions(path).filter(hasFix)).map(
    ({ status, points }) =>
      `${status[0].toUpperCase()}${status.slice(1)} ${points.map(({ lat }) => lat).join('-')}`,
  );
  expect(found.join(', ')).toBe(runs);
});

it('tells what each alarm was, and what came before', () => {
  // A SubType left out stays undefined, as in the second alarm, and must leave no gap in the text.
  const alarm = (Type: string, StateBefore: string, SubType?: string) =>
    Object.assign(new CycleAlarm(), { Type, StateBefore, SubType });
  const alarms = [alarm('TaskFailureBlocked', 'Work', 'LeftWheel'), alarm('ErrorLifted', 'Border')];
  expect(alarmText(alarms)).toBe('Blocked LeftWheel after Work\nErrorLifted after Border');
});

it('orders a path by index, without gaps, doubles and lost fixes', () => {
  const at = (Index: number, Latitude: number) => ({ Index, Latitude, Longitude: 4, Date: '' });
  // Five positions, so indexes 0 to 4 are looked up: 0 finds latitude 1 and not the later 9, 1 has
  // no fix, 2 finds latitude 3, 3 and 4 find nothing. Index 7 lies beyond the count and is left
  // out.
  const path = [at(2, 3), at(0, 1), at(0, 9), at(1, 0), at(7, 8)];
  expect(pathPoints(path).map(({ lat }) => lat)).toEqual([1, 3]);
});

// A latitude given as text rejects the whole alarm, while a wrong type in the other fields only
// falls back to 0 or an empty text. Unknown fields such as shape are dropped.
it.each([
  ['no JSON', null],
  ['null', null],
  ['{"Id":1,"Latitude":"50","Longitude":4}', null],
  [
    '{"Id":{},"Message":["a"],"Date":7,"Latitude":50,"Longitude":4,"shape":"polygon"}',
    { Id: 0, Message: '', Date: '', Latitude: 50, Longitude: 4 },
  ],
])('takes from the address %s nothing but an alarm', (payload, alarm) => {
  expect(alarmOfAddress(payload)).toEqual(alarm);
});

describe('on a map', () => {
  let map: MapService;
  let view: FakeMapView;
  const ids = () => view.shapes.map(({ userData }) => userData.id);

  // MapService needs a view before anything is drawn, and each test gets an empty one.
  beforeEach(() => {
    TestBed.inject(Logger).activate(false);
    map = TestBed.inject(MapService);
    map.Map = view = new FakeMapView();
  });

  it('a cycle keeps hidden pins for the next one, and shows all its states', () => {
    // String takes the place of the date formatter, so dates come out as they went in.
    const drawing = new CycleDrawing(map, String);
    const cycle = (CycleId: number, path: string) => ({
      ...{ CycleId, From: '', To: '' },
      Positions: positions(path),
    });
    // Lines are told by their state and pins by their id. A shape whose visible was not set counts
    // as visible.
    const visible = () =>
      view.shapes
        .filter((shape) => shape.visible !== false)
        .map(({ userData }) => userData['status'] ?? userData.id);

    drawing.draw(cycle(1, 'Work 0, Work 1, Work 2, Charge 3'));
    expect(visible()).toEqual(['cyclestart', 'cycleend', 'Work', 'Charge']);
    // Latitude 0 is no fix, so the start is the second position.
    expect(drawing.dates).toEqual({ start: '1', end: '3' });
    expect(drawing.points.map(({ lat }) => lat)).toEqual([1, 2, 3]);
    drawing.togglePin('start');
    drawing.toggleStatus('Work');
    expect(visible()).toEqual(['cycleend', 'Charge']);

    // The start pin stays hidden from before, but Work is back: hidden states end with their
    // cycle.
    drawing.draw(cycle(2, 'Work 5, Work 6'));
    expect(visible()).toEqual(['cycleend', 'Work']);
    // The hidden pin is on the map all the same, beside the end pin and one line, so showing it
    // needs no new drawing.
    expect(view.shapes).toHaveLength(3);
    drawing.togglePin('start');
    expect(visible()).toContain('cyclestart');
    drawing.clear();
    expect(view.shapes).toEqual([]);
  });

  it('a path of one place has a start and no end', () => {
    const drawing = new PathDrawing(map, String);
    const at = (Index: number, Latitude: number) => ({ Index, Latitude, Longitude: 4, Date: 'd' });
    // The second position has no fix, which leaves the first as the only place.
    drawing.draw([at(0, 1), at(1, 0)]);
    expect(ids()).toEqual(['navpathstart', 'navigation']);
    // Here the first position has no fix, so the start moves on to latitude 1 and the end is at 2.
    drawing.draw([at(0, 0), at(1, 1), at(2, 2)]);
    expect(ids()).toEqual(['navpathstart', 'navpathend', 'navigation']);
    drawing.clear();
    expect(ids()).toEqual([]);
  });

  it('the base of one robot leaves the configuration of another, with its edits, alone', () => {
    const { handler, config } = load('Lumbra');
    // An edit that would be lost if reading the other robot's configuration replaced the loaded
    // one.
    config.Infos.PINCode = '0042';
    const base = new BaseDrawing(map);
    base.read(robotOf('Vantile'), {
      ...{ IsError: false, IsInProgress: false, Data: configurationDocuments.Vantile() },
      Descriptors: [...parameterDescriptors],
    });
    base.draw();
    expect(ids()).toEqual(['rtkbase']);
    expect(ConfigurationHandler.GetInstance()).toBe(handler);
    expect(handler.GetConfigData().Infos.PINCode).toBe('0042');
    // The handler is the one that GetInstance returns, so it is emptied again after the test.
    handler.ClearAll();
  });

  it('outlines take the place of others only when there are some', () => {
    const site = new SiteDrawing(map);
    // GeoJSON puts the longitude first: [4, 50] must come out as lat 50, lng 4.
    const ring = [[4, 50], [4, 51], [5, 51], [4, 50]]; // prettier-ignore
    const text = (coordinates: unknown, color = '#06A77D') =>
      JSON.stringify({
        type: 'FeatureCollection',
        features: [{ type: 'Feature', properties: { color }, geometry: { coordinates } }],
      });
    site.draw(text([ring]));
    // The empty objects match whatever the other points hold; they only fix the number of points
    // at four.
    const outline = { points: [{ lat: 50, lng: 4 }, {}, {}, {}], fillColor: '#1a06A77D' };
    expect(view.shapes).toMatchObject([outline]);
    for (const nothing of [null, '', '{}', '{"type":"FeatureCollection","features":[]}'])
      site.draw(nothing);
    expect(view.shapes).toHaveLength(1);
    // The coordinates lie one level less deep than before and are still accepted. A text that is
    // no colour gives way to a fixed one.
    site.draw(text(ring, 'url(javascript:0)'));
    expect(view.shapes).toMatchObject([{ color: '#33ff00' }]);
    // The errors are meant to get out: RobotPicture catches them, logs them and tells the user.
    expect(() => site.draw('<html>')).toThrow();
    expect(() => site.draw(text([['a', 'b']]))).toThrow();
  });

  it('an alarm that is chosen keeps its pin when another one is', () => {
    const drawing = new AlarmsDrawing(map, String);
    const alarm = (Id: number, Latitude = 50) =>
      ({ Id, Message: 'Lift', Date: '', Latitude, Longitude: 4 }) as RobotAlarmEntry;
    // Alarm 2 has no fix, so it gets no pin and choosing it below gives null.
    drawing.draw([alarm(3), alarm(2, 0), alarm(1)]);
    for (const id of [1, 3]) {
      const marker = drawing.select(alarm(id));
      expect(view.openWindow).toBe(marker);
    }
    // Choosing 1 and then 3 leaves both pins, in the order in which they were drawn.
    expect(ids()).toEqual([3, 1]);
    expect(drawing.select(alarm(2, 0))).toBeNull();
  });
});
