/*
 * Checks the two staff panels, the list of subscriptions and the debug page, against a link whose
 * Mqtt is a fake. Values are put into the link's cache or the loaded configuration, rows are
 * opened by a click, and the text on screen is compared. The concern throughout is that secrets
 * are masked on screen while the data behind stays as it was.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { load } from '@app/config-model/testing/loaded';
import { FieldType, MqttConnectionStatus } from '@app/model';
import { Mqtt } from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { MqttRobotService } from '@app/robot-link';
import { RobotDebugComponent } from './debug';
import { MqttSubscriptionsListComponent } from './subscriptions';

describe('the panels for staff', () => {
  let link: MqttRobotService;

  beforeEach(() => {
    // Comes before the services are created, so that the timers they start are fake ones too.
    vi.useFakeTimers();
    const mqtt = { provide: Mqtt, useValue: new FakeMqtt() };
    TestBed.configureTestingModule({ providers: [mqtt] });
    link = TestBed.inject(MqttRobotService);
  });
  afterEach(() => vi.useRealTimers());

  const rows = ({ nativeElement }: ComponentFixture<unknown>) =>
    [...nativeElement.querySelectorAll('json-row')] as HTMLElement[];
  // Opens the row by its button and returns a reader instead of the text. The reader renders again
  // on each call, so one open row can be followed through later changes; a row without a pre
  // element reads as empty text.
  const open = (fixture: ComponentFixture<unknown>, topic: string) => {
    const row = rows(fixture).find(({ textContent }) => textContent.includes(topic))!;
    row.querySelector('button')!.click();
    fixture.detectChanges();
    return () => {
      fixture.detectChanges();
      return row.querySelector('pre')?.textContent ?? '';
    };
  };

  it('show the last word on each topic as it changes, and no secrets', () => {
    const configuration = link.mqttCache.open({ requestTopic: 'brain/api/v1/getparams' });
    // The wildcard isn't part of the listed name: this one appears as brain/info and collects what
    // arrives on the topics below it.
    link.mqttCache.open({ requestTopic: 'brain/info/#' });
    const fixture = TestBed.createComponent(MqttSubscriptionsListComponent);
    fixture.detectChanges();
    expect(rows(fixture).map(({ textContent }) => textContent.trim())).toEqual([
      'brain/api/v1/getparams',
      'brain/info',
    ]);

    const identity = open(fixture, 'brain/info');
    expect(identity()).toBe('null');
    // The record grows in place.
    link.mqttCache.receive('brain/info/name', 'Boundary');
    link.mqttCache.receive('brain/info/branch', 5.1);
    expect(JSON.parse(identity())).toEqual({ name: 'Boundary', branch: 5.1 });

    const shown = open(fixture, 'getparams');
    const reply = {
      'Safety/UserParameters': { PINCode: '3318', UserMaxTrack: 45 },
      Operations: [{ path: 'Navigation/UserParameters/RtkBasePwd', value: 'lawn-8-hedgehogs' }],
    };
    // The reply carries secrets in both shapes, as a named property and as a pair of path and
    // value, and masking has to find each. UserMaxTrack shows that ordinary values stay readable.
    configuration.next(reply);
    expect(shown()).toContain('"UserMaxTrack": 45');
    expect(shown()).not.toMatch(/3318|hedgehog/);
    // Masking must work on a copy, because other subscribers get this same object.
    expect(reply['Safety/UserParameters'].PINCode).toBe('3318');
    fixture.destroy();
    // Destroying the panel has to release the rows' subscriptions; otherwise the cache would keep
    // feeding rows that are gone.
    expect(configuration.observed).toBe(false);
  });

  it('browse the configuration without its secrets, and start the connection anew', () => {
    const { config } = load('Vantile');
    const fixture = TestBed.createComponent(RobotDebugComponent);
    const panel = fixture.componentInstance;
    fixture.detectChanges();
    // The panel's rows are looked at only after this time has passed on the fake clock and the
    // view has been rendered again.
    vi.advanceTimersByTime(250);
    fixture.detectChanges();
    const topics = panel.Items.map(({ topic }) => topic);
    expect(topics.slice(0, 3)).toEqual([
      'Configuration Data',
      'Configuration InitialData',
      'Initial Descriptors',
    ]);
    expect(topics).toContain('UserParameters.RobotName');
    for (const topic of topics.slice(0, 2)) {
      const text = open(fixture, topic)();
      // The network name contains the digits of the secret but is none itself. The quotes in the
      // pattern below make it match only a value that is exactly 3318, so RTK-BASE-3318 may stay.
      expect(text).toContain('"RtkBaseSsid": "RTK-BASE-3318"');
      expect(text).not.toMatch(/"3318"|hedgehog/);
    }
    expect(JSON.stringify(config.Data)).toContain('hedgehog');

    link.host = '192.168.105.1';
    link.mqttConnectionTimeout = 3;
    panel.onBlur(new Event('blur'), FieldType.Timeout);
    // A timeout of 3 brings a message and yet leaves the form valid, so this text is advice and
    // doesn't block.
    expect(panel.ConnectionTimeoutError).toContain('>= 5');
    expect(panel.isFormValid()).toBe(true);
    // Both ends of the range count as fine: 1 and 5 pass, 0 and 6 don't. Here, unlike with the
    // timeout, the message also makes the form invalid.
    for (const [seconds, isFine] of [
      [0, false],
      [1, true],
      [5, true],
      [6, false],
    ] as const) {
      link.mqttkeepAliveInterval = seconds;
      panel.onBlur(new Event('blur'), FieldType.KeepAlive);
      expect([panel.KeepAliveIntervalError === null, panel.isFormValid()]).toEqual([
        isFine,
        isFine,
      ]);
    }
    link.mqttkeepAliveInterval = 5;
    // What people type is text.
    Object.assign(link, { mqttConnectionTimeout: '' });
    expect(panel.isFormValid()).toBe(false);
    // The timeout is filled in again as text, so what makes the form invalid now is the blank at
    // the end of the host.
    Object.assign(link, { mqttConnectionTimeout: '10', host: '192.168.105.1 ' });
    expect(panel.isFormValid()).toBe(false);

    link.host = '192.168.105.1';
    panel.RestartConnection();
    vi.advanceTimersByTime(250);
    expect(link.mqttConnectionStatusBS.value).toBe(MqttConnectionStatus.CONNECTING);
    fixture.detectChanges();
    expect(fixture.nativeElement.querySelector('dl').textContent).toMatch(/CONNECTING.*VL900412/);
    link.destroyService();
  });
});
