/*
 * Turns the rows of data views into tree nodes by walking depth first from binding to child
 * binding. Each step makes either nodes for the rows of a view or a single fixed node, and then
 * goes back through build for the bindings below, handing on the parent node, the filter and the
 * path walked so far. The path stops a row from turning up again below itself. Keys and the
 * default node gather on the builder during the walk, to be read afterwards. Conditions and
 * indexed rows stay cached for the builder's life, so changed data calls for a new builder.
 */
import { isNullOrUndefinedOrEmpty } from '@platform/core/utils/types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxTreeBinding, OxTreeChildBinding } from './tree-binding';
import {
  OxIndexedRows,
  OxTreeCondition,
  buildFilter,
  getColumnValue,
  placeholder,
} from './tree-condition';
import { OxTreeviewNodeTextStyle } from './tree-model';
import type { OxTreeFilterSource, OxTreeNode, OxTreeViewModel } from './tree-model';
import { findParent } from './tree-search';

export const defaultRowIdField = 'SysRowID';
const keySeparator = '~';

/** What the builder needs of the data model. */
export interface OxTreeViews {
  /** The view that a binding names. */
  view(binding: OxTreeBinding): OxDataView | undefined;
  /** The tree's own view over the same rows. */
  shadowView(binding: OxTreeBinding): OxDataView | undefined;
}

/** A row, or a fixed node, below which nodes are being built. */
interface Step {
  binding: OxTreeBinding;
  row?: OxDataRow;
  /**
   * Links the steps into a chain up to the root. It is kept apart from the parent nodes because
   * phantom and fixed bindings take a step without becoming the parent of what is below them.
   */
  above?: Step;
}

/** Where the nodes of a binding are to hang. */
interface Place {
  /**
   * The node whose key begins the keys built here, which need not be the node that lists them.
   */
  parent?: OxTreeNode;
  filter?: OxTreeFilterSource;
  path?: Step;
}

/** Builds the nodes of a tree from the rows of its data views, once. */
export class OxTreeNodeBuilder {
  readonly expandedKeys: string[] = [];
  readonly disabledKeys: string[] = [];
  readonly allKeys: string[] = [];
  defaultNode?: OxTreeNode;
  private readonly bindings: readonly OxTreeBinding[];
  private readonly rowIdField: string;
  private readonly conditions = new Map<string, OxTreeCondition>();
  /**
   * Rows of the tables behind the shadow views, from which nodes are made. The map below holds the
   * rows of the views themselves, which only the counts use.
   */
  private readonly rowsOfViews = new Map<OxDataView, OxIndexedRows>();
  private readonly shownRowsOfViews = new Map<OxDataView, OxIndexedRows>();

  constructor(
    model: OxTreeViewModel,
    private readonly views: OxTreeViews,
    private readonly mayCreate: (parent: OxTreeNode | undefined, binding: OxTreeBinding) => boolean,
  ) {
    this.bindings = model.treeBindings ?? [];
    this.rowIdField = model.sysRowIdField || defaultRowIdField;
  }

  build(binding: OxTreeBinding, place: Place): OxTreeNode[] {
    if (!this.mayCreate(place.parent, binding)) {
      return [];
    }
    return binding.oxBinding ? this.buildRows(binding, place) : this.buildFixedNode(binding, place);
  }

  private buildRows(binding: OxTreeBinding, { parent, filter, path }: Place): OxTreeNode[] {
    const rows = this.findRows(binding, filter);
    const rowFilter = filter && (buildFilter(filter.row, filter.text) ?? filter.text);
    const title = this.createTitle(binding, { parent, filter }, rowFilter);
    // This is the title's own array when there is one, so pushing to it fills the title.
    const nodes = title?.nodes ?? [];
    const parentPath = findParent(parent, (node) => !!node.nodePath)?.nodePath ?? '';
    rows.forEach((row, rowIndex) => {
      // The same row of the same binding is already above, so going on would never end in data
      // that forms a circle.
      if (isOnPath(path, binding, row)) {
        return;
      }
      const step = { binding, row, above: path };
      if (binding.isPhantom) {
        // A phantom row gets no node: its children join this list and take the parent's key, while
        // the step still supplies the row for their filters. A phantom binding never has a title,
        // so the list goes straight to the caller.
        this.buildChildren(step, parent, rowIndex).forEach((node) => nodes.push(node));
        return;
      }
      if (this.isRuleMet(binding.hiddenRule, row)) {
        return;
      }
      const sysRowID = String(row[this.rowIdField] ?? '');
      const icon = this.findIconRule(binding, row) ?? binding;
      const node: OxTreeNode = {
        text: getNodeText(binding, row),
        key: joinKey(parent, sysRowID || binding.id),
        sysRowID,
        bindingId: binding.id,
        entityType: binding.entityType,
        iconClass: icon.iconClass || binding.iconClass,
        iconId: icon.iconId || binding.iconId,
        parentNode: title ?? parent,
        rowFilter,
        filterSource: filter,
        nodePath: getNodePath(binding, row, parentPath),
        nodes: [],
      };
      // Must come before the children are built: the first node offered stays the default, so a
      // node wins over those below it.
      this.offerAsDefault(binding, node);
      if (binding.displayColumns) {
        // The node has to exist by now, because a child binding without a title may add its count
        // to this node's text.
        node.nodes = this.buildChildren(step, node, rowIndex);
        nodes.push(node);
      }
      // With a title, createTitle decides what is expanded, and the rows below it stay closed.
      if (binding.expandFirstLevel && !title) {
        this.expandedKeys.push(node.key);
      }
      if (this.isRuleMet(binding.disabledRule, row)) {
        this.disabledKeys.push(node.key);
      }
      this.allKeys.push(node.key);
    });
    return title ? [title] : nodes;
  }

  /** The node of a binding without a view. Its children hang beside it as far as keys go. */
  private buildFixedNode(binding: OxTreeBinding, { parent, filter, path }: Place): OxTreeNode[] {
    if (!binding.titleNodeText || isOnPath(path, binding, undefined)) {
      return [];
    }
    const node: OxTreeNode = {
      ...this.createHeading(binding, parent, binding.titleNodeText),
      iconClass: binding.iconClass,
      iconId: binding.iconId,
      isFolder: false,
    };
    this.expandedKeys.push(node.key);
    this.offerAsDefault(binding, node);
    for (const reference of binding.childBindings ?? []) {
      const child = this.findBinding(reference);
      if (child) {
        // A filter of the reference is filled from the row that the inherited filter used, since a
        // fixed node has no row of its own. Without one, the inherited filter passes through
        // unchanged.
        const childFilter = reference.filter
          ? { text: reference.filter, row: filter?.row }
          : filter;
        const place = { parent, filter: childFilter, path: { binding, above: path } };
        this.build(child, place).forEach((childNode) => node.nodes.push(childNode));
      }
    }
    return [node];
  }

  private buildChildren(step: Step, parent: OxTreeNode | undefined, rowIndex: number) {
    const nodes: OxTreeNode[] = [];
    for (const reference of step.binding.childBindings ?? []) {
      const { parentRule } = reference;
      const child = this.findBinding(reference);
      // The row is present here, since only buildRows calls this method and its steps carry one.
      const isWanted = !parentRule || this.conditionOf(parentRule).matches(step.row!);
      if (!child || !isWanted) {
        continue;
      }
      const filter = this.childFilter(reference, child, step, rowIndex);
      // Without a condition on the row above, rows of one binding would all hang below each other.
      const canEnd = !isBindingOnPath(step, child) || (filter && isAboutRowAbove(filter.text));
      if (canEnd) {
        this.build(child, { parent, filter, path: step }).forEach((node) => nodes.push(node));
      }
    }
    return nodes;
  }

  private childFilter(
    reference: OxTreeChildBinding,
    child: OxTreeBinding,
    { binding, row }: Step,
    rowIndex: number,
  ): OxTreeFilterSource | undefined {
    const { rowIdField } = this;
    if (reference.isRecursiveHeader) {
      // The first row of the child's shadow view becomes the only one selected, through a filter
      // on its id. Without such a row or id there is no filter at all.
      const header = this.views.shadowView(child)?.data[0];
      return header?.[rowIdField]
        ? { text: `${rowIdField} = '?{${rowIdField}}'`, row: header }
        : undefined;
    }
    // The index counts the rows as sorted, including skipped ones, so when the first row is hidden
    // the second does not inherit this filter.
    const text = (rowIndex === 0 && reference.firstRowFilter) || reference.filter;
    if (!text) {
      return undefined;
    }
    // A binding that is its own child must not list a row below itself, so the row's id is
    // excluded.
    const exclusion = child === binding ? ` and ${rowIdField} <> '?{${rowIdField}}'` : '';
    return { text: text + exclusion, row };
  }

  /** The node that stands above the nodes of a binding and may tell how many rows there are. */
  private createTitle(
    binding: OxTreeBinding,
    { parent, filter }: Place,
    rowFilter: string | undefined,
  ): OxTreeNode | undefined {
    const view = this.views.view(binding);
    if (!view) {
      return undefined;
    }
    // Tells whether a node of this binding already stands above, as in a recursive tree. A title
    // can thus be skipped at the first level and shown from the second on.
    const isInnerLevel = !!findParent(parent, ({ bindingId }) => bindingId === binding.id);
    const count = this.countRows(binding, view, filter);
    // Undefined leaves the text alone, whereas a count of 0 is written as " (0)".
    const countText = count === undefined ? '' : ` (${count})`;
    const hasTitle = binding.titleNodeText && !binding.isPhantom;
    if (!hasTitle || (binding.skipTitleFirstTime && !isInnerLevel)) {
      if (parent && countText) {
        // Without a title the count goes to the node above, turning "Orders" into "Orders (3)".
        // Several such child bindings each append theirs, and countValue keeps the last.
        parent.text += countText;
        parent.countValue = count;
      }
      return undefined;
    }
    const title: OxTreeNode = {
      ...this.createHeading(binding, parent, binding.titleNodeText + countText),
      countValue: count,
      rowFilter,
      isFolder: true,
    };
    if (binding.expandFirstLevel && !isInnerLevel) {
      this.expandedKeys.push(title.key);
    }
    return title;
  }

  private createHeading(
    binding: OxTreeBinding,
    parent: OxTreeNode | undefined,
    text: string,
  ): OxTreeNode {
    // The ending keeps a heading's key apart from that of a row without an id, which has the
    // binding's id alone.
    const key = joinKey(parent, `${binding.id}${keySeparator}title`);
    this.allKeys.push(key);
    return {
      text,
      key,
      bindingId: binding.id,
      entityType: binding.entityType,
      parentNode: parent,
      textStyle: OxTreeviewNodeTextStyle.bold,
      nodes: [],
    };
  }

  /** The number that the title tells, if it tells one. Hidden rows lower it by one together. */
  private countRows(
    { showCount, showZeroCount, hiddenRule }: OxTreeBinding,
    view: OxDataView,
    filter: OxTreeFilterSource | undefined,
  ): number | undefined {
    if (!showCount) {
      return undefined;
    }
    const shownRows = getOrAdd(this.shownRowsOfViews, view, () => new OxIndexedRows(view.data));
    const rows = this.select(shownRows, filter);
    if (!rows.length && !showZeroCount) {
      return undefined;
    }
    return rows.length - (hiddenRule && hasHiddenRow(hiddenRule, rows) ? 1 : 0);
  }

  private findRows(binding: OxTreeBinding, filter?: OxTreeFilterSource): readonly OxDataRow[] {
    const view = this.views.shadowView(binding);
    if (!view) {
      return [];
    }
    const { sort } = binding;
    const tableRows = getOrAdd(
      this.rowsOfViews,
      view,
      () => new OxIndexedRows([...view.table.data]),
    );
    const rows = this.select(tableRows, filter);
    // Sorts a copy, because select may return the cached list itself and sort works in place.
    return sort ? [...rows].sort((one, other) => compare(one[sort], other[sort])) : rows;
  }

  private select(rows: OxIndexedRows, filter?: OxTreeFilterSource): readonly OxDataRow[] {
    // A missing or blank filter selects every row.
    return filter?.text.trim() ? this.conditionOf(filter.text).select(rows, filter.row) : rows.rows;
  }

  private isRuleMet(rule: string | undefined, row: OxDataRow): boolean {
    return !!rule?.trim() && this.conditionOf(rule).matches(row, row);
  }

  private conditionOf(text: string): OxTreeCondition {
    // The text still has its placeholders, so one condition serves all the rows above; select is
    // given the row separately.
    return getOrAdd(this.conditions, text, () => new OxTreeCondition(text));
  }

  private findIconRule({ iconRules }: OxTreeBinding, row: OxDataRow) {
    // The first rule that names an icon and is met wins, so the order of the rules matters.
    return iconRules?.find(
      ({ rule, iconClass, iconId }) => (iconClass || iconId) && this.isRuleMet(rule, row),
    );
  }

  private findBinding({ childBindingId }: OxTreeChildBinding): OxTreeBinding | undefined {
    return this.bindings.find(({ id }) => id === childBindingId);
  }

  private offerAsDefault({ selectOnLoad }: OxTreeBinding, node: OxTreeNode): void {
    if (selectOnLoad) {
      this.defaultNode ??= node;
    }
  }
}

/** The text of a row's node: its display columns, each after its caption. */
export function getNodeText(binding: OxTreeBinding, row: OxDataRow): string {
  const { displayColumns = [], columnCaptions = [] } = binding;
  // Captions pair with columns by position. With the caption "No. " for the first column only, the
  // values 7 and Bolt give "No. 7 Bolt".
  return displayColumns
    .map((column, place) => `${columnCaptions[place] ?? ''}${getColumnValue(row, column)}`)
    .join(' ');
}

function getNodePath({ nodePathConfig }: OxTreeBinding, row: OxDataRow, parentPath: string) {
  if (!nodePathConfig || !Object.hasOwn(row, nodePathConfig.columnName)) {
    return '';
  }
  const { columnName, padding, paddingChar, delimiter, prefix } = nodePathConfig;
  const value = String(row[columnName] ?? '');
  const padded = padding && paddingChar ? value.padStart(padding, paddingChar) : value;
  // Below "/A", the value 7 with padding 3, padding character "0" and prefix "P" gives "/A/P007".
  return `${parentPath}${delimiter ?? '/'}${prefix ?? ''}${padded}`;
}

function joinKey(parent: OxTreeNode | undefined, key: string): string {
  return parent ? `${parent.key}${keySeparator}${key}` : key;
}

/** A rule such as "Hidden = 'yes'", taken by its letters: the column must hold just that text. */
function hasHiddenRow(rule: string, rows: readonly OxDataRow[]): boolean {
  const [column, value] = rule.replace(/[\s']/g, '').split('=');
  return rows.some((row) => Object.hasOwn(row, column) && row[column] === value);
}

function isOnPath(path: Step | undefined, binding: OxTreeBinding, row: OxDataRow | undefined) {
  for (let step = path; step; step = step.above) {
    // Rows are compared by identity. A fixed node's step has no row, so undefined matches
    // undefined and stops it from nesting in itself.
    if (step.binding === binding && step.row === row) {
      return true;
    }
  }
  return false;
}

function isBindingOnPath(path: Step | undefined, binding: OxTreeBinding): boolean {
  for (let step = path; step; step = step.above) {
    if (step.binding === binding) {
      return true;
    }
  }
  return false;
}

function isAboutRowAbove(condition: string): boolean {
  // Unlike test, search begins at the start of the text each time, even with a global expression.
  return condition.search(placeholder) >= 0;
}

function compare(one: unknown, other: unknown): number {
  if (isNullOrUndefinedOrEmpty(one) || isNullOrUndefinedOrEmpty(other)) {
    // Empty values sort first: null against "a" gives 0 - 1 = -1, and two empty values count as
    // equal.
    return Number(!isNullOrUndefinedOrEmpty(one)) - Number(!isNullOrUndefinedOrEmpty(other));
  }
  return (one as string) > (other as string) ? 1 : (one as string) < (other as string) ? -1 : 0;
}

function getOrAdd<K, V>(map: Map<K, V>, key: K, create: () => V): V {
  let value = map.get(key);
  if (value === undefined) {
    value = create();
    map.set(key, value);
  }
  return value;
}
