/*
 * Turns sample configurations of three robot families into boxes and compares each one, written as
 * a single line of words, with what is expected. The documents go through the real schema handler
 * first, so order and depth of the elements come from there and not from the tests.
 */
import type { ConfigData } from '@app/model';
import { type Family, load } from '@app/config-model/testing/loaded';
import { configurationDocuments, unusualDocument } from '@fixtures/configuration';
import { boxesOf, type ElementBox } from './element-boxes';

/**
 * An edit is made before the schema is prepared, so both the schema and the boxes are built from
 * the changed configuration.
 */
async function boxes(family: Family, document?: object, edit?: (config: ConfigData) => void) {
  const { handler, config } = load(family, document);
  edit?.(config);
  const schema = handler.GetSchemaHandler();
  // The schema reports by callback that it is done; its sorted elements are read only after that.
  await new Promise((done) => schema.PrepareSchema(config, done, true));
  return schema.visualElementsSorted.flatMap((element) => boxesOf(element, config));
}

/** 'NORTH @24 schedule | ~1 ClockWise | 30%' */
const inWords = ({ title, indent, isChild, schedule, rows }: ElementBox) =>
  [
    `${isChild ? '> ' : ''}${title} @${indent}${schedule ? ' schedule' : ''}`,
    ...rows.map(({ parts }) =>
      parts
        .map(({ text, channel, picture }) =>
          channel ? `~${channel.value}` : (text ?? picture?.replace(/.*\/|\.png/g, '')),
        )
        .join(' '),
    ),
  ].join(' | ');

it('tells of a site what is seldom, too', async () => {
  const shown = (await boxes('Vantile', unusualDocument())).map(inWords);
  // The indents show the rule for zones: depth 1 gives 12, depth 2 gives 48 and depth 3 gives 36.
  expect(shown).toMatchInlineSnapshot(`
    [
      "STATION #1 @0 | station_charge_s",
      "NORTH @24 schedule | ~0 ClockWise | 30% | 60 mm",
      "> GOAL AREA @36 schedule | 10%",
      "SOUTH @36 schedule | ~1 CounterClockWise | 35% | 55 mm",
      "RING @24 | ~2 ClockWise | 80 mm",
      "TRAINING FIELD @12 schedule | 20% | 50 mm",
      "> TRAINING GOAL @48 schedule | 5%",
      "FLOODLIGHT MAST @0 | gps_no_go Border verified",
      "FLOWER BED @0 | gps_no_go Border not verified",
      "TO THE TRAINING FIELD @0 | defined_path",
    ]
  `);
});

it('shows no heights for ball collectors, and their busy loops below the station', async () => {
  const shown = (await boxes('Retrivo')).map(inWords);
  expect(shown).toMatchInlineSnapshot(`
    [
      "STATION #1 @0 | station_charge_drop_s",
      "> BUSY LOOP @24 | ~3",
      "UP TO 100 M @24 schedule | ~0 ClockWise | 60%",
      "> TARGET GREENS @36 schedule | 15%",
      "BUNKER @0 | gps_no_go Border verified",
    ]
  `);
});

it('leaves out what the robot does not know', async () => {
  const [, area] = await boxes('Kt500', configurationDocuments.Kt500(), ({ Descriptors }) => {
    // Cutting heights keep their descriptors, so the height is the one row that remains.
    for (const path of Object.keys(Descriptors))
      if (/CoilChannel|ReturnDirection|Percentage/.test(path)) delete Descriptors[path];
  });
  expect(inWords(area)).toBe('FRONT GARDEN @24 schedule | 40 mm');
});
