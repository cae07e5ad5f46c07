/*
 * Checks how CheckGPSZonesCoordinates repairs borders and which toasts it sends. The borders are
 * variations of one small square, each spoilt in a single way, and every one goes through twice to
 * show that the second pass finds nothing more to do.
 */
import { type GeoPoint, type GPSDefinedZone, Severity } from '@app/model';
import { destinationPoint } from '../geodesy';
import { listenForToasts } from '../testing/loaded';
import { CheckGPSZonesCoordinates } from './rings';

const origin = { Latitude: 50.85, Longitude: 4.35 };
/**
 * Goes east first and then north, both in metres from the origin.
 */
const at = (east: number, north: number): GeoPoint =>
  destinationPoint(destinationPoint(origin, east, 90), north, 0);

const [a, b, c, d] = [at(0, 0), at(10, 0), at(10, 10), at(0, 10)];
/**
 * The repeated first point of a closed border has to be an object of its own; the very same object
 * at both ends is not taken as closed.
 */
const twin = (point: GeoPoint) => ({ ...point });
/**
 * The latitude is a text, so it does not pass as a point.
 */
const invalid = { Latitude: '50.85', Longitude: 4.35 } as unknown as GeoPoint;

describe('borders of zones', () => {
  it.each<[string, GeoPoint[], GeoPoint[], Severity[]]>([
    ['is closed already', [a, b, c, d, twin(a)], [a, b, c, d, a], []],
    ['is open', [a, b, c, d], [a, b, c, d, a], [Severity.Info]],
    ['has two points only', [a, invalid], [a, invalid], []],
    [
      'has neighbours too close to each other',
      [a, b, at(10.03, 0), c, d, a],
      [a, b, c, d, a],
      [Severity.Warning, Severity.Info],
    ],
    [
      'ends too close to its beginning',
      [a, b, c, d, at(0, 0.04)],
      [a, b, c, d, a],
      [Severity.Warning],
    ],
    ['passes a point twice', [a, b, c, d, twin(b), a], [a, b, c, d, a], [Severity.Info]],
    [
      'begins with an invalid point',
      [invalid, a, b, c, d, a],
      [a, b, c, d, a],
      [Severity.Error, Severity.Info],
    ],
    ['has nothing left', [a, invalid, c], [], [Severity.Error, Severity.Warning]],
  ])('cleans a border that %s, once', (_what, before, after, severities) => {
    const toasts = listenForToasts();
    const zone = { _name: 'Z1', Coordinates: before, Percentage: 20 } as GPSDefinedZone;
    CheckGPSZonesCoordinates([zone]);
    expect(zone.Coordinates).toEqual(after);
    // The share of work is lost only with the whole border. A list of two points is left alone and
    // keeps its 20.
    expect(zone.Percentage).toBe(after.length ? 20 : 0);
    // Info appears only when the number of points changes: the border that ends too close loses
    // one point and gains the closing one, five before and after.
    expect(toasts.map((toast) => toast.Severity)).toEqual(severities);

    const cleaned = structuredClone(zone);
    CheckGPSZonesCoordinates([zone]);
    expect(zone).toEqual(cleaned);
    expect(toasts).toHaveLength(severities.length);
  });

  it('keeps quiet about harmless repairs on request, and names the points otherwise', () => {
    const toasts = listenForToasts();
    // Both have the same latitude and lie about 3 centimetres apart, below the limit of 5.
    const near = [
      { Latitude: 50.85, Longitude: 4.3501 },
      { Latitude: 50.85, Longitude: 4.3501004 },
    ];
    // Builds a new zone for each call, because the check replaces the coordinates.
    const zone = () => ({ _name: 'Z1', Coordinates: [a, ...near, c, d, a] }) as GPSDefinedZone;
    CheckGPSZonesCoordinates([zone()], false);
    expect(toasts).toEqual([]);
    CheckGPSZonesCoordinates([zone()]);
    // The numbers in brackets are places in the original list, where point a is 0.
    expect(toasts[0].Message).toBe(
      'GPS object (Z1) has too small distance (0.03) between gps coordinates [1] lat: 50.85 lng: 4.3501 ' +
        'and [2] lat: 50.85 lng: 4.3501004, The later is discarded!',
    );
  });
});
