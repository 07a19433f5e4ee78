import type { OxParsedBinding } from '../binding/binding-event';
import { OxBindingService } from '../binding/binding-service';
import { viewKey } from '../binding/view-key';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataView } from '../views/data-view';
import type { OxCell, OxItemNode, OxItemOperands } from './criteria-evaluator';
import { OxDataFilter } from './data-filter';

/** The column name that stands for the number of rows a view shows. */
const rowCountColumn = '$rowCount';

/**
 * A filter that belongs to a data view: its criteria also read the current rows of other views, and
 * the variables of the view and of the data model.
 */
export class OxRowMatcher extends OxDataFilter {
  constructor(protected readonly dataView?: OxDataView) {
    super();
  }

  /** Whether the view's current row satisfies the criteria; without conditions always. */
  evaluate(): boolean {
    return this.evaluateRow(this.dataView?.dataRow());
  }

  /** Whether a row satisfies the criteria. */
  evaluateRow(row: OxDataRow | undefined): boolean {
    return this.execute([row!], { doNotSort: true }).length > 0;
  }

  /** The rows shown by the view that satisfy the criteria; none without conditions. */
  match(firstOnly = false): OxDataRow[] {
    if (firstOnly) {
      const row = this.matchFirst();
      return row ? [row] : [];
    }
    if (!this.dataView || !this.hasConditions()) {
      return [];
    }
    this.parseAndPreprocess();
    return this.dataView.data.filter((row) => this.isMatch(row));
  }

  matchFirst(): OxDataRow | undefined {
    return this.dataView?.data[this.matchFirstRowIndex()];
  }

  matchFirstRowIndex(): number {
    if (!this.dataView || !this.hasConditions()) {
      return -1;
    }
    this.parseAndPreprocess();
    return this.dataView.data.findIndex((row) => this.isMatch(row));
  }

  /** The columns of views that the criteria compare with. */
  getValueBindings(): OxParsedBinding[] {
    const bindings: OxParsedBinding[] = [];
    this.visitItems(({ criteriaItem: { valueOxBinding } }) => {
      if (valueOxBinding) {
        bindings.push(valueOxBinding);
      }
    });
    return bindings;
  }

  protected override prepareItem(node: OxItemNode): void {
    super.prepareItem(node);
    const item = node.criteriaItem;
    if (item.valueColumn) {
      item.valueOxBinding ??= OxBindingService.getColumnBinding(item.valueColumn, this.viewName);
    }
    // Another view's current row is the same for all rows of a run.
    item.argCell = this.readForeignCell(item.argOxBinding);
    item.valueCell = this.readForeignCell(item.valueOxBinding);
  }

  protected override findVariable(name: string): unknown {
    const value = super.findVariable(name);
    if (value !== undefined || !this.dataView) {
      return value;
    }
    return this.dataView.filter
      .getVariables()
      .get(name, this.dataView.getDataModel()?.variables.get(name));
  }

  protected override readsOnlyTheRow(node: OxItemNode): boolean {
    const { argColumn, argOxBinding, argCell, valueColumn, valueOxBinding, valueCell } =
      node.criteriaItem;
    const columns = [argOxBinding?.column ?? argColumn, valueOxBinding?.column ?? valueColumn];
    return (
      super.readsOnlyTheRow(node) && !argCell && !valueCell && !columns.includes(rowCountColumn)
    );
  }

  protected override readOperands(node: OxItemNode, row: OxDataRow | undefined): OxItemOperands {
    const { element, criteriaItem: item } = node;
    if (element.criteria.operator === 'fn') {
      const values = element.columns.map((column) => {
        const binding = column.indexOf('.') > 0 ? OxBindingService.parseBinding(column) : undefined;
        return (this.readForeignCell(binding) ?? this.readCell(row, binding?.column || column))
          .value;
      });
      return { result: element.callback?.(...values) ?? false };
    }
    const argument = item.argVariable
      ? {
          found: true,
          value: this.findVariable(
            element.varKeyCallback?.(row, item.argVariable) ?? item.argVariable,
          ),
        }
      : (item.argCell ?? this.readCell(row, item.argOxBinding?.column ?? item.argColumn));
    const value = item.valueColumn
      ? (item.valueCell ?? this.readCell(row, item.valueOxBinding?.column ?? item.valueColumn))
      : undefined;
    if (!argument.found || value?.found === false) {
      return { result: false };
    }
    return {
      argument: argument.value,
      value: value ? this.takeValue(node, value.value) : item.value,
    };
  }

  private get viewName(): string {
    return this.dataView?.viewName ?? '';
  }

  /** A column of another view's current row; nothing for a binding to the matcher's own view. */
  private readForeignCell(binding: OxParsedBinding | undefined): OxCell | undefined {
    if (!binding?.column || viewKey(binding.view) === viewKey(this.viewName)) {
      return undefined;
    }
    const view = this.dataView?.getDataView(binding.view);
    return binding.column === rowCountColumn
      ? { found: true, value: view?.count ?? 0 }
      : this.readCell(view?.dataRow(), binding.column);
  }

  private readCell(row: OxDataRow | undefined, column: string): OxCell {
    if (column === rowCountColumn) {
      return { found: true, value: this.dataView?.count ?? 0 };
    }
    if (row && row[column] === undefined) {
      this.checkColumn(row, column);
    }
    return { found: row !== undefined, value: row?.[column] };
  }
}

/** The matcher of one rule's condition, or of a grid's own filter. */
export class OxRuleRowMatcher extends OxRowMatcher {}
