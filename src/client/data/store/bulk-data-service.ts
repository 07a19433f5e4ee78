import { Injectable, inject } from '@angular/core';
import {
  Subject,
  catchError,
  finalize,
  forkJoin,
  map,
  merge,
  mergeMap,
  of,
  shareReplay,
  startWith,
  take,
  tap,
  timer,
} from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { isMissing } from '@platform/core/utils/types';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { DataStoreKeys, dataStoreKeyOf } from '@client/data/constants/data-store-keys';
import { parseWithDate } from '@client/data/conversions/json';
import { ServiceProxy } from '@client/data/proxies/service-proxy';
import { BulkData, HostData, WorkflowDesignerData } from '@client/data/records/bulk-records';
import { DataContractBase } from '@client/data/records/data-contract-base';
import type { CachedViewRequest } from '@client/data/records/document-records';
import type { RecordType } from '@client/data/records/field-kinds';
import { User } from '@client/data/records/session-records';
import { resultOf } from '@client/data/server/answers';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';

const viewerDataMinutes = 5;
/** How long after a failed load the next one begins, and the longest time to which that grows. */
const retryDelays = { first: 5000, longest: 5 * 60_000 };

/** Loads the session's lookup data in one go, and the data of opened documents. */
@Injectable({ providedIn: 'root' })
export class BulkDataService extends ServiceProxy {
  override readonly svc = 'MaravelV2/BulkData.svc/rest';
  override readonly logGroupingName = 'Bulk Data';
  private readonly connectivity = inject(OxConnectivityService);
  private readonly scope = inject(OxSessionScope);
  private runningLoad?: Observable<void>;
  private readonly secondTries = new Subject<void>();
  /** Waits to load what could not be had. */
  private nextLoad?: Subscription;
  private retryDelay = retryDelays.first;

  constructor() {
    super();
    this.scope.onClear(() => {
      this.runningLoad = undefined;
      this.nextLoad?.unsubscribe();
      this.retryDelay = retryDelays.first;
    });
  }

  /**
   * Fills the data store and emits once when all is there. Joins a load that is still running, which
   * goes on when its first caller leaves. After a failure, which comes when the other answers have
   * been stored, it loads again by itself: once the server may be back, and after growing waits.
   */
  loadBulkData(request?: unknown): Observable<void> {
    return (this.runningLoad ??= this.startLoad(request));
  }

  /** Sends what is still unanswered of a running load once more; the first answers count. */
  askAgain(): void {
    this.secondTries.next();
  }

  get(request?: unknown): Observable<BulkData> {
    return this.lookUp('Get', BulkData, request);
  }

  getHostData(): Observable<HostData> {
    return this.lookUp('GetHostData', HostData);
  }

  getBulkWorkflowDesignerData(): Observable<WorkflowDesignerData> {
    return this.lookUp('GetBulkWorkflowDesignerData', WorkflowDesignerData);
  }

  /** The opened document or package, asked for at most once in five minutes unless forced. */
  getViewerDataWithCache(
    request: CachedViewRequest,
    forceRefresh = false,
  ): Observable<ViewerDataModel> {
    const options = { cacheMinutes: viewerDataMinutes, forceRefresh };
    return this.callFor('GetViewerDataWithCache', ViewerDataModel, request, options);
  }

  /** The opened document or package as the server has it now. */
  getViewerData(request: CachedViewRequest): Observable<ViewerDataModel> {
    const options = { bustCache: true, forceRefresh: true };
    return this.callFor('GetViewerDataWithCache', ViewerDataModel, request, options);
  }

  /** Loads the searchable fields anew, whose names follow the display language. */
  setDataBaseFeildsToStore(): Observable<true> {
    return this.getBulkWorkflowDesignerData().pipe(
      tap(
        this.scope.bind(({ DatabaseFields }) =>
          this.dataStore.setData(DataStoreKeys.DatabaseFields, DatabaseFields),
        ),
      ),
      map(() => true as const),
    );
  }

  private startLoad(request: unknown): Observable<void> {
    this.nextLoad?.unsubscribe();
    const filled = new Set<string>();
    const keep = this.scope.bind((answer: DataContractBase) => this.storeFields(answer, filled));
    const parts: (() => Observable<DataContractBase>)[] = [
      () => this.get(request),
      () => this.getHostData(),
      () => this.getBulkWorkflowDesignerData(),
    ];
    const outcomes = parts.map((part) =>
      this.secondTries.pipe(
        startWith(undefined),
        mergeMap(part),
        take(1),
        tap(keep),
        map(() => null),
        catchError((failure: unknown) => of({ failure })),
      ),
    );
    const load: Observable<void> = forkJoin(outcomes).pipe(
      map((found) => {
        const failed = found.find((outcome) => outcome !== null);
        if (failed) {
          throw failed.failure;
        }
      }),
      tap({
        next: this.scope.bind(() => this.dataStore.setLoaded()),
        error: this.scope.bind(() => this.loadLater(request)),
      }),
      finalize(() => {
        if (this.runningLoad === load) {
          this.runningLoad = undefined;
        }
      }),
      shareReplay(1),
    );
    return load;
  }

  private loadLater(request: unknown): void {
    const signals = merge(this.connectivity.serverMayBeBack, timer(this.retryDelay));
    this.retryDelay = Math.min(2 * this.retryDelay, retryDelays.longest);
    this.nextLoad = signals.pipe(take(1)).subscribe(() => {
      // The user has been told of the first failure.
      this.loadBulkData(request).subscribe({ error: () => undefined });
    });
  }

  /**
   * Stores each field under the key of its name. Several lists come twice and in either order, so
   * within one load an empty value never takes the place of a filled one.
   */
  private storeFields(answer: DataContractBase, filled: Set<string>): void {
    for (const [name, sent] of Object.entries(answer)) {
      const value = name === 'CurrentUser' ? readUser(sent) : sent;
      if (!isEmpty(value)) {
        filled.add(name);
      } else if (filled.has(name)) {
        continue;
      }
      this.dataStore.setData(dataStoreKeyOf(name), value);
    }
  }

  /** Some lists may well be empty, but never all that an answer holds. */
  private lookUp<Type, Source>(
    operation: string,
    type: RecordType<Type, Source>,
    request?: unknown,
  ): Observable<Type> {
    return this.callFor(operation, type, request).pipe(
      tap((answer) => {
        if (isEmpty(answer)) {
          throw new Error(appStrings.noLookupData);
        }
      }),
    );
  }

  private callFor<Type, Source>(
    operation: string,
    type: RecordType<Type, Source>,
    request?: unknown,
    options?: { cacheMinutes?: number; forceRefresh?: boolean; bustCache?: boolean },
  ): Observable<Type> {
    return this.call<Source>(operation, request, options).pipe(
      map((answer) => new type(resultOf(answer))),
    );
  }
}

/** One of the answers may hold the user as a JSON text. */
function readUser(sent: unknown): User {
  return sent instanceof User
    ? sent
    : new User((typeof sent === 'string' ? parseWithDate(sent) : sent) || {});
}

function isEmpty(value: unknown): boolean {
  if (value instanceof DataContractBase || Array.isArray(value)) {
    return Object.values(value).every(isEmpty);
  }
  return isMissing(value);
}
