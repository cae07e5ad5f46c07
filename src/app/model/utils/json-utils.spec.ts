/*
 * Feeds small literal trees to the functions of `JsonUtils` and pins what comes back, down to null
 * against undefined. Reading comes first, then writing, comparing and flattening. One case joins
 * two functions: the differences from `hasSameValues` go through `inspect`, which shows that their
 * paths still name the right element.
 */
import { JsonUtils } from './json-utils';

describe('reading a node by its path', () => {
  const tree = { A: { L: [{ x: 1 }, { x: 2 }, null], E: [], zero: 0 }, none: 0 };

  it.each([
    ['A.L[{1}].x', 2],
    ['A.L[{7}].x', 1],
    ['A.L[{2}].x', 1],
    ['A.zero', 0],
    ['A.missing', undefined],
    ['A.missing.x', null],
    ['A.E[{0}].x', null],
    ['A.M[{0}].x', null],
    ['A..x', null],
    ['B.x', null],
    ['none', null],
    // What every object inherits is no part of a document.
    ['A.constructor', undefined],
    ['__proto__', null],
  ])('%s gives %j', (path, expected) => {
    // `toBe` keeps null and undefined apart. 'A.missing' ends on an absent member and gives
    // undefined, while 'A.missing.x' still has a segment to go and gives null. 'A.zero' may give
    // 0, but 'none' gives null, as a false-like first node ends the search.
    expect(JsonUtils.getNodeFromPath(tree, path)).toBe(expected);
  });

  it('refuses a missing tree, a missing path and an empty start', () => {
    expect(() => JsonUtils.getNodeFromPath(null, 'A')).toThrow(
      'JsonUtils.getNodeValueFromPath missing parameters!',
    );
    expect(() => JsonUtils.getNodeFromPath(tree, undefined)).toThrow('missing parameters!');
    expect(() => JsonUtils.getNodeFromPath(tree, '.x')).toThrow(
      'JsonUtils.getNodeValueFromPath initialPath is empty!',
    );
  });
});

describe('writing a node', () => {
  it('creates what is missing on the way and keeps the rest', () => {
    const tree = JsonUtils.upsertNode(null, 5, 'a/b/c', '/');
    expect(JsonUtils.upsertNode(tree, 6, 'a/b/d', '/')).toBe(tree);
    expect(tree).toEqual({ a: { b: { c: 5, d: 6 } } });
  });

  it('never reaches what all objects share', () => {
    // The first three paths are refused as a whole by `isSafeKey`. 'toString' passes it, but only
    // own members are followed, so a new record is put into the tree and the inherited function
    // stays untouched.
    for (const path of ['__proto__/x', 'constructor/prototype/x', 'a/__proto__', 'toString/x']) {
      JsonUtils.upsertNode({}, 'bad', path, '/');
    }
    expect(({} as Record<string, unknown>)['x']).toBeUndefined();
    expect(Object.hasOwn(Object.prototype.toString, 'x')).toBe(false);
  });
});

describe('comparing trees', () => {
  // A list on its own reports a new length, but inside a record it is compared by position: from
  // [1, 2, 3] to [1, 5] gives [{}, { number: 5 }].
  it.each([
    [3, 4, { number: 4 }],
    [3, '4', {}],
    [null, 4, {}],
    [[1, 2], [1, 2, 3], { 'Array length has changed to': 3 }],
    [{ a: 1, b: 2 }, { a: 1 }, {}],
    [{ a: 1 }, { a: '1', b: null }, { a: '1', b: null }],
    [{ r: { a: 1, b: 2 } }, { r: { a: 1, b: 3 } }, { r: { b: 3 } }],
    [{ l: [] }, { l: [] }, {}],
    [{ l: [1], gone: undefined }, { l: [1] }, {}],
    [{ l: [1, 2, 3] }, { l: [1, 5] }, { l: [{}, { number: 5 }] }],
    // Equal lists in a record that differs are listed, element by element.
    [
      { a: 1, l: [1, 2] },
      { a: 2, l: [1, 2] },
      { a: 2, l: [{}, {}] },
    ],
  ])('from %j to %j', (before, after, expected) => {
    expect(JsonUtils.diff(before, after)).toEqual(expected);
  });

  it('reports a value that is no JSON instead of failing', () => {
    const circular: Record<string, unknown> = {};
    circular['self'] = circular;
    // Comparing `self` with the absent old member ends in `JSON.stringify`, which throws on a
    // circle; `diff` catches this and gives the new tree under its type.
    expect(JsonUtils.diff({ a: 1 }, circular)).toEqual({ object: circular });
  });

  it('tidies the differences and not the tree that they come from', () => {
    const after = { a: 2, b: [1], added: { empty: {}, full: 1 } };
    expect(JsonUtils.hasSameValues({ a: 1, b: [1] }, after)).toEqual({
      isSame: false,
      differences: { a: 2, added: { full: 1 } },
    });
    // `added` is in the differences as the same object, so without the clone in `hasSameValues`
    // the record `empty` would be gone here.
    expect(after.added).toEqual({ empty: {}, full: 1 });
    expect(JsonUtils.hasSameValues(after, structuredClone(after)).isSame).toBe(true);
  });

  it('keeps the position of a changed element', () => {
    const { differences } = JsonUtils.hasSameValues({ b: [1, 2] }, { b: [1, 3] });
    // Element 0 is deleted, not cut out, so the list keeps a gap and the change stays at index 1.
    expect(JsonUtils.inspect(differences)).toEqual({ 'b[1].number': 3 });
  });
});

describe('flattening', () => {
  it.each([
    [{ a: { b: [1, { c: 2 }], d: [] } }, { 'a.b[0]': 1, 'a.b[1].c': 2, 'a.d': '[]' }],
    [{ a: null, '': 1 }, { a: null }],
    [5, 5],
    [JSON.parse('{"__proto__": {"x": 1}, "a": 1}'), { a: 1 }],
  ])('%j', (tree, expected) => {
    expect(JsonUtils.inspect(tree)).toEqual(expected);
  });

  it('does not follow an object into itself for ever', () => {
    const parent: Record<string, unknown> = { name: 'p' };
    parent['child'] = { parent };
    // The walk stops at 'child.parent.child.parent', after 'child.parent.name' has been found as
    // well, so only a part of the result is compared.
    expect(JsonUtils.inspect(parent)).toMatchObject({ name: 'p' });
  });
});

it('knows what holds nothing', () => {
  expect([null, undefined, {}, [], 0, '', { '': 1 }].every(JsonUtils.isEmptyObject)).toBe(true);
  expect([[0], { a: undefined }, 'a'].some(JsonUtils.isEmptyObject)).toBe(false);
});
