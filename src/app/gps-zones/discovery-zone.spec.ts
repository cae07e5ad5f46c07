import { TestBed } from '@angular/core/testing';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { type AnyGPSObject, ConfigurationHandler, userParameters } from '@app/config-model';
import { load, save } from '@app/config-model/testing/loaded';
import { ApplicationContext, DialogService, ToastsService } from '@app/core';
import { ConfigData, GPSZoneType } from '@app/model';
import { RobotDirectLinkService, type SaveResult } from '@app/robot-link';
import { RobotDiscoveryZoneComponent } from './discovery-zone';
import { storeObject } from './store-object';
import { WorkShares } from './work-shares';

const refusal = (reason: string): SaveResult => ({ OK: '', KO: `\n${reason}`, TOAST: null });
const success: SaveResult = { OK: '\nwritten', KO: '', TOAST: null };
const { GPSDZ_NO_WIRE } = GPSZoneType;

/** The list with a robot that answers each sending with the next of these. */
function openList(
  answers: SaveResult[],
  prepare: (config: ConfigData) => void = () => undefined,
  units: 'Metric' | 'Imperial' = 'Metric',
) {
  const handler = () => ConfigurationHandler.GetInstance();
  load('Vantile', configurationDocuments.Vantile({ units }));
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  vi.spyOn(sessionInfo, 'hasRole').mockImplementation((role) => role === 'Technician');
  const service = TestBed.inject(RobotDirectLinkService);
  const sent: ConfigData[] = [];
  vi.spyOn(service, 'saveConfiguration').mockImplementation(async (config) => {
    sent.push(config!);
    const answer = answers.shift()!;
    if (answer.OK) handler().AcceptStored(config!.Data);
    return answer;
  });
  const reload = vi
    .spyOn(service, 'reloadConfiguration')
    .mockImplementation((done) => done?.(true));
  prepare(handler().GetConfigData());
  const told = vi.spyOn(TestBed.inject(ToastsService), 'AddMessage');
  const { componentInstance: page, componentRef } = TestBed.createComponent(
    RobotDiscoveryZoneComponent,
  );
  page.ngOnInit();
  const shares = componentRef.injector.get(WorkShares);
  const find = (name: string) => page.GPSItems.find(({ label }) => label === name)!;
  return {
    page,
    reload,
    sent,
    shares,
    find,
    told: () => told.mock.calls.map(([{ Message }]) => Message),
    /** What would go with the next change of something else. */
    unsent() {
      const { InitialData, Data } = save(handler());
      return [
        ...handler().BuildConfigurationChanges(InitialData, Data, handler().robotType).keys(),
      ];
    },
    /** As the editor does it, to a zone that is mowed. */
    async mow(name: string) {
      const item = find(name);
      await page.onEditItem(item);
      const { Coordinates, Id } = item.data as AnyGPSObject;
      const data = { ParcelId: Id, _name: 'Meadow', Coordinates } as never;
      const draft = { ...item, type: GPSDZ_NO_WIRE, data };
      return page.onCloseItemDetails(storeObject(handler(), draft, item));
    },
  };
}

afterEach(() => ConfigurationHandler.GetInstance().ClearAll());

it('keeps a refused edit in its editor, and out of the next sending', async () => {
  const { find, mow, page, sent, told, unsent } = openList([refusal('Storage is full'), success]);
  await mow('Flower bed');
  expect(told()).toEqual(['Error while updating robot\n\nStorage is full']);
  expect(page.GPSZoneDetailsDialog).toBe(true);
  expect(unsent()).toEqual([]);
  await page.onCloseItemDetails(null);
  expect(page.GPSZoneDetailsDialog).toBe(false);

  await page.onDeleteItem(find('Floodlight mast'));
  const { GpsDefinedZones, GpsNoGoZones } = userParameters(sent[1].Data);
  expect(GpsNoGoZones!.map(({ _name }) => _name)).toEqual(['Flower bed']);
  expect(GpsDefinedZones!.map(({ _name }) => _name)).not.toContain('Meadow');
});

it('sends nothing that somebody else has left unsent, and says so', () => {
  const { told, unsent } = openList([], ({ Infos }) => (Infos.RobotName = 'Polo field'));
  expect(told()).toEqual([expect.stringContaining('RobotName: Polo field')]);
  expect(unsent()).toEqual([]);
});

it('accuses nobody of edits where a saving would make heights in inches whole', () => {
  const { told } = openList([], undefined, 'Imperial');
  expect(told()).toEqual([]);
});

it('leads out when the robot sends a document that nobody can read', async () => {
  const { page, reload } = openList([]);
  const left = vi.fn();
  page.Close.subscribe(left);
  reload.mockImplementation((done) => {
    const handler = ConfigurationHandler.GetInstance();
    const broken = Object.assign(new ConfigData(), { Data: { NavigationProfileInstance: {} } });
    expect(() => handler.SetConfig(handler.GetRobot()!, broken, parameterDescriptors)).toThrow();
    done?.(true);
  });
  const dialogs = TestBed.inject(DialogService);
  const isOver = page.onCreateItem();
  await vi.waitFor(() => expect(dialogs.IsAsking).toBe(true));
  dialogs.answer('Cancel');
  await isOver;
  expect(left).toHaveBeenCalledWith(null);
});

it('leaves alone the edits of a configuration that was read while the robot said nothing', async () => {
  const { find, page, unsent } = openList([]);
  vi.spyOn(TestBed.inject(RobotDirectLinkService), 'saveConfiguration').mockImplementation(
    async () => {
      const handler = ConfigurationHandler.GetInstance();
      const Data = configurationDocuments.Vantile();
      const read = Object.assign(new ConfigData(), { Data });
      handler.SetConfig(handler.GetRobot()!, read, parameterDescriptors);
      read.Infos.RobotName = 'Polo field';
      return refusal('Request Timeout');
    },
  );
  await page.onDeleteItem(find('Flower bed'));
  expect(unsent()).toEqual(['Navigation/UserParameters/RobotName']);
});

it('deletes again with the shares that the robot has asked for, and else not at all', async () => {
  const wrongShares = refusal('The Parcel Percentage are invalid: 95');
  const { find, page, sent, shares, told, unsent } = openList([wrongShares, success, wrongShares]);
  const correct = vi.spyOn(shares, 'openWorkPercentageSettings').mockResolvedValueOnce(true);
  await page.onDeleteItem(find('Flower bed'));
  expect(sent).toHaveLength(2);
  expect(told()).toEqual(['Config successfully sent to robot']);
  expect(find('Flower bed')).toBeUndefined();

  correct.mockResolvedValueOnce(false);
  await page.onDeleteItem(find('Floodlight mast'));
  expect(told()[1]).toContain('The Parcel Percentage are invalid: 95');
  expect(find('Floodlight mast')).toBeDefined();
  expect(unsent()).toEqual([]);
});

it('lets nobody go on before it is known what the robot has', async () => {
  const { mow, page, reload, unsent } = openList([refusal('Request Timeout')]);
  const left = vi.fn();
  page.Close.subscribe(left);
  reload.mockImplementation((done) => done?.(false));
  const dialogs = TestBed.inject(DialogService);
  const isSettled = mow('Flower bed');
  for (const answer of ['Retry', 'Quit']) {
    await vi.waitFor(() => expect(dialogs.IsAsking).toBe(true));
    expect(left).not.toHaveBeenCalled();
    dialogs.answer(answer);
  }
  await isSettled;
  // Before the edit, after it, and with "Retry".
  expect(reload).toHaveBeenCalledTimes(3);
  expect(left).toHaveBeenCalledWith(null);
  expect(unsent()).toEqual([]);
});
