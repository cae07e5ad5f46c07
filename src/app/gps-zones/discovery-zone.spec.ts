/*
 * Tests the list of GPS objects against a stubbed robot: which edits are taken back when the page
 * opens, and what remains of a deletion that is accepted, refused or timed out. openList loads a
 * fixture, stubs sending and reloading, opens the page and hands back probes for what was sent,
 * what was told and what is still unsent. The order of steps in it matters, because the page reads
 * the configuration and sends its first toast while it opens.
 */
import { TestBed } from '@angular/core/testing';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { ConfigurationHandler } from '@app/config-model';
import { load, save } from '@app/config-model/testing/loaded';
import { ApplicationContext, ToastsService } from '@app/core';
import { ConfigData } from '@app/model';
import { RobotDirectLinkService, type SaveResult } from '@app/robot-link';
import { RobotDiscoveryZoneComponent } from './discovery-zone';
import { WorkShares } from './work-shares';

const refusal = (reason: string): SaveResult => ({ OK: '', KO: `\n${reason}`, TOAST: null });
const success: SaveResult = { OK: '\nwritten', KO: '', TOAST: null };

/** The list with a robot that answers each sending with the next of these. */
function openList(
  answers: SaveResult[],
  prepare: (config: ConfigData) => void = () => undefined,
  units: 'Metric' | 'Imperial' = 'Metric',
) {
  const handler = () => ConfigurationHandler.GetInstance();
  load('Vantile', configurationDocuments.Vantile({ units }));
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  // As a Technician the page also lists no-go zones and paths; without RD the labels carry no ids.
  vi.spyOn(sessionInfo, 'hasRole').mockImplementation((role) => role === 'Technician');
  const service = TestBed.inject(RobotDirectLinkService);
  const sent: ConfigData[] = [];
  vi.spyOn(service, 'saveConfiguration').mockImplementation(async (config) => {
    sent.push(config!);
    // Answers are used up in order. One sending more than expected gets undefined and fails on the
    // next line, so an empty list also means that nothing may be sent.
    const answer = answers.shift()!;
    // Only an accepted configuration becomes the stored one. After a refusal it is left to the
    // page to undo its change.
    if (answer.OK) handler().AcceptStored(config!.Data);
    return answer;
  });
  // Reports success at once and leaves the configuration as it is.
  vi.spyOn(service, 'reloadConfiguration').mockImplementation((done) => done?.(true));
  // Has to run before the page is created, so that its edits are found as left behind by somebody
  // else.
  prepare(handler().GetConfigData());
  // Spied on before ngOnInit, or the warning about edits taken back would be missed.
  const told = vi.spyOn(TestBed.inject(ToastsService), 'AddMessage');
  const { componentInstance: page, componentRef } = TestBed.createComponent(
    RobotDiscoveryZoneComponent,
  );
  // Called by hand, since createComponent does not run it before the first change detection.
  page.ngOnInit();
  // Taken from the component's injector, which also sees the providers that the component declares
  // itself.
  const shares = componentRef.injector.get(WorkShares);
  const find = (name: string) => page.GPSItems.find(({ label }) => label === name)!;
  return {
    page,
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
  };
}

// The handler is a singleton, so its configuration would otherwise reach the next test.
afterEach(() => ConfigurationHandler.GetInstance().ClearAll());

it('sends nothing that somebody else has left unsent, and says so', () => {
  const { told, unsent } = openList([], ({ Infos }) => (Infos.RobotName = 'Polo field'));
  expect(told()).toEqual([expect.stringContaining('Robot Name: Polo field')]);
  expect(unsent()).toEqual([]);
});

it('accuses nobody of edits where a saving would make heights in inches whole', () => {
  const { told } = openList([], undefined, 'Imperial');
  expect(told()).toEqual([]);
});

it('leaves alone the edits of a configuration that was read while the robot said nothing', async () => {
  const { find, page, unsent } = openList([]);
  // Takes the place of the stub from openList, whose empty list of answers is therefore never
  // touched.
  vi.spyOn(TestBed.inject(RobotDirectLinkService), 'saveConfiguration').mockImplementation(
    async () => {
      const handler = ConfigurationHandler.GetInstance();
      const Data = configurationDocuments.Vantile();
      const read = Object.assign(new ConfigData(), { Data });
      handler.SetConfig(handler.GetRobot()!, read, parameterDescriptors);
      // Edited while the deletion is still waiting for its answer. Undoing the deletion after the
      // timeout must not touch this newer configuration, so the name is the one change left at the
      // end.
      read.Infos.RobotName = 'Polo field';
      return refusal('Request Timeout');
    },
  );
  await page.onDeleteItem(find('Flower bed'));
  expect(unsent()).toEqual(['Navigation/UserParameters/RobotName']);
});

it('deletes again with the shares that the robot has asked for, and else not at all', async () => {
  const wrongShares = refusal('The Parcel Percentage are invalid: 95');
  // The first deletion uses two answers: refused, shares corrected, sent again with success. The
  // second uses the third answer, and as the correction is then declined, nothing more is sent.
  const { find, page, sent, shares, told, unsent } = openList([wrongShares, success, wrongShares]);
  const correct = vi.spyOn(shares, 'openWorkPercentageSettings').mockResolvedValueOnce(true);
  await page.onDeleteItem(find('Flower bed'));
  expect(sent).toHaveLength(2);
  expect(told()).toEqual(['Config successfully sent to robot']);
  expect(find('Flower bed')).toBeUndefined();

  correct.mockResolvedValueOnce(false);
  await page.onDeleteItem(find('Floodlight mast'));
  // Index 1, because the success of the first deletion is at 0; its refusal was not told.
  expect(told()[1]).toContain('The Parcel Percentage are invalid: 95');
  expect(find('Floodlight mast')).toBeDefined();
  expect(unsent()).toEqual([]);
});
