/*
 * Tests the tables of settings as a user meets them: a sample configuration is loaded, an element
 * opened in a host component, its rows worked through the DOM, and the records or the saved data
 * compared. The tests over `every` try each family of robots and collect in shared sets what was
 * described, edited and shown. Two tests after them read those sets to find parameters without a
 * row and rows without a parameter, so they depend on running later. The remaining ones check
 * single rules, such as what a zone takes from its area.
 */
import { ChangeDetectionStrategy, Component, type DebugElement } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ConfigurationHandler } from '@app/config-model';
import { editableValues } from '@app/config-model/testing/editable-values';
import { differences, families, type Family, load, save } from '@app/config-model/testing/loaded';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import {
  type ConfigData,
  type DocumentTree,
  PropertyEditorType,
  VisualElementType,
} from '@app/model';
import type { EditedElement } from '../settings/model';
import { elementsOf } from '../testing/elements';
import { ParameterEditorComponent } from '../value/parameter-editor';
import type { BoundRow } from './bound-row';
import { kinds } from './kinds';
import type { Settings } from './row';
import { SettingsRows } from './rows';
import { SettingRow } from './setting-row';

@Component({
  imports: [SettingsRows],
  template: `
    @if (settings) {
      <settings-rows [settings]="settings" [table]="table" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Host {
  settings?: Settings<DocumentTree>;
  /**
   * A start value only: `open` replaces it before the first drawing.
   */
  table = kinds[VisualElementType.Infos].table;
}

/** Opens an element for a member of the staff. */
function open({ type, data, config }: EditedElement, rights: Partial<Settings<DocumentTree>> = {}) {
  const fixture = TestBed.createComponent(Host);
  // Runs the timers that are due, then draws. It needs the fake clock from `beforeEach`.
  const look = (milliseconds = 0) => {
    vi.advanceTimersByTime(milliseconds);
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  };
  const { describe, table } = kinds[type];
  fixture.componentInstance.table = table;
  fixture.componentInstance.settings = {
    Param: describe(config, data),
    DataSource: data as DocumentTree,
    ConfigData: config,
    Robot: null,
    RDRole: true,
    TechnicianRole: true,
    CanEditGPSPattern: true,
    fromParcel: '',
    toParcels: [],
    pathLength: 0,
    ...rights,
  };
  // The first look creates the rows; the second draws again after timers of up to 1 ms have run.
  look();
  look(1);
  // Queried anew at each call, since an edit can add or remove rows.
  const rows = () =>
    fixture.debugElement
      .queryAll(By.directive(SettingRow))
      .map((element) => new OpenRow(element, look));
  const row = (field: string) => rows().find((each) => each.row.row.field === field);
  // Destroys the table and its editors, but leaves the records as they are.
  const close = () => {
    fixture.componentInstance.settings = undefined;
    look();
  };
  return { rows, row, look, close, text: () => fixture.nativeElement.textContent as string };
}

/**
 * A drawn row, handled as a user would. Each action draws again, so its effects can be checked at
 * once.
 */
class OpenRow {
  readonly row: BoundRow;

  constructor(
    private readonly element: DebugElement,
    private readonly look: (milliseconds?: number) => void,
  ) {
    this.row = (element.componentInstance as SettingRow).row;
  }

  /**
   * Throws for a row without a plain editor, which is why the callers leave out rows that have
   * something around it.
   */
  get editor(): ParameterEditorComponent {
    return this.element.query(By.directive(ParameterEditorComponent)).componentInstance;
  }

  find(selector: string): HTMLElement | null {
    return (this.element.nativeElement as HTMLElement).querySelector(selector);
  }

  get field() {
    return this.find('input') as HTMLInputElement | null;
  }

  /** One step to a side, by whatever the row has for it. */
  step(direction: 1 | -1): void {
    const slider = this.find('[role=slider]');
    const key = direction > 0 ? 'ArrowRight' : 'ArrowLeft';
    // With neither a slider nor a button this does nothing and doesn't complain, so callers check
    // for one first.
    if (slider) slider.dispatchEvent(new KeyboardEvent('keydown', { key }));
    else this.find(direction > 0 ? '[aria-label=Increase]' : '[aria-label=Decrease]')?.click();
    this.look();
  }

  tap(): void {
    this.find('[role=switch]')?.click();
    this.look();
  }

  type(text: string): void {
    this.field!.value = text;
    // Setting the value from code raises no event, so the editor would not hear of it.
    this.field!.dispatchEvent(new Event('input'));
    this.look();
  }
}

const units = ['Metric', 'Imperial'] as const;
type Unit = (typeof units)[number];
/** Older software turns by other parameters. */
const older = parameterDescriptors.filter(({ Path }) => !Path?.includes('AngleSteps'));
/**
 * The third member is missing from most entries; the `undefined` that results makes `loadIn` fall
 * back on the full list of descriptors.
 */
const every: [Family, Unit, typeof older?][] = [
  ...families.flatMap((family) => units.map((unit): [Family, Unit] => [family, unit])),
  ['Retrivo', 'Metric', older],
];
const loadIn = (family: Family, unit: Unit = 'Metric', descriptors = parameterDescriptors) =>
  load(family, configurationDocuments[family]({ units: unit }), descriptors);

/** These are edited elsewhere, or by nobody. */
const withoutRow = [
  'BaseVsbId',
  'DebugMenuEnabled',
  'Fields[{0}].BorderNumberPerWeek',
  'ForceGpsReturnSupport',
  'GpsDefinedZones[{0}].AngleSteps[{1}]',
  'RobotName',
  'Stations[{0}].AccessParameters[{1}].FieldId',
  'Stations[{0}].AccessParameters[{1}].MaxExitStationDistance',
  'Stations[{0}].AccessParameters[{1}].MinExitStationDistance',
  'Stations[{0}].Heading',
];

/** Their software is older than that of all samples. */
const ofOlderRobots = ['CurrentCuttingHeight', 'FieldBorderNumberPerWeek'];

describe('the settings of an element', () => {
  // Filled by the tests over `every` and read by the two after them. Run alone, those two would
  // find the sets empty and fail.
  const described = new Set<string>();
  const edited = new Set<string>();
  const shown = new Set<object>();

  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => {
    vi.useRealTimers();
    // The handler is a single instance, so what one test loads would still be there in the next.
    ConfigurationHandler.GetInstance().ClearAll();
  });

  it.each(every)(
    'of a %s in %s units change what they show, and nothing else',
    (family, unit, descriptors) => {
      const { handler, config } = loadIn(family, unit, descriptors);
      const places = editableValues(config);
      // Compared by the identity of the record, as elements of one type share their field names.
      const placeOf = ({ record, row }: BoundRow) =>
        places.find((place) => place.record === record && place.field === row.field);
      for (const { descriptor } of places) described.add(descriptor.Path!);

      for (const element of elementsOf(config)) {
        const before = save(handler).Data;
        const opened = open(element);
        for (const { row } of opened.rows()) shown.add(row.row);
        // Locked rows and arrays count as shown, but aren't edited.
        const rows = opened.rows().filter(({ row }) => !row.isLocked && row.row.around !== 'array');
        for (const { row } of rows) {
          const where = `${element.name}: ${row.row.field}`;
          // Switches may add what the robot has not sent.
          if (row.value === undefined) continue;
          expect(placeOf(row), where).toBeDefined();
          edited.add(row.descriptor?.Path ?? placeOf(row)!.descriptor.Path!);
          // Who guides the robot can't give that up: another zone has to take it.
          if (row.row.field === 'VirtualWire') continue;
          const now = () => opened.rows().find((each) => each.row === row)!;
          const value = row.value;
          // Anything around the editor may hand it another value than the record's, such as one in
          // another unit.
          if (!row.row.around) expect(now().editor.ParamValue, where).toBe(value);
          if (now().find('[role=switch]')) {
            now().tap();
            expect(row.value, where).toBe(!value);
            now().tap();
          } else if (isOnStep(row) && now().find('[role=slider], [aria-label=Increase]')) {
            now().step(1);
            // At the upper limit a step up changes nothing, so the test goes down instead. With a
            // step of 5 and a limit of 100, 100 stays 100, goes to 95 and is brought back by a
            // step up.
            const direction = row.value === value ? -1 : 1;
            if (direction < 0) now().step(-1);
            expect(row.value, where).not.toBe(value);
            now().step(direction < 0 ? 1 : -1);
          }
          expect(row.value, where).toBe(value);
        }
        // Each edit has been taken back by now, so a difference here is a side effect on some
        // other value.
        expect(differences(before, save(handler).Data), element.name).toEqual([]);

        const typed: string[] = [];
        for (const { row } of rows) {
          // Looked up again, because typing in an earlier row may have removed this one.
          const now = opened.rows().find((each) => each.row === row);
          if (!now?.field || row.value === undefined) continue;
          now.type(anotherText(now));
          typed.push(placeOf(row)!.stored);
        }
        opened.close();
        // This time the edits stay. The saved data must differ in just the places typed into: one
        // too many is a side effect, one too few a lost entry. Saving after the close includes
        // whatever the editors write as they go.
        expect(differences(before, save(handler).Data).sort(), element.name).toEqual(typed.sort());
      }
    },
    60_000,
  );

  it('leave no parameter without a row', () => {
    const missing = [...described].filter((path) => !edited.has(path));
    // Drops the first two parts of a path, so that `A.B.C.D` is listed as `C.D`.
    expect(missing.map((path) => path.split('.').slice(2).join('.')).sort()).toEqual(withoutRow);
  });

  it('leave no row to nobody', () => {
    const rows = Object.values(kinds).flatMap(({ table }) => table.flatMap((group) => group.rows));
    // Rows are compared as objects, so two rows for the same field must each have been shown.
    // Words edit nothing and are passed over.
    const missing = rows.flatMap((row) =>
      'words' in row || shown.has(row) ? [] : (row.descriptor ?? row.field),
    );
    expect([...new Set(missing)].sort()).toEqual(ofOlderRobots);
  });

  const openNamed = (config: ConfigData, name: string, rights?: Partial<Settings<DocumentTree>>) =>
    open(
      elementsOf(config).find((element) => element.name === name)!,
      rights,
    );

  /** Those that can be changed, and those that can't. */
  it.each([
    ['GPSDZone Goal area', ['ParentParcelId', 'PatternEnabled'], ['CuttingHeight', 'VirtualWire']],
    ['GPSDZone Training field', ['CuttingHeight', 'CuttingHeadsDisabled'], ['PatternEnabled']],
    ['GPSDZone Training goal', [], ['CuttingHeight', 'CuttingHeadsDisabled', 'PatternEnabled']],
  ])('lock in %s what its place decides', (name, open, locked) => {
    const { rows } = openNamed(loadIn('Vantile').config, name);
    const placed =
      'ParentParcelId PatternEnabled CuttingHeight CuttingHeadsDisabled VirtualWire'.split(' ');
    const shown = rows().filter(({ row }) => placed.includes(row.row.field ?? ''));
    const fields = (isLocked: boolean) =>
      shown.filter(({ row }) => row.isLocked === isLocked).map(({ row }) => row.row.field);
    // `arrayContaining` lets further fields through, so the tables may grow without breaking this.
    expect(fields(false)).toEqual(expect.arrayContaining(open));
    expect(fields(true)).toEqual(expect.arrayContaining(locked));
    expect(fields(false)).not.toEqual(expect.arrayContaining(['VirtualWire']));
    // Asked both ways, because the check above wouldn't notice a parent that is open but shouldn't
    // be.
    expect(fields(false).includes('ParentParcelId')).toBe(open.includes('ParentParcelId'));
  });

  it('pass the height and the resting heads of an area on to the zones inside', () => {
    const { config } = loadIn('Vantile');
    const heights = () => config.GPSDZones.map((zone) => zone.CuttingHeight);
    const { row } = openNamed(config, 'Parcel North');
    row('CuttingHeight')!.step(1);
    row('CuttingHeadsDisabled')!.tap();
    // The first zone takes both changes; the other two show that they go no further.
    expect(heights()).toEqual([65, 50, 50]);
    expect(config.GPSDZones.map((zone) => zone.CuttingHeadsDisabled)).toEqual([true, false, false]);
  });

  it('give a zone that moves the habits of its new area, and the old area another guide', () => {
    const { config } = loadIn('Vantile');
    const [zone] = config.GPSDZones;
    // `_ve` is emptied on a shallow copy, so the deep clone doesn't follow it and the original
    // zone keeps its own.
    const sibling = Object.assign(structuredClone({ ...zone, _ve: null }), {
      ParcelId: 150,
      VirtualWire: false,
    });
    config.GPSDZones.push(sibling as typeof zone);
    const south = config.Parcels.find((parcel) => parcel._name === 'South')!;
    const { row } = openNamed(config, 'GPSDZone Goal area');
    const parent = row('ParentParcelId')!.row;
    // Writing the parent it already has is no move, so the guide must stay the same.
    parent.write(zone.ParentParcelId);
    expect([zone.VirtualWire, sibling.VirtualWire]).toEqual([true, false]);
    parent.write(south.ParcelId);
    // The moved zone guides in its new area, and the sibling left behind takes over in the old
    // one. Only the moved zone gets a new height.
    expect([zone.VirtualWire, sibling.VirtualWire]).toEqual([true, true]);
    expect([zone.CuttingHeight, sibling.CuttingHeight]).toEqual([55, 60]);
  });

  it('open for a zone whose directions the robot has sent as nothing', () => {
    const { config } = loadIn('Vantile');
    Object.assign(config.GPSDZones[0], { AngleSteps: null });
    const { row } = openNamed(config, 'GPSDZone Goal area');
    expect([row('_name')?.row.value, row('AngleSteps')]).toEqual(['Goal area', undefined]);
  });

  it('keep the PIN a text, and to themselves', () => {
    const { config } = loadIn('Vantile');
    // Set before the row is opened, so that whatever is logged during the typing is caught.
    const lines = vi.spyOn(console, 'debug');
    const { row, look } = openNamed(config, 'Infos');
    row('PINCode')!.type('0042');
    look(1000);
    // As a number this would be 42, without its leading zeros.
    expect(config.Infos.PINCode).toBe('0042');
    row('PINCode')!.type('');
    look(1000);
    expect(row('PINCode')!.find('[role=alert], .custom-textfield-error')).not.toBeNull();
    row('PINCodeActivated')!.tap();
    look(25);
    expect(row('PINCode')!.field!.disabled).toBe(true);
    expect(JSON.stringify(lines.mock.calls)).not.toContain('0042');
    // The handler's editor values can be read from elsewhere by name, so the PIN must not be among
    // them.
    expect(ConfigurationHandler.GetInstance().GetEditorValue('PINCode')).toBeUndefined();
  });

  it('show only the way in which the robot reaches its base', () => {
    const { config } = loadIn('Vantile');
    const { rows, look } = openNamed(config, 'RtkBase');
    const fields = () => rows().map(({ row }) => row.row.field);
    expect(fields()).toEqual(['RtkConnection', 'RtkBaseSSID', 'RtkBasePassword']);
    // Changed on the record and not through a row, so the table has to ask its conditions again
    // when it is drawn.
    config.Infos.RtkConnection = 'MOBILE';
    look();
    expect(fields()).toEqual(['RtkConnection', 'BaseNavId']);
  });
});

/** No step leads back to an exception, nor to where a slider has no place. */
function isOnStep({ descriptor, row, value }: BoundRow): boolean {
  // With a step of 5, 50 gives 10 and passes, while 52 gives 10.4 and doesn't. The tolerance is
  // for fractions: 0.3 / 0.1 is 2.9999999999999996. The value exempt from checks, such as -1 for
  // `UserMaxTrack`, never passes.
  const { Step = 1, IgnoreCheckForValue } = descriptor?.ValueContext ?? {};
  const steps = Number(value) / Step;
  return (
    value !== (IgnoreCheckForValue ?? row.inputs?.IgnoreCheckForValue) &&
    (!!row.around || Math.abs(steps - Math.round(steps)) < 1e-6)
  );
}

/**
 * Picks a text that differs from the present one and keeps within the limits. With the defaults,
 * `far` is 4: 10 becomes 14, while 14 would pass 16 and becomes 10.
 */
function anotherText({ field, row }: OpenRow): string {
  const { Min = 0, Max = 16, Step = 1, Editor } = row.descriptor?.ValueContext ?? {};
  if (Editor === PropertyEditorType.STRING) return field!.value === '1111' ? '2222' : '1111';
  const value = Number(field!.value);
  // Far enough to be another one in metric units, too, whose steps are longer.
  const far = Math.max(1, Math.round((Max - Min) / 4 / Step)) * Step;
  // `toFixed` cuts off the noise of fractions, and `Number` the zeros it adds: `14.0000` is typed
  // as `14`.
  return String(Number((value + far <= Max ? value + far : value - far).toFixed(4)));
}
