import { TestBed } from '@angular/core/testing';
import { isMarker, type MapLine } from '@app/platform/map-view/shapes';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { type CapturedPoint, CaptureMode } from '@app/robot-link';
import { CaptureMap, MAPCOLOR } from './capture-map';
import { Warnings } from './warnings';

const point = (lat: number): CapturedPoint => ({ lat, lng: 4, mode: CaptureMode.MANUAL });
const pointsTo = (count: number) => Array.from({ length: count }, (_, index) => point(index));

it('shows each change of a long border, and touches little of it for a new point', () => {
  const map = TestBed.configureTestingModule({
    providers: [CaptureMap, { provide: Warnings, useValue: {} }],
  }).inject(CaptureMap);
  const view = new FakeMapView();
  map.open(view);
  const dots = () => view.shapes.filter(isMarker);
  const pieces = () => view.shapes.filter((shape): shape is MapLine => !isMarker(shape));
  /** The way along all pieces, each of which begins where the one before it ends. */
  const way = () =>
    pieces().flatMap(({ points }, index) => points.slice(index ? 1 : 0).map(({ lat }) => lat));

  const all = pointsTo(103);
  const moved = all.map((old, index) => (index === 50 ? point(-1) : old));
  const cases: [string, CapturedPoint[], boolean][] = [
    ['one', all.slice(0, 1), false],
    ['some', all.slice(0, 50), false],
    ['to the end of a piece', all.slice(0, 51), false],
    ['another piece', all.slice(0, 52), false],
    ['many', all.slice(0, 101), false],
    ['closed', all.slice(0, 101), true],
    ['open again', all.slice(0, 101), false],
    ['more', all, false],
    ['moved where two pieces meet', moved, false],
    ['one removed', moved.filter((_, index) => index !== 20), false],
    ['fewer', moved.slice(0, 30), false],
    ['none', [], false],
  ];
  for (const [name, points, isClosed] of cases) {
    map.showPoints(points, isClosed, new Set());
    const lats = points.map(({ lat }) => lat);
    expect(
      dots().map(({ position }) => position.lat),
      name,
    ).toEqual(lats);
    const course = isClosed ? [...lats, lats[0]] : lats;
    expect(way(), name).toEqual(course.length > 1 ? course : []);
    expect(
      pieces().filter(({ live }) => live),
      name,
    ).toHaveLength(course.length > 1 ? 1 : 0);
  }

  map.showPoints(all, false, new Set([all[3]]));
  expect(dots().filter(({ dot }) => dot === MAPCOLOR.SELECTED)).toEqual([dots()[3]]);
  map.showPoints(all, false, new Set());
  expect(dots().filter(({ dot }) => dot === MAPCOLOR.SELECTED)).toEqual([]);
  expect(dots().filter(({ live }) => live)).toHaveLength(3);
});
