import { TestBed } from '@angular/core/testing';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { type AnyGPSObject, ConfigurationHandler, userParameters } from '@app/config-model';
import { load } from '@app/config-model/testing/loaded';
import { DialogService, ToastsService } from '@app/core';
import { ConfigData, DialogActionType, type GPSNoGoZone, GPSZoneType } from '@app/model';
import { ConnectedRobot, MqttRobotService, RobotDirectLinkService } from '@app/robot-link';
import { type GpsChange, GpsObjects, gpsObjects, isStored } from './gps-objects';
import { WorkShares } from './work-shares';

const handler = () => ConfigurationHandler.GetInstance();
const FLOWER_BED = 104;

/** What the robot has when it is read, which this phone has known without. */
function robotWith(change: (noGoZones: GPSNoGoZone[], config: ConfigData) => void) {
  load('Vantile');
  const items = handler().GetGPSZoneItems();
  const known = items.find(({ id }) => id === FLOWER_BED)!;
  known.type = GPSZoneType.GPSNOGOZ;
  const robot = { answers: true };
  const service = TestBed.inject(RobotDirectLinkService);
  vi.spyOn(service, 'reloadConfiguration').mockImplementation((done) => {
    if (!robot.answers) return done?.(false);
    const Data = configurationDocuments.Vantile();
    const read = Object.assign(new ConfigData(), { Data });
    handler().SetConfig(handler().GetRobot()!, read, parameterDescriptors);
    change(read.GPSDNoGoZones, read);
    // The robot's own: no edits of this phone.
    handler().AcceptStored(handler().GetConfig(read)!.Data);
    done?.(true);
  });
  const sent: string[][] = [];
  vi.spyOn(service, 'saveConfiguration').mockImplementation(async (config) => {
    const { GpsNoGoZones } = userParameters(config!.Data);
    sent.push(GpsNoGoZones!.map(({ _name }) => _name!));
    return { OK: '\nwritten', KO: '', TOAST: null };
  });
  const told = vi.spyOn(TestBed.inject(ToastsService), 'Error');
  const shares = TestBed.inject(WorkShares);
  const objects = TestBed.inject(GpsObjects);
  const written: boolean[] = [];
  const rename = (
    isWhole = false,
    sent: string | null = null,
    mayReplace?: GpsChange['mayReplace'],
  ) =>
    objects.change({
      ...{ known, isWhole, sent: sent === null ? null : { ...known, label: sent }, mayReplace },
      write: (isThere) => {
        written.push(isThere);
        const present: AnyGPSObject | undefined = handler()
          .GetConfigData()
          .GPSDNoGoZones.find(({ Id }) => Id === FLOWER_BED);
        if (present) present._name = 'Roses';
      },
    });
  return { robot, rename, sent, shares, told, written };
}

async function answer(label: string): Promise<string> {
  const dialogs = TestBed.inject(DialogService);
  let message = '';
  await vi.waitFor(() => {
    expect(dialogs.IsAsking).toBe(true);
    dialogs.Stack$.subscribe(([top]) => (message = top?.message ?? message)).unsubscribe();
  });
  dialogs.answer(label);
  return message;
}

beforeEach(() => TestBed.configureTestingModule({ providers: gpsObjects }));
afterEach(() => handler().ClearAll());

const pond = { Id: 120, _name: 'Pond', Coordinates: [] } as unknown as GPSNoGoZone;

it('sends nothing to a robot that does not answer, and else what others have stored, too', async () => {
  const { robot, rename, sent, told, written } = robotWith((zones) => zones.push({ ...pond }));
  robot.answers = false;
  expect(isStored(await rename())).toBe(false);
  expect(told).toHaveBeenCalledWith(expect.stringContaining('has not answered'));
  expect([written, sent]).toEqual([[], []]);
  robot.answers = true;
  expect(isStored(await rename())).toBe(true);
  expect(sent).toEqual([['Floodlight mast', 'Roses', 'Pond']]);
});

it('sends nothing to another robot, and lets one that has just come back say who it is', async () => {
  const { rename, sent, told } = robotWith(() => {});
  vi.spyOn(TestBed.inject(MqttRobotService), 'getConnected').mockReturnValue(true);
  const { serial$ } = TestBed.inject(ConnectedRobot);
  serial$.next('LU310044');
  expect(isStored(await rename())).toBe(false);
  expect(told).toHaveBeenCalledWith(expect.stringContaining('Another robot'));
  expect(sent).toEqual([]);
  serial$.next('');
  expect(isStored(await rename())).toBe(true);
});

it('asks with both names before it changes what has taken the number of another object', async () => {
  const { rename, sent, written } = robotWith((zones) => {
    zones.splice(1, 1, { ...pond, Id: FLOWER_BED });
  });
  let change = rename();
  expect(await answer('No')).toMatch(/"Flower bed".*"Pond"/);
  expect(isStored(await change)).toBe(false);
  expect([sent, written]).toEqual([[], []]);
  // What is whole can be stored beside the other one, unless the question is only closed.
  change = rename(true);
  await answer(DialogActionType.DISMISS);
  expect(isStored(await change)).toBe(false);
  change = rename(true);
  await answer('No');
  expect(await answer('Yes')).toContain('no longer has "Flower bed"');
  expect(isStored(await change)).toBe(true);
  expect(written.splice(0)).toEqual([false]);
  sent.length = 0;
  change = rename();
  await answer('Yes');
  expect(isStored(await change)).toBe(true);
  expect(sent).toEqual([['Floodlight mast', 'Roses']]);
});

it('knows what an attempt has renamed whose answer was lost', async () => {
  const { rename, sent } = robotWith(([, bed]) => (bed._name = 'Tulips'));
  expect(isStored(await rename(false, 'Tulips'))).toBe(true);
  expect(sent).toEqual([['Floodlight mast', 'Roses']]);
});

it('tells when the robot has the object no more', async () => {
  const { rename, written } = robotWith((zones) => zones.splice(1, 1));
  await rename();
  expect(written).toEqual([false]);
});

it('sends only over what was agreed to, also while the question was open', async () => {
  let readings = 0;
  const { rename, sent } = robotWith(([, bed]) => (bed.Coordinates = Array(++readings)));
  const save = (agreesTo: number) => {
    readings = 0;
    return rename(false, null, ({ Coordinates }) => {
      const { length } = Coordinates!;
      return length > 2 ? null : Promise.resolve(length <= agreesTo);
    });
  };
  expect(isStored(await save(1))).toBe(false);
  expect([readings, sent]).toEqual([2, []]);
  expect(isStored(await save(2))).toBe(true);
  expect(sent).toHaveLength(1);
});

it.each([
  ['that are wrong here', 5],
  ['that the robot has refused', 0],
])('writes corrected shares %s into what others have stored meanwhile', async (_, missing) => {
  let others = 0;
  const { rename, sent, shares } = robotWith((zones, { Parcels }) => {
    for (let zone = 0; zone < others; zone++) zones.push({ ...pond, Id: 120 + zone });
    Parcels[0].Percentage! -= missing;
  });
  vi.spyOn(shares, 'openWorkPercentageSettings').mockImplementation(async () => {
    others = 1;
    const [north, south] = handler().GetConfigData().Parcels;
    north.Percentage! += missing + 1;
    south.Percentage! -= 1;
    return true;
  });
  if (!missing) {
    const KO = '\nThe parcel percentage are invalid: 95';
    const refused = { OK: '', KO, TOAST: null };
    vi.mocked(TestBed.inject(RobotDirectLinkService).saveConfiguration).mockResolvedValueOnce(
      refused,
    );
  }
  const change = rename();
  if (missing) expect(await answer('Modify')).toContain('95%');
  expect(isStored(await change)).toBe(true);
  expect(sent).toEqual([['Floodlight mast', 'Roses', 'Pond']]);
});
