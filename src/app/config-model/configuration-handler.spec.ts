/*
 * Tests the handler through full rounds of loading a document, editing the records and saving, for
 * each robot family in metric and imperial units. The saved document is compared with the loaded
 * one path by path, and the list of changes must agree with it. The remaining tests cover dropping
 * edits, the values that editors share, and the life of the single instance.
 */
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { type DocumentTree } from '@app/model';
import { Observable } from 'rxjs';
import { BuildConfigurationChanges } from './changes';
import { ConfigurationHandler } from './configuration-handler';
import { CheckCapabilities } from './configuration-shared';
import { userParameters } from './document/nodes';
import { anotherValue, editableValues } from './testing/editable-values';
import {
  differences,
  families,
  type Family,
  listenForToasts,
  load,
  robotOf,
  save,
} from './testing/loaded';
import { type ValueStream } from './value-stream';

const units = ['Metric', 'Imperial'] as const;
/**
 * Pairs each family with both unit systems, so that every test run over this table covers all
 * combinations.
 */
const robots = families.flatMap((family) => units.map((unit) => [family, unit] as const));

/** Imperial heights move to quarter inches when they are saved for the first time, so those robots start from there. */
function storedDocument(family: Family, unit: (typeof units)[number]): DocumentTree {
  const document = configurationDocuments[family]({ units: unit });
  return unit === 'Metric' ? document : save(load(family, document).handler).Data;
}

/**
 * Runs a save of its own. Called after another save, it also shows that saving once leaves nothing
 * behind that the next save would report as a change.
 */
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

  // Hundreds of saves, which take their time on a busy machine.
  it.each(robots)(
    'changes one value of a %s (%s) and nothing else',
    { timeout: 60_000 },
    (family, unit) => {
      const document = storedDocument(family, unit);
      const { handler, config } = load(family, document);
      const values = editableValues(config);
      const results = values.map(({ record, field, descriptor }) => {
        const before = record[field];
        // One value is edited, saved and put back before the next one is tried. Without putting it
        // back, the following results would contain the earlier edits too.
        record[field] = anotherValue(before, descriptor.ValueContext ?? {});
        const { InitialData, Data } = save(handler);
        record[field] = before;
        const changes = BuildConfigurationChanges(InitialData, Data, handler.robotType);
        return { stored: differences(document, Data), listed: [...changes.keys()] };
      });

      // Changes are listed by part and not by single value, so three steps of the path are enough:
      // "NavigationProfileInstance.UserParameters.Parcels.1.CuttingHeight" gives
      // "Navigation/UserParameters/Parcels".
      const keyOf = (path: string) =>
        path.replace('ProfileInstance', '').split('.').slice(0, 3).join('/');
      // The expected path comes from the list of editable values and not from the save, so an edit
      // that is lost, lands elsewhere or touches a second value fails here.
      expect(results).toEqual(
        values.map(({ stored }) => ({ stored: [stored], listed: [keyOf(stored)] })),
      );
    },
  );

  it.each(robots)('takes back every edit of a %s (%s)', (family, unit) => {
    const document = storedDocument(family, unit);
    const { handler, config } = load(family, document);
    for (const { record, field, descriptor } of editableValues(config)) {
      record[field] = anotherValue(record[field], descriptor.ValueContext ?? {});
    }
    // Removing elements is a different kind of edit from changing a field: the records themselves
    // must come back, not just their values.
    config.GPSDNoGoZones.pop();
    config.Schedule.ParcelSchedules.pop();
    handler.DropEdits();
    expect(save(handler).Data).toEqual(document);
    expect([...changed(handler).keys()]).toEqual([]);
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
    // Lists the editable paths that no family reaches. Such a path would be left out of the tests
    // above without any of them failing.
    expect([...known].filter((path) => !covered.has(path))).toEqual([]);
  });

  it('keeps the values of open editors until the next configuration comes', () => {
    const { handler, config } = load('Vantile');
    const [values, complete] = [vi.fn(), vi.fn()];
    // Publishing comes first, because a key outside the capabilities has no stream until some
    // value has been published for it.
    handler.PublishEditorValue('Mode', 1);
    const stream = handler.GetEditorValue('Mode', 'anything') as ValueStream<unknown>;
    new Observable((observer) => stream.subscribe(observer)).subscribe({ next: values, complete });
    handler.PublishEditorValue('Mode', 2);
    // A new subscriber gets the current value 1 at once, and then the 2 published after it
    // subscribed.
    expect(values.mock.calls).toEqual([[1], [2]]);
    expect(handler.GetEditorValue('Unheard')).toBeUndefined();
    // The list says no; the version of the software would say yes.
    expect(handler.GetEditorValue('MqttUplink', 'Capabilities')?.value).toBe(false);
    expect(handler.GetEditorValue('Anything', 'Capabilities')?.value).toBe(true);
    // As a save does for corrections over the mobile network.
    config.Infos.RtkConnection = 'Mobile';
    // This changes the list of capabilities and tells no editor. The uplink is worked out afresh
    // whenever it is asked for, so the next call sees the new state.
    CheckCapabilities(config);
    expect(handler.GetEditorValue('MqttUplink', 'Capabilities')?.value).toBe(true);

    const document = configurationDocuments.Vantile();
    userParameters(document).ForcedCapabilities = [{ Name: 'MqttUplink', Enable: true }];
    // `SetConfig` is given no document of its own, so the new one must stand in `config.Data`
    // before the call. Loading completes the old streams, and the capability is then read from the
    // new list.
    config.Data = document;
    handler.SetConfig(robotOf('Vantile'), config, parameterDescriptors);
    expect(complete).toHaveBeenCalledOnce();
    expect(handler.GetEditorValue('MqttUplink', 'Capabilities')?.value).toBe(true);
  });

  it('ends for whoever holds it, and only once', () => {
    const { handler } = load('Vantile');
    handler.ClearAll();
    const next = ConfigurationHandler.GetInstance();
    expect(next).not.toBe(handler);
    expect(ConfigurationHandler.GetInstance()).toBe(next);
    expect(next.GetConfigData().Data).toEqual({});
    // A screen that closes late ends its own configuration and not the next one.
    handler.ClearAll();
    // The old handler is no longer the held instance, so ending it a second time must leave `next`
    // in place.
    expect(ConfigurationHandler.GetInstance()).toBe(next);
  });
});
