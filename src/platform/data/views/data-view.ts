import { merge, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { Injectable } from '@angular/core';
import type { OnDestroy } from '@angular/core';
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
import type { OxRowRuleAction } from '../rules/row-rule-actions';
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
import type { OxCopyCallback } from '../tables/tracked-table';
import { OxCurrentRow } from './current-row';
import type { OxRowChange, OxRowChangeResult } from './current-row';
import type { OxDataViewOptions } from './data-view-options';
import { OxDataViewRows } from './data-view-rows';
import type { OxRowOrIndex } from './data-view-rows';
import { OxParentLink } from './parent-link';
import { setParentRelationFilter } from './parent-relation';
import type {
  OxParentRelation,
  OxParentRelationOptions,
  OxParentRelationSource,
} from './parent-relation';
import { OxShownRows } from './shown-rows';
import { OxViewEvents } from './view-events';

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
    this,
    this.parentLink,
    this.dataFilter,
    (rows, formerRows) => this.current.follow(rows, formerRows),
  );
  private readonly events = new OxViewEvents(this, this.shownRows, this.current);

  private isMember = false;
  private dataModel?: OxDataModelPort;
  private isClearing = false;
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
    const { rows, isBuilding } = this.shownRows;
    const hasCurrentRow = this.current.index >= 0;
    if (hasCurrentRow !== rows.length > 0 && !isBuilding && !this.events.isTelling) {
      this.current.moveTo(rows.length ? 0 : -1, { silent: true });
    }
    return rows;
  }

  /** The index of the current row, -1 for none. Setting it proposes the row, see `trySetRow`. */
  get row(): number {
    return this.shownRows.rows.length ? this.current.index : -1;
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
      ).subscribe(() => this.events.tellOfFilterChange()),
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
      table
        .onTableChanges()
        .subscribe((change) => this.events.createBindingEventFromTableChange(change)),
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
    this.clearRows(this.shownRows.rows);
  }

  /** Removes rows without a trace, and without telling of current rows on the way. */
  clearRows(rows: readonly OxDataRow[]): void {
    const wasClearing = this.isClearing;
    this.isClearing = true;
    this.table.clearData([...rows], this.viewId);
    this.isClearing = wasClearing;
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
    return adjust ? this.dataRow(index) : this.shownRows.rows[index ?? this.current.index];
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
    const { toldIndex } = this.current;
    const isCurrent = index === this.row;
    // A first row may be at its place, but nobody knows of it yet.
    const oldRow = isCurrent ? toldIndex : this.row;
    const proposedChange = { row: index, oldRow, dataView: this };
    if (!this.canMoveTo(index) || (isCurrent && index === toldIndex && !force)) {
      return of({ cancelled: false, proposedChange });
    }
    const record = this.shownRows.rows[index];
    this.events.publish({ event: OxBindingEventType.RowChanging, row: index, oldRow });
    return this.current.propose(proposedChange, record, () => this.shownRows.rows, force);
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

  /**
   * Lets the rows shown be put into another order, which holds until they are worked out anew. The
   * current row stays the same record, and nobody is told.
   */
  arrange(arrangeRows: (rows: OxDataRow[]) => void): void {
    const { data, curDataRow } = this;
    arrangeRows(data);
    this.current.reset(curDataRow ? data.indexOf(curDataRow) : -1);
  }

  /** Builds the rows again. */
  resetViewData(adjust = true): void {
    this.shownRows.refresh();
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
    const { choiceCount } = this.current;
    const context = { dataviewId: this.viewId, setCurrentRow };
    const index = this.table.addRow(row, false, position, preventFocus, context);
    const newRow = index === undefined ? undefined : this.tableData[index];
    const place = newRow ? this.shownRows.rows.indexOf(newRow) : -1;
    // A listener that has chosen another row meanwhile knows better.
    if (place >= 0 && setCurrentRow && this.current.choiceCount === choiceCount) {
      this.row = place;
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
    const wasEmpty = this.shownRows.areBuilt && !this.shownRows.rows.length;
    if (this.parentLink.set(parent, relation, options)) {
      this.subscriptions.addByKey(
        'parent-child',
        this.parentLink
          .onParentRowChanged()
          .subscribe(() =>
            this.events.tellOfParentChange(this.parentLink.isSameParent, this.parentLink.isSilent),
          ),
      );
    }
    if (this.shownRows.areBuilt) {
      // There is nothing to tell of a view that stays empty.
      this.events.tellOfParentChange(wasEmpty, false);
    }
  }

  setParentRelationFilter(relations: OxParentRelation[], filter: OxRowMatcher): void {
    setParentRelationFilter(relations, filter);
  }

  /** Lets the view follow its parent without moving its own current row and without events. */
  silentResetUponParentChange(silent: boolean): void {
    this.parentLink.isSilent = silent;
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

  /** Removes the rows that belonged to removed parent rows, in the way that these were removed. */
  deleteChildRecords(change: OxTableChange): void {
    this.parentLink.removeRowsWith(change);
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

  /** Whether one of the view's rules that hold has such an action. */
  isAskedByRules(action: OxRowRuleAction): boolean {
    return this.rowRules.asksFor(action);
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
    this.events.publish({ event: OxBindingEventType.ViewAdded, isNewDataView });
  }

  broadcastBindingEvents(events: readonly OxBindingEvent[]): void {
    events.forEach((event) => this.broadcastBindingEvent(event));
  }

  private canMoveTo(index: number): boolean {
    return index < this.shownRows.rows.length;
  }

  private onRowMoved(oldRow: number): void {
    if (this.current.index >= 0) {
      this.rowRules.forgetResults();
    }
    if (!this.isClearing) {
      this.events.publish({ event: OxBindingEventType.RowChanged, oldRow });
    }
  }

  private childViews(): OxDataView[] {
    const views = this.getDataModel()?.views() ?? [];
    return views.filter((view) => view.parentLink.isChildOf(this));
  }

  private matcherOf(criteria: OxCriteriaSource): OxRowMatcher {
    this.matcher ??= new OxRowMatcher(this);
    this.matcher.set(criteria);
    return this.matcher;
  }
}
