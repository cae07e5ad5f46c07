/*
 * Tests the zone editor on a loaded configuration in which only the transfer to the robot is
 * replaced. Before each test, `begin` fills the shared `handler` and `config`, and the stub of
 * `change` runs the component's own write callback on them, so a save really alters that
 * configuration. `open` mounts the component and returns an editor that chooses a kind, names,
 * ties and saves as a user would. A kind has to be chosen before `tieTo`, because the kind decides
 * which list and which setter it uses. The tests then look at the live `config` or at its saved
 * form from `stored`.
 */
import { TestBed } from '@angular/core/testing';
import {
  type AnyGPSObject,
  type ConfigurationHandler,
  type GPSZoneItem,
  userParameters,
} from '@app/config-model';
import { type Family, load, save } from '@app/config-model/testing/loaded';
import { ToastsService } from '@app/core';
import { type ConfigData, GPSZoneType, SpecialValues } from '@app/model';
import { GpsObjects } from './gps-objects';
import { DiscoveryZoneDetailsComponent } from './zone-details';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;
/**
 * Numbers of objects in the loaded configuration. Both 1 and 2 are wired areas, 100 is a zone in a
 * wired area, 101 one without wire, 102 a child zone and 104 a no-go zone. New objects are
 * therefore expected to start at 105.
 */
const [north, south, goalArea, training, trainingGoal, flowerBed] = [1, 2, 100, 101, 102, 104];

let handler: ConfigurationHandler;
let config: ConfigData;
/**
 * Replaces both shared variables, so a test that needs another family has to call it before
 * `open`.
 */
const begin = (family: Family = 'Vantile') => ({ handler, config } = load(family));
/** What another phone stores while the form is filled in. */
let meanwhile = () => {};
beforeEach(() => {
  begin();
  meanwhile = () => {};
  // Runs `meanwhile` first, so that the write callback meets a configuration which has changed
  // since the form was opened.
  vi.spyOn(GpsObjects.prototype, 'change').mockImplementation(async ({ known, sent, write }) => {
    meanwhile();
    // Looks the item up by number and kind in the configuration of this moment. One that was
    // deleted, or stored again as another kind, counts as absent.
    const isThere = (item?: GPSZoneItem | null) =>
      !!item && !!handler.hasGpsZone(Number(item.id), item.type!, config);
    // An object that an earlier save has stored goes before the original. That is how a repeated
    // save finds its own object instead of adding a second one.
    const isWanted = write(isThere(known) || isThere(sent), isThere(sent) ? sent! : known);
    if (isWanted === false) return { OK: null, KO: null, TOAST: null };
    return { OK: '\nwritten', KO: '', TOAST: null };
  });
});

/**
 * Goes through the saved form and not through `config`, so the lists have other names here:
 * `GpsDefinedZones` instead of `GPSDZones`.
 */
const stored = () => userParameters(save(handler).Data);

/**
 * Without a type and a number, the form starts with a new object.
 */
function open(type?: GPSZoneType, id?: number) {
  const fixture = TestBed.createComponent(DiscoveryZoneDetailsComponent);
  const form = fixture.componentInstance;
  if (type && id) {
    // This is the live record of the configuration, not a copy. The component has to make its own
    // copy, or edits would show before they are saved.
    const data = handler.hasGpsZone(id, type, config)!;
    form.GPSItem = { id, type, data, label: '', editable: false };
  }
  const saved: (GPSZoneItem | null)[] = [];
  form.Close.subscribe((item) => saved.push(item));
  fixture.detectChanges();
  return {
    form,
    choose(kind: GPSZoneType) {
      form.onSelectGpsType({ id: kind, type: kind, data: null, label: '', editable: true });
      fixture.detectChanges();
    },
    // Input alone doesn't bring the name into the record. Validating does, which is why it is
    // called here as well.
    name(text: string) {
      const field = fixture.nativeElement.querySelector('input') as HTMLInputElement;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      form.onValidateZoneName();
      fixture.detectChanges();
    },
    // Takes the list and the setter that belong to the kind on display. No-go zones and paths have
    // no entry, so calling it for them throws. The setters can be called detached because they are
    // arrow functions that keep their `this`.
    tieTo(id: number) {
      const { ParcelsWithField, NoWireParentParcels, AllParcels } = form['choices'];
      const [areas, tie] = {
        [GPSDZ_WIRE as string]: [ParcelsWithField, form.onSetParentParcelId] as const,
        [GPSDZ_NO_WIRE]: [AllParcels, form.onSetNeighborsParcelsId] as const,
        [GPSDZ_NO_WIRE_CHILD]: [NoWireParentParcels, form.onSetNoWireParentParcelId] as const,
      }[form.GPSItem!.type!];
      tie(areas.find(({ data }) => data.ParcelId === id)!);
    },
    async save() {
      await form.onSaveSettings();
      // Gives the object emitted last, so undefined means that no save of this editor has
      // succeeded so far.
      return saved.at(-1)?.data as AnyGPSObject | undefined;
    },
  };
}

it('changes nothing that was not saved', () => {
  const before = stored();
  const record = handler.hasGpsZone(goalArea, GPSDZ_WIRE, config);
  const editor = open(GPSDZ_WIRE, goalArea);
  editor.name('penalty area');
  editor.tieTo(south);
  editor.choose(GPSNOGOZ);
  editor.form.setIconActions('Close' as never);
  expect(stored()).toEqual(before);
  // Compares by identity: the record must be the same object, not an equal one put in its place.
  expect(handler.hasGpsZone(goalArea, GPSDZ_WIRE, config)).toBe(record);
});

it('adds a zone that its neighbours know, once', async () => {
  const before = stored();
  const editor = open();
  editor.choose(GPSDZ_NO_WIRE);
  // This kind needs no parent, so it is the missing name that holds saving back.
  expect(editor.form.onEnableSaveSettings()).toBe(false);
  editor.name('practice green');
  editor.tieTo(south);
  const zone = (await editor.save())!;
  // The neighbour is no parent, so the parent keeps the value for none, and a new zone starts
  // without a share.
  expect(zone).toMatchObject({
    ParcelId: 105,
    _name: 'Practice green',
    ParentParcelId: SpecialValues.MaxUInt32,
    Percentage: 0,
    Validity: false,
  });

  const again = open(GPSDZ_NO_WIRE, 105);
  again.tieTo(north);
  await again.save();
  const after = stored();
  expect(after.GpsDefinedZones?.slice(0, -1)).toEqual(before.GpsDefinedZones);
  // The zone was tied to the second area first and to the first one afterwards. Only the first may
  // still list 105, so the second save must have undone the earlier tie.
  expect(after.Parcels?.map(({ NeighborsParcelsId }) => NeighborsParcelsId?.includes(105))).toEqual(
    [true, false, false],
  );
  const entries = after.Schedule.ParcelSchedules.filter(({ ParcelId }) => ParcelId === 105);
  expect(entries).toHaveLength(1);
});

it('gives a new zone a number of its own, also when another phone has stored one, and keeps it', async () => {
  const editor = open();
  editor.choose(GPSNOGOZ);
  editor.name('Pond');
  // Takes 105, the number that the new zone would have got if it had been chosen when the form was
  // opened.
  const theirs = { Id: 105, _name: 'Bunker', Coordinates: [] } as never;
  meanwhile = () => config.GPSDNoGoZones.push(theirs);
  expect(await editor.save()).toMatchObject({ Id: 106 });
  // Again after an answer that was lost on the way.
  meanwhile = () => {};
  // The stub now finds the sent object under 106 and hands it over as the known one, so its number
  // stays. `meanwhile` was emptied before, or a second bunker would be added.
  expect(await editor.save()).toMatchObject({ Id: 106 });
  expect(config.GPSDNoGoZones.slice(-2).map(({ _name }) => _name)).toEqual(['Bunker', 'Pond']);
});

it('asks for another parent when the chosen one is gone, and for none of its neighbours', async () => {
  const editor = open(GPSDZ_WIRE, goalArea);
  editor.tieTo(south);
  // The zone itself disappears together with its new parent, so the save can't rely on the
  // original being there.
  meanwhile = () => {
    config.Parcels = config.Parcels.filter(({ ParcelId }) => ParcelId !== south);
    handler.takeOutZone(goalArea, config);
  };
  const told = vi.spyOn(TestBed.inject(ToastsService), 'AddMessage');
  // The write callback returns false for a zone without its parent, so nothing is emitted.
  expect(await editor.save()).toBeUndefined();
  expect(told.mock.lastCall?.[0].Message).toContain('no longer has "South"');
  // The choice has been emptied, and a wired zone can't be saved without a parent.
  expect(editor.form.onEnableSaveSettings()).toBe(false);
  editor.tieTo(north);
  expect(await editor.save()).toMatchObject({ ParentParcelId: north });

  const green = open();
  green.choose(GPSDZ_NO_WIRE);
  green.name('practice green');
  green.tieTo(north);
  // A neighbour is no condition for saving. With every area gone, the zone is stored with an empty
  // list.
  meanwhile = () => (config.Parcels = []);
  expect(await green.save()).toMatchObject({ NeighborsParcelsId: [] });
});

it.each([
  ['renamed', GPSNOGOZ],
  ['made a wired zone', GPSDZ_WIRE],
])('keeps the border that another phone has recorded while the zone was %s', async (_, kind) => {
  const zones = config.GPSDNoGoZones;
  const place = zones.findIndex(({ Id }) => Id === flowerBed);
  // One point fewer than before, so the expected border can only come from the other phone's
  // record and not from the draft.
  const Coordinates = zones[place].Coordinates!.slice(1);
  const editor = open(GPSNOGOZ, flowerBed);
  if (kind !== GPSNOGOZ) editor.choose(kind);
  editor.name('Rose bed');
  if (kind !== GPSNOGOZ) editor.tieTo(north);
  // Puts a new object in the same place, with another name too. The name edited here wins over
  // "Tulips", while the border that nobody touched here is taken from there.
  meanwhile = () => (zones[place] = { ...zones[place], _name: 'Tulips', Coordinates });
  expect(await editor.save()).toMatchObject({ _name: 'Rose bed', Coordinates });
});

it('keeps the share of a zone that is tied to another area', async () => {
  const editor = open(GPSDZ_WIRE, goalArea);
  editor.tieTo(south);
  // The share of 10 is the one that the zone had under its former area.
  expect(await editor.save()).toMatchObject({ ParentParcelId: south, Percentage: 10 });
});

it.each([
  ['chosen again', north, GPSDZ_WIRE, [true, false]],
  ['another one', south, GPSDZ_WIRE, [true, true]],
  ['left for another kind', null, GPSNOGOZ, [true]],
])(
  'leaves each area a zone that guides the robot: its own is %s',
  async (_, area, kind, guides) => {
    const goal = config.GPSDZones.find(({ ParcelId }) => ParcelId === goalArea)!;
    // A second wired zone in the same area, which doesn't guide the robot as long as the first one
    // does.
    config.GPSDZones.push({ ...goal, ParcelId: 150, VirtualWire: false });
    const editor = open(GPSDZ_WIRE, goalArea);
    if (kind !== GPSDZ_WIRE) editor.choose(kind);
    if (area) editor.tieTo(area);
    await editor.save();
    const wired = config.GPSDZones.filter((zone) => handler.getGpsType(zone) === GPSDZ_WIRE);
    // With the same area chosen again, one of the two still guides. When the first zone moves to
    // the other area, it guides there and 150 takes over here, so both are true. When it becomes a
    // no-go zone, 150 is the only wired zone left and must guide.
    expect(wired.map(({ VirtualWire }) => VirtualWire)).toEqual(guides);
  },
);

it.each([
  ['a child zone', GPSDZ_NO_WIRE_CHILD, trainingGoal, GPSDZ_WIRE, north],
  ['a wired zone', GPSDZ_WIRE, goalArea, GPSDZ_NO_WIRE_CHILD, training],
  ['a wired zone', GPSDZ_WIRE, goalArea, GPSDZ_NO_WIRE, south],
  ['a wired zone', GPSDZ_WIRE, goalArea, GPSNOGOZ, null],
  ['a no-go zone', GPSNOGOZ, flowerBed, GPSDZ_WIRE, north],
])('leaves nothing behind of %s (%s %i) that becomes %s', async (_, type, id, kind, area) => {
  // Copied beforehand, so that storing can't change what the result is compared with.
  const old = { ...handler.hasGpsZone(id, type, config) } as AnyGPSObject;
  // Kept by reference, because the check below asks for this very entry and not for an equal one.
  const week = config.Schedule.ParcelSchedules.find(({ ParcelId }) => ParcelId === id);
  const editor = open(type, id);
  editor.choose(kind);
  if (area) editor.tieTo(area);
  await editor.save();
  // Again after an answer that was lost on the way.
  const now = (await editor.save())!;
  expect(handler.getGpsType(now)).toBe(kind);
  expect(now).toMatchObject({ _name: old._name, Coordinates: old.Coordinates });
  const { GpsDefinedZones, GpsNoGoZones, Schedule } = stored();
  const all = [...GpsDefinedZones!, ...GpsNoGoZones!] as AnyGPSObject[];
  // Areas carry their number in `ParcelId` and no-go zones in `Id`, so both lists are searched for
  // either. Two hits would mean that the old object was left beside the new one.
  expect(all.filter(({ ParcelId, Id }) => (ParcelId ?? Id) === id)).toHaveLength(1);
  // An area has one entry in the schedule, a no-go zone none.
  const isZone = kind !== GPSNOGOZ;
  expect(Schedule.ParcelSchedules.filter(({ ParcelId }) => ParcelId === id)).toHaveLength(
    Number(isZone),
  );
  // Something that was no area before has no week to keep, so this is checked only where there was
  // one.
  if (isZone && week) {
    expect(config.Schedule.ParcelSchedules).toContain(week);
    expect(now.Percentage).toBe(old.Percentage);
  }
});

it('gives an old no-go zone that becomes an area a number that no wired area has', async () => {
  const old = config.GPSDNoGoZones.find(({ Id }) => Id === flowerBed)!;
  // Gives the no-go zone the number of a wired area, which is allowed as long as it stays a no-go
  // zone.
  old.Id = north;
  const week = config.Schedule.ParcelSchedules.find(({ ParcelId }) => ParcelId === north);
  const renamed = open(GPSNOGOZ, north);
  renamed.name('Rose bed');
  expect(await renamed.save()).toMatchObject({ Id: north });
  const editor = open(GPSNOGOZ, north);
  editor.choose(GPSDZ_NO_WIRE);
  editor.tieTo(south);
  // Number 1 belongs to a wired area, so the zone can't keep it as an area. It gets 104, which
  // became free when the no-go zone was renumbered above.
  expect(await editor.save()).toMatchObject({ ParcelId: 104 });
  // Again after an answer that was lost on the way.
  expect(await editor.save()).toMatchObject({ ParcelId: 104 });
  expect(config.GPSDNoGoZones).not.toContain(old);
  // Taking the new zone out must not take the week of the wired area whose number it once had.
  handler.takeOutZone(104, config);
  expect(config.Schedule.ParcelSchedules).toContain(week);
});

it('goes on with what was edited when another kind was touched by mistake', async () => {
  // A setting that shows whether the draft itself has come back or a newly built record.
  config.GPSDZones.find(({ ParcelId }) => ParcelId === training)!.PatternEnabled = false;
  const editor = open(GPSDZ_NO_WIRE, training);
  editor.choose(GPSNOGOZ);
  editor.choose(GPSDZ_NO_WIRE);
  // Going to another kind and back leaves no edit behind.
  expect(editor.form['isEdited']).toBe(false);
  editor.tieTo(south);
  editor.choose(GPSNOGOZ);
  // Typed while the no-go kind is on display, and expected in the draft afterwards.
  editor.name('Practice field');
  editor.choose(GPSDZ_NO_WIRE);
  expect(editor.form['isEdited']).toBe(true);
  expect(await editor.save()).toMatchObject({
    _name: 'Practice field',
    NeighborsParcelsId: [south],
    PatternEnabled: false,
  });
});

it('offers no kind that would tear others apart', () => {
  const kinds = (type: GPSZoneType, id: number) => {
    const { form } = open(type, id);
    return form.GPSToDisplay.filter((kind) => form['mayBecome'](kind));
  };
  // Another zone names this one as its parent, so it has to stay what it is.
  expect(kinds(GPSDZ_NO_WIRE, training)).toEqual([GPSDZ_NO_WIRE]);
  expect(kinds(GPSDEFINEDPATH, 1)).toEqual([GPSDEFINEDPATH]);
  // A no-go zone may become any kind but a path.
  expect(kinds(GPSNOGOZ, flowerBed)).toEqual([
    GPSDZ_NO_WIRE,
    GPSDZ_NO_WIRE_CHILD,
    GPSDZ_WIRE,
    GPSNOGOZ,
  ]);
});

it('checks names by their kind', () => {
  const editor = open();
  const errorOf = (text: string) => {
    editor.name(text);
    return editor.form['name'].Error;
  };
  editor.choose(GPSNOGOZ);
  // The empty name also breaks the rule of two characters, but the rule against empty fields
  // answers first.
  expect(['', 'a', 'ab'].map(errorOf)).toEqual([
    'This field should not be empty!',
    'This field must contain at least 2 characters!',
    '',
  ]);
  editor.choose(GPSDEFINEDPATH);
  // One permitted character is enough for the format: "~a~" passes and "~~~" doesn't. The upper
  // limit includes 32 itself.
  expect(['ab', '~~~', '~a~', 'x'.repeat(33), 'x'.repeat(32)].map(errorOf)).toEqual([
    'This field must contain at least 3 characters!',
    'Invalid format!',
    '',
    'This field should not exceed 32 characters!',
    '',
  ]);
});

it('connects a new path with the area that it starts from', async () => {
  const editor = open();
  editor.choose(GPSDEFINEDPATH);
  editor.name('to the shed');
  const { WiredParcels } = editor.form['choices'];
  editor.form.onSetWireParcelId(WiredParcels.find(({ data }) => data.ParcelId === south)!);
  const path = { Id: 2, Name: 'To the shed', FromIds: [south] };
  expect(await editor.save()).toMatchObject(path);
  // Again after an answer that was lost on the way.
  expect(await editor.save()).toMatchObject(path);
  // The path that was loaded and the new one. The repeated save has added no third.
  expect(stored().DefinedPaths).toHaveLength(2);
});

it('gives objects of a collector no cutting height', async () => {
  // Loads another family in place of the one from `beforeEach`, before the component is created.
  begin('Retrivo');
  const editor = open();
  editor.choose(GPSNOGOZ);
  editor.name('Bunker');
  expect(await editor.save()).toMatchObject({ CuttingHeight: 0 });
});
