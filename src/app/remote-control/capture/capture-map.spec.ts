/*
 * Takes a CaptureMap through a series of borders on a fake view, and after each step compares all
 * dots and lines on the view with what the points ask for. Each case starts from what the one
 * before it has drawn, so their order is part of the test. The end checks that the colour of a
 * selected point comes and goes while the points stay the same.
 */
import { TestBed } from '@angular/core/testing';
import { isMarker, type LatLng, type MapLine } from '@app/platform/map-view/shapes';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { type CapturedPoint, CaptureMode } from '@app/robot-link';
import { CaptureMap, MAPCOLOR } from './capture-map';
import { Warnings } from './warnings';

const point = (lat: number): CapturedPoint => ({ lat, lng: 4, mode: CaptureMode.MANUAL });
const pointsTo = (count: number) => Array.from({ length: count }, (_, index) => point(index));

it('shows each change of a border', () => {
  const map = TestBed.configureTestingModule({
    providers: [CaptureMap, { provide: Warnings, useValue: {} }],
  }).inject(CaptureMap);
  const view = new FakeMapView();
  map.open(view);
  const dots = () => view.shapes.filter(isMarker);
  const lines = () => view.shapes.filter((shape): shape is MapLine => !isMarker(shape));

  const all = pointsTo(9);
  // The other points stay the very same objects, so only the dots from index 5 on count as
  // changed.
  const moved = all.map((old, index) => (index === 5 ? point(-1) : old));
  const cases: [string, CapturedPoint[], boolean][] = [
    ['one', all.slice(0, 1), false],
    ['some', all.slice(0, 7), false],
    ['closed', all.slice(0, 7), true],
    ['open again', all.slice(0, 7), false],
    ['more', all, false],
    ['one moved', moved, false],
    ['one removed', moved.filter((_, index) => index !== 2), false],
    ['fewer', moved.slice(0, 3), false],
    ['none', [], false],
  ];
  const latsOf = (places: readonly LatLng[]) => places.map(({ lat }) => lat);
  for (const [name, points, isClosed] of cases) {
    map.showPoints(points, isClosed, new Set());
    expect(latsOf(dots().map(({ position }) => position)), name).toEqual(latsOf(points));
    // Seven closed points need seven lines, the last one from point 6 back to point 0. Open they
    // need six.
    const way = isClosed ? [...points, points[0]] : points;
    expect(
      lines().map(({ points }) => latsOf(points)),
      name,
    ).toEqual(way.slice(1).map((end, index) => latsOf([way[index], end])));
  }

  map.showPoints(all, false, new Set([all[3]]));
  expect(dots().filter(({ dot }) => dot === MAPCOLOR.SELECTED)).toEqual([dots()[3]]);
  map.showPoints(all, false, new Set());
  expect(dots().filter(({ dot }) => dot === MAPCOLOR.SELECTED)).toEqual([]);
});
