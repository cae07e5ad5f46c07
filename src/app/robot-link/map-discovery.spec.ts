/*
 * Checks how `MapDiscovery` rates a position, hears which zone the robot verifies, and finds
 * recorded points again after zones have changed their name or number. No connection is opened:
 * the robot's words go straight into the topic cache. In the part on points, `record` stores one
 * point for an object, and `take` visits an object and gives the name under which its points were
 * recorded, or false when there are none. Both work on the configuration that `load` has set up
 * and the test has altered.
 */
import { TestBed } from '@angular/core/testing';
import { type RecordedBorder, RecordedBorders } from '@app/core';
import { load } from '@app/config-model/testing/loaded';
import { GPSZoneType } from '@app/model';
import { Mqtt } from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { CaptureMode, HistoryAction } from './capture-record';
import { MqttRobotService } from './mqtt-robot';
import { MapDiscovery } from './map-discovery';
import { RecordedObjects } from './recorded-objects';

let discovery: MapDiscovery;
let link: MqttRobotService;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [{ provide: Mqtt, useValue: new FakeMqtt() }] });
  discovery = TestBed.inject(MapDiscovery);
  link = TestBed.inject(MqttRobotService);
});

// With `isNewer`, a no-go zone needs a trust of 2 instead of 1.6, so 1.8 is NORMAL in the first
// row and DEGRADED in the second. Verification is content with 1.2. NaN fails each comparison, and
// an unknown mode is UNAVAILABLE even at 2.
it.each([
  [GPSZoneType.GPSNOGOZ, false, 1.8, 'discovery', 'NORMAL'],
  [GPSZoneType.GPSNOGOZ, true, 1.8, 'discovery', 'DEGRADED'],
  [GPSZoneType.GPSDZ_WIRE, true, 1.6, 'discovery', 'NORMAL'],
  [GPSZoneType.GPSDZ_WIRE, true, 1.2, 'discovery', 'DEGRADED'],
  [null, true, 1.19, 'discovery', 'UNAVAILABLE'],
  [null, true, 1.3, 'verification', 'NORMAL'],
  [null, true, NaN, 'verification', 'UNAVAILABLE'],
  [null, true, 2, 'driving', 'UNAVAILABLE'],
])('rates a position: %s, newer %s, trust %s, %s', (type, isNewer, trust, mode, quality) => {
  discovery.MapData.GpsZone = { id: 1, label: '', data: null, editable: true, type };
  const same = (rated: string) => rated;
  expect(discovery.hasGpsTrustiness(isNewer, trust, mode, same, same, same)).toBe(quality);
});

it('hears which zone the robot verifies, once', () => {
  const { handler } = load('Vantile');
  const items = handler.GetGPSZoneItems();
  const noGo = items.find(({ type }) => type === GPSZoneType.GPSNOGOZ)!;
  const zone = items.find(({ type }) => type === GPSZoneType.GPSDZ_NO_WIRE)!;
  const heard: unknown[] = [];
  discovery.BorderChecking.subscribe((item) => heard.push(item));
  discovery.setGlobalTopicsListener();
  const say = (word: unknown) => link.mqttCache.receive('state/brain/bordercheck/id', word);
  // The repeated word names the zone that is already in `GpsZoneChecking` and is held back. The id
  // 'x' becomes NaN, which equals no number, and 7 leads to no zone either.
  for (const word of [`GpsNoGoZone/${noGo.id}`, `GpsNoGoZone/${noGo.id}`, 'GpsNoGoZone/x', 7]) {
    say(word);
  }
  say(`GpsDefinedZone/${zone.id}`);
  expect(heard).toEqual([noGo, zone]);
  discovery.endGlobalTopicsListener();
});

describe('recorded points', () => {
  const { GPSDZ_WIRE, GPSNOGOZ } = GPSZoneType;
  const NUMBER = 104;
  const point = { lat: 50.85, lng: 4.35, mode: CaptureMode.MANUAL };
  const take = async (type: GPSZoneType, label: string, id = NUMBER) => {
    discovery.MapData.GpsZone = { id, label, data: null, editable: true, type };
    return (await discovery.MapModelDeserialization()) && discovery.MapData.Discovery.zoneName;
  };
  // Without the reset, the step would be stored under the name that `take` has found instead of
  // `label`. It goes in afterwards because the reset replaces the whole `Discovery`, and with
  // index 0 because nothing is stored while the index is below that.
  const record = async (type: GPSZoneType, label: string, id = NUMBER) => {
    await take(type, label, id);
    // What was found is declined.
    discovery.resetDiscovery();
    const step = { action: HistoryAction.ADD, data: [point] };
    Object.assign(discovery.MapData.Discovery, { captureHistory: [step], captureHistoryIndex: 0 });
    await discovery.MapModelSerialize();
  };

  it('are kept apart for an area and a no-go zone with the same number', async () => {
    const { config } = load('Vantile');
    // Now both kinds have a number 104, told apart as area/104 and no-go/104.
    config.GPSDZones[0].ParcelId = NUMBER;
    await record(GPSDZ_WIRE, 'Goal area');
    expect(await take(GPSNOGOZ, 'Flower bed')).toBe(false);
    await record(GPSNOGOZ, 'Flower bed');
    expect(await take(GPSDZ_WIRE, 'Goal area')).toBe('Goal area');
    expect(await take(GPSNOGOZ, 'Flower bed')).toBe('Flower bed');
  });

  it('are found under another number, whatever lies there and whoever has the old one', async () => {
    const { config } = load('Vantile');
    const [mast, bed] = config.GPSDNoGoZones;
    await record(GPSNOGOZ, 'Flower bed');
    await record(GPSNOGOZ, 'Pond', 120);
    // The robot has it still: this is another one of the same name.
    expect(await take(GPSNOGOZ, 'Flower bed', 121)).toBe(false);
    // The Flower bed now has the number 120, under which the Pond was recorded, and Roses is
    // looked up under the old 104. The points follow the name within their kind, so neither an
    // area called Flower bed nor Roses gets them.
    config.GPSDNoGoZones = [mast, { ...bed, _name: 'Roses' }, { ...bed, Id: 120 }];
    expect(await take(GPSDZ_WIRE, 'Flower bed', 120)).toBe(false);
    expect(await take(GPSNOGOZ, 'Flower bed', 120)).toBe('Flower bed');
    expect(await take(GPSNOGOZ, 'Roses')).toBe(false);
    expect(await take(GPSNOGOZ, 'Flower bed', 120)).toBe('Flower bed');
    expect(await take(GPSNOGOZ, 'Pond', 122)).toBe('Pond');
  });

  it('outlive what is recorded under their number after them, and are told of once', async () => {
    const { config } = load('Vantile');
    const recorded = TestBed.inject(RecordedObjects);
    await record(GPSNOGOZ, 'Flower bed');
    // A zone that was only renamed still gets its points by the number, so nothing is missing yet.
    // Once Roses has points of its own, those of the Flower bed are reported a single time and can
    // still be had by name.
    config.GPSDNoGoZones[1]._name = 'Roses';
    expect(await take(GPSNOGOZ, 'Roses')).toBe('Flower bed');
    expect(await recorded.missing()).toEqual([]);
    await record(GPSNOGOZ, 'Roses');
    expect(await take(GPSNOGOZ, 'Roses')).toBe('Roses');
    expect(await recorded.missing()).toEqual(['Flower bed']);
    expect(await recorded.missing()).toEqual([]);
    expect(await take(GPSNOGOZ, 'Flower bed', 120)).toBe('Flower bed');
  });

  it.each([
    ['is the only one with its number', false, 'Tulips'],
    ['bears the name under which they were recorded', true, 'Flower bed'],
  ])(
    'are found where the version before has kept them, when the zone %s',
    async (_, isTwin, name) => {
      const { config } = load('Vantile');
      if (isTwin) config.GPSDZones[0].ParcelId = NUMBER;
      // Stored as area/104 although the zone is a no-go zone. With a twin, that mark could mean
      // the other one, and the name has to match; without a twin, even points called Tulips are
      // accepted.
      TestBed.inject(RecordedBorders).write({
        ...{ currentIndex: 0, currentHistory: [{ action: 'ADD', data: [point] }] },
        ...{ currentRobotSerial: 'VL900412', currentGpsZoneName: name },
        currentGpsZoneId: `area/${NUMBER}`,
      } as RecordedBorder);
      // The second round shows that finding the points does not use them up.
      for (let visit = 0; visit < 2; visit++) {
        expect(await take(GPSNOGOZ, 'Flower bed')).toBe(name);
      }
      // With its last place, or it would come back when it is deleted.
      discovery.forgetRecorded();
      expect(await take(GPSNOGOZ, 'Flower bed')).toBe(false);
    },
  );
});
