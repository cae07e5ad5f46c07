/*
 * Times three steps of work on one large configuration: loading a document into the handler,
 * getting it back for saving, and listing what changed. The steps build on each other: the edited
 * document is loaded first, GetConfig makes the copy from it, and the comparison reads that copy's
 * InitialData and Data.
 */
import { BuildConfigurationChanges, ConfigurationHandler } from '@app/config-model';
import { ConfigData, FleetRobotItem } from '@app/model';
import { largeDocument, parameterDescriptors } from '../../fixtures/configuration';
import { type Benchmark, medianTime, milliseconds } from '../benchmark';

export default {
  title: 'configuration',
  async run() {
    const received = JSON.stringify(largeDocument());
    const robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL900412' });
    const handler = ConfigurationHandler.GetInstance();
    const loadDocument = (document: object) => {
      const config = Object.assign(new ConfigData(), { Data: document });
      handler.SetConfig(robot, config, parameterDescriptors);
      return config;
    };

    // Reading the text is the work of whoever fetched it.
    const documents = Array.from({ length: 32 }, () => JSON.parse(received));
    // Each run pops a parsed document of its own, so none meets one that an earlier load has
    // worked on. There have to be at least as many documents as runs, here 32 for 31.
    const load = await medianTime(() => loadDocument(documents.pop()), 31);
    const edited = loadDocument(JSON.parse(received));
    edited.Parcels[7].CuttingHeight = 55;
    const save = await medianTime(() => handler.GetConfig(edited), 31);
    const copy = handler.GetConfig(edited) as ConfigData;
    const compare = await medianTime(() =>
      BuildConfigurationChanges(copy.InitialData, copy.Data, handler.robotType),
    );

    const large = '200 areas and zones with 10,000 points';
    return [
      { what: `load ${large}`, value: milliseconds(load), goal: '50 ms' },
      { what: 'save them', value: milliseconds(save), goal: '50 ms' },
      { what: 'list what changed', value: milliseconds(compare) },
    ];
  },
} satisfies Benchmark;
