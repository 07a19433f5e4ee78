import { Location } from '@angular/common';
import { DestroyRef, Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import {
  EMPTY,
  Subject,
  auditTime,
  catchError,
  defer,
  exhaustMap,
  finalize,
  interval,
  map,
  merge,
  take,
  tap,
} from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { MenuActionServicePath } from '@client/data/enums/request-enums';
import { VyrEventService } from '@client/data/event-service';
import { serverErrorOf } from '@client/data/log/failure-text';
import type { Failure } from '@client/data/log/failure-text';
import type { DeleteItemsArgs } from '@client/data/proxies/search-results-service';
import { SearchService } from '@client/data/proxies/search-service';
import { CachedViewRequest } from '@client/data/records/document-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import { WFDocumentDataPackage } from '@client/data/records/workflow-records';
import { textOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { askToSave } from '@client/shell/ask-to-save';
import { appStrings } from '@client/strings/app-strings';
import { StepChanges } from '@client/workflow/tasks/step-changes';
import { ContentFieldViewModel } from './fields/content-field-view-model';
import { FirstPage } from './pages/first-page';

/** The last viewed series as it is stored, with the server and user that it belongs to. */
type StoredSeries = Partial<CachedViewRequest> & { owner?: string };

/** How often a failed load is tried again, and after how many milliseconds each time. */
const retries = { count: 6, interval: 5000 };

/** An answer without a document would pass for an empty one. */
class MissingDocument extends Error {}

/**
 * The document that the viewer shows, and the series that it is one of. Each viewer screen provides
 * one, for itself and all that stands in it:
 *
 *     private readonly document = inject(OpenDocument);
 *
 * Nobody else loads the document. Whoever changes it on the server calls `reload`, or broadcasts one
 * of the events that lead there. Each package that comes is a new object, announced to the screen's
 * parts by their inputs and to all others by `OnBulkViewerDataPackageUpdate`, which tells of saved
 * fields, too.
 */
@Injectable()
export class OpenDocument {
  /** The document as the server has it; missing until the first answer. */
  package?: ViewerDataModel;
  /**
   * The package whose pages are on show. It stays the same object while only what stands beside the
   * pages is loaded anew, so that the user goes on reading where they are.
   */
  pagesPackage?: ViewerDataModel;
  /** The document's fields with the user's edits, which outlive the panel that shows them. */
  readonly fields = new ContentFieldViewModel();
  /** The picture of the first page, which comes together with another document. */
  readonly firstPage = new FirstPage();
  /** The place of the document in its series, from 1. */
  entityViewed = 1;
  /** Whether no document was asked for, and none has been viewed before. */
  isMissing = false;
  /** What the document is asked for with. */
  private args = new CachedViewRequest();
  /** The versions of the series; empty for one that the server knows from an earlier time. */
  private versionIds: readonly string[] = [];
  private shownEntity = 1;
  private arePagesOutdated = false;
  /** The ways to other documents and screens that wait for a save, without a question. */
  private readonly waitingWays = new Set<object>();
  /** The places that the server has refused since the document came, such as those of deleted ones. */
  private readonly refusedPlaces = new Set<number>();
  private readonly reloads = new Subject<void>();
  private readonly loading = new ServerQuestion();
  /** What makes up for a load that has failed. */
  private laterLoad?: Subscription;
  /** Only the way back to the series would miss it. */
  private readonly registration = new ServerQuestion(() => undefined);
  private readonly bulkData = inject(BulkDataService);
  private readonly connectivity = inject(OxConnectivityService);
  private readonly dataStore = inject(DataStoreService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly events = inject(VyrEventService);
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly scope = inject(OxSessionScope);
  private readonly searchService = inject(SearchService);
  private readonly settings = inject(OxLocalStorageService);
  private readonly shell = inject(OxShellService);
  private readonly stepChanges = inject(StepChanges);

  constructor() {
    this.reloads.pipe(auditTime(0), takeUntilDestroyed()).subscribe(() => this.load());
    this.fields.saved.pipe(takeUntilDestroyed()).subscribe((saved) => this.takeFields(saved));
    this.followEvents();
  }

  /** How many documents the series has. */
  get numSeries(): number {
    return this.seriesIds.length || 1;
  }

  private get seriesIds(): readonly (string | undefined)[] {
    const { args, versionIds } = this;
    return versionIds.length ? versionIds : args.CachedViewData.map(({ Key }) => Key);
  }

  /** Whether an answer is awaited. */
  get isBusy(): boolean {
    return this.loading.isBusy;
  }

  /** Whether another document of the series is on its way. What is typed until then would be lost. */
  get isLeaving(): boolean {
    return this.entityViewed !== this.shownEntity;
  }

  /**
   * Whether the wanted document is there, and no way from it waits for a save. Otherwise there is nothing to
   * act on: another document would come beneath the panel of the action.
   */
  get isReady(): boolean {
    return !!this.package && !this.isLeaving && !this.waitingWays.size;
  }

  /** Opens one of some versions, the first or that at a place; without any, the series viewed last. */
  open(versionIds: readonly string[], place = 1): void {
    this.versionIds = versionIds;
    this.args = versionIds.length ? new CachedViewRequest() : this.readStoredSeries();
    this.package = this.pagesPackage = undefined;
    this.fields.clear();
    this.entityViewed = this.shownEntity = place;
    this.waitingWays.clear();
    this.refusedPlaces.clear();
    this.events.broadcast(ViewerEvents.OnBulkViewerDataPackageUpdate);
    this.load();
  }

  /** Goes to the document at a place of the series, or else the nearest one on the way. */
  goToEntity(place: number | string): void {
    const target = this.findPlace(ValidationUtils.textRangeCheck(1, this.numSeries, place) ?? 1);
    if (target !== this.entityViewed) {
      this.mayLeave().subscribe((isAllowed) => {
        if (isAllowed) {
          this.entityViewed = target;
          this.reloads.next();
        }
      });
    }
  }

  /** Passes over what the server has refused, unless there is nothing else in that direction. */
  private findPlace(wanted: number): number {
    const { entityViewed, numSeries, refusedPlaces } = this;
    const direction = Math.sign(wanted - entityViewed);
    const distance = (place: number) => Math.abs(place - wanted);
    const [nearest = wanted] = Array.from({ length: numSeries }, (_, index) => index + 1)
      .filter((place) => Math.sign(place - entityViewed) === direction && !refusedPlaces.has(place))
      .sort((a, b) => distance(a) - distance(b));
    return nearest;
  }

  /** Loads the document anew, with its pages. Any number of calls in one turn make one load. */
  reload(): void {
    this.arePagesOutdated = true;
    this.refusedPlaces.clear();
    this.reloads.next();
  }

  /** `reload` for a change that no page shows: the pages stay as they are. */
  reloadDetails(): void {
    this.reloads.next();
  }

  /** Brings `package` up to date with where the user is in the pages on show. */
  updatePlace(): void {
    const { viewerType, currentPage, pageViewed, isPageShown } = this.pagesPackage!;
    Object.assign(this.package!, { viewerType, currentPage, pageViewed, isPageShown });
  }

  /**
   * Lets the address name the document on show, for links, and the entry in the browser's history its
   * place in the series, for reloads and the way back. A navigation would ask about edits.
   */
  writeAddress(): void {
    const { entityViewed: place, location, seriesIds } = this;
    const Id = seriesIds[place - 1];
    if (this.package && Id) {
      const address = this.router.createUrlTree(['viewer/documentversion'], {
        queryParams: { Id },
      });
      const state = location.getState() as object | null;
      const selection = seriesIds.map((id) => ({ id }));
      location.replaceState(address.toString(), '', { selection, ...state, place });
    }
  }

  /** Asks whether unsaved edits are to be saved, and saves them. Emits whether the way is free. */
  mayLeave(): Observable<boolean> {
    const { fields, shell } = this;
    const save = () => fields.save();
    // Also when no newer edits are wanted, there may be a save on its way, which may fail.
    const answer = fields.disableSave
      ? this.waitFor(save)
      : askToSave(shell, save, () => fields.finishSaves());
    return answer.pipe(tap((isAllowed) => (this.fields.isDecided = isAllowed)));
  }

  /** No question lies over the document until the answer, so that `isReady` must keep actions from it. */
  private waitFor(save: () => Promise<boolean>): Observable<boolean> {
    const way = {};
    return defer(() => {
      this.waitingWays.add(way);
      return save();
    }).pipe(finalize(() => this.waitingWays.delete(way)));
  }

  private followEvents(): void {
    const { RefreshViewer, RefreshWorkflow, AssignWorkflow, OnWorkflowSubmission } = ViewerEvents;
    this.events
      .onEvents([RefreshViewer, RefreshWorkflow, AssignWorkflow, OnWorkflowSubmission])
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.reload());
    this.events
      .onEvents<Partial<DeleteItemsArgs>>([
        ViewerEvents.Delete,
        MenuActionServicePath.MenuActionDelete,
      ])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data }) => this.leaveDeleted(data.DocumentIds));
    this.events
      .onEvents([ViewerEvents.RefreshMetaViewer, ViewerEvents.RemoveFromWorkFlow])
      .pipe(takeUntilDestroyed())
      .subscribe(({ data }) => this.takeDetails(data));
    // A change that was refused may have found the document at another step than its user.
    this.stepChanges.ended.pipe(takeUntilDestroyed()).subscribe((id) => {
      if (id === this.package?.getWFDocument().Id) {
        this.reloadDetails();
      }
    });
  }

  /**
   * Leaves the document if it is among the deleted ones: the user may be at another one by now. Leaves its
   * address, too, so that neither reload nor Back ask for it.
   */
  private leaveDeleted(ids: readonly string[] = []): void {
    if (this.package && !this.isLeaving && ids.includes(this.package.documentId()!)) {
      this.settings.set(StorageKeys.VIEWER_DATA, null);
      this.open([]);
      void this.router.navigateByUrl('/viewer', { replaceUrl: true });
    }
  }

  /** Takes what an event brings at once, and asks the server for the rest. */
  private takeDetails(data: unknown): void {
    if (data instanceof ViewerDataModel) {
      this.show(data);
    } else {
      if (this.package && (data as { fromWorkFlowException?: boolean })?.fromWorkFlowException) {
        this.package.DocumentPackage.WFDocumentDataPackage = new WFDocumentDataPackage();
      }
      this.reloadDetails();
    }
  }

  /** Brings up to date what a save of the fields has changed, with the stamp that other saves need. */
  private takeFields(saved: DocumentPackage | undefined): void {
    if (saved) {
      const { Document, Version, Inbox, Folders, ModifiedTicks } = saved;
      const changed = { Document, Version, Inbox, Folders, ModifiedTicks };
      Object.assign(this.package!.DocumentPackage, changed);
      this.events.broadcast(ViewerEvents.OnBulkViewerDataPackageUpdate, this.package);
    } else {
      this.reloadDetails();
    }
    // The way back leads to a list that shows the fields.
    this.events.broadcast(RetrieveEvents.RefreshGridResult);
  }

  private load(): void {
    const { args, versionIds } = this;
    this.laterLoad?.unsubscribe();
    this.isMissing = !versionIds.length && !args.CachedViewId;
    if (this.isMissing) {
      return;
    }
    const recover = (failure: Failure) => {
      if (failure instanceof MissingDocument || serverErrorOf(failure)?.Message) {
        this.refusedPlaces.add(this.entityViewed);
      }
      this.entityViewed = this.shownEntity;
      this.fields.isDecided = false;
      this.loadLater();
    };
    this.loading
      .ask(this.fetch().pipe(tap({ error: recover })))
      .subscribe((data) => this.show(data));
    if (!args.CachedViewId) {
      this.registerSeries();
    }
  }

  /**
   * Loads the document once the server may be back, or has got over its error: until then nobody knows what
   * a change has made of it. The user has been told of the first failure.
   */
  private loadLater(): void {
    const tries = interval(retries.interval).pipe(take(retries.count));
    this.laterLoad = merge(this.connectivity.serverMayBeBack, tries)
      .pipe(
        exhaustMap(() => this.fetch().pipe(catchError(() => EMPTY))),
        take(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((data) => this.show(data));
  }

  private fetch(): Observable<ViewerDataModel> {
    const { args, entityViewed, versionIds } = this;
    args.ViewIndex = entityViewed;
    args.VersionId = versionIds[entityViewed - 1];
    this.firstPage.drop();
    if (args.VersionId && args.VersionId !== this.pagesPackage?.entityId()) {
      this.firstPage.ask(args.VersionId);
    }
    return this.bulkData.getViewerData(args).pipe(
      tap((data) => {
        if (!data.entityId()) {
          throw new MissingDocument(appStrings.documentNotLoaded);
        }
      }),
    );
  }

  private show(data: ViewerDataModel): void {
    this.package = data;
    const isSame = this.pagesPackage?.entityId() === data.entityId();
    if (isSame) {
      this.updatePlace();
    }
    if (this.arePagesOutdated || !isSame) {
      this.pagesPackage = data;
      this.arePagesOutdated = false;
    }
    if (this.isLeaving) {
      this.shownEntity = this.entityViewed;
      // From here, they are worth another try.
      this.refusedPlaces.clear();
    }
    // On the way to another screen, the browser may have its address already.
    if (!this.router.currentNavigation()) {
      this.writeAddress();
    }
    this.fields.takePackage(data.DocumentPackage);
    this.dataStore.setData(DataStoreKeys.ViewerData, data);
    this.events.broadcast(ViewerEvents.OnBulkViewerDataPackageUpdate, data);
  }

  /** Lets the server and this device remember the series, for the next time without a document. */
  private registerSeries(): void {
    const { args, scope } = this;
    const Value = deploymentSettings.DOCUMENT_INFO;
    const entries = [...new Set(this.versionIds)].map((Key) => ({ Key, Value }));
    this.registration
      .ask(this.searchService.setCachedViewData(entries).pipe(map(textOf)))
      .subscribe((id) => {
        if (id) {
          args.CachedViewId = id;
          args.CachedViewData = new CachedViewRequest({ CachedViewData: entries }).CachedViewData;
          const series: StoredSeries = { ...args, owner: scope.owner };
          this.settings.set(StorageKeys.VIEWER_DATA, series);
        }
      });
  }

  /** Nothing in it when another user or server had the last series. */
  private readStoredSeries(): CachedViewRequest {
    const stored = this.settings.get<StoredSeries>(StorageKeys.VIEWER_DATA);
    const { CachedViewId, CachedViewData } = stored?.owner === this.scope.owner ? stored! : {};
    return new CachedViewRequest({ CachedViewId, CachedViewData });
  }
}
