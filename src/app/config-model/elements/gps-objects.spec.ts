/*
 * Runs the GPS operations of the configuration handler on the Vantile document: telling kinds,
 * offering and numbering new objects, changing a kind, inheriting, removing and storing. Tests
 * edit the loaded configuration in place and then look at it, at what a call returns or at the
 * saved document. The expected ids and heights are those of the fixture, so a change there shows
 * up here. The claims live outside the configuration, and loading anew is not what resets them.
 */
import { configurationDocuments } from '@fixtures/configuration';
import {
  type ConfigData,
  type DefinedPath,
  type GPSDefinedZone,
  GPSZoneType,
  SpecialValues,
} from '@app/model';
import { type ConfigurationHandler } from '../configuration-handler';
import { listenForToasts, load, save } from '../testing/loaded';
import { userParameters } from '../document/nodes';
import { getGpsType, type GPSZoneItem } from './gps-kinds';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;
/**
 * The parent number of a zone that has no parent.
 */
const none = SpecialValues.MaxUInt32;

/**
 * Makes a new item each time, which matters because onBuildPartialGPSZone writes the record into
 * the item it is given.
 */
const option = (type: GPSZoneType): GPSZoneItem => ({
  id: 'new',
  label: '',
  type,
  editable: true,
  data: null,
});

describe('GPS objects', () => {
  let handler: ConfigurationHandler;
  let config: ConfigData;
  // The outer parentheses make this an assignment to the two variables above. Each test needs its
  // own configuration, since the tests modify it.
  beforeEach(() => ({ handler, config } = load('Vantile')));

  // The order of the checks shows in the two records with Points: with an Id beside them the
  // record counts as a no-go zone, without one as a path.
  it.each([
    [{ ParcelId: 5, ParentParcelId: none }, GPSDZ_NO_WIRE],
    [{ ParcelId: 102, ParentParcelId: 101, IsNoWire: true }, GPSDZ_NO_WIRE_CHILD],
    [{ ParcelId: 102, ParentParcelId: 3 }, GPSDZ_WIRE],
    [{ Id: 7 }, GPSNOGOZ],
    [{ Id: 2, Points: [] }, GPSNOGOZ],
    [{ Points: [] }, GPSDEFINEDPATH],
    [{}, null],
  ])('tells the kind of %j', (record, kind) => {
    expect(getGpsType(record)).toBe(kind);
  });

  it('offers what the user may create and the robot supports', () => {
    const kinds = [GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSDZ_WIRE, GPSNOGOZ, GPSDEFINEDPATH];
    const offered = () => handler.setAvailableGPSTypes(kinds).map(({ type }) => type);
    // Holds only while no claim is set, so whatever ran before must have left them all false.
    expect(offered()).toEqual([]);

    for (const claim of Object.keys(SpecialValues.ClaimsToVerify)) {
      Object.assign(SpecialValues.ClaimsToVerify, { [claim]: true });
    }
    expect(offered()).toEqual(kinds);
    SpecialValues.ClaimsToVerify.HasWiredParentParcel = false;
    SpecialValues.ClaimsToVerify.HasNoWireParentParcel = false;
    // The path goes with the zones: it is the configuration itself, not a claim, that must contain
    // an area without wire.
    config.GPSDZones = [];
    expect(offered()).toEqual([GPSDZ_NO_WIRE, GPSNOGOZ]);
    // Below 4.6 the capability list decides. Its only entry is enabled by a text instead of true,
    // so even the zone without wire is no longer offered.
    config.Infos.ReleaseBranch = 4.5;
    config.Capabilities = [{ Name: 'NoWireSupport', Enable: 'true' as unknown as boolean }];
    expect(offered()).toEqual([]);

    // Claims are shared by all tests in this file. Left set, they would change what later ones are
    // offered.
    handler.ClearAll();
    expect(Object.values(SpecialValues.ClaimsToVerify)).not.toContain(true);
  });

  it('numbers new objects apart from all that share their ids', () => {
    // The highest shared number is 104. Paths count apart, from 1 to 2.
    expect(handler.GetNextGpsZoneId()).toBe(105);
    expect(handler.GetNextDefinedPathId()).toBe(2);
    config.Parcels[0].ParcelId = 130;
    expect(handler.GetNextGpsZoneId()).toBe(131);
    config.Parcels[0].ParcelId = 1;
    // A path and a drop point still lead to the zone 101.
    const [path] = config.DefinedPaths!;
    // The placeholder for no parent must not count as an id, or the next number would follow it.
    path.FromIds = [none];
    const { Droppoints } = config;
    // Leaves the path as the only one that mentions 101, so 102 comes next.
    Object.assign(config, { GPSDZones: [], GPSDNoGoZones: [], Droppoints: [] });
    expect(handler.GetNextGpsZoneId()).toBe(102);
    // Now the other way round: no paths at all, and the drop points keep 101 taken.
    Object.assign(config, { DefinedPaths: undefined, Droppoints });
    expect(handler.GetNextGpsZoneId()).toBe(102);
    // Only parcels 1 to 3 remain, and 4 is raised to the lower limit of 100.
    config.Droppoints = [];
    expect(handler.GetNextGpsZoneId()).toBe(100);
    expect(handler.GetNextDefinedPathId()).toBe(1);
    expect(handler.GetNextParcelId()).toBe(4);
  });

  it('sets what follows from the kind and fills in only what is missing', () => {
    const zone = { BorderNumberPerWeek: 2, VirtualWire: false, Validity: true } as GPSDefinedZone;
    // The two borders a week are kept because that field is only filled in, whereas VirtualWire
    // and Validity turn round because the kind dictates them.
    handler.checkForMissingGpsZoneDefaultAttributes(GPSDZ_NO_WIRE, zone, true);
    expect(zone).toMatchObject({
      BorderNumberPerWeek: 2,
      VirtualWire: true,
      Validity: false,
      ParentParcelId: none,
      BorderModeType: 'GPS',
      CuttingHeight: 55,
      PatternEnabled: true,
    });
  });

  it('keeps name, border and id when the kind changes, as far as they mean the same', () => {
    const [noGoZone] = config.GPSDNoGoZones;
    const previous = { ...option(GPSNOGOZ), data: noGoZone };
    const wired = handler.onBuildPartialGPSZone(previous, option(GPSDZ_WIRE)).data;
    // 103 is the no-go zone's own number, carried over since no parcel has it.
    expect(wired).toMatchObject({ ParcelId: 103, _name: 'Floodlight mast', ParentParcelId: null });
    expect((wired as GPSDefinedZone).Coordinates).toEqual(noGoZone.Coordinates);
    // With a shared list, drawing the new border would alter the old zone before anything is
    // stored.
    expect((wired as GPSDefinedZone).Coordinates).not.toBe(noGoZone.Coordinates);
    expect(handler.onBuildPartialGPSZone(previous, option(GPSNOGOZ))).toBe(previous);

    // The parent of a child zone is no parcel, and the id of a path may be that of one.
    const child = { ...option(GPSDZ_NO_WIRE_CHILD), data: config.GPSDZones[2] };
    const path = { ...option(GPSDEFINEDPATH), data: (config.DefinedPaths as DefinedPath[])[0] };
    expect(handler.onBuildPartialGPSZone(child, option(GPSDZ_WIRE)).data).toMatchObject({
      ParcelId: 102,
      ParentParcelId: null,
    });
    // The path's own number is dropped, and the next free one after 104 is taken.
    expect(handler.onBuildPartialGPSZone(path, option(GPSDZ_WIRE)).data).toMatchObject({
      ParcelId: 105,
    });
    // Now the no-go zone has the number of parcel 2, so carrying it over would give two areas the
    // same id.
    noGoZone.Id = config.Parcels[1].ParcelId;
    expect(handler.onBuildPartialGPSZone(previous, option(GPSDZ_WIRE)).data).toMatchObject({
      ParcelId: 105,
    });
  });

  it('stores a path without what it had as a zone', () => {
    const previous = { ...option(GPSNOGOZ), data: config.GPSDNoGoZones[0] };
    // The speed comes as text from an input field and has to be stored as the number 0.6.
    const { data } = handler.onBuildPartialGPSZone(previous, option(GPSDEFINEDPATH), true, '0.6');
    config.DefinedPaths = [data as DefinedPath];
    const [stored] = userParameters(save(handler).Data).DefinedPaths ?? [];
    expect(stored).toMatchObject({ Width: 3, MaxSpeed: 0.6, Points: [] });
    // While the record was built it received the name and border of the no-go zone. Storing has to
    // drop both, as a path has neither field.
    expect(Object.keys(stored)).not.toContain('_name');
    expect(Object.keys(stored)).not.toContain('Coordinates');
  });

  it('lets a zone inherit from its parent or neighbour', () => {
    const zone = { Percentage: 12, CuttingHeight: 30 } as GPSDefinedZone;
    // The values that the zone already had, 12 and 30, give way to those that come with parcel 3.
    handler.SetGPSDZAttributesFromParent(zone, config.Parcels[2]);
    expect(zone).toEqual({
      ParentParcelId: 3,
      Percentage: 0,
      CuttingHeight: 80,
      CuttingHeadsDisabled: false,
    });
    handler.SetGPSDZAttributesFromNeighbor(zone, config.Parcels[1]);
    expect(zone).toMatchObject({ NeighborsParcelsId: [2], CuttingHeight: 55 });
    config.Parcels[0].CuttingHeight = 70;
    // No parcel has the number -1, so the zone keeps everything. The first parcel was set to 70
    // beforehand to show that it does not step in.
    handler.SetGPSDZAttributesFromNeighbor(zone, { ParcelId: -1 });
    expect(zone).toMatchObject({ NeighborsParcelsId: [2], CuttingHeight: 55, Percentage: 0 });
    // With this flag on the first field, the first parcel is not accepted as parent and the zone
    // stays with parcel 3.
    config.Fields[0].IsBusyLoop = true;
    expect(handler.SetGPSDZAttributesFromParent(zone, config.Parcels[0]).ParentParcelId).toBe(3);
  });

  it('removes a zone with its hours and every mention of it', () => {
    const [goalArea, training] = config.GPSDZones;
    config.Parcels[1].NeighborsParcelsId = [1, 100];
    expect(handler.removeGpsZone(100, GPSDZ_WIRE, config)).toEqual([goalArea]);
    expect(config.GPSDZones).not.toContain(goalArea);
    expect(config.Parcels[1].NeighborsParcelsId).toEqual([1]);
    expect(config.Schedule.ParcelSchedules.some(({ ParcelId }) => ParcelId === 100)).toBe(false);
    // Removing the same zone again finds nothing and returns an empty list.
    expect(handler.removeGpsZone(100, GPSDZ_WIRE, config)).toEqual([]);

    // A zone without wire is only reported, together with its child zone. Zone 100 is gone by now,
    // so index 1 is the child, 102.
    expect(handler.removeGpsZone(101, GPSDZ_NO_WIRE, config)).toEqual({
      GPSDZ_NO_WIRE: [training],
      GPSDZ_NO_WIRE_CHILD: [config.GPSDZones[1]],
    });
    // Still there, because the robot has to agree first.
    expect(config.GPSDZones).toContain(training);
    expect(handler.removeGpsZone(104, GPSNOGOZ, config)).toHaveLength(1);
    expect(handler.removeGpsZone(1, GPSDEFINEDPATH, config)).toHaveLength(1);
    expect(config.DefinedPaths).toEqual([]);
  });

  it('says that old software keeps the last zones, and no longer has them mowed', () => {
    config.IsSupportingEmptyArray = false;
    const remove = (id: number) => handler.removeGpsZone(id, GPSDZ_WIRE, config);
    // Passing the wired kind removes both at once. As a zone without wire, 101 would merely be
    // listed.
    [101, 102].forEach(remove);
    // The robot has taken that, but its new configuration has not been read yet.
    config.SetDataAsInitialState(save(handler).Data);
    // What the robot still holds at this point: zone 100 alone, with its hours.
    const robot = userParameters(config.InitialData);
    const toasts = listenForToasts();
    remove(100);
    const document = save(handler).Data;
    const stored = userParameters(document);
    // An empty list cannot be sent to this software, so the last zone stays in the document with
    // Percentage 0, and its hours stay with it.
    expect(stored.GpsDefinedZones).toEqual([{ ...robot.GpsDefinedZones?.[0], Percentage: 0 }]);
    expect(stored.Schedule).toEqual(robot.Schedule);
    // Whoever only looks at the document, or saves it again, hears nothing.
    expect(toasts).toHaveLength(0);
    // The message belongs to the moment a document has been accepted. The second round stores the
    // same state and must not repeat it.
    handler.AcceptStored(document);
    handler.AcceptStored(save(handler).Data);
    expect(toasts).toHaveLength(1);

    // A robot that takes empty lists gets one, and the zone really goes.
    config.IsSupportingEmptyArray = true;
    expect(userParameters(save(handler).Data).GpsDefinedZones).toEqual([]);
  });

  it('takes back the first object that a robot has just been sent', () => {
    const document = configurationDocuments.Vantile();
    // The robot's document lacks the list altogether, so the pond is the first entry it ever gets.
    delete userParameters(document).GpsNoGoZones;
    ({ handler, config } = load('Vantile', document));
    config.GPSDNoGoZones.push({ Id: 103, _name: 'Pond', Coordinates: [] });
    config.SetDataAsInitialState(save(handler).Data);
    handler.removeGpsZone(103, GPSNOGOZ, config);
    const { InitialData, Data } = save(handler);
    const changes = handler.BuildConfigurationChanges(InitialData, Data, handler.robotType);
    // The change has to carry an empty list. If the key were merely left out again, nothing would
    // tell the robot to drop the pond.
    expect(changes.get('Navigation/UserParameters/GpsNoGoZones')?.node).toEqual([]);
  });

  it.each([
    ['all are there', { ParcelId: 110, ParentParcelId: 101 }, 101],
    ['its parent is gone', { ParcelId: 110, ParentParcelId: 109 }, undefined],
    ["it has its parent's number", { ParcelId: 101, ParentParcelId: 101 }, undefined],
    ['its parent lies in a zone', { ParcelId: 110, ParentParcelId: 102 }, undefined],
    ['it lies in a wired parcel', { ParcelId: 110, ParentParcelId: 3 }, 3],
  ])('knows what a zone can still be tied to: %s', (_, zone, parent) => {
    // Two entries must go in each case: the zone's own number and 109, which nothing has. Where
    // the zone is numbered 101, that number goes although such a zone exists.
    const NeighborsParcelsId = [1, zone.ParcelId, 100, 109];
    const tied = { ...zone, NeighborsParcelsId } as GPSDefinedZone;
    handler.dropLostNeighbors(tied, config);
    // Zone 102 lies in 101 itself, so it cannot be a parent, while 101 and parcel 3 can.
    expect(handler.presentParent(tied, config)?.ParcelId).toBe(parent);
    expect(tied.NeighborsParcelsId).toEqual([1, 100]);
  });

  it('keeps neighbours symmetric and drop points in step', () => {
    const [, south, ring] = config.Parcels;
    // One call writes both sides: 3 joins the list of parcel 2, and 2 that of parcel 3.
    handler.addNeighborParcel(south, [ring], config);
    expect([south.NeighborsParcelsId, ring.NeighborsParcelsId]).toEqual([
      [1, 3],
      [1, 2],
    ]);
    // The arguments are swapped on purpose: removal clears both sides, whichever parcel comes
    // first.
    handler.removeNeighborParcel(ring, south, config);
    expect([south.NeighborsParcelsId, ring.NeighborsParcelsId]).toEqual([[1], [1]]);

    const [, fromNorth] = config.Droppoints;
    handler.removeDroppoint(fromNorth, config);
    // Removing the drop point must also clear the mention of it in the parcel it belonged to.
    expect(config.Parcels[0].NeighborsGpsPoints).toEqual([]);
    expect(config.Droppoints).toHaveLength(2);
  });

  it('lists the borders that the robot has yet to verify', () => {
    const unverified = () => handler.hasInvalidGPSBorders().map(({ id }) => id);
    expect(unverified()).toEqual([104]);
    // All three zones lose their validity, yet only 101, the one without wire and without a
    // parent, joins the list.
    for (const zone of config.GPSDZones) zone.Validity = false;
    expect(unverified()).toEqual([101, 104]);
    // Zone 101 is no longer mowed at 0 percent, so its border need not be verified.
    config.GPSDZones[1].Percentage = 0;
    // A missing Validity is not the same as false: no-go zone 104 leaves the list.
    delete config.GPSDNoGoZones[1].Validity;
    expect(unverified()).toEqual([]);
  });
});
