import { isSafeKey } from '@app/model';

type Node = Record<string, unknown>;

const isNode = (value: unknown): value is Node =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** "Navigation/UserParameters/RobotName" names a value inside a profile, "BrainVersion" one beside the profiles. */
function find(document: Node, key: string): { parent: Node; name: string } | undefined {
  const [first, ...rest] = key.split('/');
  const levels = rest.length ? [`${first}ProfileInstance`, ...rest] : [first];
  const name = levels.pop()!;
  let parent: unknown = document;
  for (const level of levels) parent = isNode(parent) && isSafeKey(level) ? parent[level] : null;
  return isNode(parent) && isSafeKey(name) ? { parent, name } : undefined;
}

/** The values that a robot has, by the keys under which it was asked for them. */
export function readParameters(document: Node, keys: string[]): Node {
  const found: Node = {};
  for (const key of keys) {
    const place = find(document, key);
    if (place && place.name in place.parent) found[key] = place.parent[place.name];
  }
  return found;
}

/** Robots that never had any get their first ones. */
const mayBeNew = /^Navigation\/UserParameters\/(GpsDefinedZones|GpsNoGoZones|DefinedPaths)$/;

const sharesOf = (areas: unknown): number =>
  Array.isArray(areas)
    ? areas.reduce((sum: number, area: Node) => sum + (Number(area?.['Percentage']) || 0), 0)
    : 0;

export interface Written {
  readonly Result: boolean;
  readonly Error: string;
  readonly Operations: { op: string; path: string; value: unknown; Result: boolean }[];
}

const refused = (Error: string): Written => ({ Result: false, Error, Operations: [] });

/** Puts whole new nodes into a robot's document: all of them, or none when it cannot work with the result. */
export function writeParameters(document: Node, nodes: Node): Written {
  const draft = structuredClone(document);
  const operations: Written['Operations'] = [];
  for (const [path, value] of Object.entries(nodes)) {
    const place = find(draft, path);
    const isKnown = place && place.name in place.parent;
    if (!place || (!isKnown && !mayBeNew.test(path))) return refused(`Unknown parameter: ${path}`);
    place.parent[place.name] = value;
    operations.push({ op: isKnown ? 'replace' : 'add', path, value, Result: true });
  }
  const lists = ['Parcels', 'GpsDefinedZones'].map((name) => `Navigation/UserParameters/${name}`);
  if (lists.some((name) => name in nodes)) {
    const total = Object.values(readParameters(draft, lists)).map(sharesOf);
    const percent = Math.round(total.reduce((sum, share) => sum + share, 0) * 100) / 100;
    if (percent !== 100) return refused(`The parcel percentage are invalid: ${percent}`);
  }
  Object.assign(document, draft);
  return { Result: true, Error: '', Operations: operations };
}
