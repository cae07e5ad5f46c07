/*
 * Tests the menus offered for given rights, the lookup of stored criteria, the chips of a view and
 * the exchange of criteria within a group. The real definitions are used throughout, so the counts
 * and labels expected here change with their tables. Where no translations are set, the labels are
 * the English fallbacks.
 */
import { FleetWorkerService, type FleetListView, type SearchOption } from '@app/cloud';
import { TranslationStoreService } from '@app/core';
import { criteriaOf, withCriterion, withoutCriterion } from './criteria';
import { searchMenus, type SearchRights } from './menus';
import { SearchDefinitions } from './search-definitions';

/**
 * Disabled options stay in the menus, so they are left out before counting what can be chosen.
 */
const labels = (options: SearchOption[]) =>
  options.filter(({ disabled }) => !disabled).map(({ label }) => label);

describe('the menus', () => {
  const base = ['Color', 'Meta-Status', 'Status', 'Robot Models'];
  const dealers = ['Software Version', 'Robot Profiles', 'Dealer'];
  // With sixty robots the size of the fleet holds nothing back, so the rights decide unless a case
  // sets fleetSize too.
  const nobody: SearchRights = {
    isStaff: false,
    canSeeUnits: false,
    canAdministrate: false,
    fleetSize: 60,
    onlyOfflineRobots: false,
  };

  // The staff get 6 + 2 sort keys and 6 + 11 + 1 filters, the last being the joint alarm filter.
  // Offline mode leaves the owner of silent robots two sort keys and no groups, but the same
  // filters.
  it.each<[string, Partial<SearchRights>, { sorts: number; filters: number; groups: string[] }]>([
    ['an owner', {}, { sorts: 6, filters: 6, groups: base }],
    [
      'a technician',
      { canSeeUnits: true },
      { sorts: 6, filters: 6, groups: [...base, ...dealers] },
    ],
    [
      'a technician with one robot',
      { canSeeUnits: true, fleetSize: 1 },
      { sorts: 6, filters: 6, groups: base },
    ],
    [
      'an owner of silent robots',
      { onlyOfflineRobots: true },
      { sorts: 2, filters: 6, groups: [] },
    ],
    [
      'the staff, whatever the robots',
      { isStaff: true, canAdministrate: true, onlyOfflineRobots: true },
      { sorts: 8, filters: 18, groups: [...base, ...dealers, 'Robot Types'] },
    ],
  ])('offer %s what he may use', (_who, rights, expected) => {
    const { sortBy, filterBy, groupBy } = searchMenus({ ...nobody, ...rights });
    expect(labels(groupBy)).toEqual(expected.groups);
    expect(labels(sortBy)).toHaveLength(expected.sorts);
    expect(labels(filterBy)).toHaveLength(expected.filters);
  });
});

describe('a stored criterion', () => {
  const definitions = new SearchDefinitions(false);
  const values = definitions.getAllFilterByValuesArray();
  const find = (type: string, value: string | number, label?: string) =>
    definitions.searchBySearchOption(values, { from: 'filterByValue', type, value, label });

  it('is known by its value, not by the language of its label', () => {
    // 5 colors, 3 meta-statuses, 3 robot types, 17 models, 14 statuses and the 2 entries that
    // stand for any.
    expect(values).toHaveLength(44);
    expect(find('Color', 3, 'Rouge')?.label).toBe('Red');
    // A string for a number, an unlisted value and an unknown type: none has an open entry to fall
    // back on.
    expect([find('Color', '3'), find('Color', 7), find('Colour', 3)]).toEqual([null, null, null]);
  });

  it('can name any dealer, each for itself', () => {
    const [north, south] = [find('Dealer', 'North', 'North'), find('Dealer', 'South', 'South')];
    expect([north?.label, south?.label, find('CurrentVersion', '')?.label]).toEqual([
      'North',
      'South',
      '',
    ]);
  });

  it('is known to those who may not choose it', () => {
    const filter: SearchOption = { from: 'filter', type: 'HasPhoneNumber' };
    const all = definitions.getAllFilterByArray();
    expect(definitions.searchBySearchOption(all, filter)?.label).toBe('With Phone Number');
    expect(definitions.searchBySearchOption(definitions.filterByArray, filter)).toBeNull();
  });
});

describe('the chips', () => {
  const view = (settings: Partial<FleetListView>) => ({
    ...FleetWorkerService.initValue,
    ...settings,
  });
  const chips = (settings: Partial<FleetListView>, offlineMode = false) =>
    criteriaOf(view(settings), new SearchDefinitions(offlineMode)).map(({ label }) => label);

  it('say all that is in force, in the order of the alphabet', () => {
    const settings: Partial<FleetListView> = {
      searches: ['garden', ''],
      filterBy: [
        { from: 'filter', type: 'Alarm OffAfterAlarm' },
        { from: 'filter', type: 'Gone' },
      ],
      filterByValue: [{ from: 'filterByValue', type: 'Dealer', value: 'Bell', label: 'Bell' }],
      sortBy: 'LastConnection',
      groupBy: 'Color',
    };
    // The type Gone matches no definition and leaves no chip. Sorting goes by lower-case labels,
    // so GARDEN stands as 'garden' between Color and Last Connection.
    expect(chips(settings)).toEqual([
      'Alarm / Off After Alarm',
      'Bell',
      'Color',
      'GARDEN',
      'Last Connection',
    ]);
  });

  it('name the usual order, which silent robots do not have', () => {
    expect(chips({ sortBy: 'LastScore' })).toEqual(['Score']);
    expect(chips({ sortBy: 'LastScore' }, true)).toEqual([]);
  });

  it('speak the language of the user', () => {
    // This has to come before `chips`, which builds the definitions and with them the labels. The
    // values are static, so they are reset afterwards for the tests that follow.
    TranslationStoreService.TranslationValues = { 'global.color.red': 'Rouge' };
    const red: SearchOption = { from: 'filterByValue', type: 'Color', value: 3, label: 'Red' };
    expect(chips({ filterByValue: [red] })).toEqual(['Rouge']);
    TranslationStoreService.TranslationValues = null;
  });
});

it('keeps one criterion of a group', () => {
  const [favorite, notInstalled, online, offline] = new SearchDefinitions().filterByArray;
  const both = withCriterion(withCriterion([], offline)!, favorite)!;
  // Online pushes out Offline, with which it shares 'OnOff', and goes to the end; the favorite has
  // no group and stays.
  expect(withCriterion(both, online)).toEqual([favorite, online]);
  expect(withCriterion(both, offline)).toBeNull();
  expect(withoutCriterion(both, { ...offline, label: 'Hors ligne' })).toEqual([favorite]);
  // NotInstalled shares the group of Offline, but removal goes by type and value, so nothing
  // leaves.
  expect(withoutCriterion(both, notInstalled)).toEqual(both);
});
