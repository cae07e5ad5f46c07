import { type DocumentTree, JsonUtils } from '@app/model';
import { byNumber } from './elements/by-number';

type Part = DocumentTree | undefined;

/**
 * Whether an edit that was sent is gone again: where it was made, the robot has `now` what it had `before`. Another phone
 * replaces whole lists, so each of their elements tells it. What the robot has only written its own way is no such case.
 */
export function isUndone(before: unknown, edited: unknown, now: unknown): boolean {
  if (isSame(before, edited)) return false;
  if ([before ?? [], edited].every(isNumbered)) {
    const [old, mine, there] = [before, edited, now].map(byNumber);
    const numbers = [...new Set([...old.keys(), ...mine.keys()])];
    return numbers.some((id) => isElementUndone(old.get(id), mine.get(id), there.get(id)));
  }
  if (![before, edited, now].every((part) => part && typeof part === 'object'))
    return isSame(before, now);
  if (Array.isArray(edited) && edited.length !== (before as unknown[]).length)
    return isSame(before, now);
  const [old, mine, there] = [before, edited, now] as DocumentTree[];
  const changed = Object.keys(old).filter((key) => !isSame(old[key], mine[key]));
  const isGone = (key: string) => isUndone(old[key], mine[key], there[key]);
  // Each day of a week was edited by itself. Of a record, robots don't keep all.
  if (Array.isArray(edited)) return changed.some(isGone);
  return !!changed.length && changed.every(isGone);
}

function isElementUndone(old: Part, mine: Part, there: Part): boolean {
  if (!mine) return !!there && nameOf(there) === nameOf(old);
  if (!there) return !isSame(old, mine);
  // Robots keep names as they get them: another one is somebody else's, who may also have taken the number.
  if (nameOf(mine) !== nameOf(old) && nameOf(mine) !== nameOf(there)) return true;
  return !!old && isUndone(old, mine, there);
}

const nameOf = (element: Part): unknown => element?.['_name'] ?? element?.['Name'];

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

const isNumbered = (list: unknown): boolean =>
  Array.isArray(list) && list.every(JsonUtils.isObject) && byNumber(list).size === list.length;
