import { type DocumentTree, JsonUtils, type RobotType } from '@app/model';
import { allParts, editedParts } from './document/edited-parts';
import { valueUnderKey } from './document/value-types';

/** What changed, by the robot's own keys ("Navigation/UserParameters/RobotName"), in the order of `editedParts`. */
export type ConfigurationChanges = Map<string, ConfigurationChange>;

export interface ConfigurationChange {
  /** The whole new value, as it is sent. It may be the PIN or a password: never log it. */
  node: unknown;
  /** New values by their paths inside the node. */
  changes: unknown;
  /** What the user has been shown since the document was read: only what differs from it is news. */
  shown?: unknown;
}

export interface ChangeLogger {
  warn(text: string): void;
  error(text: string): void;
}

const { DebugMenuEnabled, DefinedPaths, ForceGpsReturnSupport, GPSDNoGoZones, GPSDZones } =
  editedParts;

/** Robots may have none of these, and get their first one here. */
const growingLists = [GPSDZones.path, GPSDNoGoZones.path, DefinedPaths.path];

const silentWhenMissing = [ForceGpsReturnSupport.path, DebugMenuEnabled.path];

const flatKey = (path: string) => path.replace('ProfileInstance', '').replaceAll('.', '/');

/** Where the value under one of the robot's own keys stands in the document. */
export function pathOf(key: string): string {
  const [profile, ...names] = key.split('/');
  return [`${profile}ProfileInstance`, ...names].join('.');
}

const paths = new Set(allParts.map(({ path }) => path));

/** Whether people can change here what stands at this path. */
export const isWatched = (path: string): boolean => paths.has(path);

const isScalar = (value: unknown) => typeof value !== 'object';

export function BuildConfigurationChanges(
  before: DocumentTree,
  after: DocumentTree,
  robotType: RobotType,
  logger?: ChangeLogger | null,
): ConfigurationChanges {
  const changes: ConfigurationChanges = new Map();
  for (const { path, isFor } of allParts) {
    if (isFor && !isFor(robotType)) continue;
    try {
      const node = JsonUtils.getNodeFromPath(after, path);
      const isFirst = growingLists.includes(path) && Array.isArray(node) && node.length > 0;
      const old = JsonUtils.getNodeFromPath(before, path) ?? (isFirst ? [] : null);
      if (old === null) {
        if (!silentWhenMissing.includes(path)) logger?.warn(missing(path));
      } else if (node === null || node === undefined) {
        logger?.error(missing(path));
      } else {
        const differences = differencesOf(old, node, path);
        if (differences) {
          changes.set(flatKey(path), { node, changes: JsonUtils.inspect(differences) });
        }
      }
    } catch {
      // One node that cannot be compared must not hide the changes of the others.
    }
  }
  return changes;
}

const missing = (path: string) => `BuildConfigurationChanges missing path: ${JSON.stringify(path)}`;

/**
 * A single value counts as changed when it is another one than the robot sent, read as its key asks for: 123 and "123"
 * are the same robot name.
 */
function differencesOf(old: unknown, node: unknown, path: string): object | undefined {
  if (isScalar(node)) {
    const key = path.slice(path.lastIndexOf('.') + 1);
    const isSame = old === node || valueUnderKey(old, key) === node;
    return isSame ? undefined : { [typeof node]: node };
  }
  const { isSame, differences } = JsonUtils.hasSameValues(old, node);
  return isSame ? undefined : differences;
}
