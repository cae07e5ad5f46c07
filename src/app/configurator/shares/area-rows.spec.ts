/*
 * Runs areaRows on whole loaded documents, with the elements that the schema handler has prepared
 * from the same configuration. The rows are checked against the total share of the work, and for
 * areas that only a wire brings in.
 */
import { ConfigurationShared } from '@app/config-model';
import { families, load } from '@app/config-model/testing/loaded';
import { configurationDocuments, largeDocument } from '@fixtures/configuration';
import { areaRows } from './area-rows';

it.each([
  ...families.map((family) => [family, configurationDocuments[family]()] as const),
  // Three areas along each wire, of which only the first has a box.
  ['Vantile', largeDocument()] as const,
])('lists each share of a %s that counts when it is saved, once', async (family, document) => {
  const { handler, config } = load(family, document);
  const schema = handler.GetSchemaHandler();
  await new Promise((done) => schema.PrepareSchema(config, done, true));
  const all = areaRows(schema.visualElementsSorted, config).map(({ Source }) => Source);
  const sum = all.reduce((total, { Percentage }) => total + Number(Percentage), 0);
  expect(sum).toBe(ConfigurationShared.EvaluateWorkPercentage(config));
  // An area without a share could be listed twice and leave the sum as it is, so records are
  // counted, too.
  expect(new Set(all).size).toBe(all.length);
});

it('lists a second area of a wire without a share, too, but none that has no wire', async () => {
  const document = largeDocument();
  const { Fields, Parcels } = document.NavigationProfileInstance.UserParameters;
  Fields[0].ParcelsId = [1, 2];
  // Without shares, only a wire can add an area that has no box: the second lies along the first
  // one's, the third doesn't.
  for (const area of Parcels.slice(0, 3)) area.Percentage = 0;
  const { handler, config } = load('Vantile', document);
  const schema = handler.GetSchemaHandler();
  await new Promise((done) => schema.PrepareSchema(config, done, true));
  const all = areaRows(schema.visualElementsSorted, config).map(({ Title }) => Title);
  expect(all).toContain('Fairway 2');
  expect(all).not.toContain('Fairway 3');
});
