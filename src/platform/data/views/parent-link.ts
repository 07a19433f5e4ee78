import type { Observable } from 'rxjs';
import { filter } from 'rxjs';
import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import { isNullOrUndefinedOrEmpty } from '@platform/core/utils/types';
import { OxBindingEventType } from '../binding/binding-event';
import { OxBindingEventService } from '../binding/binding-event-service';
import { viewKey } from '../binding/view-key';
import { OxRowMatcher } from '../criteria/row-matcher';
import type { OxDataRow } from '../tables/data-row';
import { isRemoval } from '../tables/table-change';
import type { OxTableChange } from '../tables/table-change';
import type { OxDataView } from './data-view';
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

/** Ties a data view to the current row of another one. */
export class OxParentLink {
  /** Whether the view takes the rows of another parent row without moving its own current row. */
  isSilent = false;
  private readonly matcher: OxRowMatcher;
  private parent?: OxDataView | string;
  private relations: OxParentRelation[] = [];
  private options: OxParentRelationOptions = {};
  /** The parent row for which the view's rows were worked out. */
  private builtRow?: OxDataRow;
  /** The parent row whose rows the listeners of the view know. */
  private toldRow?: OxDataRow;
  /** Whether the parent is being asked, which may have this view among its own parents. */
  private isAskingParent = false;

  constructor(private readonly view: OxDataView) {
    this.matcher = new OxRowMatcher(view);
  }

  /** Whether a relation decides about rows. */
  get hasConditions(): boolean {
    return this.matcher.hasConditions();
  }

  get parentId(): string | undefined {
    return typeof this.parent === 'string' ? this.parent : this.parent?.id;
  }

  get parentView(): OxDataView | undefined {
    return typeof this.parent === 'string' ? this.view.getDataView(this.parent) : this.parent;
  }

  get parentRow(): OxDataRow | undefined {
    return this.parentView?.dataRow();
  }

  /** Sets the parent; without any relation the former one stays in force. */
  set(
    parent: OxDataView | string,
    relation: OxParentRelationSource,
    options: OxParentRelationOptions,
  ): boolean {
    this.parent = parent;
    this.options = options;
    const relations = readRelation(relation);
    if (relations.length) {
      this.relations = relations;
      setParentRelationFilter(relations, this.matcher);
    }
    return relations.length > 0;
  }

  /** Whether the parent's current row is still the record whose rows are known, or a newer one of it. */
  get isSameParent(): boolean {
    const { parentRow, toldRow } = this;
    return (
      parentRow !== undefined &&
      toldRow !== undefined &&
      this.parentView?.table.presentRow(toldRow) === parentRow
    );
  }

  /** Whether the rows were worked out for another row than the parent's current one. */
  get isOutdated(): boolean {
    if (!this.hasConditions || this.isAskingParent) {
      return false;
    }
    this.isAskingParent = true;
    try {
      return this.parentRow !== this.builtRow;
    } finally {
      this.isAskingParent = false;
    }
  }

  /** Notes that the listeners of the view know the rows as they were worked out last. */
  markAsTold(): void {
    this.toldRow = this.builtRow;
  }

  /** Emits when another record has become the parent's current row. */
  onParentRowChanged(): Observable<unknown> {
    const { RowChanged, RowDeleted, RowReplaced, Rollback, ViewLoaded, ViewAdded } =
      OxBindingEventType;
    return OxBindingEventService.subscribeToViewEvents(
      [RowChanged, RowDeleted, RowReplaced, Rollback, ViewLoaded, ViewAdded],
      () => [this.parentId ?? ''],
      (event) => event.event !== RowDeleted || event.currentRow === true,
    ).pipe(filter(() => this.parentRow !== this.toldRow));
  }

  /** Whether it can be said of one row whether it belongs to the parent's, without the others. */
  judgesEachRow(): boolean {
    return (
      !this.parent ||
      !this.hasConditions ||
      (!this.options.recursive &&
        !this.matcher.hasSort() &&
        this.matcher.judgesEachRow() &&
        this.parentRow === this.builtRow)
    );
  }

  /** The rows that belong to the parent's current row. */
  filterRows(rows: OxDataRow[]): OxDataRow[] {
    if (!this.parent || !this.hasConditions) {
      return rows;
    }
    this.builtRow = this.parentRow;
    return this.options.recursive
      ? this.matcher.sort.execute(this.findDescendants(rows, this.builtRow))
      : this.execute(rows, this.builtRow);
  }

  findDescendants(rows: OxDataRow[], parentRow: OxDataRow | undefined): OxDataRow[] {
    return findDescendants(this.matcher, rows, parentRow);
  }

  /** Removes the rows that belonged to removed parent rows, in the way that these were removed. */
  removeRowsWith(change: OxTableChange): void {
    const { view } = this;
    const isOwnTable = change.table === view.table && !view.allowRecursiveChildDelete;
    if (!isRemoval(change) || !this.hasConditions || isOwnTable) {
      return;
    }
    view.table.joinBatchOf(change.table);
    const isDeletion = change.action === OxDataTableChangeKind.delete;
    const rows = this.findRowsOf(change);
    if (isDeletion) {
      rows.forEach((row) => view.table.deleteRow(row));
    } else if (rows.length) {
      view.clearRows(rows);
    }
  }

  isChildOf(view: OxDataView): boolean {
    return this.parentId !== undefined && viewKey(this.parentId) === viewKey(view.id);
  }

  /** The rows of the removed parent rows: all of them when the parent's table was emptied. */
  private findRowsOf({ action, table, changedData }: OxTableChange): OxDataRow[] {
    const { tableData } = this.view;
    if (action === OxDataTableChangeKind.load) {
      return table.count ? [] : tableData;
    }
    const [parentRow] = changedData;
    return parentRow ? this.findChildren(tableData, parentRow) : [];
  }

  /** The rows that go when a parent row goes: only unsaved ones while its key is still empty. */
  private findChildren(rows: OxDataRow[], parentRow: OxDataRow): OxDataRow[] {
    const children = this.execute([...rows], parentRow);
    const hasKey = this.relations
      .flatMap(parentColumnsOf)
      .every((column) => !isNullOrUndefinedOrEmpty(parentRow[column]));
    return hasKey ? children : children.filter((row) => this.view.table.isRowAdded(row));
  }

  private execute(rows: OxDataRow[], parentRow: OxDataRow | undefined): OxDataRow[] {
    this.matcher.setVariable('parent', parentRow ?? {});
    return this.matcher.execute(rows);
  }
}
