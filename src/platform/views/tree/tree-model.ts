import type { Observable } from 'rxjs';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxContextMenuModel } from '@platform/components/menu/context-menu';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxTreeBinding } from './tree-binding';

/** A node as its owner keeps it; the tree's model names the fields that the tree reads. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OxTreeRecord = Record<string, any>;

/** Tells a node apart for its owner: the value of a field, or the node's index path. */
export type OxTreeKey = string | number;

/** CSS classes for the text of a node. */
export enum OxTreeviewNodeTextStyle {
  bold = 'ox-treeview-text-bold',
}

/** What the events of a node carry. */
export interface OxTreeNodeEvent<T = OxTreeRecord> {
  /** The positions from the root down to the node, such as "1_3_0". */
  index: string;
  dataItem: T;
  /** Set by a handler of `oxOnBeforeSelectionChange` to keep the selection as it was. */
  cancelled?: boolean | Observable<boolean>;
  /** Filled by a handler of `oxOnInitStandardTools`. */
  standardTools?: OxContextMenuItem[];
  /** Opens everything below the node; for handlers of `oxOnBeforeExpandAll`. */
  onSysExpandAll?: () => void;
}

export type OxTreeNodeEventArgs<T = OxTreeRecord> = OxComponentEventArgs<
  OxTreeViewModel,
  OxTreeNodeEvent<T>
>;

/** A node that was built from a row of a data view, or that stands above such nodes. */
export interface OxTreeNode {
  text: string;
  key: string;
  /** The row's id; nodes without a row have none. */
  sysRowID?: string;
  bindingId: string;
  entityType?: string;
  iconClass?: string;
  iconId?: string;
  parentNode?: OxTreeNode;
  /** The filter that selected the node's row and its neighbours. */
  rowFilter?: string;
  /** The same filter before the values of the row above were put into it. */
  filterSource?: OxTreeFilterSource;
  nodePath?: string;
  nodes: OxTreeNode[];
  textStyle?: OxTreeviewNodeTextStyle;
  /** The number of rows that the node's text tells. */
  countValue?: number;
  isFolder?: boolean;
}

/** A condition with placeholders, and the row that fills them. */
export interface OxTreeFilterSource {
  text: string;
  row?: OxDataRow;
}

export interface OxTreeSelectable {
  mode?: 'single';
  enabled?: boolean;
}

export interface OxTreeCheckable {
  mode?: 'single' | 'multiple';
  /** Whether a node takes the nodes below it along; true by default. */
  checkChildren?: boolean;
  /** Whether a node follows the nodes below it; true by default. */
  checkParents?: boolean;
}

/** What the tree remembers in its model for itself. */
export interface OxTreeInternals {
  recursiveViews?: string[];
  defaultNode?: OxTreeNode;
  /** The keys of all nodes of the last build. */
  allKeys?: string[];
  /** The keys of the node that the user chose last. */
  lastClickedKeys?: OxTreeKey[];
  /** The context-menu items that the model brought. */
  modelContextItems?: OxContextMenuItem[];
  /** Whether the tree stands in the navigation pane. */
  isInNav?: boolean;
}

/**
 * Describes a tree. Build it anew each time the tree is shown: a tree that goes away takes keys and
 * some of the handlers out of its model.
 */
export interface OxTreeViewModel extends OxComponentModel {
  /** What screen readers call the tree: a text, or the string id of one. */
  labelText?: string;
  /** The root nodes, or all nodes of a flat list. */
  nodes?: OxTreeRecord[];
  textField?: string;
  /** The field that holds a node's children. */
  childrenField?: string;
  /** The fields that link a flat list into a tree. */
  idField?: string;
  parentIdField?: string;
  /** For nodes that don't hold their children. */
  hasChildren?: (node: OxTreeRecord) => boolean;
  children?: (node: OxTreeRecord) => OxTreeRecord[] | Observable<OxTreeRecord[]>;
  isVisible?: (node: OxTreeRecord) => boolean;
  /** How many children are shown at first, with `canLoadMore`. */
  pageSize?: number;
  canLoadMore?: boolean;
  /** Whether the keyboard moves through the nodes. */
  navigable?: boolean;
  animate?: boolean;
  /** The node field used as key; without it the index path is the key. */
  expandBy?: string;
  expandedKeys?: OxTreeKey[];
  selectBy?: string;
  selectedKeys?: OxTreeKey[];
  oxTreeViewSelectable?: OxTreeSelectable;
  /** The node field used as key of `disabledKeys`. */
  oxTreeViewDisable?: string;
  disabledKeys?: OxTreeKey[];
  showCheckBox?: boolean;
  oxTreeViewCheckable?: OxTreeCheckable;
  /** Index paths. */
  checkedKeys?: OxTreeKey[];
  isDraggableItems?: boolean;
  isDroppableItems?: boolean;
  dragImageIcon?: string;
  contextMenuModel?: OxContextMenuModel;
  /** Whether the context menu offers to collapse and expand all nodes. */
  showBaseTools?: boolean;
  collapseAllText?: string;
  expandAllText?: string;
  hideStandardTools?: boolean;
  /** Has the last say over the context-menu items. */
  onBeforeContextMenu?: (
    args: OxTreeNodeEvent,
    items: OxContextMenuItem[],
  ) => OxContextMenuItem[] | void;
  selectOnRightClick?: boolean;
  /** Makes the tree build its nodes from data views. */
  treeBindings?: OxTreeBinding[];
  sysRowIdField?: string;
  hiddenEntityTypes?: string[];
  onSetBindingRowChanged?: (view: OxDataView, previousRow: number, previous?: OxDataRow) => void;
  /** Whether the selected node follows the current row of the bound views. */
  enableAutoSelect?: boolean;
  /** Whether delivered bindings are added to those there instead of taking their place. */
  overrideTreeCaptions?: boolean;
  internal?: OxTreeInternals;
  oxOnExpand?: OxComponentEventHandler;
  oxOnCollapse?: OxComponentEventHandler;
  /** Called for every press on a node, also on the selected one. */
  oxOnSelectionChange?: OxComponentEventHandler;
  oxOnBeforeSelectionChange?: OxComponentEventHandler;
  oxOnSelectedKeysChange?: OxComponentEventHandler;
  oxOnExpandedKeysChange?: OxComponentEventHandler;
  oxOnCheckedChange?: OxComponentEventHandler;
  oxOnChildrenLoaded?: OxComponentEventHandler;
  oxOnFocus?: OxComponentEventHandler;
  oxOnBlur?: OxComponentEventHandler;
  oxOnClick?: OxComponentEventHandler;
  oxOnInitStandardTools?: OxComponentEventHandler;
  oxOnBeforeCreateBindingNode?: OxComponentEventHandler;
  oxOnBeforeExpandAll?: OxComponentEventHandler;
  oxOnBeforeDrag?: OxComponentEventHandler;
  oxOnDragEnter?: OxComponentEventHandler;
  oxOnDropItem?: OxComponentEventHandler;
}
