/*
 * Puts configuration documents through the handler that the whole model shares, so that a test can
 * edit what was loaded, store it and ask what has changed. A test calls load first and edits the
 * config that it returns; save then gives what would be stored, and differences names the paths
 * that no longer agree. As there is one handler, a second load takes over from the first.
 */
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { type ConfigData, type Descriptor, FleetRobotItem, type ToastMessage } from '@app/model';
import { ConfigurationHandler } from '../configuration-handler';
import { connectConfigurationModel } from '../surroundings';

export type Family = keyof typeof configurationDocuments;
export const families = Object.keys(configurationDocuments) as Family[];

const serials: Record<Family, string> = {
  Vantile: 'VL900412',
  Lumbra: 'LU500218',
  Kt500: 'KT300731',
  Retrivo: 'VR600150',
};

export const robotOf = (family: Family): FleetRobotItem =>
  Object.assign(new FleetRobotItem(), { SerialNumber: serials[family] });

/** Collects the toasts from now on. */
export function listenForToasts(): ToastMessage[] {
  const toasts: ToastMessage[] = [];
  // Replaces the notify that was connected before, so the array of an earlier call gets no more
  // toasts.
  connectConfigurationModel({ notify: (toast) => void toasts.push(toast) });
  return toasts;
}

/** Loads a document into a fresh handler, as the configurator does. */
export function load(
  family: Family,
  document: object = configurationDocuments[family](),
  descriptors: readonly Descriptor[] = parameterDescriptors,
): { handler: ConfigurationHandler; config: ConfigData } {
  ConfigurationHandler.GetInstance().ClearAll();
  const handler = ConfigurationHandler.GetInstance();
  const config = handler.GetConfigData();
  config.Data = structuredClone(document);
  handler.SetConfig(robotOf(family), config, descriptors);
  return { handler, config };
}

/** What would be stored now. */
export function save(handler: ConfigurationHandler): ConfigData {
  // A failure is reported through this callback; thrown from here, it ends the test with its
  // message.
  const copy = handler.GetConfig(handler.GetConfigData(), ({ msg }) => {
    throw new Error(msg);
  });
  return copy as ConfigData;
}

/** The paths of all leaves that differ between two trees. */
export function differences(before: unknown, after: unknown, path = ''): string[] {
  if (JSON.stringify(before) === JSON.stringify(after)) return [];
  const isTree = (value: unknown) => typeof value === 'object' && value !== null;
  if (!isTree(before) || !isTree(after)) return [path];
  const [old, now] = [before, after] as Record<string, unknown>[];
  // The keys of both sides are walked, so added and removed leaves count too: {a: 1} against {a:
  // 1, b: 2} gives 'b'.
  return [...new Set([...Object.keys(old), ...Object.keys(now)])].flatMap((key) =>
    differences(old[key], now[key], path ? `${path}.${key}` : key),
  );
}
