/*
 * Turns tables of search criteria into options with translated labels, and finds the known option
 * again for a criterion that was stored. The tables hold keys and English fallbacks; texts are
 * looked up when a SearchDefinitions is built or an advanced list is asked for, so the fields keep
 * the language they were built in. The advanced methods append to the list they are given and
 * return a new one, and the complete lists chain them. Offline mode disables entries without
 * removing them, so lookups still find them.
 */
import type { SearchOption } from '@app/cloud';
import { text } from '@app/core';
import { MetaStatus, RobotColorType, RobotModel, type RobotStatus, RobotType } from '@app/model';

/** What it is called, the key of its text, the text without a table, and the group of which one can be active. */
type Entry = readonly [type: string, key: string, text: string, group?: string];

const entry = (name: string) => `fleet.multi.dashboard.widget.search.list.entry.${name}`;

/**
 * `satisfies` rejects a name that RobotStatus lacks, yet keeps the exact keys, which limit what
 * status() accepts. An entry added here also becomes a value to filter by, as filterByValueArray
 * takes them all.
 */
const statusTexts = {
  NoData: 'No Data',
  Work: 'Work',
  LeaveStation: 'Leave Station',
  GoChargeStation: 'Go Charge Station',
  GoUnloadStation: 'Go Unload Station',
  Charge: 'Charge',
  WaitStation: 'Wait Station',
  Idle: 'Idle',
  Alarm: 'Alarms',
  OffAfterAlarm: 'Off After Alarm',
  Off: 'Off',
  Border: 'Border',
  BorderCheck: 'BorderCheck',
  BorderDiscovery: 'BorderDiscovery',
} satisfies Partial<Record<RobotStatus, string>>;

const status = (name: keyof typeof statusTexts): Entry => [
  name,
  `robotStatus.${name}`,
  statusTexts[name],
  'Status',
];

/**
 * Favorites have no group, so they combine with the rest, while Online takes the place of Offline.
 * HasGpsRtk shares its group with HasPhoneNumber of the advanced table.
 */
const flags: Entry[] = [
  ['IsFavorite', entry('favorites'), 'Favorites'],
  ['NotInstalled', entry('not.installed'), 'Not Installed', 'OnOff'],
  ['Online', entry('online'), 'Online', 'OnOff'],
  ['Offline', entry('offline'), 'Offline', 'OnOff'],
  status('NoData'),
  ['HasGpsRtk', entry('has.rtk'), 'With RTK Module', 'Communication'],
];

const advancedFlags: Entry[] = [
  ['HasPhoneNumber', entry('has.phone'), 'With Phone Number', 'Communication'],
  status('Work'),
  status('LeaveStation'),
  status('GoChargeStation'),
  status('GoUnloadStation'),
  status('Charge'),
  status('WaitStation'),
  status('Idle'),
  status('Alarm'),
  status('OffAfterAlarm'),
  status('Off'),
];

/** The robots that the toolbar counts. */
export const IN_ALARM = 'Alarm OffAfterAlarm';

const sortKeys: Entry[] = [
  ['Name', entry('name'), 'Name'],
  ['SerialNumber', entry('serialnumber'), 'Serial Number'],
  ['LastScore', entry('lastscore'), 'Score'],
  ['LastConnection', entry('lastconnection'), 'Last Connection'],
  ['RealAlarmsCount', 'fleet.multi.dashboard.widget.robot.alarms.quantity', 'Alarm quantity'],
  ['FirstInstallDate', entry('firstinstalldate'), 'Installation Date'],
];
/** Robots that never report have nothing else to be sorted by. */
const sortKeysOffline = ['Name', 'SerialNumber'];

const advancedSortKeys: Entry[] = [
  ['TotalDistance', entry('totaldistance'), 'Total Distance'],
  ['EstimatedBatteryLevel', entry('estimatedbatterylevel'), 'Battery Level'],
];

const groupKeys: Entry[] = [
  ['Color', entry('color'), 'Color'],
  ['MetaStatus', entry('meta.status'), 'Meta-Status'],
  ['Status', entry('status'), 'Status'],
  ['RobotModel', entry('robotmodel'), 'Robot Models'],
];

const advancedGroupKeys: Entry[] = [
  ['CurrentVersion', entry('currentversion'), 'Software Version'],
  ['DataProfile', entry('dataprofile'), 'Robot Profiles'],
  ['Dealer', entry('dealer'), 'Dealer'],
];

const staffGroupKeys: Entry[] = [['RobotType', entry('robottype'), 'Robot Types']];

const colors: [RobotColorType, string][] = [
  [RobotColorType.Green, 'Green'],
  [RobotColorType.Orange, 'Orange'],
  [RobotColorType.Red, 'Red'],
  [RobotColorType.Black, 'Black'],
  [RobotColorType.Gray, 'Gray'],
];

const models = [
  ...[RobotModel.Vl900, RobotModel.Vl950, RobotModel.Vl500, RobotModel.Vl550],
  ...[RobotModel.Vl300, RobotModel.Vl350, RobotModel.Vr600, RobotModel.Vr650],
  ...[RobotModel.Gh900, RobotModel.Gh950, RobotModel.Gh500, RobotModel.Gh550],
  ...[RobotModel.Gh300, RobotModel.Gh350, RobotModel.Gw600, RobotModel.Gw650],
  RobotModel.Ferrel,
];

/**
 * Takes the kind first and returns a function ready for `map`. An entry without a group gets no
 * `group` property at all.
 */
const optionOf =
  (from: SearchOption['from']) =>
  ([type, key, english, group]: Entry): SearchOption => ({
    from,
    type,
    label: text(key, english),
    ...(group && { group }),
  });

function valueOption(
  type: string,
  value: string | number,
  label = String(value),
  group?: string,
): SearchOption {
  // Without a group an option replaces nothing in withCriterion, so several dealers can be in
  // force side by side.
  return { from: 'filterByValue', type, value, label, ...(group && { group }) };
}

/** Everything that the fleet can be searched, filtered, sorted and grouped by, with texts in the present language. */
export class SearchDefinitions {
  readonly filterBySearchArray: SearchOption[] = [
    { from: 'filterBySearch', type: 'Search', value: '', label: '' },
  ];

  /**
   * Groups reach across types: a robot type and a robot model share 'Robot', so choosing one
   * replaces the other. Status values share their group with the status flags in the same way.
   */
  readonly filterByValueArray: SearchOption[] = [
    ...colors.map(([value, name]) =>
      valueOption('Color', value, text(`global.color.${name.toLowerCase()}`, name), 'Color'),
    ),
    ...[MetaStatus.Active, MetaStatus.Waiting, MetaStatus.Off].map((value) => {
      const label = text(`robotStatus.meta.${value.toLowerCase()}`, value);
      return valueOption('MetaStatus', value, label, 'MetaStatus');
    }),
    ...[RobotType.Vantile, RobotType.Lumbra, RobotType.Retrivo].map((value) => {
      const name = RobotType[value];
      return valueOption('RobotType', value, text(`global.robot.type.${name}`, name), 'Robot');
    }),
    ...models.map((value) => valueOption('RobotModel', value, value, 'Robot')),
    ...Object.entries(statusTexts).map(([value, english]) =>
      valueOption('Status', value, text(`robotStatus.${value}`, english), 'Status'),
    ),
    // They stand for any version and any dealer.
    valueOption('CurrentVersion', ''),
    valueOption('Dealer', ''),
  ];

  readonly filterByArray = flags.map(optionOf('filter'));
  readonly sortByArray: SearchOption[];
  readonly groupByArray: SearchOption[];

  /** `offlineMode` is for fleets of which no robot ever reports. */
  constructor(readonly offlineMode = true) {
    // In offline mode four of the six keys are disabled, which leaves Name and SerialNumber.
    // LastScore then has a `default` of false, which makes criteriaOf leave out its chip; a
    // `default` that is undefined does not.
    this.sortByArray = sortKeys.map(optionOf('sort')).map((option) => ({
      ...option,
      disabled: offlineMode && !sortKeysOffline.includes(option.type!),
      // What the list goes back to.
      ...(option.type === 'LastScore' && { default: !offlineMode }),
    }));
    this.groupByArray = groupKeys
      .map(optionOf('group'))
      .map((option) => ({ ...option, disabled: offlineMode }));
  }

  /**
   * The joint alarm filter is one type that contains a space, and lookups compare it whole. It
   * belongs to the group 'Status', so it replaces a single status such as Alarm.
   */
  getAdvancedFilterByArray(list: readonly SearchOption[]): SearchOption[] {
    const alarm = text(entry('alarm'), 'Alarm');
    const offAfterAlarm = text('robotStatus.OffAfterAlarm', statusTexts.OffAfterAlarm);
    return [
      ...list,
      ...advancedFlags.map(optionOf('filter')),
      { from: 'filter', type: IN_ALARM, label: `${alarm} / ${offAfterAlarm}`, group: 'Status' },
    ];
  }

  getAdvancedSortByArray(list: readonly SearchOption[]): SearchOption[] {
    return [...list, ...advancedSortKeys.map(optionOf('sort'))];
  }

  getAdvancedGroupByArray(list: readonly SearchOption[]): SearchOption[] {
    return [...list, ...advancedGroupKeys.map(optionOf('group'))];
  }

  getAdvancedRDGroupByArray(list: readonly SearchOption[]): SearchOption[] {
    return [...list, ...staffGroupKeys.map(optionOf('group'))];
  }

  // The complete lists: what somebody may no longer choose can still be in force.

  getAllFilterByArray(): SearchOption[] {
    return this.getAdvancedFilterByArray(this.filterByArray);
  }

  getAllFilterByValuesArray(): SearchOption[] {
    return [...this.filterByValueArray];
  }

  getAllSortByArray(): SearchOption[] {
    return this.getAdvancedSortByArray(this.sortByArray);
  }

  getAllGroupByArray(): SearchOption[] {
    return this.getAdvancedRDGroupByArray(this.getAdvancedGroupByArray(this.groupByArray));
  }

  /** Stored criteria are told by what they do, never by their labels, which may be in another language. */
  searchBySearchOption(
    list: readonly SearchOption[] = [],
    option?: SearchOption | null,
  ): SearchOption | null {
    if (!option?.from || !option.type) return null;
    const same = list.filter(({ from, type }) => from === option.from && type === option.type);
    // A flag has no `value`, so kind and type are enough. The test is for the property, not its
    // content: an option whose `value` is undefined goes on to the comparison below.
    if (!('value' in option)) return same[0] ?? null;
    // The comparison is strict: a color stored as the string '3' does not match the number 3.
    const exact = same.find((known) => 'value' in known && known.value === option.value);
    if (exact) return exact;
    // No listed value fits, so only a type with an entry that stands for any can take it. Dealer
    // 'North' gets a copy with its own value and label, which leaves the shared entry open for
    // 'South'; color 7 has no such entry and gives null.
    const free = same.find(({ value }) => value === '');
    return free ? { ...free, value: option.value, label: option.label } : null;
  }

  searchByString(list: readonly SearchOption[] = [], type?: string | null): SearchOption | null {
    // A missing or unknown type ends as null, which criteriaOf filters out. The option found may
    // be a disabled one.
    return (type && list.find((option) => option.from && option.type === type)) || null;
  }
}
