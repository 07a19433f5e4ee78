import { Observable, Subject, merge, of } from 'rxjs';
import { Injectable } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { OxBindingSourceType, OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { isNullOrUndefinedOrEmpty } from '@platform/core/utils/types';
import { OxBindingEventType } from './binding-event';
import type { OxBindingEvent } from './binding-event';
import { OxBindingEventService } from './binding-event-service';
import { OxBindingService } from './binding-service';
import { OxCancellableHandler } from './cancellable-handler';
import type { OxCancellableHandlerEntry } from './cancellable-handler';
import type { OxCriteriaSource } from './criteria';
import type { OxCriteriaSort } from './criteria-sort';
import { whenDecided } from './data-layer';
import type { OxDataModelPort } from './data-layer';
import type { OxDataRow } from './data-row';
import { OxDataTable } from './data-table';
import type { OxDataViewOptions } from './data-view-options';
import {
  findDescendants,
  parentColumnsOf,
  readRelation,
  setParentRelationFilter,
} from './parent-relation';
import type {
  OxParentRelation,
  OxParentRelationOptions,
  OxParentRelationSource,
} from './parent-relation';
import { OxRowMatcher } from './row-matcher';
import type { OxRowRuleBuilder } from './row-rule-builder';
import { OxRowRuleExecution } from './row-rule-execution';
import type {
  OxDataRowRuleState,
  OxGridRowRuleState,
  OxRowRuleClassMap,
  OxRowRuleReport,
} from './row-rule-execution';
import { describeTableChange } from './table-change-event';
import type { OxColumnChange, OxColumnMeta, OxTableChange, OxTableMeta } from './table-change';
import type { OxCommitKind, OxCopyCallback } from './tracked-table';
import { viewKey } from './view-key';
import type { OxColumnChangeCallback } from './writable-table';

/** A change of a view's current row, proposed or done. */
export interface OxRowChange {
  row: number;
  oldRow: number;
  dataView: OxDataView;
}

export interface OxRowChangeResult {
  cancelled: boolean;
  proposedChange: OxRowChange;
}

/** A row record, or its index among the rows that a view shows. */
type RowOrIndex = OxDataRow | number;

const defaultOptions: OxDataViewOptions = { bindingEvents: true };

/**
 * A named window over a table: it shows the rows that belong to its parent's current row and satisfy
 * its filter, in the order of its sort, and has a current row of its own. Row arguments count the
 * rows that the view shows; without one the current row is meant.
 *
 * Reading the rows settles the current row: a view with rows has one.
 */
@Injectable()
export class OxDataView implements OnDestroy {
  /** Whether deletions also reach child views over the same table. */
  allowRecursiveChildDelete = false;
  isSystemView?: boolean;
  confirmChanges?: boolean;
  serverTable?: unknown;

  private viewId = '';
  private name = '';
  private dataTable?: OxDataTable;
  private vOptions: OxDataViewOptions = { ...defaultOptions };
  private viewRow = -1;
  /** The rows as last built; missing until they are read again. */
  private viewData?: OxDataRow[];
  private readonly dataFilter = new OxRowMatcher(this);
  private matcher?: OxRowMatcher;

  private readonly dataParentFilter = new OxRowMatcher(this);
  private parentDataView?: OxDataView | string;
  private parentRelation: OxParentRelation[] = [];
  private parentRelationOptions: OxParentRelationOptions = { recursive: false };
  private currentParentDataRow?: OxDataRow;
  private isSilentOnParentChange = false;

  private isMember = false;
  private dataModel?: OxDataModelPort;
  private areRowEventsDisabled = false;
  private isClearing = false;
  /** While an event is published, reading the rows doesn't move the current row. */
  private isPublishing = false;
  private readonly rowChanging = new OxCancellableHandler<OxRowChange>();
  private readonly rowChanges = new Subject<OxRowChange>();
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

  get metaTable(): OxTableMeta | undefined {
    return this.dataTable?.metaTable;
  }

  get columns(): Record<string, OxColumnMeta> | undefined {
    return this.dataTable?.columns;
  }

  /** The rows shown; the same list until they change. */
  get data(): OxDataRow[] {
    const rows = this.builtRows();
    if (!this.isPublishing && this.viewRow < 0 !== !rows.length) {
      this.moveTo(rows.length ? 0 : -1, { silent: true });
    }
    return rows;
  }

  get tableData(): OxDataRow[] {
    return this.dataTable?.data ?? [];
  }

  get count(): number {
    return this.data.length;
  }

  get lastRowIndex(): number {
    return this.count - 1;
  }

  /** The index of the current row, -1 for none. Setting it proposes the row, see `trySetRow`. */
  get row(): number {
    if (!this.builtRows().length) {
      this.viewRow = -1;
    }
    return this.viewRow;
  }

  set row(row: number) {
    this.setRow(row);
  }

  get curDataRow(): OxDataRow | undefined {
    return this.dataRow();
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
      table.addHolder(this);
      formerTable?.removeHolder(this);
    }
    this.viewData = undefined;
    this.viewRow = table.count ? 0 : -1;
    this.subscriptions.addByKey(
      'table',
      table.onTableChanges().subscribe((change) => {
        this.checkOnParentDelete(change);
        this.createBindingEventFromTableChange(change);
      }),
    );
  }

  /** Stops the view: it follows nothing until it is initialized again. */
  release(): void {
    this.subscriptions.unsubscribe();
    this.rowRules.release();
    this.matcher = undefined;
    this.viewData = undefined;
    this.rowChanging.unregister();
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
    this.viewRow = -1;
  }

  /** Removes the rows that the view shows, without recording them as deleted. */
  clearViewData(): void {
    this.clearRows(this.builtRows());
  }

  /** Removes one row without recording it as deleted. Returns its table index, or -1. */
  clearDataRow(row: RowOrIndex = this.row, silent = false): number {
    const index = this.getTableRowIndex(row);
    return index < 0 ? -1 : this.table.clearDataRow(index, silent);
  }

  getData(): OxDataRow[] {
    return this.data;
  }

  hasData(): boolean {
    return this.count > 0;
  }

  dataRow(index?: number): OxDataRow | undefined {
    const rows = this.data;
    return rows[index ?? this.viewRow];
  }

  /** Like `dataRow`; with `adjust` false the read leaves the current row as it is. */
  getDataRow(index?: number, adjust = true): OxDataRow | undefined {
    return adjust ? this.dataRow(index) : this.builtRows()[index ?? this.viewRow];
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
      this.moveTo(index, { silent: !notify, force: forceEvent });
    }
  }

  /**
   * Proposes a new current row. The stream tells, once the handlers and the hooks of the applications
   * have answered, whether one of them refused it.
   */
  trySetRow(index: number, force = false): Observable<OxRowChangeResult> {
    const proposedChange = { row: index, oldRow: this.row, dataView: this };
    if (!this.canMoveTo(index) || (index === this.viewRow && !force)) {
      return of({ cancelled: false, proposedChange });
    }
    this.publish({ event: OxBindingEventType.RowChanging, row: index, oldRow: this.viewRow });
    const record = this.builtRows()[index];
    return new Observable((subscriber) =>
      this.decide(proposedChange, (accepted) => {
        // While the handlers took their time the record may have moved, or left the view.
        const place = record ? this.builtRows().indexOf(record) : index;
        const isPossible = accepted && (place >= 0 || !record);
        if (isPossible) {
          this.moveTo(place, { force });
        }
        subscriber.next({ cancelled: !isPossible, proposedChange });
        subscriber.complete();
      }),
    );
  }

  /** Registers a handler that may refuse a new current row. */
  onRowChanging(handler: OxCancellableHandlerEntry<OxRowChange>['handler'], id?: string): string {
    return this.rowChanging.onChange(handler, id);
  }

  unRegisterRowChanging(id?: string): void {
    this.rowChanging.unregister(id);
  }

  onRowChanged(): Observable<OxRowChange> {
    return this.rowChanges.asObservable();
  }

  /** Lets the current row change without asking handlers or telling the listeners of row changes. */
  disableRowChangeEvents(disabled: boolean): void {
    this.areRowEventsDisabled = disabled;
  }

  getRowIndex(
    row: RowOrIndex,
    rows: readonly OxDataRow[] = this.data,
    fallback?: (rows: readonly OxDataRow[], row: RowOrIndex) => number,
  ): number {
    let index = typeof row === 'number' ? row : rows.indexOf(row);
    if (index < 0 && fallback) {
      index = fallback(rows, row);
    }
    return index >= 0 && index < rows.length ? index : -1;
  }

  /** The place in the table of a row that the view shows, or -1. */
  getTableRowIndex(row: RowOrIndex = this.row): number {
    const record = this.data[this.getRowIndex(row)];
    return record ? this.tableData.indexOf(record) : -1;
  }

  getTableRowIndexFromViewIdx(index: number = this.row): number {
    return this.getTableRowIndex(index);
  }

  /** Builds the rows again. */
  resetViewData(adjust = true): void {
    this.viewData = undefined;
    if (adjust) {
      this.getData();
    }
  }

  findRowIndex(predicate: (row: OxDataRow) => boolean, setCurrent = false): number {
    const index = this.data.findIndex(predicate);
    if (setCurrent && index >= 0) {
      this.row = index;
    }
    return index;
  }

  findRow(predicate: (row: OxDataRow) => boolean, setCurrent = false): OxDataRow | undefined {
    return this.data[this.findRowIndex(predicate, setCurrent)];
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

  // The type of a column is known to whoever reads it.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  get<T = any>(column: string, row?: number): T | undefined {
    return this.dataRow(row)?.[column];
  }

  getValues(columns: readonly string[], row?: number): unknown[] {
    const record = this.dataRow(row);
    return columns.map((column) => record?.[column]);
  }

  /** Writes a column, unless a handler refuses it. */
  set(column: string, value: unknown, row?: number, context?: unknown): void {
    this.table.set(column, value, this.dataRow(row) ?? -1, context);
  }

  /** Writes a column and tells how it ended, through the callback or as a stream of one value. */
  setAsync(
    column: string,
    value: unknown,
    callback?: OxColumnChangeCallback,
    row?: number,
    context?: unknown,
  ): Observable<OxColumnChange> | undefined {
    return this.table.setAsync(column, value, callback, this.dataRow(row) ?? -1, context);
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
      ({ row, cancelled }) => {
        // A control that takes its value back meanwhile shows the row that is current now.
        const record = cancelled ? this.dataRow() : this.tableData[row];
        event.callback?.(record?.[column], cancelled);
      },
      event.context,
    );
  }

  /** Adds a row to the table. Returns its view index, -1 when the view doesn't show it. */
  addRow(row: OxDataRow, setCurrentRow = false, position?: number, preventFocus?: boolean): number {
    const context = { dataviewId: this.viewId, setCurrentRow };
    const index = this.table.addRow(row, false, position, preventFocus, context);
    return index === undefined ? -1 : this.data.indexOf(this.tableData[index]);
  }

  /** Deletes a row. Returns the table index that it had, or -1. */
  deleteRow(row: RowOrIndex = this.row): number {
    const index = this.getTableRowIndex(row);
    return index < 0 ? -1 : this.table.deleteRow(index);
  }

  replaceRow(row: RowOrIndex, newRow: OxDataRow): void {
    const index = this.getTableRowIndex(row);
    if (index >= 0) {
      this.table.replaceRow(index, newRow);
    }
  }

  /**
   * Moves a row to another index by trading the values of the column that the view is sorted by with
   * each neighbour on the way. Returns the new index.
   */
  updateSequence(column: string, fromIndex: number, toIndex: number): number {
    const moved = this.dataRow(fromIndex);
    const step = Math.sign(toIndex - fromIndex);
    if (!moved || !this.dataRow(toIndex)) {
      return -1;
    }
    for (let index = fromIndex; index !== toIndex; index += step) {
      const value = this.get(column, index);
      const neighbourValue = this.get(column, index + step);
      this.set(column, value, index + step);
      this.set(column, neighbourValue, this.data.indexOf(moved));
    }
    this.row = toIndex;
    return toIndex;
  }

  loadingIndicator(fallback: boolean): boolean {
    return this.dataTable?.options.loadingIndicator ?? fallback;
  }

  /** Builds the rows and evaluates the rules again. */
  refresh(): void {
    this.resetViewData();
    this.rowRules.refresh();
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
    this.parentDataView = parent;
    this.parentRelationOptions = options;
    const relations = readRelation(relation);
    if (relations.length) {
      this.parentRelation = relations;
      this.setParentRelationFilter(relations, this.dataParentFilter);
      this.subscriptions.addByKey('parent-child', this.followParent());
    }
    if (this.viewData?.length) {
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
    return this.getParentDataView()?.dataRow();
  }

  getParentDataViewId(): string | undefined {
    return typeof this.parentDataView === 'string' ? this.parentDataView : this.parentDataView?.id;
  }

  getParentDataView(): OxDataView | undefined {
    return typeof this.parentDataView === 'string'
      ? this.getDataView(this.parentDataView)
      : this.parentDataView;
  }

  executeRecursiveFilter(rows: OxDataRow[], parentRow: OxDataRow | undefined): OxDataRow[] {
    return findDescendants(this.dataParentFilter, rows, parentRow);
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
    if (!isRemoval(change) || !this.dataParentFilter.hasConditions() || isOwnTable) {
      return;
    }
    if (change.action === OxDataTableChangeKind.load) {
      if (!change.table.count && this.tableData.length) {
        this.clearRows(this.tableData);
      }
      return;
    }
    const [parentRow] = change.changedData;
    const children = parentRow ? this.findChildRows(parentRow) : [];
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

  /** Brings rows and current row up to date with the table, and tells what that means for the view. */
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
    const isNew = this.viewData === undefined && this.viewRow < 0;
    const oldRows = isNew ? [] : this.builtRows();
    const oldRow = oldRows[this.viewRow] ? this.viewRow : -1;
    const isRebuilt =
      action !== OxDataTableChangeKind.modify || this.isFilterColumn(columnChange?.column);
    if (isRebuilt) {
      this.viewData = undefined;
    }
    const rows = this.builtRows();
    const { viewId } = this;
    const effect = describeTableChange(change, { viewId, oldRows, oldRow, rows, isRebuilt });
    if (!effect) {
      this.viewRow = oldRow;
      return;
    }
    // The listeners find the view as it is about to be.
    this.viewRow = Math.max(effect.event.row, effect.row);
    this.publish({ oldRow, oldRowCount: oldRows.length, currentRow: false, ...effect.event });
    this.viewRow = oldRow;
    if (effect.announceRowChanging && effect.row !== oldRow) {
      this.publish({ event: OxBindingEventType.RowChanging, row: effect.row, oldRow });
    }
    this.moveTo(effect.row, { silent: !effect.notify });
    if (effect.proposedRow !== undefined) {
      this.row = effect.proposedRow;
    }
  }

  /** The rows, built when needed, without a look at the current row. */
  private builtRows(): OxDataRow[] {
    if (!this.viewData) {
      // A filter may ask for this very view: it then finds the rows of the table.
      this.viewData = [...this.tableData];
      this.viewData = this.filterRows(this.viewData);
    }
    return this.viewData;
  }

  private filterRows(tableRows: OxDataRow[]): OxDataRow[] {
    let rows = tableRows;
    if (this.parentDataView && this.dataParentFilter.hasConditions()) {
      const parentRow = this.parentDataRow();
      this.currentParentDataRow = parentRow;
      if (this.parentRelationOptions.recursive) {
        rows = this.dataParentFilter.sort.execute(this.executeRecursiveFilter(rows, parentRow));
      } else {
        this.dataParentFilter.setVariable('parent', parentRow ?? {});
        rows = this.dataParentFilter.execute(rows);
      }
    }
    return this.isFilteredOrSortedView() ? this.dataFilter.execute(rows) : rows;
  }

  private isFilterColumn(column = ''): boolean {
    const name = column.toLowerCase();
    const isSame = (other = '') =>
      OxBindingService.parseBindingColumn(other).toLowerCase() === name;
    return (
      this.isFilteredOrSortedView() &&
      (this.dataFilter.getColumns().some(isSame) ||
        this.dataFilter.getValueBindings().some((binding) => isSame(binding.column)))
    );
  }

  private onFilterChange(): void {
    if (!this.viewData) {
      return;
    }
    const { viewData: oldRows, viewRow: oldRow } = this;
    const currentRow = oldRows[oldRow];
    this.viewData = undefined;
    const rows = this.data;
    if (currentRow) {
      this.viewRow = rows.length ? Math.max(rows.indexOf(currentRow), 0) : -1;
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

  private decide(change: OxRowChange, done: (accepted: boolean) => void): void {
    if (this.areRowEventsDisabled) {
      done(true);
      return;
    }
    this.rowChanging.invoke(change, (_, accepted) => {
      const activity = this.getDataModel()?.getDataModelActivity();
      if (accepted && activity) {
        whenDecided(activity, activity.onDataViewRowChanging(change), done);
      } else {
        done(accepted);
      }
    });
  }

  /** Takes a new current row and tells everyone, without asking anyone. */
  private moveTo(index: number, { silent = false, force = false } = {}): void {
    const oldRow = this.viewRow;
    this.viewRow = Math.max(index, -1);
    if (this.viewRow === oldRow && !force) {
      return;
    }
    if (this.viewRow >= 0) {
      this.rowRules.forgetResults();
    }
    if (!this.isClearing) {
      this.publish({ event: OxBindingEventType.RowChanged, oldRow });
    }
    if (!silent) {
      const change = { row: this.viewRow, oldRow, dataView: this };
      if (!this.areRowEventsDisabled) {
        this.rowChanges.next(change);
      }
      this.getDataModel()?.getDataModelActivity().onDataViewRowChanged(change);
    }
  }

  /** Publishes an event with what all events of a view tell. */
  private publish(event: Partial<OxBindingEvent> & { event: OxBindingEventType }): void {
    const wasPublishing = this.isPublishing;
    const rowCount = this.builtRows().length;
    const counts = event.oldRowCount !== undefined && {
      isRowCountChanged: rowCount !== event.oldRowCount,
    };
    this.isPublishing = true;
    this.broadcastBindingEvent({
      view: this.name,
      sourceType: OxBindingSourceType.DataView,
      row: rowCount ? this.viewRow : -1,
      rowCount,
      ...counts,
      ...event,
    });
    this.isPublishing = wasPublishing;
  }

  private followParent() {
    const { RowChanged, RowDeleted, ViewLoaded, ViewAdded } = OxBindingEventType;
    return OxBindingEventService.subscribeToViewEvents(
      [RowChanged, RowDeleted, ViewLoaded, ViewAdded],
      () => [viewKey(this.getParentDataViewId() ?? '')],
      (event) => event.event !== RowDeleted || event.currentRow === true,
    ).subscribe(() => {
      if (this.parentDataRow() !== this.currentParentDataRow) {
        this.resetUponParentChange(this.isSilentOnParentChange);
      }
    });
  }

  private resetUponParentChange(silent = false): void {
    const oldRow = this.viewRow;
    this.viewData = undefined;
    if (silent) {
      this.builtRows();
      return;
    }
    this.viewRow = this.builtRows().length ? 0 : -1;
    this.publish({ event: OxBindingEventType.ViewLoaded, oldRow });
    const row = this.viewRow;
    this.viewRow = oldRow;
    this.moveTo(row, { silent: true });
  }

  private childViews(): OxDataView[] {
    const key = viewKey(this.viewId);
    const views = this.getDataModel()?.views() ?? [];
    return views.filter((view) => viewKey(view.getParentDataViewId() ?? '') === key);
  }

  /** The rows that belong to a parent row; only unsaved ones when its key is still empty. */
  private findChildRows(parentRow: OxDataRow): OxDataRow[] {
    this.dataParentFilter.setVariable('parent', parentRow);
    const rows = this.dataParentFilter.execute([...this.tableData], { doNotSort: true });
    const hasKey = this.parentRelation
      .flatMap(parentColumnsOf)
      .every((column) => !isNullOrUndefinedOrEmpty(parentRow[column]));
    return hasKey ? rows : rows.filter((row) => this.table.isRowAdded(row));
  }

  /** Removes rows without a trace, and without telling of current rows on the way. */
  private clearRows(rows: OxDataRow[]): void {
    const wasClearing = this.isClearing;
    this.isClearing = true;
    this.table.clearData([...rows], this.viewId);
    this.viewRow = -1;
    this.isClearing = wasClearing;
  }

  private matcherOf(criteria: OxCriteriaSource): OxRowMatcher {
    this.matcher ??= new OxRowMatcher(this);
    this.matcher.set(criteria);
    return this.matcher;
  }
}

function isRemoval({ action, context }: OxTableChange): boolean {
  return (
    action === OxDataTableChangeKind.delete ||
    action === OxDataTableChangeKind.clear ||
    (action === OxDataTableChangeKind.load && context?.isClearOperation === true)
  );
}
