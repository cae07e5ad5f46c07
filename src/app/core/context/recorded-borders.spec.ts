/*
 * Tests RecordedBorders on an in-memory IndexedDB, whose import also supplies the globals that the
 * spies below replace. Each call of `start` builds new services over the same database, so it
 * stands for a restart or for a second tab, while services from an earlier call live on with their
 * own memory. Writing reaches the database later than the call returns, so a test flushes before
 * another start is to see it.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { IDBFactory } from 'fake-indexeddb';
import { PlainStore } from '@app/platform';
import { loadPlainStore } from '@app/platform/stores/plain-store';
import { AppBaseService } from './app-base';
import { CacheGuard } from './cache-guard';
import { RecordedBorders } from './recorded-borders';
import { ApplicationSessionInfos } from './session-infos';
import { SESSION_KEYS } from './session-keys';

const HERE = ['VL900412', 'area/104'] as const;
const AT_ANOTHER_ROBOT = ['VL900413', 'area/104'] as const;
const step = (lat: number) => ({ action: 'ADD', data: [{ lat, lng: 4, mode: 1 }] });
/**
 * Serial and zone id make up the place where `write` puts the border. The index points at the last
 * step: 1 for two steps.
 */
const border = (steps: object[], [serial, zone]: readonly [string, string] = HERE) => ({
  ...{ currentIndex: steps.length - 1, currentHistory: steps },
  ...{ currentRobotSerial: serial, currentGpsZoneName: 'Flower bed', currentGpsZoneId: zone },
});

beforeEach(() => {
  // A new factory has no databases, so no border passes from one test to the next.
  vi.stubGlobal('indexedDB', new IDBFactory());
  localStorage.clear();
  sessionStorage.clear();
});
afterEach(async () => {
  // Nothing may be under way in the database when its window has gone.
  await TestBed.inject(PlainStore).flush();
  vi.unstubAllGlobals();
});

/** The application as a tab, or a phone, starts it. */
async function start(isPhone = false) {
  // Must come before the injects below, which would otherwise return the services of the start
  // before.
  TestBed.resetTestingModule();
  await loadPlainStore(isPhone ? [] : SESSION_KEYS);
  const store = TestBed.inject(PlainStore);
  const session = TestBed.inject(ApplicationSessionInfos);
  const borders = TestBed.inject(RecordedBorders);
  // Borders lie under the id of the user, so whoever signs in next sees only his own. They have to
  // outlive the clearing here.
  const signIn = (id: number) => {
    store.clear();
    session.UserId = id;
  };
  return { borders, session, signIn, store };
}

it.each([false, true])(
  'keeps the borders of each person over sign-ins, restarts and updates; phone: %s',
  async (isPhone) => {
    const first = await start(isPhone);
    first.signIn(7);
    first.borders.write(border([step(1), step(2)]));
    // "area/10" is how "area/104" begins. The colon that ends each place keeps a search by
    // beginning for the one from finding the other.
    first.borders.write(border([step(3)], ['VL900412', 'area/10']));
    expect(await first.borders.read(...AT_ANOTHER_ROBOT)).toBeNull();
    first.borders.write(border([step(5)], AT_ANOTHER_ROBOT));
    first.signIn(8);
    expect(await first.borders.read(...HERE)).toBeNull();
    first.borders.write(border([step(4)]));
    await first.store.flush();

    sessionStorage.clear();
    const second = await start(isPhone);
    TestBed.inject(AppBaseService);
    TestBed.inject(CacheGuard).canActivate();
    second.signIn(7);
    expect(await second.borders.read(...HERE)).toEqual(border([step(1), step(2)]));
    expect(await second.borders.read(...AT_ANOTHER_ROBOT)).toEqual(
      border([step(5)], AT_ANOTHER_ROBOT),
    );
    // Removes by the beginning that holds the user's id, so the border of user 8 is still there
    // below.
    await second.borders.forgetAll();
    expect(await second.borders.read('VL900412', 'area/10')).toBeNull();
    second.signIn(8);
    expect(await second.borders.read(...HERE)).toEqual(border([step(4)]));
  },
);

it('sees what another tab has recorded, and nothing that it has deleted', async () => {
  const mine = await start();
  mine.signIn(7);
  const { borders } = mine;
  expect(await borders.read(...HERE)).toBeNull();
  const theirs = await start();
  theirs.borders.write(border([step(1)]));
  await theirs.store.flush();
  expect(await borders.read(...HERE)).toEqual(border([step(1)]));
  theirs.borders.forget(...HERE);
  await theirs.store.flush();
  expect(await borders.read(...HERE)).toBeNull();
});

it.each([
  ['begun it anew', (theirs: RecordedBorders) => theirs.write(border([step(-1)]))],
  ['deleted it', (theirs: RecordedBorders) => theirs.forget(...HERE)],
])('keeps all of a border that is gone on with after another tab has %s', async (_, change) => {
  const mine = await start();
  mine.signIn(7);
  // 60 steps fill piece 0 and ten places of piece 1. If `write` still relied on its memory, the
  // 61st step would give `same` = 60 and only piece 1 would be written, leaving the first 50 steps
  // lost or foreign.
  const steps = Array.from({ length: 60 }, (_, index) => step(index));
  mine.borders.write(border(steps));
  await mine.store.flush();
  const theirs = await start();
  await theirs.borders.read(...HERE);
  change(theirs.borders);
  await theirs.store.flush();
  // The other tab's message arrives some time after its change. Only when it has emptied the
  // remembered steps does the next `write` store every piece.
  await vi.waitFor(() => expect(mine.borders['last'].steps).toEqual([]));
  steps.push(step(60));
  mine.borders.write(border(steps));
  await mine.store.flush();
  expect(await theirs.borders.read(...HERE)).toEqual(border(steps));
});

it('keeps what is recorded at once behind a border that was read', async () => {
  const { borders, signIn } = await start();
  signIn(7);
  borders.write(border([step(1)]));
  // `read` remembers a copy of the steps. Were it this same array, the step pushed next would seem
  // to be stored already, and its piece would not be written.
  const steps = (await borders.read(...HERE))!.currentHistory as object[];
  steps.push(step(2));
  borders.write(border(steps));
  expect(await borders.read(...HERE)).toEqual(border([step(1), step(2)]));
});

it('finds a border however late the database answers', async () => {
  const { borders, signIn, store } = await start();
  signIn(7);
  borders.write(border([step(1)]));
  await store.flush();
  const next = await start();
  // Only the first transaction fails, so the border can be found only by trying again, which the
  // count of calls confirms.
  const transaction = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(() => {
    throw new DOMException('The connection was cut while the phone slept', 'InvalidStateError');
  });
  expect(await next.borders.read(...HERE)).toEqual(border([step(1)]));
  expect(transaction.mock.calls.length).toBeGreaterThan(1);
  transaction.mockRestore();
});

it('tells when the device refuses a border, and holds it beside its database', async () => {
  const { borders, signIn } = await start();
  signIn(7);
  borders.write(border([step(1)]));
  expect(await borders.isKept(...HERE)).toBe(true);
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('disk full', 'QuotaExceededError');
  });
  borders.write(border([step(1), step(2)]));
  expect(await borders.isKept(...HERE)).toBe(false);
  expect(await borders.read(...HERE)).toEqual(border([step(1), step(2)]));
  // The phone ends it without a word, and starts it again.
  const next = await start();
  expect(await next.borders.read(...HERE)).toEqual(border([step(1), step(2)]));
  // From here the device takes writes again, and the border counts as kept although the test
  // doesn't write it once more.
  put.mockRestore();
  expect(await next.borders.isKept(...HERE)).toBe(true);
});

it('writes of a long border only what is new', async () => {
  const { borders, signIn, store } = await start();
  signIn(7);
  const steps = Array.from({ length: 2000 }, (_, index) => step(index));
  borders.write(border(steps));
  // The push gives `same` = 2000 and writes only piece 40. The changed step 70 gives piece 1, and
  // the later pieces compare equal. The cut to 120 writes no piece and removes those from 3 on;
  // piece 2 keeps its 50 steps, and the stored count makes `read` stop at 120.
  const changes: [isSmall: boolean, change: () => unknown][] = [
    [true, () => steps.push(step(-1))],
    [true, () => (steps[70] = step(-2))],
    [false, () => steps.splice(120)],
  ];
  const writes = vi.spyOn(store, 'set');
  for (const [isSmall, change] of changes) {
    change();
    writes.mockClear();
    borders.write(border(steps));
    if (isSmall) expect(JSON.stringify(writes.mock.calls).length).toBeLessThan(10_000);
    await store.flush();
    // Steps are compared by identity, and `read` remembers the parsed ones. Going on with the old
    // objects would make every piece look new.
    expect(await borders.read(...HERE)).toEqual(border(steps));
    // What was read is another copy.
    steps.splice(
      0,
      steps.length,
      ...((await borders.read(...HERE))!.currentHistory as typeof steps),
    );
  }
});

it.each([
  ['in pieces', border([step(1), step(2)])],
  ['whole', border([step(1)])],
  ['as the text of a text', border([step(1)])],
])('takes up the border of the version before, stored %s', async (how, former) => {
  const { borders, session, store } = await start(true);
  // Needed before the guard runs: the border is taken up under this id, and without one the
  // session would be ended.
  session.UserId = 7;
  const put = (key: string, value: unknown) => store.set(key, JSON.stringify(value));
  if (how === 'whole') put('DiscoveryHistory', former);
  else if (how === 'in pieces') {
    put('DiscoveryHistory', { ...former, currentHistory: 2 });
    // The former pieces have a dot before their number, which the present ones lack.
    put('DiscoveryHistory.0', former.currentHistory);
  } else put('DiscoveryHistory', JSON.stringify(former));
  TestBed.inject(AppBaseService);
  // No build is stored, so this also resets the store. The border survives because it is taken up
  // before that, under a key that clearing spares.
  TestBed.inject(CacheGuard).canActivate();
  expect(await borders.read(...HERE)).toEqual(former);
  expect(store.has('DiscoveryHistory')).toBe(false);
});
