/*
 * Checks the map service against a fake view that records shapes, camera and framing. Each test
 * starts with a new view assigned to the injected service, then compares two things that may
 * differ: the shapes on the view and the lists in `AllShapes`. The remaining tests cover what is
 * handed over between screens, and which positions count as a place.
 */
import { TestBed } from '@angular/core/testing';
import type { RobotAlarmEntry } from '@app/cloud';
import { Logger } from '@app/core';
import { FleetRobotItem, MapShapeType, MapType } from '@app/model';
import type { LineOptions } from '@app/platform';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { MapService } from './map';

const place = (lat = 50, lng = 4) => ({ lat, lng });
/**
 * Three points are the fewest that `SetPolyGon` accepts, and the ring is left open.
 */
const square = [place(0, 0), place(0, 1), place(1, 1)];

describe('MapService', () => {
  let map: MapService;
  let view: FakeMapView;
  const ids = () => view.shapes.map(({ userData }) => userData.id);
  const vertice = (id: string | number, position = place()) =>
    map.CreateMarker({ kind: MapShapeType.VERTICE, id, position });

  beforeEach(() => {
    TestBed.inject(Logger).activate(false);
    map = TestBed.inject(MapService);
    // The setter already acts here: it sets the terrain type, but without a robot position it
    // doesn't move the camera.
    map.Map = view = new FakeMapView();
  });

  it('keeps the last map for the clean-up of a screen that goes', () => {
    map.AddMarkerToMap(vertice('a'));
    // The setter ignores null, so `ClearMap` below still reaches the old view.
    map.Map = null;
    expect(map.Map).toBe(view);
    map.ClearMap();
    expect(ids()).toEqual([]);
    expect(map.AllShapes.size).toBe(0);
  });

  it('shows the next robot where it is, not between itself and the last one', () => {
    map.positionRobotMarker = place(10, 10);
    map.CenterOnContent([place()]);
    expect(view.fitted).toEqual([place(), place(10, 10)]);
    map.ClearMap();
    map.CenterOnContent([place()]);
    expect(view.fitted).toEqual([place()]);
    // An empty list returns before `fit`, so the previous framing is still recorded.
    map.CenterOnContent([]);
    expect(view.fitted).toEqual([place()]);
  });

  it('takes a new map over as the screen wants it', () => {
    expect([view.type, view.camera.zoom]).toEqual([MapType.TERRAIN, 3]);
    map.useDefaultMapType = map.useDefaultLocation = false;
    map.positionRobotMarker = place(10, 10);
    map.Map = view = new FakeMapView();
    expect(view.type).toBe(MapType.MAP_TYPE_NONE);
    // With the default location off, the camera goes to the robot, at the service's own zoom of
    // 20.
    expect(view.camera).toMatchObject({ target: place(10, 10), zoom: 20 });
  });

  it('has one marker of an id on the map, and lists all', () => {
    // Each call takes the earlier markers off the view but appends to the list, so one is shown
    // and three are listed.
    const markers = [1, 2, 3].map((lat) => map.AddMarkerToMap(vertice('a', place(lat))));
    expect(view.shapes).toEqual([markers[2]]);
    expect(map.AllShapes.get('a')).toEqual(markers);

    // A fresh entry leaves the old marker where it is.
    const fresh = map.AddMarkerToMap(vertice('a'), false, true, true)!;
    // The entry is deleted before the loop that removes old markers, which then finds none.
    expect(view.shapes).toEqual([markers[2], fresh]);
    expect(map.AllShapes.get('a')).toEqual([fresh]);
    expect(fresh).toMatchObject({ visible: false, draggable: true });
  });

  it('keeps a line listed that it takes off the map, as long as others share its id', () => {
    const runs = ['work', 'charge'].map((status) =>
      map.SetPolyline('cycle', square, 3, 20, '#FF00FF22', status),
    );
    expect(runs[0]).toMatchObject({ color: '#ff00ff22', userData: { status: 'work' } });
    // Two lines share the id, so the entry survives. The line drawn alone below takes its entry
    // with it.
    map.RemoveShape(runs[0]);
    expect(view.shapes).toEqual([runs[1]]);
    expect(map.AllShapes.get('cycle')).toEqual(runs);

    const alone = map.SetPolyline('navigation', square);
    map.RemoveShape(alone);
    expect(map.AllShapes.has('navigation')).toBe(false);
    expect(map.SetPolyline('nothing', [])).toBeNull();
  });

  it('has an entry of its own for lines between captured points', () => {
    const line = (id: string, lat: number): LineOptions => ({
      ...{ points: [place(lat), place(lat + 1)], width: 2, color: '#0099ff' },
      userData: { id, shape: MapShapeType.POLYLINE },
    });
    const first = map.AddShapePolyline(line('0-1', 1))!;
    // Does nothing: the line is registered under `polyline`, not under its own id `0-1`.
    map.RemoveShape(first);
    expect(ids()).toEqual(['0-1']);
    map.AddShapePolyline(line('0-1', 2));
    map.AddShapePolyline(line('1-2', 3));
    expect(ids()).toEqual(['0-1', '1-2']);

    // Lines are matched by id alone: `0-1` goes although its points differ, and `1-2` takes the
    // points that start at 7.
    map.changePositionShapePolyline(line('1-2', 7), line('0-1', 0));
    expect(view.shapes).toMatchObject([{ points: [place(7), place(8)] }]);
    map.removeAllShapePolyline();
    expect([ids(), map.AllShapes.has('polyline')]).toEqual([[], false]);
  });

  it('changes the picture and the point of a registered marker', () => {
    const marker = map.AddMarkerToMap(vertice(3))!;
    const point = { latitude: 1 };
    map.ChangeMarker(marker, 'red.png', point);
    expect(view.shapes[0]).toMatchObject({ icon: 'red.png', userData: { id: 3, vertice: point } });
    // Without a third argument the captured point is kept.
    map.ChangeMarker(marker, 'green.png');
    expect(view.shapes[0].userData['vertice']).toBe(point);
    map.RemoveMarker(marker, true);
    // The forced removal deleted the id, so no registered marker is found and the picture stays
    // green.
    map.ChangeMarker(marker, 'red.png');
    expect([ids(), marker.icon]).toEqual([[], 'green.png']);
  });

  it('closes an open ring for the eye only', () => {
    const notice = vi.fn();
    const area = map.SetPolyGon('zone', square, 3, 3, '#ce6c6c', '#33ce6c6c', notice)!;
    expect(area.points).toEqual([...square, square[0]]);
    expect([square.length, notice.mock.calls.length]).toEqual([3, 1]);
    // These points already end with the first one, so nothing is added and `notice` stays at one
    // call.
    map.SetPolyGon('closed', area.points, 3, 3, '#ce6c6c', '#33ce6c6c', notice);
    expect(notice).toHaveBeenCalledOnce();
    expect(map.SetPolyGon('line', square.slice(1))).toBeNull();
    expect(map.HasPolygonId('zone')).toBe(area);
  });

  // Zero counts as no position on either axis, 91 and -181 lie outside the ranges of 90 and 180,
  // and a string isn't accepted even if it reads as a number.
  it.each([
    [50, 4, true],
    [0, 4, false],
    [91, 4, false],
    [50, 0, false],
    [50, -181, false],
    ['50', 4, false],
  ])('an alarm at %s, %s has a place: %s', (Latitude, Longitude, placed) => {
    const alarm = { Id: 7, Message: 'Lift', Latitude, Longitude } as RobotAlarmEntry;
    const marker = map.CreateAlarmMarker(alarm, 'today');
    expect(!!marker).toBe(placed);
    if (marker) expect(marker).toMatchObject({ title: '7: Lift', snippet: 'today' });
  });

  it('has no marker for a robot without a position', () => {
    const robot = Object.assign(new FleetRobotItem(), { Name: 'North', SerialNumber: 'VL1' });
    expect(map.CreateRobotMarker('robot', robot)).toBeNull();
    robot.Position = { ...robot.Position!, Latitude: 50, Longitude: 4 };
    const marker = map.CreateRobotMarker('robot', robot);
    // No snippet is passed, so the serial number takes its place.
    expect(marker).toMatchObject({ title: 'North', snippet: 'VL1', position: place() });
  });

  it('finds the middle across the date line', () => {
    const corners = { southwest: place(0, 170), northeast: place(0, -170) };
    // The way from 170 to -170 is 20 degrees, so the middle is 170 + 10 = 180, which wraps to
    // -180. A plain average would give 0, on the other side of the earth.
    expect(map.GetBoundsCenter(corners)).toEqual(place(0, -180));
  });
});
