import { isNullOrUndefinedOrEmpty } from '@platform/core/utils/types';
import type { OxTreeKey, OxTreeRecord, OxTreeViewModel } from './tree-model';

/** One visible line of a tree. */
export interface OxTreeRow {
  /** Tells the row apart for as long as its node is shown. */
  id: unknown;
  node: OxTreeRecord;
  /** The positions from the root down to the node, such as "1_3_0". */
  index: string;
  parent?: OxTreeRow;
  /** 1 for root nodes. */
  level: number;
  /** The position among all rows. */
  place: number;
  /** The position among the visible siblings, from 1, and their number. */
  position: number;
  siblingCount: number;
  isExpandable: boolean;
  isExpanded: boolean;
  /** Whether the row stands for the siblings that are not shown yet. */
  isRest: boolean;
}

type Nodes = readonly OxTreeRecord[];

/** A list of nodes that is on show, with what it held when the rows were built. */
interface ShownList {
  read: () => Nodes;
  nodes: Nodes;
}

const none: Nodes = [];

/** The fields that decide which rows there are. */
const shapeFields = [
  'nodes',
  'childrenField',
  'idField',
  'parentIdField',
  'hasChildren',
  'children',
  'isVisible',
  'pageSize',
  'canLoadMore',
  'expandBy',
  'selectBy',
] as const satisfies readonly (keyof OxTreeViewModel)[];

/**
 * The visible rows of a tree in one list, whatever shape its nodes have. Owners change nodes and keys
 * in place: `update` finds out whether they did.
 */
export class OxTreeRows {
  rows: readonly OxTreeRow[] = none as OxTreeRow[];
  private model: OxTreeViewModel = {};
  private shape: readonly unknown[] = [];
  private expandedKeys: readonly OxTreeKey[] = [];
  private expanded = new Set<unknown>();
  private shownLists: ShownList[] = [];
  private ids = new Set<unknown>();
  private isOutdated = true;
  /** The nodes of a flat list by their parent's id. */
  private flatChildren?: Map<unknown, OxTreeRecord[]>;
  /** What the owner's function answered. */
  private readonly loadedChildren = new Map<OxTreeRecord, Nodes>();
  /** How many children of a node are shown, once more than the first page is. */
  private readonly shownCounts = new Map<OxTreeRecord | undefined, number>();

  /** The function is told when children have come that the owner had to fetch. */
  constructor(private readonly onLoaded: (node: OxTreeRecord, children: Nodes) => void) {}

  /** Reads the model again; true when the rows are others than before. */
  update(model: OxTreeViewModel): boolean {
    const shape = shapeFields.map((field) => model[field]);
    const expandedKeys = model.expandedKeys ?? [];
    const isSameShape = isSameList(shape, this.shape);
    if (
      !this.isOutdated &&
      isSameShape &&
      isSameList(expandedKeys, this.expandedKeys) &&
      this.shownLists.every(({ read, nodes }) => isSameList(read(), nodes)) &&
      (!model.childrenField ||
        this.rows.every((row) => row.isRest || row.isExpandable === this.isExpandable(row.node)))
    ) {
      return false;
    }
    if (!isSameShape) {
      this.loadedChildren.clear();
      this.shownCounts.clear();
    }
    this.model = model;
    this.shape = shape;
    this.expandedKeys = [...expandedKeys];
    this.expanded = new Set(expandedKeys);
    this.build();
    return true;
  }

  /** Shows the next page of the siblings that the row stands for. */
  showMore({ parent, position }: OxTreeRow): void {
    this.shownCounts.set(parent?.node, position - 1 + this.pageSize);
    this.isOutdated = true;
  }

  /** The children of a node, or the root nodes, as far as they are known; hidden ones included. */
  childrenOf(node?: OxTreeRecord): Nodes {
    const { nodes, childrenField, idField } = this.model;
    if (this.flatChildren) {
      return this.flatChildren.get(node ? node[idField!] : null) ?? none;
    }
    if (!node) {
      return nodes ?? none;
    }
    const children = childrenField ? node[childrenField] : this.loadedChildren.get(node);
    return (children as Nodes | null | undefined) ?? none;
  }

  /** Visits every node below the given one, parents first, with its index path. */
  visitBelow(
    node: OxTreeRecord | undefined,
    index: string,
    visit: (node: OxTreeRecord, index: string) => void,
  ): void {
    this.childrenOf(node).forEach((child, place) => {
      const childIndex = joinIndex(index, place);
      visit(child, childIndex);
      this.visitBelow(child, childIndex, visit);
    });
  }

  private get pageSize(): number {
    return (this.model.canLoadMore && this.model.pageSize) || Infinity;
  }

  private build(): void {
    const { nodes = none, childrenField, idField, parentIdField } = this.model;
    const isFlat = !childrenField && !!idField && !!parentIdField;
    this.isOutdated = false;
    this.ids = new Set();
    this.flatChildren = isFlat ? groupByParent(nodes, parentIdField) : undefined;
    this.shownLists = [{ read: () => this.model.nodes ?? none, nodes: [...nodes] }];
    const rows: OxTreeRow[] = [];
    this.addRows(rows, undefined);
    this.rows = rows;
  }

  private addRows(rows: OxTreeRow[], parent: OxTreeRow | undefined): void {
    const { isVisible, expandBy } = this.model;
    const siblings = this.childrenOf(parent?.node);
    const count = isVisible ? siblings.filter((node) => isVisible(node)).length : siblings.length;
    const limit = Math.min(count, this.shownCounts.get(parent?.node) ?? this.pageSize);
    const siblingCount = count > limit ? limit + 1 : limit;
    const level = (parent?.level ?? 0) + 1;
    let position = 0;
    for (let place = 0; position < limit; place++) {
      const node = siblings[place];
      if (isVisible && !isVisible(node)) {
        continue;
      }
      position++;
      const index = joinIndex(parent?.index, place);
      const isExpandable = this.isExpandable(node);
      const row: OxTreeRow = {
        id: this.identify(node, index),
        node,
        index,
        parent,
        level,
        place: rows.length,
        position,
        siblingCount,
        isExpandable,
        isExpanded: isExpandable && this.expanded.has(expandBy ? node[expandBy] : index),
        isRest: false,
      };
      rows.push(row);
      if (row.isExpanded) {
        this.loadChildren(node);
        this.watch(node);
        this.addRows(rows, row);
      }
    }
    if (count > limit) {
      rows.push({
        id: `rest of ${parent?.index}`,
        node: {},
        index: '',
        parent,
        level,
        place: rows.length,
        position: siblingCount,
        siblingCount,
        isExpandable: false,
        isExpanded: false,
        isRest: true,
      });
    }
  }

  private watch(node: OxTreeRecord): void {
    if (!this.flatChildren) {
      this.shownLists.push({
        read: () => this.childrenOf(node),
        nodes: [...this.childrenOf(node)],
      });
    }
  }

  private isExpandable(node: OxTreeRecord): boolean {
    const { hasChildren, childrenField, isVisible } = this.model;
    if (hasChildren) {
      return hasChildren(node);
    }
    if (!this.flatChildren && !childrenField) {
      return false;
    }
    const children = this.childrenOf(node);
    return isVisible ? children.some((child) => isVisible(child)) : children.length > 0;
  }

  /** The node's key where it has one of its own, so that a node that was built anew is known. */
  private identify(node: OxTreeRecord, index: string): unknown {
    const { selectBy, expandBy } = this.model;
    const field = selectBy ?? expandBy;
    let id: unknown = (field && node[field]) || node;
    if (this.ids.has(id)) {
      id = this.ids.has(node) ? index : node;
    }
    this.ids.add(id);
    return id;
  }

  /** Asks the owner for the children of a node that doesn't hold them itself. */
  private loadChildren(node: OxTreeRecord): void {
    const { children, childrenField } = this.model;
    if (!children || childrenField || this.flatChildren || this.loadedChildren.has(node)) {
      return;
    }
    this.loadedChildren.set(node, none);
    const answer = children(node);
    if (Array.isArray(answer)) {
      this.loadedChildren.set(node, answer);
    } else {
      answer.subscribe((loaded) => {
        this.loadedChildren.set(node, loaded);
        this.onLoaded(node, loaded);
      });
    }
  }
}

function joinIndex(parentIndex: string | undefined, place: number): string {
  return parentIndex ? `${parentIndex}_${place}` : String(place);
}

/** Nodes without a parent stand under null. */
function groupByParent(nodes: Nodes, parentIdField: string): Map<unknown, OxTreeRecord[]> {
  const groups = new Map<unknown, OxTreeRecord[]>();
  for (const node of nodes) {
    const value = node[parentIdField];
    const parentId = isNullOrUndefinedOrEmpty(value) ? null : value;
    const group = groups.get(parentId);
    if (group) {
      group.push(node);
    } else {
      groups.set(parentId, [node]);
    }
  }
  return groups;
}

function isSameList(list: readonly unknown[], other: readonly unknown[]): boolean {
  return list.length === other.length && list.every((item, place) => item === other[place]);
}
