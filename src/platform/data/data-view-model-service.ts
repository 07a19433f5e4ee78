import { Injectable } from '@angular/core';
import { ReplaySubject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxMergeMode } from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import type { OxViewServicePort } from '@platform/core/ports/view-service-port';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxBaseModelService } from './base-model-service';
import { OxBindingEventType } from './binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from './binding/binding-event';
import { OxBindingEventService } from './binding/binding-event-service';
import { isViewAmong, viewKey } from './binding/view-key';
import type { OxViewFilter } from './binding/view-key';
import type { OxCriteriaSource } from './criteria/criteria';
import { OxVariableSet } from './criteria/variable-set';
import { dataLayer } from './data-layer';
import type { OxDataModelPort } from './data-layer';
import { OxDataModelActivity } from './data-model-activity';
import { OxDataModelConfigService } from './data-model-config-service';
import { whenAnswered } from './queue/answer';
import type { OxAnswer } from './queue/answer';
import { OxCancellableEventQueue } from './queue/cancellable-event-queue';
import type { OxUIChangeEvent } from './queue/cancellable-event-queue';
import type { OxCancellableHandlerEntry } from './queue/cancellable-handler';
import { OxDbStorageService } from './storage/db-storage-service';
import type { OxDataRow } from './tables/data-row';
import { OxDataTable } from './tables/data-table';
import type { OxDataTableOptions } from './tables/table-change';
import { OxCurrentView } from './views/current-view';
import { OxDataView } from './views/data-view';
import type { OxDataViewOptions } from './views/data-view-options';
import type { OxBindingChange, OxViewChange, OxViewChangeCallback } from './views/view-change';

/** What a cloned view starts with. */
export enum OxCloneMode {
  AllRows = 0,
  CurrentRow = 1,
  AllRowsAndPosition = 2,
  Empty = 3,
}

/** A view or its id. */
export type OxViewOrId = OxDataView | string;

/** What is told of a side bar that opens or closes. */
interface SideBar {
  position?: string;
}

/**
 * The place where the application's data views live. It also orders the user's actions, knows which
 * binding has the focus, and writes what bound controls ask for.
 */
@Injectable({ providedIn: 'root' })
export class OxDataViewModelService
  extends OxBaseModelService<OxDataView>
  implements OxDataModelPort
{
  /** The live data model; missing until the application has started. */
  static get current(): OxDataViewModelService | undefined {
    return dataLayer.model;
  }

  readonly variables = new OxVariableSet();
  private readonly currentView = new OxCurrentView(this);
  private readonly mainQueue = new OxCancellableEventQueue();
  /** The queues of right side bars: the open one last, closed ones until they have run out. */
  private sideBarQueues: OxCancellableEventQueue[] = [];
  private isSideBarOpen = false;

  constructor(
    sharedService: OxSharedService,
    storage: OxDbStorageService,
    bindingEvents: OxBindingEventService,
    private readonly activity: OxDataModelActivity,
    settings: OxDataModelConfigService,
    sessionScope: OxSessionScope,
  ) {
    super(sharedService, storage);
    this.saveOnCommit = false;
    dataLayer.model = this;
    dataLayer.settings = settings;
    sessionScope.onUserChange(() => this.views().forEach((view) => this.remove(view)));
    bindingEvents.subscriberBindingValue().subscribe((event) => this.writeValue(event));
    this.variables.onChange().subscribe(({ name, value }) => {
      const { variables } = this;
      bindingEvents.broadcastEvent(OxEvents.OxBindingVariables, { name, value, variables });
    });
    this.followSideBar();
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxDataViewModelService', configKey: 'ox.data.model' };
  }

  get currentBinding(): OxParsedBinding | undefined {
    return this.currentView.currentBinding;
  }

  get previousBinding(): OxParsedBinding | undefined {
    return this.currentView.previousBinding;
  }

  get currentDataView(): OxDataView | undefined {
    return this.view(this.currentBinding);
  }

  get previousDataView(): OxDataView | undefined {
    return this.view(this.previousBinding);
  }

  /** Whether a change of the current view waits to be decided. */
  get viewChangeInProgress(): boolean {
    return this.currentView.isChanging;
  }

  override getKey(id: string): string {
    return viewKey(id);
  }

  /**
   * Adds a view over rows, or over a table that other views may show too, in place of one with the
   * same id. With `preserveInstance` that view stays and shows the new rows.
   */
  add(id: string, rows?: OxDataRow[] | OxDataTable, options?: OxDataViewOptions): OxDataView {
    const known = this.view(id);
    let view = known;
    if (!view || !options?.preserveInstance) {
      this.remove(id);
      view = new OxDataView();
      view.initialize(id, rows, options);
    } else if (rows instanceof OxDataTable) {
      if (rows !== view.table) {
        view.showTable(rows);
      }
    } else {
      view.clear(rows);
    }
    this.register(view, !known);
    return view;
  }

  /** Adds an existing view under its id. */
  addView(view: OxDataView): void {
    this.register(view, !this.view(view.id));
  }

  /** Adds a view over the table of another one. */
  addFrom(id: string, source: OxViewOrId, options?: OxDataViewOptions): OxDataView {
    return this.add(id, this.find(source)?.table ?? [], options);
  }

  /** Adds a view that shows only the rows that another view shows now, or those that match. */
  addSnapshotFrom(
    id: string,
    source: OxViewOrId,
    criteria?: OxCriteriaSource,
    options?: OxDataViewOptions,
  ): OxDataView | undefined {
    const sourceView = this.find(source);
    if (!sourceView) {
      return undefined;
    }
    let rows = criteria === undefined ? sourceView.data : sourceView.match(criteria);
    const view = this.add(id, sourceView.table, options);
    view.filter.setPreFilterCallback((tableRows) => {
      rows = view.table.presentRows(rows);
      const shown = new Set(rows);
      return { skip: true, data: tableRows.filter((row) => shown.has(row)) };
    });
    view.filter.set(true);
    return view;
  }

  /** Adds a view over the table with an id, which is made when no view shows it. */
  addFromTable(id: string, tableId?: string, options: OxDataViewOptions = {}): OxDataView {
    const wantedId = tableId || options.tableId;
    const table = wantedId && this.views().find((view) => view.table.id === wantedId)?.table;
    return this.add(
      id,
      table || this.newDataTable(wantedId || id, [], options.tableOptions),
      options,
    );
  }

  /** Makes a table whose column writes run the hooks of the applications. */
  newDataTable(id: string, rows: OxDataRow[], options?: OxDataTableOptions): OxDataTable {
    const table = new OxDataTable();
    table.setServices(this.activity);
    table.initialize(id, rows, options);
    return table;
  }

  /** Adds a view with the same row records as another one, or empty. */
  clone(
    source: OxViewOrId,
    target: OxViewOrId,
    mode = OxCloneMode.Empty,
    preserveInstance = typeof target !== 'string',
  ): OxDataView | undefined {
    const sourceView = this.find(source);
    if (!sourceView) {
      return undefined;
    }
    const { curDataRow, row } = sourceView;
    let rows: OxDataRow[] = [];
    if (mode === OxCloneMode.CurrentRow) {
      rows = curDataRow ? [curDataRow] : [];
    } else if (mode !== OxCloneMode.Empty) {
      rows = [...sourceView.data];
    }
    const id = typeof target === 'string' ? target : target.id;
    const view = this.add(id, rows, { preserveInstance });
    if (mode === OxCloneMode.AllRowsAndPosition) {
      view.row = row;
    }
    return view;
  }

  /** Copies the rows that a view shows into another one, over its rows or in their place. */
  copyData(
    source: OxViewOrId,
    target: OxViewOrId,
    setRow = false,
    mode = OxMergeMode.Replace,
  ): OxDataView | undefined {
    const [sourceView, targetView] = [this.find(source), this.find(target)];
    if (!sourceView || !targetView) {
      return targetView;
    }
    if (mode === OxMergeMode.Merge) {
      for (const row of sourceView.data) {
        const rowId = row['SysRowID'];
        const known = rowId && targetView.findRow((other) => other['SysRowID'] === rowId);
        if (known) {
          targetView.replaceRow(known, row);
        } else {
          targetView.addRow(row);
        }
      }
    } else {
      targetView.load(sourceView.data.map((row) => ({ ...row })));
    }
    if (setRow) {
      targetView.row = sourceView.row;
    }
    return targetView;
  }

  /** Forgets a view and, unless told not to, stops it. Its table stays as it is. */
  override remove(viewOrId: OxViewOrId, release = true): void {
    const id = typeof viewOrId === 'string' ? viewOrId : viewOrId.id;
    if (release) {
      this.view(id)?.release();
    }
    super.remove(id);
  }

  view(idOrBinding: string | { view: string } | undefined): OxDataView | undefined {
    const id = typeof idOrBinding === 'object' ? idOrBinding.view : idOrBinding;
    return id === undefined ? undefined : this.item(id);
  }

  views(): OxDataView[] {
    return [...this.data.values()];
  }

  hasView(view: OxDataView): boolean {
    return this.hasItem(view);
  }

  viewData(id: string): OxDataRow[] {
    return this.view(id)?.data ?? [];
  }

  match(view: OxViewOrId, criteria: OxCriteriaSource): OxDataRow[] {
    return this.find(view)?.match(criteria) ?? [];
  }

  matchFirst(view: OxViewOrId, criteria: OxCriteriaSource): OxDataRow | undefined {
    return this.find(view)?.matchFirst(criteria);
  }

  matchFirstRowIndex(view: OxViewOrId, criteria: OxCriteriaSource): number {
    return this.find(view)?.matchFirstRowIndex(criteria) ?? -1;
  }

  getVariables(): OxVariableSet {
    return this.variables;
  }

  getDataModelActivity(): OxDataModelActivity {
    return this.activity;
  }

  isIncluded(name: string, excludeList?: string[], includeList?: string[]): boolean {
    return !excludeList?.includes(name) && (!includeList || includeList.includes(name));
  }

  isViewInFilters(viewId: string, views?: OxViewFilter): boolean {
    return isViewAmong(viewId, views);
  }

  /**
   * Makes a binding the current one. When that changes the current view, the request waits for its
   * turn among the user's actions and handlers may refuse it; the callback hears how it goes. While
   * another change of view is under way the call does nothing.
   */
  setCurrentBinding(
    binding: OxParsedBinding | undefined,
    previousComponent?: OxBoundControlPort,
    currentComponent?: OxBoundControlPort,
    callback?: OxViewChangeCallback,
    setReadonly = false,
    skipQueue = false,
  ): void {
    this.currentView.setCurrentBinding(
      binding,
      previousComponent,
      currentComponent,
      callback,
      setReadonly,
      skipQueue,
    );
  }

  /** Registers a handler that may refuse a new current view, or the next view of a group. */
  onViewChanging(
    handler: OxCancellableHandlerEntry<OxViewChange>['handler'],
    id?: string,
    filterViews?: OxViewFilter,
  ): string {
    return this.currentView.onViewChanging(handler, id, filterViews);
  }

  unRegisterViewChanging(id?: string): void {
    this.currentView.unRegisterViewChanging(id);
  }

  onViewChanged(filterViews?: OxViewFilter): Observable<OxViewChange> {
    return this.currentView.onViewChanged(filterViews);
  }

  onBindingChanged(): Observable<OxBindingChange> {
    return this.currentView.onBindingChanged();
  }

  /** Lets the current view change without asking handlers or announcing the view. */
  disableViewChangeEvents(disabled: boolean): void {
    this.currentView.areEventsDisabled = disabled;
  }

  resetCurrentBinding(): void {
    this.currentView.resetCurrentBinding();
  }

  /** Keeps the user from editing in the shell's current view, or lets him again. */
  setOxViewReadOnly(readonly: boolean): void {
    const viewService = this.sharedService.viewService as OxViewServicePort | undefined;
    const view = viewService?.model.view?.componentInstance;
    if (view) {
      view.readonly = readonly;
    }
  }

  setCurrentComponent(component?: OxBoundControlPort): void {
    this.currentView.setCurrentComponent(component);
  }

  getCurrentComponent(): OxBoundControlPort | undefined {
    return this.currentView.getCurrentComponent();
  }

  getPreviousComponent(): OxBoundControlPort | undefined {
    return this.currentView.getPreviousComponent();
  }

  /** Forgets a control that is going away. */
  checkOnDestroy(component: OxBoundControlPort): void {
    this.currentView.forgetComponent(component);
  }

  /** Runs one of the user's actions in its turn; see the queue. */
  runUIChangeEvent(event: OxUIChangeEvent, action: (cancelled: boolean) => OxAnswer | void): void {
    this.queue.run(event, action);
  }

  /** Queues an action whose owner completes it. */
  addUIChangeEvent(event: OxUIChangeEvent): Observable<OxUIChangeEvent> {
    return this.queue.addEvent(event);
  }

  completeUIChangeEvent(event: OxUIChangeEvent, cancelled: boolean): void {
    event.cancelled = cancelled;
    this.queues.forEach((queue) => queue.completeEvent(event));
  }

  completeUIChangeEventById(id: string, cancelled: boolean): void {
    this.queues.forEach((queue) => queue.completeEventById(id, cancelled));
  }

  /**
   * Queues an action and tells how it ended. The process is given whether it must not happen, and
   * refuses by the result false; without a process the event only waits for its turn.
   */
  addUIChangeEventWithProcess(
    event: OxUIChangeEvent,
    process?: (cancelled: boolean) => Observable<unknown>,
  ): Observable<unknown> {
    const results = new ReplaySubject<unknown>(1);
    this.addUIChangeEvent(event).subscribe(({ cancelled = false }) =>
      whenAnswered(
        () => (process ? process(cancelled) : !cancelled),
        (result) => {
          this.completeUIChangeEvent(event, result === false);
          results.next(result);
          results.complete();
        },
      ),
    );
    return results.asObservable();
  }

  hasUIChangeEvent(eventType: string): boolean {
    return this.queue.queue.some((event) => event.eventType === eventType);
  }

  protected override dataToStore(key: string): unknown {
    return this.viewData(key);
  }

  protected override storeToData(key: string, content: unknown): void {
    this.add(key, content as OxDataRow[]);
  }

  protected commitItem(view: OxDataView): void {
    view.commit();
  }

  protected rollbackItem(view: OxDataView): void {
    view.rollback();
  }

  private get queues(): OxCancellableEventQueue[] {
    return [this.mainQueue, ...this.sideBarQueues];
  }

  /** The queue that takes new actions. */
  private get queue(): OxCancellableEventQueue {
    return (
      (this.isSideBarOpen && this.sideBarQueues[this.sideBarQueues.length - 1]) || this.mainQueue
    );
  }

  private find(view: OxViewOrId): OxDataView | undefined {
    return typeof view === 'string' ? this.view(view) : view;
  }

  private register(view: OxDataView, isNewDataView: boolean): void {
    this.data.set(this.getKey(view.id), view);
    view.inTransaction(true, this);
    for (const other of this.views()) {
      if (other.hasRulesFor(view)) {
        view.addExternalDataRowRuleView(other.id);
      }
    }
    view.broadcastViewAdded(isNewDataView);
  }

  private writeValue(event: OxBindingEvent): void {
    const view = this.view(event);
    const isLive = OxDataViewModelService.current === this;
    const isWrite = event.event === OxBindingEventType.ValueChanging;
    if (isLive && isWrite && view?.options.bindingEvents === true && event.column) {
      view.setControlValueChanging(event.column, event);
    }
  }

  /** Gives an open right side bar a queue of its own; once it is closed, that one only runs out. */
  private followSideBar(): void {
    const { oxEventSvc } = this.sharedService;
    const isRight = (sideBar?: SideBar) => sideBar?.position === 'right';
    oxEventSvc.on<SideBar>(OxEvents.SidebarOpened).subscribe((sideBar) => {
      if (isRight(sideBar) && !this.isSideBarOpen) {
        const running = this.sideBarQueues.filter((queue) => queue.queue.length);
        this.sideBarQueues = [...running, new OxCancellableEventQueue()];
        this.isSideBarOpen = true;
      }
    });
    oxEventSvc.on<SideBar>(OxEvents.SidebarClosed).subscribe((sideBar) => {
      if (isRight(sideBar)) {
        this.isSideBarOpen = false;
      }
    });
  }
}
