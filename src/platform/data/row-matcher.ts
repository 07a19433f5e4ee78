import type { OxParsedBinding } from './binding-event';
import { OxBindingService } from './binding-service';
import type { OxItemNode, OxItemOperands } from './criteria-evaluator';
import { OxDataFilter } from './data-filter';
import type { OxDataRow } from './data-row';
import type { OxDataView } from './data-view';
import { viewKey } from './view-key';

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
    const { criteriaItem } = node;
    const { valueColumn } = criteriaItem;
    if (valueColumn && !criteriaItem.valueOxBinding) {
      const binding = OxBindingService.getColumnBinding(valueColumn, this.dataView?.viewName ?? '');
      criteriaItem.valueOxBinding = binding.column ? binding : undefined;
    }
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

  protected override readOperands(node: OxItemNode, row: OxDataRow | undefined): OxItemOperands {
    const { element, criteriaItem } = node;
    if (element.criteria.operator === 'fn') {
      const values = element.columns.map((column) => {
        const binding = column.indexOf('.') > 0 ? OxBindingService.parseBinding(column) : undefined;
        return this.read(binding?.column ? binding : undefined, column, row).value;
      });
      return { result: element.callback?.(...values) ?? false };
    }
    let argument: unknown;
    if (criteriaItem.argVariable) {
      const name = criteriaItem.argVariable;
      argument = this.findVariable(element.varKeyCallback?.(row, name) ?? name);
    } else {
      const cell = this.read(criteriaItem.argOxBinding, criteriaItem.argColumn, row);
      if (!cell.found) {
        return { result: false };
      }
      argument = cell.value;
    }
    if (!criteriaItem.valueColumn) {
      return { argument, value: criteriaItem.value };
    }
    const cell = this.read(criteriaItem.valueOxBinding, criteriaItem.valueColumn, row);
    return cell.found ? { argument, value: this.takeValue(node, cell.value) } : { result: false };
  }

  /** Reads a column of the row, or of another view's current row; not found without such a row. */
  private read(
    binding: OxParsedBinding | undefined,
    plainColumn: string,
    row: OxDataRow | undefined,
  ): { found: boolean; value?: unknown } {
    const column = binding?.column ?? plainColumn;
    const isOwn = !binding || viewKey(binding.view) === viewKey(this.dataView?.id ?? '');
    const view = isOwn ? this.dataView : this.dataView?.getDataView(binding.view);
    if (column === rowCountColumn) {
      return { found: true, value: view?.count ?? 0 };
    }
    const source = isOwn ? row : view?.dataRow();
    if (!source) {
      return { found: false };
    }
    if (source[column] === undefined) {
      this.checkColumn(source, column);
    }
    return { found: true, value: source[column] };
  }
}

/** The matcher of one rule's condition, or of a grid's own filter. */
export class OxRuleRowMatcher extends OxRowMatcher {}
