import { inject } from '@angular/core';
import {
  EMPTY,
  Subject,
  catchError,
  defer,
  filter,
  map,
  merge,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import type { OxGridSort } from '@platform/grid/model/grid-state';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import { SearchRequest } from '@client/data/records/search-records';
import { rowsOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';

/** How many rows a phone asks for at once. */
export const rowsPerBlock = 500;

/** How a list looked when its screen was left. */
export interface ResultListView {
  /** In pixels. */
  scrollTop: number;
  /** How many rows a phone had drawn. */
  drawn?: number;
  /** The order that the user chose on the desktop. */
  sort?: OxGridSort[];
  /** The place of the row that the keys went on from, on the desktop. */
  activeRow?: number;
}

interface FoundRows {
  rows: ResultRow[];
  /** How many the server has. */
  total: number;
}

/**
 * The rows of a result list and the request that found them. Each list screen has one as a service, so
 * that the way back to the screen shows the same rows again without a call.
 *
 * Only an answer changes them: while a search runs, and when it fails, the former list stays, and with
 * it the request that batch actions and exports read from the data store.
 */
export abstract class ResultList<Request extends SearchRequest = SearchRequest> {
  request?: Request;
  rows: ResultRow[] = [];
  /** How many rows the server has. */
  total = 0;
  /** Missing for a list that begins at its top. */
  view?: ResultListView;
  /** The rows that are selected on a phone, in the order in which they were. */
  selectedIds: string[] = [];
  /** The document that others were merged into by the last change. */
  mergedId?: string;
  /** Emits when other rows have taken the place of the former ones. */
  readonly replaced = new Subject<void>();
  /** What is asked for the rows. Its failure tells why there are none, or no further ones. */
  readonly question = new ServerQuestion();
  /** The request of a search without an answer: it is under way, was stopped, or failed without former rows. */
  private awaited?: Request;
  /** Whether something has changed since the rows came. */
  private isStale = false;
  private laterRefresh?: Subscription;
  private readonly connectivity = inject(OxConnectivityService);
  private readonly dataStore = inject(DataStoreService);
  private readonly stopped = new Subject<void>();

  constructor() {
    inject(OxSessionScope).onClear(() => this.clear());
  }

  /** Asks the server for the rows of a request. */
  protected abstract load(request: Request): Observable<ListAnswer | null | undefined>;

  /** Whether an answer is awaited. */
  get isBusy(): boolean {
    return this.question.isBusy;
  }

  /** Whether whoever opens the list needs a refresh: its rows have changed, or a search has no answer. */
  get isDue(): boolean {
    return (this.isStale || !!this.awaited) && !this.isBusy;
  }

  /** Whether the rows are about to be replaced by what another search finds. */
  get isOutdated(): boolean {
    return !!this.awaited && this.isBusy && this.rows.length > 0;
  }

  /** Whether it is known how many items there are. Without rows, only an answer can say that there are none. */
  get isCounted(): boolean {
    return this.rows.length > 0 || (!!this.request && !this.isBusy && !this.question.failure);
  }

  /** The number of items that a phone tells. */
  get count(): number {
    return this.total;
  }

  /** Whether the server has rows that are not here. */
  get hasMore(): boolean {
    return this.rows.length < this.total;
  }

  /** What the user has asked for last; the list shows it once its rows are here. */
  get wanted(): Request | undefined {
    return this.awaited ?? this.request;
  }

  /** Counts as busy until something comes without which a search would find nothing. */
  waitFor(arrival: Observable<unknown>): void {
    this.question.ask(arrival).pipe(takeUntil(this.stopped)).subscribe();
  }

  /** Searches, and emits once the found rows are here. The newest search wins. */
  search(request: Request): Observable<void> {
    return defer(() => {
      if (request !== this.awaited) {
        this.question.failure = '';
      }
      this.awaited = request;
      return this.ask(request);
    }).pipe(
      map(({ rows, total }) => {
        this.forgetView();
        this.replace(request, rows, total);
      }),
    );
  }

  /** Notes that documents have changed, and which one is left of those that were merged. */
  noteChange(mergedId?: string): void {
    this.isStale = true;
    this.mergedId = mergedId;
  }

  /**
   * Searches the same again; what is selected and in sight stays. A search that got no answer goes before
   * the one that did.
   */
  refresh(): Observable<void> {
    return defer(() => {
      const { awaited, request } = this;
      if (awaited) {
        return this.search(awaited);
      }
      return request
        ? this.ask(this.withAllRows(request)).pipe(
            map(({ rows, total }) => this.replace(request, rows, total)),
          )
        : EMPTY;
    });
  }

  /** Adds the next rows, unless an answer is awaited already. */
  loadMore(): Observable<void> {
    return defer(() => {
      const { request } = this;
      if (!request || this.isBusy || !this.hasMore) {
        return EMPTY;
      }
      // A copy, since a refresh must begin at the first row; and no search to be kept as a recent one.
      const next = copyOf(request, { Start: this.rows.length, SaveAsRecent: false });
      return this.question.load(this.find(next)).pipe(
        map(({ rows, total }) => {
          const all = [...this.rows, ...rows];
          this.keep(request, all, rows.length ? total : all.length);
        }),
      );
    });
  }

  /** Lets actions and exports work on this list, after another one was on screen. */
  show(): void {
    if (this.request) {
      this.dataStore.updateItem(DataStoreKeys.SearchRequest, this.request);
      this.dataStore.updateItem(DataStoreKeys.SearchResult, {
        Results: this.rows,
        Total: this.total,
      });
    } else {
      this.dataStore.deleteCollection(DataStoreKeys.SearchRequest);
      this.dataStore.deleteCollection(DataStoreKeys.SearchResult);
    }
  }

  /** Forgets what was found, for a screen that begins anew. */
  clear(): void {
    this.stop();
    this.question.failure = '';
    this.awaited = undefined;
    this.request = undefined;
    this.rows = [];
    this.total = 0;
    this.isStale = false;
    this.forgetView();
  }

  /** Leaves a search without its answer: by then another list may be on screen. */
  stop(): void {
    this.stopped.next();
  }

  private ask(request: Request): Observable<FoundRows> {
    const answer = this.find(request);
    // Whoever sees the former rows needs a toast to learn of a failure.
    return this.rows.length ? this.question.ask(answer) : this.question.load(answer);
  }

  /** On a phone, further blocks may have come after the first. */
  private withAllRows(request: Request): Request {
    const MaxRows = this.rows.length;
    return MaxRows > (request.MaxRows ?? MaxRows) ? copyOf(request, { MaxRows }) : request;
  }

  private find(request: Request): Observable<FoundRows> {
    return this.load(request).pipe(
      map((answer) => {
        const rows = rowsOf(answer);
        return { rows, total: answer?.Total ?? rows.length };
      }),
      tap({ error: () => this.keepFormer() }),
      takeUntil(this.stopped),
    );
  }

  /** The store may hold what the server sent in place of rows. */
  private keepFormer(): void {
    if (this.rows.length) {
      this.awaited = undefined;
      if (this.isStale && (this.laterRefresh?.closed ?? true)) {
        this.refreshLater(this.request!);
      }
    }
    this.show();
  }

  /** Refreshes the rows once the server may be back. The user has been told that they are old. */
  private refreshLater(request: Request): void {
    const ask = () =>
      this.question.ask(this.find(this.withAllRows(request)).pipe(catchError(() => EMPTY)));
    this.laterRefresh = this.connectivity.serverMayBeBack
      .pipe(
        filter(() => this.isDue),
        switchMap(ask),
        takeUntil(merge(this.stopped, this.replaced)),
      )
      .subscribe(({ rows, total }) => this.replace(request, rows, total));
  }

  private replace(request: Request, rows: ResultRow[], total: number): void {
    this.isStale = false;
    this.keep(request, rows, total);
    this.replaced.next();
  }

  private forgetView(): void {
    this.mergedId = undefined;
    this.view = undefined;
    this.selectedIds = [];
  }

  private keep(request: Request, rows: ResultRow[], total: number): void {
    this.awaited = undefined;
    this.request = request;
    this.rows = rows;
    this.total = total;
    this.show();
  }
}

/** The request with other members. It may have some that the record type doesn't know. */
export function copyOf<Request extends SearchRequest>(
  request: Request,
  changes: Partial<SearchRequest>,
): Request {
  return Object.assign(new SearchRequest(), request, changes);
}
