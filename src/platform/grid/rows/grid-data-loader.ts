import { BehaviorSubject, EMPTY, finalize, of, take, tap } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import type { OxGrid } from '../grid';
import type { OxGridDataState, OxGridPage } from '../model/grid-state';

/**
 * Delivers the rows of a grid part by part, as a stream of its latest answers. Subclasses override
 * `fetch`; the base asks the function that the model has as its loader.
 */
export class OxGridDataLoader extends BehaviorSubject<OxGridPage | null> {
  queryCount = 0;
  private query$?: Subscription;

  constructor() {
    super(null);
  }

  /** Loads a part and hands it on. The newest question wins; one without an answer changes nothing. */
  query(grid: OxGrid, state: OxGridDataState): void {
    const answers = this.fetch(grid, state);
    if (this.ignoreSubscription(answers)) {
      return;
    }
    this.cancel();
    this.queryCount++;
    grid.onQueryStarted();
    this.query$ = answers
      .pipe(
        take(1),
        finalize(() => grid.onQueryEnded()),
      )
      .subscribe({
        next: (page) => this.next(page),
        error: (error: unknown) => grid.onQueryFailed(error),
      });
  }

  /** Drops the question that waits for its answer. */
  cancel(): void {
    this.query$?.unsubscribe();
  }

  /** Loads a part for somebody else than the page, which stays as it is. */
  retrieve(grid: OxGrid, state: OxGridDataState): Observable<OxGridPage> {
    return this.fetch(grid, state);
  }

  fetch(grid: OxGrid, state: OxGridDataState): Observable<OxGridPage> {
    const { model } = grid;
    const { loader } = model;
    if (typeof loader !== 'function') {
      return loader ? EMPTY : of({ data: [], total: 0 });
    }
    return loader(grid, state).pipe(
      tap((page) => {
        if (page) {
          model.totalRows = page.total;
        }
      }),
    );
  }

  /** Whether a stream, or one that it was made of, says that its filter was changed already. */
  ignoreSubscription(stream: Observable<unknown>): boolean {
    interface Source {
      source?: Source;
      filterChangeDone?: unknown;
    }
    for (let source: Source | undefined = stream as Source; source; source = source.source) {
      if (source.filterChangeDone) {
        return true;
      }
    }
    return false;
  }
}
