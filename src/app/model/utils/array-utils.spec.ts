/*
 * Checks sorting, change reports and the small list helpers of `ArrayUtils`. Many expectations use
 * `toBe` on a list, because callers rely on getting the same array back and not a copy.
 */
import { SortDirection } from '../enums/frame';
import { ArrayUtils } from './array-utils';

describe('sorting', () => {
  const names = (list: { name?: string }[]) => list.map(({ name }) => name);

  // Compared as 'BC', 'A' and 'BB', which is why 'bb' comes before 'b c'.
  it('ignores blanks and letter case and sorts in place', () => {
    const list = [{ name: 'b c' }, { name: 'A' }, { name: 'bb' }];
    expect(ArrayUtils.Sort(list, 'name')).toBe(list);
    expect(names(list)).toEqual(['A', 'bb', 'b c']);
    expect(names(ArrayUtils.Sort(list, 'name', SortDirection.DESC))).toEqual(['b c', 'bb', 'A']);
  });

  // Descending order turns the comparison round, not the finished list; reversing would put
  // 'three' before 'one'. Each sort gets a copy, so that the second starts from the original
  // order.
  it('keeps the order of equal elements in both directions', () => {
    const list = [
      { name: 'one', rank: 2 },
      { name: 'two', rank: 1 },
      { name: 'three', rank: 2 },
    ];
    expect(names(ArrayUtils.Sort([...list], 'rank'))).toEqual(['two', 'one', 'three']);
    expect(names(ArrayUtils.Sort([...list], 'rank', SortDirection.DESC))).toEqual([
      'one',
      'three',
      'two',
    ]);
  });

  it('maps the item, then takes the member, then maps the value', () => {
    const list = [{ id: 1 }, { id: 2 }, { id: 3 }];
    const scores = new Map([
      [1, { score: 30 }],
      [2, { score: 10 }],
      [3, { score: 20 }],
    ]);
    // The compared values are -30, -10 and -20, so ascending order gives the ids 1, 3, 2.
    ArrayUtils.Sort(
      list,
      'score',
      SortDirection.ASC,
      (score) => -score,
      ({ id }) => scores.get(id),
    );
    expect(list.map(({ id }) => id)).toEqual([1, 3, 2]);
  });
});

it('reports the changes of one list until told to stop', () => {
  const list = [{ text: 'first' }];
  const heard: unknown[][] = [];
  const stop = ArrayUtils.ListenForChanges(list, (...args) => heard.push(args));

  const added = { text: 'second' };
  expect(list.push(added)).toBe(2);
  expect(list.shift()).toEqual({ text: 'first' });
  // A listener gets the arguments and not the result, so `shift` reports an empty list.
  expect(heard).toEqual([[added], []]);
  expect(list).toEqual([added]);
  // The replaced methods sit on the list itself but must not show up as keys.
  expect(Object.keys(list)).toEqual(['0']);

  stop();
  list.pop();
  expect(heard).toHaveLength(2);
});

it('copes with what is no list', () => {
  expect(ArrayUtils.isEmpty(null)).toBe(true);
  expect(ArrayUtils.isNotEmpty(null)).toBe(false);
  // A `length` alone doesn't make a list.
  expect(ArrayUtils.isEmpty({ length: 2 })).toBe(true);
  expect(ArrayUtils.Clear(null)).toEqual([]);
  const list = [1, 2];
  expect(ArrayUtils.Clear(list)).toBe(list);
  expect(list).toEqual([]);
  const twice = ['a', 'b', 'a'];
  expect(ArrayUtils.RemoveItem(twice, 'a')).toBe(true);
  expect(ArrayUtils.RemoveItem(twice, 'c')).toBe(false);
  expect(twice).toEqual(['b', 'a']);
});
