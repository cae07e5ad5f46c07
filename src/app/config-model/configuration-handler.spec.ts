import { configurationDocuments } from '@fixtures/configuration';
import { type DocumentTree } from '@app/model';
import { BuildConfigurationChanges } from './changes';
import { type ConfigurationHandler } from './configuration-handler';
import { anotherValue, editableValues } from './testing/editable-values';
import { differences, families, type Family, listenForToasts, load, save } from './testing/loaded';

const units = ['Metric', 'Imperial'] as const;
const robots = families.flatMap((family) => units.map((unit) => [family, unit] as const));

/** Imperial heights move to quarter inches when they are saved for the first time, so those robots start from there. */
function storedDocument(family: Family, unit: (typeof units)[number]): DocumentTree {
  const document = configurationDocuments[family]({ units: unit });
  return unit === 'Metric' ? document : save(load(family, document).handler).Data;
}

const changed = (handler: ConfigurationHandler) => {
  const { InitialData, Data } = save(handler);
  return BuildConfigurationChanges(InitialData, Data, handler.robotType);
};

describe('ConfigurationHandler', () => {
  it.each(robots)('gives back the untouched document of a %s (%s)', (family, unit) => {
    const toasts = listenForToasts();
    const document = storedDocument(family, unit);
    const { handler } = load(family, document);
    expect(save(handler).Data).toEqual(document);
    expect([...changed(handler).keys()]).toEqual([]);
    expect(toasts).toEqual([]);
  });

  it('moves imperial heights to whole quarter inches once, and changes nothing else', () => {
    for (const family of families) {
      const document = configurationDocuments[family]({ units: 'Imperial' });
      const moved = differences(document, save(load(family, document).handler).Data);
      expect(moved.filter((path) => !path.endsWith('.CuttingHeight'))).toEqual([]);
    }
  });

  it.each(robots)('changes one value of a %s (%s) and nothing else', (family, unit) => {
    const document = storedDocument(family, unit);
    const { handler, config } = load(family, document);
    for (const { record, field, stored, descriptor } of editableValues(config)) {
      const before = record[field];
      record[field] = anotherValue(before, descriptor.ValueContext ?? {});
      const copy = save(handler);
      const changes = BuildConfigurationChanges(copy.InitialData, copy.Data, handler.robotType);
      record[field] = before;

      const [profile, ...names] = stored.split('.');
      const key = [profile.replace('ProfileInstance', ''), ...names].slice(0, 3).join('/');
      expect(differences(document, copy.Data)).toEqual([stored]);
      expect([...changes.keys()]).toEqual([key]);
    }
  });

  it('has a robot for every value that can be edited', () => {
    const covered = new Set<string>();
    const known = new Set<string>();
    for (const family of families) {
      const { config } = load(family);
      for (const { descriptor } of editableValues(config)) covered.add(descriptor.Path as string);
      for (const { Path, CanEdit } of Object.values(config.Descriptors)) {
        if (CanEdit) known.add(Path as string);
      }
    }
    expect([...known].filter((path) => !covered.has(path))).toEqual([]);
  });
});
