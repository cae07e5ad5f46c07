/*
 * Drives the alarms list through its own methods, with the loading service spied on so that each
 * test decides when and how a load ends. Results are read from the rendered text, the loading flag
 * and the emitted events. The cases are overlapping loads, a failed load, a host that does the
 * loading, and the check of a position before it is passed on.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { FleetAlarmsService, provideCloud, type RobotAlarmEntry } from '@app/cloud';
import { ApplicationContext, ToastsService } from '@app/core';
import { AlarmsListComponent } from './alarms-list';

const alarm = (Message: string, Latitude = 50.1, Longitude = 4.2): RobotAlarmEntry => ({
  Id: 1,
  Date: '2026-05-04T10:00:00',
  Message,
  FullMessage: '',
  Key: 'Alarm-Lifted',
  Kind: null,
  Latitude,
  Longitude,
});

let fixture: ComponentFixture<AlarmsListComponent>;
let list: AlarmsListComponent;
/**
 * Renders first, so the text shows the fields as they stand now.
 */
const text = () => {
  fixture.detectChanges();
  return (fixture.nativeElement as HTMLElement).textContent;
};

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  fixture = TestBed.createComponent(AlarmsListComponent);
  list = fixture.componentInstance;
});

it("never shows one robot's alarms under another", async () => {
  // Holds the latest open request of each serial, so the test can answer them in an order of its
  // choosing.
  const answers = new Map<string, (alarms: RobotAlarmEntry[]) => void>();
  vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms').mockImplementation(
    (serial) => new Promise((resolve) => answers.set(serial!, resolve)),
  );
  const first = list.ListRefresh('VL1');
  answers.get('VL1')!([alarm('Lifted')]);
  await first;
  expect(text()).toContain('Lifted');

  const again = list.ListRefresh('VL1');
  // This is load 3 while load 2, for VL1, is still open. The new serial empties the list at once;
  // the late VL1 answer then finds 2 !== 3 and is dropped, without ending the loading state.
  const other = list.ListRefresh('VL2', false);
  expect(text()).not.toContain('Lifted');
  answers.get('VL1')!([alarm('Lifted')]);
  await again;
  expect(text()).not.toContain('Lifted');
  expect(list.IsAlarmsLoading).toBe(true);
  answers.get('VL2')!([]);
  await other;
  expect(text()).toContain('No Results!');
});

it('says that a load has failed, not that there are no alarms', async () => {
  vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms').mockRejectedValue({ status: 503 });
  await list.ListRefresh('VL1');
  expect(text()).toContain('The servers are being updated');
});

it('leaves the loading to a host that wants to do it', async () => {
  const load = vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms');
  const asked = vi.fn();
  list.RefreshMe.subscribe(asked);
  list.DumbComponent = true;
  await list.ListRefresh('VL1');
  expect(asked).toHaveBeenCalledOnce();
  expect(load).not.toHaveBeenCalled();
});

// Zero lies within the bounds of `isOnEarth`, so those rows rest on `CycleAlarm.FilterAlarm`; 91
// and -181 exceed its 90 and 180.
it.each([
  [50.1, 4.2, true],
  [0, 4.2, false],
  [50.1, 0, false],
  [91, 4.2, false],
  [50.1, -181, false],
  [undefined as unknown as number, 4.2, false],
])('locates an alarm at %s, %s: %s', (latitude, longitude, expected) => {
  const located = vi.fn();
  const refused = vi.spyOn(TestBed.inject(ToastsService), 'ErrorTranslated');
  list.tapAlarmEv.subscribe(located);
  list.onItemTap({ ...alarm('Lifted'), Latitude: latitude, Longitude: longitude });
  expect(located).toHaveBeenCalledTimes(expected ? 1 : 0);
  expect(refused).toHaveBeenCalledTimes(expected ? 0 : 1);
});
