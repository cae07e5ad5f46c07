/*
 * Opens the remote control page for a test, with fakes in place of the phone, the map and the MQTT
 * client, and hands back the levers that move them. Configuration and link are set up before the
 * page is created, so a client is there to be opened. The caller must have switched on Vitest's
 * fake timers, since opening already lets 2000 ms pass. After that, tests speak as the robot
 * through `client`, let time go by with `pass`, and collect what the page has sent with `sent`.
 */
import { TestBed } from '@angular/core/testing';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { BehaviorSubject, Subject } from 'rxjs';
import { ApplicationContext } from '@app/core';
import { ConnectivityTypes } from '@app/model';
import { load } from '@app/config-model/testing/loaded';
import { ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import {
  Animations,
  Foreground,
  MapViews,
  MeasuredSize,
  Motion,
  Mqtt,
  Orientation,
  type Tilt,
  type TouchPoint,
} from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { ConnectedRobot, MqttRobotService, MapDiscovery } from '@app/robot-link';
import type { CustomJoystickComponent } from '../driving/joystick';
import { Driving } from '../driving/driving';
import { RemoteControlSession } from '../session/remote-control-session';
import { RobotRemoteControlComponent } from '../session/robot-remote-control';

const SPEEDS = /manual(linear|angular)speed/;
const STATUS = 'brain/api/v1/general_status';

/**
 * The page that drives a robot, on a fake clock, with the test as robot, phone and person. With the
 * name of a GPS object it is the page that records it.
 */
export async function openRemote(object?: string) {
  const mqtt = new FakeMqtt();
  const foreground = {
    current: true,
    changes$: new Subject<boolean>(),
    left$: new Subject<void>(),
  };
  const turns$ = new Subject<void>();
  const tilt$ = new Subject<Tilt>();
  const orientation = {
    current: 'landscape',
    changes$: turns$,
    lockLandscape: async () => undefined,
    lockPortrait: async () => undefined,
  };
  const view = new FakeMapView();
  // Half of 220 is 110, so the default place of `finger`, 110 and 50, lies in the middle of the
  // width and 60 away from the middle of the height.
  const size = new BehaviorSubject({ width: 220, height: 220 });
  TestBed.configureTestingModule({
    providers: [
      { provide: Mqtt, useValue: mqtt },
      { provide: Foreground, useValue: foreground },
      { provide: Orientation, useValue: orientation },
      { provide: MeasuredSize, useValue: { of: () => size } },
      { provide: MapViews, useValue: { open: async () => view } },
      // Nobody watches, and the tests' browser looks through all style sheets for each.
      { provide: Animations, useValue: { play: async () => undefined } },
      { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
      { provide: Motion, useValue: { tilt$, allow: async () => undefined } },
    ],
  });
  load('Vantile');
  const serial = ConfigurationHandler.GetInstance().GetRobot()!.SerialNumber;
  TestBed.inject(ApplicationContext).ConnectivityTypeBS.next(ConnectivityTypes.wifi);
  // Has to exist before the robot speaks: when its constructor finds a connection, it clears the
  // brain info topic and would drop a serial number said earlier.
  TestBed.inject(ConnectedRobot);
  const link = TestBed.inject(MqttRobotService);
  link.initService();
  link.setupMqtt();
  link['connect']();
  const { client } = mqtt;

  /** Whether the robot answers what it is asked. */
  const robot = { answers: true, Pose: {} };
  const publish = client.publish.bind(client);
  client.publish = (topic, payload) => {
    publish(topic, payload);
    const { Pose } = robot;
    const answer = { Pose, Power: { SoC: 50 }, Traction: { LeftSpeed: 0.5, RightSpeed: 0.5 } };
    // `robot.answers` and the connection are looked at again after the 20 ms, so a robot silenced
    // in between says nothing, while `Pose` is taken at the moment of the question. The delay
    // stays well within the 1000 ms after which `StatusRequests` counts a question as lost.
    if (topic.startsWith(STATUS) && robot.answers) {
      setTimeout(() => client.connected && robot.answers && client.answer(STATUS, answer), 20);
    }
  };

  const fixture = TestBed.createComponent(RobotRemoteControlComponent);
  if (object) {
    const items: GPSZoneItem[] = ConfigurationHandler.GetInstance().GetGPSZoneItems();
    const item = items.find(({ label }) => label === object)!;
    // The first `pass` runs the first change detection, so object and mode must be in place before
    // it.
    TestBed.inject(MapDiscovery).MapData.GpsZone = item;
    fixture.componentInstance.InterfaceMode = 'discovery';
  }
  document.body.append(fixture.nativeElement);
  const driving = fixture.debugElement.injector.get(Driving);
  const session = fixture.debugElement.injector.get(RemoteControlSession);
  const pass = async (ms: number) => {
    // Once before the clock moves, so that timers begun by the page count, and once after, so that
    // the test sees the outcome.
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(ms);
    fixture.detectChanges();
  };
  const connect = () => {
    client.open();
    client.say('brain/info/serialnr', serial);
  };
  connect();
  await pass(2000);

  return {
    client,
    driving,
    fixture,
    foreground,
    link,
    robot,
    serial,
    session,
    tilt$,
    turns$,
    view,
    connect,
    /** Whether somebody looks at the application. */
    look: (isSeen: boolean) => {
      // Set before anybody is told, so that a listener who reads `current` finds the new value.
      foreground.current = isSeen;
      foreground.changes$.next(isSeen);
      if (!isSeen) foreground.left$.next();
    },
    pass,
    state: (word: string) => client.say('state/brain/remotecontrol', word),
    fault: (names: string) => client.say('state/brain/remotecontrol/fault', names),
    finger: (phase: TouchPoint['phase'], x = 110, y = 50, fingers = 1) =>
      (fixture.componentInstance['Joystick'] as CustomJoystickComponent | undefined)?.onTouch({
        phase,
        x,
        y,
        fingers,
      }),
    /** The speeds, in pairs, and starts and stops, since the last question. */
    sent: () => {
      // `splice` empties the record, so the next call begins where this one ended. `push` returns
      // the new length, so the second speed completes a pair: '1' for the remote control, then the
      // speeds '0.4' and '0', give ['START', [0.4, 0]]. A speed without its partner is left out.
      const halves: number[] = [];
      const words: (string | [number, number])[] = [];
      for (const { topic, payload } of client.published.splice(0)) {
        if (topic.includes('/remotecontrol/')) words.push(payload === '1' ? 'START' : 'STOP');
        if (SPEEDS.test(topic) && halves.push(Number(payload)) === 2) {
          words.push(halves.splice(0) as [number, number]);
        }
      }
      return words;
    },
  };
}
