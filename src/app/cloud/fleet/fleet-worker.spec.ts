/*
 * Drives the fleet worker from a request through filtering, sorting and grouping to the rows of
 * the view. The store is emptied before each test, and two helpers send the same four robots with
 * every request they make. Calling clear() stands for a restart: the worker forgets its settings,
 * the store keeps them, and the next default or first refresh reads them back.
 */
import { TestBed } from '@angular/core/testing';
import { StorageService } from '@app/core';
import { FleetRobotItem, MetaStatus } from '@app/model';
import { type FleetWorkRequest, FleetWorkerService } from './fleet-worker';
import type { FleetHeaderRow } from './list/list-view';

let storage: StorageService;
let worker: FleetWorkerService;

beforeEach(() => {
  storage = TestBed.inject(StorageService);
  storage.clear();
  worker = TestBed.inject(FleetWorkerService);
});

const robot = (CleanedName: string, LastScore: number, MetaStatus?: MetaStatus) =>
  Object.assign(new FleetRobotItem(), { CleanedName, LastScore, MetaStatus });
const { Active, Waiting, Off } = MetaStatus;
/**
 * Four robots stay below the five from which filterTests drops those without an install date,
 * which these are never given.
 */
const stack = [
  robot('PARK', 12, Off),
  robot('PITCH', 19, Active),
  robot('LAWN', 4, Active),
  robot('FIELD', 9, Waiting),
];

const work = (request: Omit<FleetWorkRequest, 'stack'>) => worker.workOn({ ...request, stack });
/**
 * Writes a header as its label and count, such as ACTIVE 2, so that one array shows the group and
 * the order of its robots.
 */
const shown = async (request: Omit<FleetWorkRequest, 'stack'>) =>
  (await work(request)).data.map((row) =>
    row.type === 'item' ? row.data.CleanedName : `${row.displayLabel} ${row.length}`,
  );

// P is kept as p, and a single letter must begin the texts, which start with the name: PARK and
// PITCH pass, FIELD and LAWN don't.
it('shows the best first, and remembers for the next run how the user wants it', async () => {
  expect(await shown({ action: 'default' })).toEqual(['PITCH', 'PARK', 'FIELD', 'LAWN']);
  await work({ action: 'sortBy', type: 'Name' });
  await work({ action: 'sortOrder', type: 'ASC' });
  await work({ action: 'search', search: 'P' });
  worker.clear();
  expect(await shown({ action: 'default' })).toEqual(['PARK', 'PITCH']);
  expect(await work({ action: 'default' })).toMatchObject({ searches: ['p'], total: 2 });
});

// Each stored value has another type than its start value, such as a number for a text, so
// readSettings falls back to the start value: by score, downwards, ungrouped.
it('can use what it finds in the store, or does without', async () => {
  storage.storeString('sortBy', 7);
  storage.storeString('searches', 'park');
  storage.storeString('filterBy', { from: 'filter' });
  storage.storeString('groupBy', ['Status']);
  expect(await shown({ action: 'default' })).toEqual(['PITCH', 'PARK', 'FIELD', 'LAWN']);
});

it('keeps a word once, and tries one out until the next default', async () => {
  await work({ action: 'search', search: 'Pa' });
  // Both words become pa. The worker throws a plain string inside an async method, so the promise
  // rejects with that very string.
  await expect(work({ action: 'search', search: 'pA' })).rejects.toBe(
    'Search word is already present!',
  );
  expect(await shown({ action: 'searches', searches: [] })).toHaveLength(4);
  expect(await shown({ action: 'search', search: 'AW', storeSearchEntry: false })).toEqual([
    'LAWN',
  ]);
  expect(await shown({ action: 'sortOrder', type: 'ASC' })).toEqual(['LAWN']);
  expect(await shown({ action: 'default' })).toHaveLength(4);
});

// The first refresh reads the store, later ones don't. Only a groupBy request stores the index, so
// the 0 set by the search is lost with clear() and the chosen 1 comes back.
it('changes nothing of what is in force when the robots are others', async () => {
  storage.storeString('sortOrder', 'ASC');
  expect(await shown({ action: 'refresh' })).toEqual(['LAWN', 'FIELD', 'PARK', 'PITCH']);
  await work({ action: 'groupBy', type: 'MetaStatus', groupByIndex: 1 });
  await work({ action: 'search', search: 'p', storeSearchEntry: false });
  expect(await shown({ action: 'refresh' })).toEqual(['ACTIVE 1', 'PITCH']);
  worker.clear();
  expect(await shown({ action: 'refresh' })).toEqual(['WAITING 1', 'FIELD']);
});

describe('with groups', () => {
  const group = (groupByIndex?: number) => ({
    action: 'groupBy' as const,
    type: 'MetaStatus',
    groupByIndex,
  });

  // An index outside the three groups, 7 or -1, becomes 3 - 1 = 2, and undefined becomes 0. The
  // sortBy request that follows must not move it.
  it.each([
    [undefined, 0, ['ACTIVE 2', 'PITCH', 'LAWN']],
    [1, 1, ['WAITING 1', 'FIELD']],
    [7, 2, ['OFF 1', 'PARK']],
    [-1, 2, ['OFF 1', 'PARK']],
  ])('shows group %s, else the last one', async (asked, index, rows) => {
    expect(await shown(group(asked))).toEqual(rows);
    expect(await work({ action: 'sortBy', type: 'LastScore' })).toMatchObject({
      currentGroupByIndex: index,
      amountOfGroupBy: 3,
      total: 4,
      groupByHeadersMapped: ['Active', 'Waiting', 'Off'],
    });
  });

  // The groups start as Active and Off. Once a Waiting group stands between them, index 1 still
  // means the Off of the last view and becomes 2; when Waiting is empty again, Off goes back to 1.
  // The worker finds it by the labels it kept, not by the number.
  it('shows the group that was chosen, though a robot has gone to one before it meanwhile', async () => {
    const moving = robot('GREEN', 7, Active);
    const fleet = [...stack.filter(({ MetaStatus }) => MetaStatus !== Waiting), moving];
    const heading = async (request: Omit<FleetWorkRequest, 'stack'>) => {
      const { data, currentGroupByIndex } = await worker.workOn({ ...request, stack: fleet });
      return [(data[0] as FleetHeaderRow).displayLabel, currentGroupByIndex];
    };
    expect(await heading(group())).toEqual(['ACTIVE', 0]);
    moving.MetaStatus = Waiting;
    expect(await heading(group(1))).toEqual(['OFF', 2]);
    expect(await heading({ action: 'default' })).toEqual(['OFF', 2]);
    moving.MetaStatus = Active;
    expect(await heading({ action: 'refresh' })).toEqual(['OFF', 1]);
  });

  // No robot answers to both l and xyz, so there are no groups, and the index is then 0 rather
  // than -1.
  it('goes to the first group when words change what there is, not when the last word goes', async () => {
    await work(group(1));
    expect(await shown({ action: 'searches', searches: [] })).toEqual(['WAITING 1', 'FIELD']);
    expect(await shown({ action: 'search', search: 'l' })).toEqual(['ACTIVE 1', 'LAWN']);
    expect(await work({ action: 'search', search: 'xyz' })).toMatchObject({
      data: [],
      currentGroupByIndex: 0,
    });
  });
});

it.each([
  ['LastScore', {}, '17/20'],
  ['RealAlarmsCount', { RealAlarmsCount: 1 }, '1 Alarm'],
  ['RealAlarmsCount', { RealAlarmsCount: 0 }, '0 Alarms'],
  ['TotalDistance', { RobotType: 1, TotalDistance: 12_900 }, '12Km'],
  ['EstimatedArea', { RobotType: 1, TotalDistance: 100_000 }, '10ha 0.8acres'],
  ['EstimatedArea', { RobotType: 3, TotalDistance: 100_000 }, ''],
  ['EstimatedBatteryLevel', { EstimatedBatteryLevel: 50 }, ''],
  ['LastConnection', { Delta: '3 h' }, '3 h'],
  ['SerialNumber', { SerialNumber: 'VL1' }, ''],
])('says what a list by %s is about: %j is %s', async (type, fields, text) => {
  const stack = [Object.assign(new FleetRobotItem(), { LastScore: 17 })];
  const { data } = await worker.workOn({ action: 'sortBy', type, stack });
  // The fields change after the view is made, so the row has to work out its text when it is read,
  // not when it is built.
  Object.assign(stack[0], fields);
  expect(data[0].sortByMappedValue).toBe(text);
});
