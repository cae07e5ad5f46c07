/*
 * Checks how a reload ends when no configuration arrives: after its last attempt, with the
 * connection, or by the user. The service and the link are real, only MQTT is faked, and fake
 * timers walk through the attempts.
 */
import { TestBed } from '@angular/core/testing';
import { ApplicationContext } from '@app/core';
import { load } from '@app/config-model/testing/loaded';
import { Mqtt } from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { MqttRobotService } from './mqtt-robot';
import { RobotDirectLinkService } from './transfer';

let service: RobotDirectLinkService;
let link: MqttRobotService;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [{ provide: Mqtt, useValue: new FakeMqtt() }] });
  service = TestBed.inject(RobotDirectLinkService);
  link = TestBed.inject(MqttRobotService);
});

it('ends each reload that a robot never answers, and all of them with the connection', async () => {
  vi.useFakeTimers();
  load('Vantile');
  const { IsBusy } = TestBed.inject(ApplicationContext);
  const results: unknown[] = [];
  const reload = () => service.reloadConfiguration((isReloaded) => results.push(isReloaded));
  reload();
  vi.advanceTimersByTime(300);
  reload();
  // The first reload asks at 500, 5500 and 10,500 ms and gives up at 15,500. That ends the second
  // one too, whose own time would be up at 15,800, which is where the clock stands now.
  await vi.advanceTimersByTimeAsync(15_500);
  expect([results, service.IsReloading, IsBusy.value]).toEqual([[false, false], false, null]);

  reload();
  vi.advanceTimersByTime(1000);
  expect(IsBusy.value).not.toBeNull();
  // Ends the reload without calling `done`, so there are still two results. The 6000 ms reach past
  // the moment of its next attempt.
  link.stopMqttConnection();
  await vi.advanceTimersByTimeAsync(6000);
  expect([results.length, service.IsReloading, IsBusy.value]).toEqual([2, false, null]);

  // Waits like the others but shows no busy state.
  service.reloadUncovered();
  vi.advanceTimersByTime(1000);
  expect([service.IsReloading, IsBusy.value]).toEqual([true, null]);
  vi.useRealTimers();
});

it('goes on asking for one reload when the user gives up another', async () => {
  vi.useFakeTimers();
  load('Vantile');
  const asked = vi.spyOn(link, 'robotConfiguration');
  const { shown$ } = TestBed.inject(ApplicationContext).busy;
  const results: unknown[] = [];
  for (const name of ['first', 'second']) {
    service.reloadConfiguration((isReloaded) => results.push(name, isReloaded));
  }
  await vi.advanceTimersByTimeAsync(1000);
  shown$.value!.cancel!();
  // Both have asked once at 500 ms. What counts from here are the attempts of the remaining reload
  // at 5500 and 10,500, before it gives up at 15,500.
  asked.mockClear();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(asked).toHaveBeenCalledTimes(2);
  expect([results, service.IsReloading]).toEqual([['second', false, 'first', false], false]);
  vi.useRealTimers();
});
