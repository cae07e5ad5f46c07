import { TestBed } from '@angular/core/testing';
import {
  ApplicationContext,
  DialogService,
  type CustomDialogOption,
  StorageService,
  ToastsService,
} from '@app/core';
import { ConfigurationHandler } from '@app/config-model';
import { MapService } from '@app/map';
import { ToolbarActions } from '@app/model';
import { MapViews } from '@app/platform';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { CaptureMode, MapDiscovery } from '@app/robot-link';
import { openRemote } from '../testing/remote';
import { Capture } from './capture';
import { Finishing } from './finishing';

type Remote = Awaited<ReturnType<typeof openRemote>>;
let remote: Remote;
let capture: Capture;
let toasts: string[];
let dialog: CustomDialogOption | undefined;

const HERE = { Lat: 50.85, Lng: 4.35, Head: 90, Trust: 2, TrustHeading: 2 };

/** The robot stands so many metres further north, and says so. */
async function stand(metres: number, more: object = {}) {
  remote.robot.Pose = { ...HERE, Lat: HERE.Lat + metres / 111_200, ...more };
  remote.driving.onRobotStopNow();
  await remote.pass(60);
}

async function answer(label: string) {
  TestBed.inject(DialogService).answer(label);
  await remote.pass(10);
}

async function open(object: string) {
  remote = await openRemote(object);
  capture = remote.fixture.debugElement.injector.get(Capture);
  toasts = [];
  vi.spyOn(TestBed.inject(ToastsService), 'AddMessage').mockImplementation((toast) => {
    toasts.push(toast.Message);
    return true;
  });
  TestBed.inject(DialogService).Stack$.subscribe(([top]) => (dialog = top));
  remote.state('ready');
  await remote.pass(100);
}

// The first test waits for the whole page to be compiled.
vi.setConfig({ testTimeout: 30_000 });
beforeEach(() => vi.useFakeTimers());

afterEach(() => {
  remote.fixture.destroy();
  remote.link.destroyService();
  vi.useRealTimers();
});

it('leaves the robot alone without a map, and lets everybody leave', async () => {
  TestBed.overrideProvider(MapViews, { useValue: { open: () => Promise.reject(new Error()) } });
  await open('Training field');
  remote.client.lose();
  remote.connect();
  await remote.pass(1000);
  expect(remote.sent()).toEqual([]);
  const closed = vi.fn();
  remote.fixture.componentInstance.Close.subscribe(closed);
  remote.fixture.componentInstance.setIconActions(ToolbarActions.GoBack);
  await remote.pass(10);
  expect(closed).toHaveBeenCalledOnce();
});

it('takes no point without a signal, and always says so to who asked for it', async () => {
  await open('Training field');
  await stand(1, { Trust: 1 });
  void capture.onStoreCurrentPosition();
  await remote.pass(10);
  expect(dialog?.title).toBe('Loss of GPS signal detected?');
  await answer('Ok');
  await remote.pass(1100);
  await capture.onStoreCurrentPosition();
  expect(dialog).toBeUndefined();
  expect(toasts.at(-1)).toContain('Continue GPS border discovery when');
  const told = toasts.length;
  await capture.onStoreCurrentPosition(true);
  expect([toasts.length, capture.points]).toEqual([told, []]);
});

it('asks once whether an inexact signal is good enough', async () => {
  await open('Training field');
  await stand(1, { Trust: 1.4 });
  for (const choice of ['Cancel', 'Ok']) {
    void capture.onStoreCurrentPosition();
    await remote.pass(10);
    expect(dialog?.message).toContain('with a lower GPS precision?');
    await answer(choice);
    expect(capture.VerticesSize).toBe(choice === 'Ok' ? 1 : 0);
  }
  await stand(2, { Trust: 1.4 });
  await capture.onStoreCurrentPosition();
  expect(capture.VerticesSize).toBe(2);
});

it('never takes an inexact signal for a no-go zone, and says it though the warning has just been shown', async () => {
  await open('Flower bed');
  await stand(1, { Trust: 1.4 });
  expect(toasts).toContain('GPS data is not accurate!');
  await remote.pass(1100);
  await capture.onStoreCurrentPosition();
  expect(toasts.at(-1)).toContain('The GPS precision is insufficient');
  expect(capture.VerticesSize).toBe(0);
});

it('offers the last capture to who returns to the same object, and nobody else', async () => {
  const point = { lat: 50.85, lng: 4.3501, mode: CaptureMode.MANUAL };
  const store = (zone: object) => {
    TestBed.inject(ApplicationContext).sessionInfo.DiscoveryHistory = {
      currentIndex: 0,
      currentHistory: [{ action: 'ADD', data: [point] }],
      currentRobotSerial: 'VL900412',
      ...zone,
    };
    return TestBed.inject(MapDiscovery).MapModelDeserialization();
  };
  for (const another of [
    { currentGpsZoneName: 'Pond' },
    { currentGpsZoneName: 'Flower bed', currentGpsZoneId: 'path/1' },
  ]) {
    await open('Flower bed');
    await store(another);
    await stand(1);
    expect(dialog).toBeUndefined();
    remote.fixture.destroy();
    remote.link.destroyService();
    TestBed.resetTestingModule();
  }

  await open('Flower bed');
  await store({ currentGpsZoneName: 'Flower bed' });
  await stand(1);
  expect(dialog?.title).toBe('Last points were not stored?');
  // Nothing new is mixed with what may be given up.
  await capture.onStoreCurrentPosition();
  expect(capture.points).toEqual([]);
  await answer('Ok');
  expect(capture.points).toEqual([point]);

  void capture.onRemovePositions();
  await remote.pass(10);
  expect(dialog?.title).toBe('Delete Points?');
  // The link is lost for good.
  remote.fixture.destroy();
  expect(dialog).toBeUndefined();
});

it('shows all that is recorded again after another page with a map has covered it', async () => {
  await open('Training field');
  const { fixture, view } = remote;
  const record = async (metres: number) => {
    await stand(metres);
    await capture.onStoreCurrentPosition();
  };
  await record(1);
  await record(2);
  const shown = () => view.shapes.map(({ userData }) => userData.id);
  const before = shown();

  fixture.componentInstance.ngOnDestroy();
  const maps = TestBed.inject(MapService);
  maps.ClearMap();
  maps.Map = new FakeMapView();
  maps.ClearMap();
  fixture.componentInstance.ngOnInit();
  await remote.pass(2000);
  remote.state('ready');
  await remote.pass(100);
  await stand(2);
  expect(new Set(shown())).toEqual(new Set(before));
  await record(3);
  expect(shown()).toEqual(expect.arrayContaining([0, 1, 2, 'navigation', 'course-1']));
});

it('stores what is recorded once a second, and at once when the application is left', async () => {
  await open('Training field');
  await stand(0);
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  const stored = () =>
    (JSON.parse(sessionInfo.DiscoveryHistory!) as { currentHistory: [] }).currentHistory.length;
  const writes = vi.spyOn(TestBed.inject(StorageService), 'storeString');
  const record = async (point: number) => {
    await stand(point / 4);
    await capture.onStoreCurrentPosition();
  };
  for (let point = 1; point <= 8; point++) await record(point);
  await remote.pass(1000);
  expect(stored()).toBe(8);
  expect(writes.mock.calls.filter(([key]) => key === 'DiscoveryHistory')).toHaveLength(2);

  await record(9);
  remote.foreground.left$.next();
  expect(stored()).toBe(9);

  await record(10);
  // The end of the page on site: the connection goes first, then all that is known of the robot.
  remote.link.stopMqttConnection();
  ConfigurationHandler.GetInstance().ClearAll();
  remote.fixture.destroy();
  expect(stored()).toBe(10);
});

it('brings back what was taken back, and nothing that was deleted', async () => {
  await open('Training field');
  const service = TestBed.inject(MapDiscovery);
  await stand(1);
  await capture.onStoreCurrentPosition();
  await remote.pass(1100);
  capture.rebuildHistory('undo');
  await remote.pass(1100);
  expect(await service.MapModelDeserialization()).toBe(true);
  capture.rebuildHistory('redo');
  void capture.onRemovePositions();
  await remote.pass(10);
  await answer('Delete All?');
  await remote.pass(1100);
  expect(await service.MapModelDeserialization()).toBe(false);
});

it('congratulates nobody on a border that the robot may not have', async () => {
  await open('Flower bed');
  const finishing = remote.fixture.debugElement.injector.get(Finishing);
  const left: unknown[] = [];
  finishing.done$.subscribe((zone) => left.push(zone));
  for (const metres of [1, 2, 3]) {
    await stand(metres);
    await capture.onStoreCurrentPosition();
  }
  capture.accept(capture.points);
  vi.spyOn(remote.link, 'robotUpdateConfiguration').mockResolvedValue({ Result: true });
  void finishing.onSaveCoordinates();
  await remote.pass(40_000);
  expect(toasts.at(-1)).toContain('Please verify if data has been correctly received');
  expect([dialog, left]).toEqual([undefined, [null]]);
});

it('follows the bends of the border by itself', async () => {
  await open('Training field');
  await stand(0);
  capture.onChangeCaptureMode(true);
  remote.finger('down', 110, 40);
  const drive = async (metres: number, Head: number) => {
    remote.robot.Pose = { ...HERE, Lat: HERE.Lat + metres / 111_200, Head };
    await remote.pass(300);
  };
  await drive(0.3, 90);
  // The first point comes at once, then none until the robot turns.
  expect(capture.VerticesSize).toBe(1);
  for (const metres of [0.6, 0.9, 1.2]) await drive(metres, 91);
  expect(capture.VerticesSize).toBe(1);
  await drive(1.5, 120);
  expect(capture.points.map(({ mode }) => mode)).toEqual([CaptureMode.AUTO, CaptureMode.AUTO]);
  remote.finger('up');
});

it('asks before a checked border is left behind, and saves nothing else', async () => {
  await open('Training field');
  const finishing = remote.fixture.debugElement.injector.get(Finishing);
  const before = JSON.stringify(ConfigurationHandler.GetInstance().GetConfigData().GPSDZones);
  for (const metres of [1, 2, 3]) {
    await stand(metres);
    await capture.onStoreCurrentPosition();
  }
  await finishing.onSaveCoordinates();
  expect(JSON.stringify(ConfigurationHandler.GetInstance().GetConfigData().GPSDZones)).toBe(before);
  expect(await finishing.mayLeave()).toBe(true);

  capture.accept(capture.points);
  const leaves = finishing.mayLeave();
  await remote.pass(10);
  expect(dialog?.title).toBe('GPS zone creation unsaved!');
  await answer('Cancel');
  expect(await leaves).toBe(true);
  capture.rebuildHistory('undo');
  expect([capture.CanSave, capture.CanRedo]).toEqual([false, true]);
});

it('lets a check be called off that the robot does not answer, and leaves its late verdict behind', async () => {
  await open('Training field');
  for (const metres of [0, 1, 2]) {
    await stand(metres);
    await capture.onStoreCurrentPosition();
  }
  capture.points[1].lng += 0.00001;
  const { IsBusy } = TestBed.inject(ApplicationContext);
  const told = toasts.length;
  void remote.fixture.debugElement.injector.get(Finishing).onValidateElement();
  await remote.pass(9000);
  expect(IsBusy.value?.caption).toBe('Robot is validating the new gps area...');
  await remote.pass(1100);
  IsBusy.value!.cancel!();
  await remote.pass(10);
  expect(remote.client.hasEnded).toBe(true);
  expect([IsBusy.value, remote.session.AwaitingUserAction]).toEqual([null, false]);
  expect([toasts.length, capture.isFinished]).toEqual([told, false]);
});

it("takes no verdict for another object's border that comes when the page has been left", async () => {
  await open('Training field');
  for (const metres of [0, 1, 2]) {
    await stand(metres);
    await capture.onStoreCurrentPosition();
  }
  // A bend, as a border has it.
  capture.points[1].lng += 0.00001;
  let agree!: (reply: { isValid: boolean }) => void;
  const verdict = new Promise<{ isValid: boolean }>((resolve) => (agree = resolve));
  const asked = vi.spyOn(remote.link, 'robotCoordinatesValidation').mockReturnValue(verdict);
  void remote.fixture.debugElement.injector.get(Finishing).onValidateElement();
  await remote.pass(10);
  expect(asked).toHaveBeenCalledOnce();
  remote.fixture.destroy();
  agree({ isValid: true });
  await vi.advanceTimersByTimeAsync(10);
  const { captureHistory } = TestBed.inject(MapDiscovery).MapData.Discovery;
  expect(captureHistory.map(({ action }) => action)).toEqual(['ADD', 'ADD', 'ADD']);
});
