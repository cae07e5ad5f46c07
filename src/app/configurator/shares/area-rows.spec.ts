import { ConfigurationShared } from '@app/config-model';
import { load } from '@app/config-model/testing/loaded';
import { largeDocument } from '@fixtures/configuration';
import { areaRows, areasWithoutBox } from './area-rows';

it('lists each share that counts when the document is saved, once', async () => {
  // Three areas along each wire, of which only the first has a box.
  const { handler, config } = load('Vantile', largeDocument());
  const schema = handler.GetSchemaHandler();
  await new Promise((done) => schema.PrepareSchema(config, done, true));
  const boxes = areaRows(schema.visualElementsSorted);
  const all = [...boxes, ...areasWithoutBox(boxes, config)].map(({ Source }) => Source);
  const sum = all.reduce((total, { Percentage }) => total + Number(Percentage), 0);
  expect(sum).toBe(ConfigurationShared.EvaluateWorkPercentage(config));
  expect(boxes.length).toBeLessThan(all.length);
  expect(new Set(all).size).toBe(all.length);
});
