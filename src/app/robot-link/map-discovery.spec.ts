import { TestBed } from '@angular/core/testing';
import { load } from '@app/config-model/testing/loaded';
import { GPSZoneType } from '@app/model';
import { Mqtt } from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { MqttRobotService } from './mqtt-robot';
import { MapDiscovery } from './map-discovery';

let discovery: MapDiscovery;
let link: MqttRobotService;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [{ provide: Mqtt, useValue: new FakeMqtt() }] });
  discovery = TestBed.inject(MapDiscovery);
  link = TestBed.inject(MqttRobotService);
});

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
  for (const word of [`GpsNoGoZone/${noGo.id}`, `GpsNoGoZone/${noGo.id}`, 'GpsNoGoZone/x', 7]) {
    say(word);
  }
  say(`GpsDefinedZone/${zone.id}`);
  expect(heard).toEqual([noGo, zone]);
  discovery.endGlobalTopicsListener();
});
