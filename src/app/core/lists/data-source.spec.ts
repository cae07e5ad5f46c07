/*
 * Drives BaseDataSource with a service that records each query and leaves its answer open until
 * the test sends it.
 */
import { Subject } from 'rxjs';
import { BaseDataSource, type PageQuery } from './data-source';

describe('BaseDataSource', () => {
  let queries: PageQuery[];
  let answers: Subject<number[]>;
  let source: BaseDataSource<number>;
  const answer = (count: number) => {
    // Completing matters: until then Fetching stays true and setCurrentIndex fetches nothing.
    const current = answers;
    current.next(Array(count).fill(0));
    current.complete();
  };

  beforeEach(() => {
    queries = [];
    source = new BaseDataSource({
      FetchDataSource: (query) => {
        queries.push(query);
        return (answers = new Subject());
      },
    });
  });

  it('fetches ahead by half a page until a page is not full', () => {
    source.setOptions({ Sort: 3 });
    answer(20);
    source.setCurrentIndex(9);
    expect(queries).toHaveLength(1);
    // Page 0 expects 20 rows, so index 10 is the first to fetch. Index 11 then finds 20 rows where
    // page 1 expects 40.
    source.setCurrentIndex(10);
    source.setCurrentIndex(11);
    expect(queries.slice(1)).toEqual([{ Sort: 3, Start: 20, Count: 20 }]);
    answer(19);
    source.setCurrentIndex(38);
    expect(source.DataSet).toHaveLength(39);
    expect(queries).toHaveLength(2);
  });

  it('starts over with each search and drops the answer to the one before', () => {
    source.onSearch('gr');
    const late = answers;
    // One letter is no filter, hence null; starting over has unsubscribed from the answer to 'gr'.
    source.onSearch('g');
    late.next([1, 2, 3]);
    answer(1);
    expect(queries.map(({ Filter }) => Filter)).toEqual(['gr', null]);
    expect(source.DataSet).toHaveLength(1);
  });
});
