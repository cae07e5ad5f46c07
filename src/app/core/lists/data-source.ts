/*
 * Collects the rows of a scrolled list in one growing array. setOptions and onSearch start over
 * through clear and fetch page 0; setCurrentIndex, told the scroll position, appends later pages
 * with the same options. The page counter, the row count and the open request decide together
 * whether another page is due, so they have to be reset together.
 */
import { BehaviorSubject, finalize, type Observable, Subject, Subscription } from 'rxjs';
import type { Logger } from '../logger';

export interface PageQuery {
  Start: number;
  Count: number;
  Filter?: string | null;
  [option: string]: unknown;
}

export interface PageService<T> {
  FetchDataSource(query: PageQuery, payload?: { serial: string }): Observable<T[]>;
}

interface Viewport {
  scrollToOffset(offset: number, behavior?: ScrollBehavior): void;
}

/** The rows of a long list, fetched page by page as it is scrolled. */
export class BaseDataSource<T> {
  /**
   * Shared by the lists of all row types; finalize sends false also when a request fails or is
   * cancelled.
   */
  static readonly IsBusy = new Subject<boolean>();

  Options: PageQuery;

  private readonly rows = new BehaviorSubject<T[]>([]);
  private page = 0;
  /**
   * EMPTY is closed, so Fetching is false before the first request.
   */
  private request = Subscription.EMPTY;
  private viewport?: Viewport;

  constructor(
    private readonly service: PageService<T> | null,
    private readonly pageSize = 20,
    private readonly logger?: Logger,
    private readonly payload?: { serial: string },
  ) {
    this.Options = { Start: 0, Count: pageSize };
  }

  get DataSet(): T[] {
    return this.rows.value;
  }

  get Fetching(): boolean {
    return !this.request.closed;
  }

  connect(): Observable<T[]> {
    return this.rows;
  }

  disconnect(): void {}

  setViewport(viewport: Viewport | null | undefined): void {
    if (!viewport) throw new Error('BaseDataSource Viewport is undefined!');
    this.viewport = viewport;
  }

  setOptions(options?: Record<string, unknown> | null): void {
    if (!options) return;
    // Cancels the open request first, or its late rows would be appended to the new list.
    this.clear();
    this.fetch({ ...options, Start: 0, Count: this.pageSize });
  }

  /** A single character would find too much. */
  onSearch(text: string): void {
    this.setOptions({ ...this.Options, Filter: text.length > 1 ? text : null });
  }

  clear(): void {
    this.request.unsubscribe();
    this.scrollToFirstITem();
    this.page = 0;
    this.rows.next([]);
  }

  scrollToFirstITem(behavior: ScrollBehavior = 'auto'): void {
    this.viewport?.scrollToOffset(0, behavior);
  }

  /** Told the row being shown, fetches the next page half a page ahead, as long as the last page was a full one. */
  setCurrentIndex(index: number): void {
    // A short page ends the list: with pages of 20, a second page of 19 leaves 39 rows against 40
    // expected.
    const expected = this.pageSize * (this.page + 1);
    if (this.DataSet.length !== expected || index < expected - this.pageSize / 2) return;
    if (this.Fetching) return;
    this.page++;
    this.fetch({ ...this.Options, Start: this.page * this.pageSize });
  }

  private fetch(query: PageQuery): void {
    this.Options = query;
    this.logger?.debug(`BaseDataSource Page: ${this.page} - Options: ${JSON.stringify(query)}`);
    // The query is recorded in Options even without a service.
    if (!this.service) return;
    BaseDataSource.IsBusy.next(true);
    this.request = this.service
      .FetchDataSource(query, this.payload)
      .pipe(finalize(() => BaseDataSource.IsBusy.next(false)))
      .subscribe({
        // A null or empty page emits nothing; other pages give subscribers a new array, not the
        // old one changed in place.
        next: (rows) => rows?.length && this.rows.next([...this.DataSet, ...rows]),
        error: (error) => this.logger?.error(error, 'BaseDataSource '),
      });
  }
}
