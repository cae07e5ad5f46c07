/*
 * Tests the remote control page as a whole: the robot's pose is set by hand, the button is pressed
 * or a finger put down, and fake time passes. The results are read from the points of the capture,
 * the toasts, the top dialog and what is written to RecordedBorders. `open` fills the shared
 * variables, so it has to run before the other helpers. What has to fail from the very start, such
 * as the map or the first read, is replaced before `open`.
 */
import { TestBed } from '@angular/core/testing';
import {
  ApplicationContext,
  type CustomDialogOption,
  DialogService,
  type RecordedBorder,
  RecordedBorders,
  ToastsService,
} from '@app/core';
import { ConfigurationHandler } from '@app/config-model';
import { MapService } from '@app/map';
import { type GPSNoGoZone, ToolbarActions } from '@app/model';
import { MapViews } from '@app/platform';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import {
  CaptureMode,
  MapDiscovery,
  RecordedObjects,
  RobotDirectLinkService,
} from '@app/robot-link';
import { openRemote } from '../testing/remote';
import { Capture } from './capture';
import { Finishing } from './finishing';
import * as history from './history';
import { Recording } from './recording';
import { StandingPlace } from './standing';

type Remote = Awaited<ReturnType<typeof openRemote>>;
let remote: Remote;
let capture: Capture;
let recording: Recording;
let toasts: string[];
/**
 * The dialog on top of the stack, or undefined when none is open.
 */
let dialog: CustomDialogOption | undefined;

/**
 * The tests tell signals apart by `Trust`: with 2 a point is simply taken, with 1.4 the place is
 * inexact, and with 1 there is no GPS.
 */
const HERE = { Lat: 50.85, Lng: 4.35, Head: 90, Trust: 2, TrustHeading: 2 };

/** The robot stands so many metres further north, and says so. */
async function stand(metres: number, more: object = {}) {
  // One degree of latitude is about 111,200 metres, so one metre north adds about 0.000009. `more`
  // is spread last and can replace anything, such as `Trust`.
  remote.robot.Pose = { ...HERE, Lat: HERE.Lat + metres / 111_200, ...more };
  remote.driving.onRobotStopNow();
  await remote.pass(60);
}

/** Somebody presses the button, and the robot says twice where it stands. */
async function store() {
  recording.onStoreCurrentPosition();
  await remote.pass(300);
}

async function answer(label: string) {
  // Whoever asked goes on only after the promise of the dialog has settled, so a moment has to
  // pass before the result can be checked.
  TestBed.inject(DialogService).answer(label);
  await remote.pass(10);
}

/** The browser keeps the page for the way back, which is taken after `meanwhile`. */
async function leaveAndComeBack(meanwhile: () => void) {
  dispatchEvent(new Event('pagehide'));
  // Runs between the two events, so what it changes is already there when the page comes back.
  meanwhile();
  dispatchEvent(new Event('pageshow'));
  await remote.pass(10);
}

async function open(object: string) {
  remote = await openRemote(object);
  const { injector } = remote.fixture.debugElement;
  capture = injector.get(Capture);
  recording = injector.get(Recording);
  toasts = [];
  // The toasts are only collected here and never reach the service. A test that wants to see them
  // in its `Collection` has to restore the method first.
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
  // The page goes while the clock is still fake, so timers it sets on its way out do not run on
  // into the next test.
  remote.fixture.destroy();
  remote.link.destroyService();
  vi.useRealTimers();
});

it('leaves the robot alone without a map, and lets everybody leave', async () => {
  // Has to come before `open`, as TestBed takes no override once something has been injected.
  TestBed.overrideProvider(MapViews, { useValue: { open: () => Promise.reject(new Error()) } });
  await open('Training field');
  remote.client.lose();
  remote.connect();
  await remote.pass(1000);
  expect(remote.sent()).toEqual([]);
  const closed = vi.fn();
  remote.fixture.componentInstance.Close.subscribe(closed);
  // Going back has to work although the map never opened.
  remote.fixture.componentInstance.setIconActions(ToolbarActions.GoBack);
  await remote.pass(10);
  expect(closed).toHaveBeenCalledOnce();
});

it('takes no point without a signal, and always says so to who asked for it', async () => {
  await open('Training field');
  await stand(1, { Trust: 1 });
  recording.onStoreCurrentPosition();
  await remote.pass(300);
  expect(dialog?.title).toBe('Loss of GPS signal detected?');
  await answer('Ok');
  await remote.pass(1100);
  await store();
  expect(dialog).toBeUndefined();
  expect(toasts.at(-1)).toContain('Continue GPS border discovery when');
  const told = toasts.length;
  // With `true` the call says nothing: the number of toasts stays the same, and still no point is
  // taken.
  recording.onStoreCurrentPosition(true);
  expect([toasts.length, capture.points]).toEqual([told, []]);
});

it('asks once whether an inexact signal is good enough', async () => {
  await open('Training field');
  await stand(1, { Trust: 1.4 });
  // After 'Cancel' the next press asks again. After 'Ok' the point is taken, and the one at two
  // metres needs no further question.
  for (const choice of ['Cancel', 'Ok']) {
    recording.onStoreCurrentPosition();
    await remote.pass(300);
    expect(dialog?.message).toContain('with a lower GPS precision?');
    await answer(choice);
    expect(capture.VerticesSize).toBe(choice === 'Ok' ? 1 : 0);
  }
  await stand(2, { Trust: 1.4 });
  await store();
  expect(capture.VerticesSize).toBe(2);
});

it('never takes an inexact signal for a no-go zone, and says it though the warning has just been shown', async () => {
  await open('Flower bed');
  await stand(1, { Trust: 1.4 });
  expect(toasts).toContain('GPS data is not accurate!');
  await remote.pass(1100);
  // A no-go zone gets a refusal here where the training field gets a question, so no dialog has to
  // be answered.
  await store();
  expect(toasts.at(-1)).toContain('The GPS precision is insufficient');
  expect(capture.VerticesSize).toBe(0);
});

it('offers the last capture to who returns to the same object, and nobody else', async () => {
  await open('Flower bed');
  const discovery = TestBed.inject(MapDiscovery);
  const point = { lat: 50.85, lng: 4.3501, mode: CaptureMode.MANUAL };
  // Writes a border for the given object and tells whether the discovery takes it for the one that
  // is open.
  const recorded = (currentGpsZoneId: string) => {
    TestBed.inject(RecordedBorders).write({
      ...{ currentIndex: 0, currentHistory: [{ action: 'ADD', data: [point] }] },
      ...{ currentRobotSerial: 'VL900412', currentGpsZoneId, currentGpsZoneName: 'Tulips' },
    } as RecordedBorder);
    return discovery.MapModelDeserialization();
  };
  // The number is the same but the kind is not, so the number alone must not decide.
  expect(await recorded('path/104')).toBe(false);
  expect(await recorded('area/104')).toBe(true);
  // The reset leaves the page without points of its own, so on its return it has only the stored
  // ones to go by.
  await leaveAndComeBack(() => discovery.resetDiscovery());
  await stand(1);
  expect(dialog?.title).toBe('Last points were not stored?');
  expect(dialog?.message).toContain('Tulips');
  // Nothing new is mixed with what may be given up.
  await store();
  expect(capture.points).toEqual([]);
  await answer('Ok');
  expect(capture.points).toEqual([point]);

  // Not awaited, because it waits for an answer that never comes: the page is destroyed while the
  // question is open, and the dialog has to go with it.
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
    await store();
  };
  await record(1);
  await record(2);
  const shown = () => view.shapes.map(({ userData }) => userData.id);
  const before = shown();

  // The hooks are called by hand, so the same component goes and returns, as it does when another
  // page covers it. In between, the shared MapService gets another view and is cleared twice.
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
  // Compared as sets, because the shapes may come back in another order.
  expect(new Set(shown())).toEqual(new Set(before));
  await record(3);
  // The numbers are the dots, and 'course-1' is the line from the second point to the third.
  // Finding all of them shows that drawing goes on with the right indexes.
  expect(shown()).toEqual(expect.arrayContaining([0, 1, 2, 'navigation', 'course-1']));
});

it('stores what is recorded once a second, and at once when the application is left', async () => {
  await open('Training field');
  await stand(0);
  let stored = 0;
  const writes = vi.spyOn(TestBed.inject(RecordedBorders), 'write');
  // Keeps only the length of the history last written, which is enough to tell whether the newest
  // point was in it.
  writes.mockImplementation(({ currentHistory }) => (stored = currentHistory.length));
  const record = async (point: number) => {
    await stand(point / 4);
    await store();
  };
  for (let point = 1; point <= 8; point++) await record(point);
  await remote.pass(1000);
  expect(stored).toBe(8);
  // Eight points take 8 × 360 = 2880 ms, and with the second after them 3880 ms. That leaves room
  // for four writes a second apart, and one for each point would make eight.
  expect(writes).toHaveBeenCalledTimes(4);

  await record(9);
  remote.foreground.left$.next();
  // No time passes between leaving and this line, so the write must not wait for its second to be
  // over.
  expect(stored).toBe(9);

  await record(10);
  // The end of the page on site: the connection goes first, then all that is known of the robot.
  remote.link.stopMqttConnection();
  // With the configuration gone before the page is, the last write cannot look up there which
  // robot or object it is for.
  ConfigurationHandler.GetInstance().ClearAll();
  remote.fixture.destroy();
  expect(stored).toBe(10);
});

it('begins anew without losing what was recorded, until there is a new point', async () => {
  await open('Training field');
  const discovery = TestBed.inject(MapDiscovery);
  await stand(1);
  await store();
  await stand(2);
  await store();
  await remote.pass(1100);
  const last = () => discovery.MapData.Discovery.captureHistory.length;
  // Comes back as a page that remembers nothing, turns the stored points down, and then leaves and
  // returns once more, when it must not be asked again. That it can be called several times shows
  // that turning them down does not delete them.
  const offer = async (metres: number) => {
    await leaveAndComeBack(() => {
      discovery.resetDiscovery();
      // The brackets reach private fields that TypeScript would otherwise refuse. Together with
      // the reset this makes the page forget that the stored points are its own.
      capture['keeping']['known'] = [];
    });
    await stand(metres);
    await answer('Cancel');
    expect([dialog, last()]).toEqual([undefined, 0]);
    await leaveAndComeBack(() => {});
    expect(dialog).toBeUndefined();
  };
  await offer(3);
  // There is nothing to undo after starting anew, and trying must not write an empty history over
  // the stored one.
  capture.rebuildHistory('undo');
  await remote.pass(1100);
  await offer(4);
  // Without a signal there is no new point.
  capture.onChangeCaptureMode(true);
  remote.finger('down', 110, 40);
  remote.robot.Pose = { ...HERE, Lat: HERE.Lat + 5 / 111_200, Trust: 1 };
  await remote.pass(600);
  expect(recording.isWithoutGps).toBe(true);
  remote.finger('up');
  await remote.pass(1100);
  await offer(4);
  await store();
  await remote.pass(1100);
  await discovery.MapModelDeserialization();
  // Two points were stored before. One step now means that the new point has replaced them and was
  // not added to them.
  expect(last()).toBe(1);
});

const waysToLeave: Record<string, typeof leaveAndComeBack> = {
  'the browser kept this page': leaveAndComeBack,
  'nobody looked at this one': async (meanwhile) => {
    // For the page to count as one that nobody looks at, `document.hidden` has to be true when the
    // other tab asks for the points.
    const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    TestBed.inject(RecordedBorders).wantedElsewhere$.next();
    meanwhile();
    // Restored before the event is sent, because whoever hears it will look at `document.hidden`
    // to learn that the page is visible again.
    isHidden.mockRestore();
    document.dispatchEvent(new Event('visibilitychange'));
    await remote.pass(10);
  },
};

it.each(Object.keys(waysToLeave))('knows what another tab has recorded while %s', async (way) => {
  const leaveAndComeBack = waysToLeave[way];
  await open('Training field');
  await stand(1);
  await store();
  // What is stored now is the page's own work, so coming back must not offer it.
  await leaveAndComeBack(() => {});
  expect(dialog).toBeUndefined();
  await stand(2);
  await store();
  const own = capture.points;
  const elsewhere = { lat: 50.8501, lng: 4.35, mode: CaptureMode.MANUAL };
  await leaveAndComeBack(() => {
    const borders = TestBed.inject(RecordedBorders);
    const { serial, zoneId } = TestBed.inject(MapDiscovery).MapData.Discovery;
    // The index is that of the last step: two own points and one from elsewhere make three steps,
    // so it is 2.
    borders.write({
      ...{ currentIndex: 2, currentRobotSerial: serial, currentGpsZoneId: zoneId },
      currentHistory: [...own, elsewhere].map((point) => ({ action: 'ADD', data: [point] })),
    } as RecordedBorder);
  });
  const writes = vi.spyOn(TestBed.inject(RecordedBorders), 'write');
  await stand(3);
  await store();
  await remote.pass(1100);
  expect(dialog?.title).toBe('Last points were not stored?');
  // The point stored at three metres came while the question was open. It must neither be written
  // over the other tab's work nor, as the end shows, turn up among the points.
  expect(writes).not.toHaveBeenCalled();
  await answer('Ok');
  expect(capture.points).toEqual([...own, elsewhere]);
});

it('leaves alone what the phone takes long to find, and offers it then', async () => {
  // The function given to a Promise runs at once, so `find` is set before the next line. The `!`
  // tells TypeScript so.
  let find!: (border: RecordedBorder) => void;
  const found = new Promise<RecordedBorder>((resolve) => (find = resolve));
  // Replaced on the prototype, because the service does not exist before `open`. Only the first
  // read is held up.
  vi.spyOn(RecordedBorders.prototype, 'read').mockReturnValueOnce(found);
  await open('Training field');
  const writes = vi.spyOn(TestBed.inject(RecordedBorders), 'write');
  await stand(1);
  await store();
  expect([capture.VerticesSize, toasts.at(-1)]).toEqual([0, expect.stringMatching('still looks')]);
  await remote.pass(5000);
  await store();
  await remote.pass(1100);
  // After more than five seconds the page no longer waits and takes the point, but it writes
  // nothing, since that could replace what is still being looked for.
  expect([capture.VerticesSize, writes.mock.calls]).toEqual([1, []]);
  expect(toasts.at(-1)).toContain("can't be kept on this phone");

  // Puts another question on the screen, so that the late find arrives while it is open. The offer
  // has to wait until that one is answered.
  void capture.onRemovePositions();
  const [since] = capture.points;
  // About 11 metres south of the point just taken, so the two cannot be mixed up.
  const last = { ...since, lat: since.lat - 0.0001 };
  find({
    ...{ currentIndex: 0, currentHistory: [{ action: 'ADD', data: [last] }] },
    ...{ currentRobotSerial: remote.serial, currentGpsZoneId: '', currentGpsZoneName: '' },
  } as RecordedBorder);
  await remote.pass(10);
  expect(dialog?.title).toBe('Delete Points?');
  await answer('Cancel');
  await stand(2);
  expect(dialog?.title).toBe('Last points were not stored?');
  expect(writes).not.toHaveBeenCalled();
  await answer('Ok');
  // The older point comes first. The one taken in the meantime follows it and is marked with a
  // gap, as nothing is known of the way between them.
  expect(capture.points).toEqual([last, { ...since, gap: true }]);
  await remote.pass(1100);
  // Only now that the question is answered is it written, and then both points together.
  expect(writes).toHaveBeenCalledOnce();
});

it('says when the phone can keep no points, again while it lasts, and no longer', async () => {
  await open('Training field');
  const isKept = vi.spyOn(TestBed.inject(RecordedBorders), 'isKept').mockResolvedValue(false);
  const told = () => toasts.filter((toast) => toast.includes("can't be kept on this phone")).length;
  // Each pair holds the metres and how often the warning has been given by then. The second point
  // follows at once and adds none, while the third comes 301 seconds later and does.
  for (const [metres, times] of [
    [1, 1],
    [2, 1],
    [3, 2],
  ]) {
    if (times > 1) await remote.pass(301_000);
    await stand(metres);
    await store();
    await remote.pass(1100);
    expect(told()).toBe(times);
  }

  const service = TestBed.inject(ToastsService);
  // From here on the real method runs, so the toasts that are on show can be read from
  // `Collection`.
  vi.mocked(service.AddMessage).mockRestore();
  for (const metres of [4, 5]) {
    // Nobody has to record anything for it.
    isKept.mockResolvedValue(true);
    await remote.pass(10_000);
    // Ten seconds after points can be kept again the warning is gone, without a new point being
    // recorded.
    expect(service.Collection).toEqual([]);
    isKept.mockResolvedValue(false);
    await stand(metres);
    await store();
    await remote.pass(1100);
    expect(service.Collection).toMatchObject([{ Message: expect.stringMatching("can't be kept") }]);
  }
});

it('brings back what was taken back, and nothing that was deleted', async () => {
  await open('Training field');
  const service = TestBed.inject(MapDiscovery);
  await stand(1);
  await store();
  await remote.pass(1100);
  capture.rebuildHistory('undo');
  await remote.pass(1100);
  // The only point has been undone, yet the stored history still counts, because it can be redone.
  expect(await service.MapModelDeserialization()).toBe(true);
  capture.rebuildHistory('redo');
  void capture.onRemovePositions();
  await remote.pass(10);
  await answer('Delete All?');
  await remote.pass(1100);
  // Deleting is final: unlike after the undo, nothing is left to be offered.
  expect(await service.MapModelDeserialization()).toBe(false);
});

// `answers` says how many times the configuration can be read back. With one, the second reading
// fails and the page stays open; with two, saving is done and `done$` sends null.
it.each([
  ['may not', 1, 'Nobody knows whether it has your change', [], ['Flower bed']],
  ['has', 2, 'Config successfully sent to robot', [null], []],
])(
  'counts a border as saved only when the robot has it: it %s',
  async (_, answers, told, pages, missing) => {
    await open('Flower bed');
    const finishing = remote.fixture.debugElement.injector.get(Finishing);
    const left: unknown[] = [];
    finishing.done$.subscribe((zone) => left.push(zone));
    for (const metres of [1, 2, 3]) {
      await stand(metres);
      await store();
    }
    // Takes the points as a checked border without asking the robot, since this test is about
    // saving.
    capture.accept(capture.points);
    vi.spyOn(remote.link, 'robotUpdateConfiguration').mockResolvedValue({ Result: true });
    const service = TestBed.inject(RobotDirectLinkService);
    const handler = ConfigurationHandler.GetInstance();
    const reload = vi.spyOn(service, 'reloadConfiguration').mockImplementation((done) => {
      // The call in progress is already counted, so with `answers` at 1 the first reading works
      // and the second does not.
      const isRead = reload.mock.calls.length <= answers;
      if (isRead) handler.AcceptStored(handler.GetConfig(handler.GetConfigData())!.Data);
      done?.(isRead);
    });
    void finishing.onSaveCoordinates();
    await remote.pass(40_000);
    expect(toasts).toContainEqual(expect.stringContaining(told));
    expect([dialog, left]).toEqual([undefined, pages]);
    // With the zones gone from the configuration, `missing` names a border only if it still counts
    // as not saved.
    handler.GetConfigData().GPSDNoGoZones = [];
    expect(await TestBed.inject(RecordedObjects).missing()).toEqual(missing);
  },
);

it('lands in its own object when others have made that anew under another number', async () => {
  await open('Flower bed');
  for (const metres of [1, 2, 3]) {
    await stand(metres);
    await store();
  }
  capture.accept(capture.points);
  const config = ConfigurationHandler.GetInstance().GetConfigData();
  const [mast, bed] = config.GPSDNoGoZones;
  // The number of the flower bed now belongs to a pond with the outline of the mast, and the bed
  // itself has become 120. Saving by number alone would overwrite the pond.
  config.GPSDNoGoZones = [mast, { ...mast, Id: bed.Id, _name: 'Pond' }, { ...bed, Id: 120 }];
  const service = TestBed.inject(RobotDirectLinkService);
  vi.spyOn(service, 'reloadConfiguration').mockImplementation((done) => done?.(true));
  // Whether the robot accepts it does not matter here, because only what is sent to it is checked.
  const update = vi.spyOn(remote.link, 'robotUpdateConfiguration').mockResolvedValue(false);
  void remote.fixture.debugElement.injector.get(Finishing).onSaveCoordinates();
  await remote.pass(1000);
  const [[, sent]] = update.mock.calls;
  const zones = sent['Navigation/UserParameters/GpsNoGoZones'] as GPSNoGoZone[];
  // The first two zones keep as many coordinates as the mast has. Only number 120 has changed: it
  // gets four coordinates from the three points.
  expect(zones.map(({ Id, Coordinates }) => [Id, Coordinates?.length])).toEqual([
    ...[mast.Id, bed.Id].map((id) => [id, mast.Coordinates!.length]),
    [120, 4],
  ]);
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
  // A turn of one degree is not a bend, so almost a metre goes by without a point.
  for (const metres of [0.6, 0.9, 1.2]) await drive(metres, 91);
  expect(capture.VerticesSize).toBe(1);
  // From 91 to 120 degrees is a turn of 29, and that is enough for the second point.
  await drive(1.5, 120);
  expect(capture.points.map(({ mode }) => mode)).toEqual([CaptureMode.AUTO, CaptureMode.AUTO]);
  remote.finger('up');
});

it('closes no gap silently that it was driven along without GPS', async () => {
  await open('Training field');
  await stand(0);
  capture.onChangeCaptureMode(true);
  remote.finger('down', 110, 40);
  const drive = async (metres: number, Trust: number) => {
    remote.robot.Pose = { ...HERE, Lat: HERE.Lat + metres / 111_200, Trust };
    await remote.pass(300);
  };
  for (const metres of [0.3, 0.6, 1]) await drive(metres, 2);
  expect(recording.isWithoutGps).toBe(false);
  for (const metres of [2, 7, 12]) await drive(metres, 1);
  expect(recording.isWithoutGps).toBe(true);
  await remote.pass(1100);
  // What was recorded before the signal was lost is already stored, although the finger is still
  // down.
  expect(await TestBed.inject(MapDiscovery).MapModelDeserialization()).toBe(true);
  for (const metres of [15, 15.3]) await drive(metres, 2);
  expect(recording.isWithoutGps).toBe(false);
  remote.finger('up');
  await remote.pass(300);
  // Only the first point after the signal has come back carries the mark, so `gap` speaks of the
  // way that leads to a point, not the one that leaves it.
  expect(capture.points.map(({ gap }) => gap)).toEqual([undefined, undefined, true]);

  void remote.fixture.debugElement.injector.get(Finishing).onValidateElement();
  await remote.pass(10);
  // The last place with a signal was at 1 m and the next at 15 m, which leaves 14 m between them.
  expect(dialog?.title).toBe('14 m without GPS');
  await answer('Cancel');
  expect(remote.session.AwaitingUserAction).toBe(false);
  // Of all points, only the one behind the gap is left.
  history.removePoints(capture['steps'], capture.points.slice(0, 2));
  capture['show']();
  // A gap is measured from the point before it. Once that is removed there is nothing to measure,
  // although the mark may still be there.
  expect(capture.metresWithoutGps).toBe(0);
});

it('asks once a gap whether an inexact place will do for a no-go zone', async () => {
  await open('Flower bed');
  await stand(0);
  capture.onChangeCaptureMode(true);
  let metres = 0;
  const drive = async (Trust: number) => {
    remote.finger('down', 110, 40);
    remote.robot.Pose = { ...HERE, Lat: HERE.Lat + ++metres / 111_200, Trust };
    await remote.pass(600);
    // Has to be read before the answer, which closes the dialog.
    const isAsked = !!dialog;
    if (isAsked) await answer('Ok');
    remote.finger('up');
    await remote.pass(300);
    return isAsked;
  };
  const asked: boolean[] = [];
  for (const trust of [2, 1.4, 1.4, 2, 1.4]) asked.push(await drive(trust));
  // The second drive is asked about and the third is not, because the signal has not been good in
  // between. The fourth is exact and ends that stretch, so the fifth is asked about again.
  expect(asked).toEqual([false, true, false, false, true]);
});

it('stores where the robot has come to rest, and says when nobody knows where that is', async () => {
  await open('Training field');
  await stand(1);
  const standing = remote.fixture.debugElement.injector.get(StandingPlace);
  recording.onStoreCurrentPosition();
  const place = (metres: number) => HERE.Lat + metres / 111_200;
  // The robot rolls on after the button is pressed. No point is stored at 1.2 or at the first 1.3,
  // but only when the same place has been reported twice.
  for (const metres of [1.2, 1.3, 1.3]) {
    expect([standing.isAwaited, capture.VerticesSize]).toEqual([true, 0]);
    remote.robot.Pose = { ...HERE, Lat: place(metres) };
    await remote.pass(200);
  }
  await remote.pass(100);
  // Seven digits allow an error of less than a centimetre, so the place at 1.2 m would not pass.
  expect(capture.points[0].lat).toBeCloseTo(place(1.3), 7);

  // A latitude of 0 counts as no position. After about two seconds of waiting the page says so.
  remote.robot.Pose = { ...HERE, Lat: 0 };
  recording.onStoreCurrentPosition();
  await remote.pass(2100);
  expect(toasts.at(-1)).toContain('there is no position to store');
});

it('asks before a checked border is left behind, and saves nothing else', async () => {
  await open('Training field');
  const finishing = remote.fixture.debugElement.injector.get(Finishing);
  // Kept as text, because the configuration is one shared object, and a reference to it would
  // change along with it.
  const before = JSON.stringify(ConfigurationHandler.GetInstance().GetConfigData().GPSDZones);
  for (const metres of [1, 2, 3]) {
    await stand(metres);
    await store();
  }
  // The points have not been checked yet, so saving must leave the zones as they are. Leaving then
  // needs no question either.
  await finishing.onSaveCoordinates();
  expect(JSON.stringify(ConfigurationHandler.GetInstance().GetConfigData().GPSDZones)).toBe(before);
  expect(await finishing.mayLeave()).toBe(true);

  capture.accept(capture.points);
  // Not awaited yet, because the promise settles only once the dialog has been answered.
  const leaves = finishing.mayLeave();
  await remote.pass(10);
  expect(dialog?.title).toBe('GPS zone creation unsaved!');
  await answer('Cancel');
  // 'Cancel' turns down the saving, not the leaving.
  expect(await leaves).toBe(true);
  capture.rebuildHistory('undo');
  // The check is a step in the history like any other. Undoing it takes away the right to save,
  // and it can be redone.
  expect([capture.CanSave, capture.CanRedo]).toEqual([false, true]);
});

it('lets a check be called off that the robot does not answer, and leaves its late verdict behind', async () => {
  await open('Training field');
  for (const metres of [0, 1, 2]) {
    await stand(metres);
    await store();
  }
  // Moves the middle point a little to the east, because three points in a straight line enclose
  // no area.
  capture.points[1].lng += 0.00001;
  const { IsBusy } = TestBed.inject(ApplicationContext);
  const told = toasts.length;
  void remote.fixture.debugElement.injector.get(Finishing).onValidateElement();
  await remote.pass(9000);
  // After nine seconds the page is still waiting for the robot. The call to `cancel` follows when
  // a little over ten have passed.
  expect(IsBusy.value?.caption).toBe('Robot is validating the new gps area...');
  await remote.pass(1100);
  IsBusy.value!.cancel!();
  await remote.pass(10);
  // Calling off the check ends the connection, so that a late answer has no way in. The next lines
  // show that the page is free again, without a toast and without a finished border.
  expect(remote.client.hasEnded).toBe(true);
  expect([IsBusy.value, remote.session.AwaitingUserAction]).toEqual([null, false]);
  expect([toasts.length, capture.isFinished]).toEqual([told, false]);
});

it("takes no verdict for another object's border that comes when the page has been left", async () => {
  await open('Training field');
  for (const metres of [0, 1, 2]) {
    await stand(metres);
    await store();
  }
  // A bend, as a border has it.
  capture.points[1].lng += 0.00001;
  let agree!: (reply: { isValid: boolean }) => void;
  const verdict = new Promise<{ isValid: boolean }>((resolve) => (agree = resolve));
  // The promise stays open until `agree` is called, so the test decides when the verdict arrives.
  const asked = vi.spyOn(remote.link, 'robotCoordinatesValidation').mockReturnValue(verdict);
  void remote.fixture.debugElement.injector.get(Finishing).onValidateElement();
  await remote.pass(10);
  expect(asked).toHaveBeenCalledOnce();
  // The order matters: the page has to be gone before the robot agrees.
  remote.fixture.destroy();
  agree({ isValid: true });
  await vi.advanceTimersByTimeAsync(10);
  const { captureHistory } = TestBed.inject(MapDiscovery).MapData.Discovery;
  // Three steps for three points. An accepted verdict would have left a fourth step in the
  // history, which by now may belong to another object.
  expect(captureHistory.map(({ action }) => action)).toEqual(['ADD', 'ADD', 'ADD']);
});
