import { merge, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { Injectable } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { OxBindingSourceType, OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent } from '../binding/binding-event';
import { OxBindingEventService } from '../binding/binding-event-service';
import { OxBindingService } from '../binding/binding-service';
import type { OxCriteriaSource } from '../criteria/criteria';
import type { OxCriteriaSort } from '../criteria/criteria-sort';
import { OxRowMatcher } from '../criteria/row-matcher';
import type { OxDataModelPort } from '../data-layer';
import type { OxCancellableHandlerEntry } from '../queue/cancellable-handler';
import type { OxRowRuleBuilder } from '../rules/row-rule-builder';
import { OxRowRuleExecution } from '../rules/row-rule-execution';
import type {
  OxDataRowRuleState,
  OxGridRowRuleState,
  OxRowRuleClassMap,
  OxRowRuleReport,
} from '../rules/row-rule-execution';
import type { OxDataRow } from '../tables/data-row';
import { OxDataTable } from '../tables/data-table';
import { isRemoval } from '../tables/table-change';
import type { OxTableChange } from '../tables/table-change';
import { describeTableChange } from '../tables/table-change-event';
import type { OxCopyCallback } from '../tables/tracked-table';
import { OxCurrentRow } from './current-row';
import type { OxRowChange, OxRowChangeResult } from './current-row';
import type { OxRowOrIndex } from './data-view-changes';
import type { OxDataViewOptions } from './data-view-options';
import { OxDataViewRows } from './data-view-rows';
import { OxParentLink } from './parent-link';
import { setParentRelationFilter } from './parent-relation';
import type {
  OxParentRelation,
  OxParentRelationOptions,
  OxParentRelationSource,
} from './parent-relation';
import { OxShownRows } from './shown-rows';

const defaultOptions: OxDataViewOptions = { bindingEvents: true };

/**
 * A named window over a table: it shows the rows that belong to its parent's current row and satisfy
 * its filter, in the order of its sort, and has a current row of its own. Row arguments count the
 * rows that the view shows; without one the current row is meant.
 *
 * Reading the rows settles the current row: a view with rows has one.
 */
@Injectable()
export class OxDataView extends OxDataViewRows implements OnDestroy {
  /** Whether deletions also reach child views over the same table. */
  allowRecursiveChildDelete = false;
  isSystemView?: boolean;
  confirmChanges?: boolean;
  serverTable?: unknown;

  private viewId = '';
  private name = '';
  private dataTable?: OxDataTable;
  private vOptions: OxDataViewOptions = { ...defaultOptions };
  private readonly dataFilter = new OxRowMatcher(this);
  private matcher?: OxRowMatcher;
  private readonly parentLink = new OxParentLink(this);
  private readonly current = new OxCurrentRow(this, (oldRow) => this.onRowMoved(oldRow));
  private readonly shownRows = new OxShownRows(
    this.parentLink,
    this.dataFilter,
    (rows, formerRows) => this.current.follow(rows, formerRows),
  );
  private isSilentOnParentChange = false;

  private isMember = false;
  private dataModel?: OxDataModelPort;
  private isClearing = false;
  /** While rows are built or an event is published, reading the rows leaves the current one. */
  private keepsRow = false;
  private readonly rowRules = new OxRowRuleExecution(this);
  private readonly subscriptions = new OxSubscriptionSink();

  get id(): string {
    return this.viewId;
  }

  /** The id without brackets, as binding events name the view. */
  get viewName(): string {
    return this.name;
  }

  get options(): OxDataViewOptions {
    return this.vOptions;
  }

  get table(): OxDataTable {
    return this.dataTable!;
  }

  get filter(): OxRowMatcher {
    return this.dataFilter;
  }

  get sort(): OxCriteriaSort {
    return this.dataFilter.sort;
  }

  /** The rows shown; the same list until they change. */
  get data(): OxDataRow[] {
    const rows = this.builtRows();
    const hasCurrentRow = this.current.index >= 0;
    if (hasCurrentRow !== rows.length > 0 && !this.keepsRow) {
      this.current.moveTo(rows.length ? 0 : -1, { silent: true });
    }
    return rows;
  }

  /** The index of the current row, -1 for none. Setting it proposes the row, see `trySetRow`. */
  get row(): number {
    return this.builtRows().length ? this.current.index : -1;
  }

  set row(row: number) {
    this.setRow(row);
  }

  /** The rules that say how rows and controls look and behave. */
  get rules(): OxRowRuleBuilder {
    return this.rowRules.builder;
  }

  get dataRowsResults(): Map<OxDataRow, OxGridRowRuleState> {
    return this.rowRules.dataRowsResults;
  }

  /** Starts the view, anew when it was in use, over rows or over a table that others may show too. */
  initialize(
    id: string,
    rowsOrTable?: OxDataRow[] | OxDataTable,
    options?: OxDataViewOptions,
  ): void {
    this.release();
    this.vOptions = { ...defaultOptions, ...options };
    this.viewId = id;
    this.name = OxBindingService.parseBinding(id, true).view;
    const { tableId, tableOptions, metaTable, filter, sort } = this.vOptions;
    let table = rowsOrTable;
    if (!(table instanceof OxDataTable)) {
      table = new OxDataTable();
      table.initialize(tableId ?? id, (rowsOrTable as OxDataRow[] | undefined) ?? [], tableOptions);
    }
    this.showTable(table);
    if (metaTable) {
      table.metaTable = metaTable;
    }
    if (filter !== undefined) {
      this.dataFilter.set(filter);
    }
    if (sort) {
      this.sort.set(sort);
    }
    this.subscriptions.add(
      merge(
        this.dataFilter.onCriteriaChange(),
        this.sort.onCriteriaChange(),
        this.dataFilter.getVariables().onChange(),
      ).subscribe(() => this.onFilterChange()),
    );
  }

  /** Shows another table's rows, without touching either table. */
  showTable(table: OxDataTable): void {
    if (table !== this.dataTable) {
      const formerTable = this.dataTable;
      this.dataTable = table;
      table.addHolder();
      formerTable?.removeHolder();
    }
    this.shownRows.clear();
    this.current.reset(table.count ? 0 : -1);
    this.subscriptions.addByKey(
      'removals',
      table.onRowsRemoved().subscribe((change) => this.checkOnParentDelete(change)),
    );
    this.subscriptions.addByKey(
      'table',
      table.onTableChanges().subscribe((change) => this.createBindingEventFromTableChange(change)),
    );
  }

  /** Stops the view: it follows nothing until it is initialized again. */
  release(): void {
    this.rowRules.release();
    this.subscriptions.unsubscribe();
    this.matcher = undefined;
    this.shownRows.clear();
    this.current.handlers.unregister();
  }

  ngOnDestroy(): void {
    this.release();
  }

  /** Whether the view belongs to a data model, and thus publishes what happens; may be set first. */
  inTransaction(isMember?: boolean, model?: OxDataModelPort): boolean {
    if (isMember !== undefined) {
      this.isMember = isMember;
      this.dataModel = (isMember && model) || this.dataModel;
    }
    return this.isMember;
  }

  getDataModel(): OxDataModelPort | undefined {
    return this.isMember ? this.dataModel : undefined;
  }

  /** Another view of the same model. */
  getDataView(id: string): OxDataView | undefined {
    return this.getDataModel()?.view(id);
  }

  load(rows: OxDataRow[]): void {
    this.table.load(rows);
  }

  /** Loads the given rows, or none, and leaves the view without a current row until it is read. */
  clear(rowsOrTable?: OxDataRow[] | OxDataTable): void {
    this.table.load(
      rowsOrTable instanceof OxDataTable ? [...rowsOrTable.data] : (rowsOrTable ?? []),
    );
    if (this.current.index <= 0) {
      // Unless a listener has chosen another row meanwhile.
      this.current.reset(-1);
    }
  }

  /** Removes the rows that the view shows, without recording them as deleted. */
  clearViewData(): void {
    this.clearRows(this.builtRows());
  }

  /** Removes one row without recording it as deleted. Returns its table index, or -1. */
  clearDataRow(row: OxRowOrIndex = this.row, silent = false): number {
    const index = this.getTableRowIndex(row);
    return index < 0 ? -1 : this.table.clearDataRow(index, silent);
  }

  dataRow(index?: number): OxDataRow | undefined {
    const rows = this.data;
    return rows[index ?? this.current.index];
  }

  /** Like `dataRow`; with `adjust` false the read leaves the current row as it is. */
  getDataRow(index?: number, adjust = true): OxDataRow | undefined {
    return adjust ? this.dataRow(index) : this.builtRows()[index ?? this.current.index];
  }

  /**
   * Makes a row the current one, -1 for none; indexes beyond the rows are ignored. Handlers may refuse
   * it unless it is forced. `forceEvent` publishes the row also when it is current already, `notify`
   * tells the listeners of `onRowChanged` of a forced change as well.
   */
  setRow(index: number, force = false, forceEvent = false, notify = false): void {
    if (!force) {
      this.trySetRow(index).subscribe();
    } else if (this.canMoveTo(index)) {
      this.current.moveTo(index, { silent: !notify, force: forceEvent });
    }
  }

  /**
   * Proposes a new current row. The stream tells, once the handlers and the hooks of the applications
   * have answered, whether one of them refused it.
   */
  trySetRow(index: number, force = false): Observable<OxRowChangeResult> {
    const isKnown = index === this.row && index === this.current.toldIndex;
    const oldRow = this.current.toldIndex;
    const proposedChange = { row: index, oldRow, dataView: this };
    if (!this.canMoveTo(index) || (isKnown && !force)) {
      return of({ cancelled: false, proposedChange });
    }
    const record = this.builtRows()[index];
    this.publish({ event: OxBindingEventType.RowChanging, row: index, oldRow });
    return this.current.propose(proposedChange, record, () => this.builtRows(), force);
  }

  /** Registers a handler that may refuse a new current row. */
  onRowChanging(handler: OxCancellableHandlerEntry<OxRowChange>['handler'], id?: string): string {
    return this.current.handlers.onChange(handler, id);
  }

  unRegisterRowChanging(id?: string): void {
    this.current.handlers.unregister(id);
  }

  onRowChanged(): Observable<OxRowChange> {
    return this.current.changes.asObservable();
  }

  /** Lets the current row change without asking handlers or telling the listeners of row changes. */
  disableRowChangeEvents(disabled: boolean): void {
    this.current.areEventsDisabled = disabled;
  }

  /** Builds the rows again. */
  resetViewData(adjust = true): void {
    this.shownRows.refresh();
    this.shownRows.told = this.builtRows();
    if (adjust) {
      this.getData();
      this.current.tell({ silent: true });
    }
  }

  match(criteria: OxCriteriaSource): OxDataRow[] {
    return this.matcherOf(criteria).match();
  }

  matchFirst(criteria: OxCriteriaSource): OxDataRow | undefined {
    return this.matcherOf(criteria).matchFirst();
  }

  matchFirstRowIndex(criteria: OxCriteriaSource): number {
    return this.matcherOf(criteria).matchFirstRowIndex();
  }

  /**
   * Writes what a control asks for into the record that was edited, and calls the control back with
   * the value that it is to show.
   */
  setControlValueChanging(column: string, event: OxBindingEvent): void {
    if (event.event !== OxBindingEventType.ValueChanging) {
      return;
    }
    const target = event.dataRow ?? this.dataRow();
    this.table.asyncSetColumnValue(
      column,
      event.value,
      target ?? -1,
      ({ cancelled }) => {
        // When its record is gone, a control shows the row that is current now.
        const record = (target && this.table.presentRow(target)) ?? this.dataRow();
        event.callback?.(record?.[column], cancelled);
      },
      event.context,
    );
  }

  /** Adds a row to the table. Returns its view index, -1 when the view doesn't show it. */
  addRow(row: OxDataRow, setCurrentRow = false, position?: number, preventFocus?: boolean): number {
    const currentRow = this.getDataRow(undefined, false);
    const context = { dataviewId: this.viewId, setCurrentRow };
    const index = this.table.addRow(row, false, position, preventFocus, context);
    const newRow = index === undefined ? undefined : this.tableData[index];
    // A listener that has chosen another row meanwhile knows better.
    const isUntouched = [currentRow, newRow].includes(this.getDataRow(undefined, false));
    if (newRow && setCurrentRow && isUntouched) {
      this.row = this.builtRows().indexOf(newRow);
    }
    return newRow ? this.data.indexOf(newRow) : -1;
  }

  /** Builds the rows and evaluates the rules again. */
  refresh(): void {
    this.resetViewData();
    this.rowRules.refresh();
  }

  /** Copies of the deleted rows; none, when asked, while rows of the parent are deleted as well. */
  getDeletedClonedRows(
    withOriginals = false,
    markRowMod = false,
    skipWhenParentDeleted = false,
    callback?: OxCopyCallback,
  ): OxDataRow[] {
    const { parentView, hasConditions } = this.parentLink;
    return skipWhenParentDeleted && hasConditions && parentView?.hasDeleted
      ? []
      : this.table.getDeletedClonedRows(withOriginals, markRowMod, callback);
  }

  isFilteredOrSortedView(): boolean {
    return this.shownRows.areFilteredOrSorted;
  }

  filterByView(rows: OxDataRow[], onlyView: boolean): OxDataRow[] {
    if (!onlyView || !(this.isFilteredOrSortedView() || this.parentLink.hasConditions)) {
      return rows;
    }
    const shown = new Set(this.data);
    return rows.filter((row) => shown.has(row));
  }

  /**
   * Makes the view show only the rows that belong to the current row of another view, and follow that
   * row. The relation holds until it is set anew.
   */
  setParent(
    parent: OxDataView | string | undefined,
    relation: OxParentRelationSource | undefined,
    options: OxParentRelationOptions = { recursive: false },
  ): void {
    if (!parent || !relation) {
      return;
    }
    if (this.parentLink.set(parent, relation, options)) {
      this.subscriptions.addByKey(
        'parent-child',
        this.parentLink
          .onParentRowChanged()
          .subscribe(() => this.resetUponParentChange(this.isSilentOnParentChange)),
      );
    }
    if (this.shownRows.areBuilt && this.builtRows().length) {
      this.resetUponParentChange();
    }
  }

  setParentRelationFilter(relations: OxParentRelation[], filter: OxRowMatcher): void {
    setParentRelationFilter(relations, filter);
  }

  /** Lets the view follow its parent without moving its own current row and without events. */
  silentResetUponParentChange(silent: boolean): void {
    this.isSilentOnParentChange = silent;
  }

  parentDataRow(): OxDataRow | undefined {
    return this.parentLink.parentRow;
  }

  getParentDataViewId(): string | undefined {
    return this.parentLink.parentId;
  }

  getParentDataView(): OxDataView | undefined {
    return this.parentLink.parentView;
  }

  /** The rows below a parent row, down to the last descendant. */
  executeRecursiveFilter(rows: OxDataRow[], parentRow: OxDataRow | undefined): OxDataRow[] {
    return this.parentLink.findDescendants(rows, parentRow);
  }

  /** Lets a removal from this view's table take the rows of the child views with it. */
  checkOnParentDelete(change: OxTableChange): void {
    if (isRemoval(change)) {
      this.childViews().forEach((view) => view.deleteChildRecords(change));
    }
  }

  /** Removes the rows that belonged to the removed parent row, in the way that it was removed. */
  deleteChildRecords(change: OxTableChange): void {
    const isOwnTable = change.table === this.dataTable && !this.allowRecursiveChildDelete;
    if (!isRemoval(change) || !this.parentLink.hasConditions || isOwnTable) {
      return;
    }
    this.table.joinBatchOf(change.table);
    if (change.action === OxDataTableChangeKind.load) {
      if (!change.table.count && this.tableData.length) {
        this.clearRows(this.tableData);
      }
      return;
    }
    const [parentRow] = change.changedData;
    const children = parentRow ? this.parentLink.findChildren(this.tableData, parentRow) : [];
    if (change.action === OxDataTableChangeKind.clear) {
      if (children.length) {
        this.clearRows(children);
      }
      return;
    }
    children.forEach((row) => this.table.deleteRow(row));
  }

  commitChildDataviews(): void {
    this.childViews().forEach((view) => view.commit());
  }

  /** What the rules say about a column of the current row. */
  getDataRowRuleEvents(view: string, column?: string): OxBindingEvent[] {
    return this.rowRules.getEvents(view, column);
  }

  getDataRowRuleState(): OxDataRowRuleState {
    return this.rowRules.state;
  }

  /** Whether the view's rules act on another view. */
  hasRulesFor(view: OxDataView): boolean {
    return view !== this && this.rowRules.actsOn(view.viewName);
  }

  /** Notes that rules of another view act on this one. */
  addExternalDataRowRuleView(viewId: string): void {
    this.rowRules.addExternalView(viewId);
  }

  /** How the rules want a row to look in a grid. */
  executeRowRulesForGridRow(row: OxDataRow, classMap?: OxRowRuleClassMap): OxGridRowRuleState {
    return this.rowRules.executeForGridRow(row, classMap);
  }

  /** The same, when it has been worked out already. */
  getRowRuleActionStateForGridRow(row: OxDataRow): OxGridRowRuleState | undefined {
    return this.dataRowsResults.get(row);
  }

  isColumnHiddenByRules(row: OxDataRow, column: string): boolean {
    return this.rowRules.isColumnHidden(row, column);
  }

  getRuleResults(): OxRowRuleReport[] {
    return this.rowRules.getResults();
  }

  broadcastBindingEvent(event: OxBindingEvent): void {
    if (this.isMember && this.vOptions.bindingEvents !== false) {
      OxBindingEventService.broadcast(event);
    }
  }

  broadcastViewAdded(isNewDataView: boolean): void {
    this.publish({ event: OxBindingEventType.ViewAdded, isNewDataView });
  }

  broadcastBindingEvents(events: readonly OxBindingEvent[]): void {
    events.forEach((event) => this.broadcastBindingEvent(event));
  }

  /** Tells what a change of the table means for the rows shown. */
  private createBindingEventFromTableChange(change: OxTableChange): void {
    const { action, context, columnChange } = change;
    if (action === OxDataTableChangeKind.clear && context?.isClearOperation) {
      // The load at the end of the operation tells it all.
      return;
    }
    if (action === OxDataTableChangeKind.commit) {
      const event = { event: OxBindingEventType.Commit, isContentChanged: false };
      this.publish({ ...event, oldRow: this.row, oldRowCount: this.builtRows().length });
      return;
    }
    const { viewId } = this;
    const rows = this.builtRows();
    const oldRows = this.shownRows.told;
    const { index: row, toldIndex: oldRow } = this.current;
    const isReordered = this.shownRows.dependOn(columnChange?.column);
    const effect = describeTableChange(change, { viewId, oldRows, oldRow, rows, row, isReordered });
    this.shownRows.told = rows;
    if (!effect) {
      return;
    }
    this.current.index = effect.row;
    this.publish({ oldRow, oldRowCount: oldRows.length, currentRow: false, ...effect.event });
    if (effect.isProposed) {
      return;
    }
    // A listener may have chosen another row meanwhile, which was told then.
    if (effect.announceRowChanging && this.current.index !== this.current.toldIndex) {
      this.publish({ event: OxBindingEventType.RowChanging, oldRow });
    }
    this.current.tell({ silent: !effect.notify });
  }

  /** The rows as they are now, without a look at whether one of them is current. */
  private builtRows(): OxDataRow[] {
    const table = this.dataTable;
    return table ? this.keepRowDuring(() => this.shownRows.read(table)) : [];
  }

  private onFilterChange(): void {
    if (!this.shownRows.areBuilt) {
      return;
    }
    const oldRows = this.builtRows();
    const oldRow = this.current.index;
    this.shownRows.refresh();
    const rows = this.builtRows();
    this.shownRows.told = rows;
    const row = rows.length ? Math.max(rows.indexOf(oldRows[oldRow]), 0) : -1;
    if (row < 0 === oldRow < 0) {
      this.current.reset(row);
    } else {
      this.current.moveTo(row, { silent: true });
    }
    this.publish({
      event: OxBindingEventType.ViewLoaded,
      oldRow,
      oldRowCount: oldRows.length,
      currentRow: false,
      isContentChanged: true,
      dataViewFilterChanged: true,
    });
  }

  private canMoveTo(index: number): boolean {
    return index < this.builtRows().length;
  }

  private onRowMoved(oldRow: number): void {
    if (this.current.index >= 0) {
      this.rowRules.forgetResults();
    }
    if (!this.isClearing) {
      this.publish({ event: OxBindingEventType.RowChanged, oldRow });
    }
  }

  /** Publishes an event with what all events of a view tell. */
  private publish(event: Partial<OxBindingEvent> & { event: OxBindingEventType }): void {
    if (!this.isMember) {
      return;
    }
    const rowCount = this.builtRows().length;
    const counts = event.oldRowCount !== undefined && {
      isRowCountChanged: rowCount !== event.oldRowCount,
    };
    this.keepRowDuring(() =>
      this.broadcastBindingEvent({
        view: this.name,
        sourceType: OxBindingSourceType.DataView,
        row: rowCount ? this.current.index : -1,
        rowCount,
        ...counts,
        ...event,
      }),
    );
  }

  private keepRowDuring<T>(work: () => T): T {
    const keptRow = this.keepsRow;
    this.keepsRow = true;
    try {
      return work();
    } finally {
      this.keepsRow = keptRow;
    }
  }

  private resetUponParentChange(silent = false): void {
    const { current } = this;
    const oldRow = current.index;
    const oldRows = this.shownRows.told;
    const isSameParent = this.parentLink.isSameParent;
    this.shownRows.refresh();
    const rows = this.builtRows();
    this.shownRows.told = rows;
    if (silent) {
      current.reset(oldRow);
    } else if (!isSameParent || !isSameList(rows, oldRows)) {
      const firstRow = rows.length ? 0 : -1;
      current.index = isSameParent ? Math.max(current.index, firstRow) : firstRow;
      this.publish({ event: OxBindingEventType.ViewLoaded, oldRow });
      current.tell({ silent: true });
    }
  }

  private childViews(): OxDataView[] {
    const views = this.getDataModel()?.views() ?? [];
    return views.filter((view) => view.parentLink.isChildOf(this));
  }

  /** Removes rows without a trace, and without telling of current rows on the way. */
  private clearRows(rows: OxDataRow[]): void {
    const wasClearing = this.isClearing;
    this.isClearing = true;
    this.table.clearData([...rows], this.viewId);
    this.isClearing = wasClearing;
  }

  private matcherOf(criteria: OxCriteriaSource): OxRowMatcher {
    this.matcher ??= new OxRowMatcher(this);
    this.matcher.set(criteria);
    return this.matcher;
  }
}

function isSameList(rows: readonly OxDataRow[], others: readonly OxDataRow[]): boolean {
  return rows.length === others.length && rows.every((row, index) => row === others[index]);
}
