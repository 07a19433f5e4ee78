import { Injectable, NgZone } from '@angular/core';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import type { OxContextMenuModel } from '@platform/components/menu/context-menu';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxUtilsService } from '@platform/core/utils-service';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxTreeBinding } from './tree-binding';
import { OxIndexedRows, OxTreeCondition, buildFilter, getColumnValue } from './tree-condition';
import type { OxTreeKey, OxTreeNode, OxTreeViewModel } from './tree-model';
import { OxTreeNodeBuilder, defaultRowIdField, getNodeText } from './tree-node-builder';
import { OxTreeRowSelector, shadowSuffix } from './tree-row-selector';
import { findNode, findNodes, findParent } from './tree-search';

/** The elements on which a tree's context menu opens. */
const rowSelector = '.ox-tree-row';

/**
 * Builds the nodes of trees from data views and keeps the selected node and the current rows in step.
 * What belongs to one tree lives in that tree's model.
 */
@Injectable({ providedIn: 'root' })
export class OxTreeViewBindingsService extends OxServiceBase {
  readonly findNode = findNode;
  readonly findNodes = findNodes;
  readonly findParent = findParent;
  readonly buildFilter = buildFilter;
  readonly getColumnValue = getColumnValue;
  readonly getNodeText = getNodeText;
  /** What the models of context menus held before the tree filled them. */
  private readonly ownMenuParts = new WeakMap<
    OxTreeViewModel,
    Pick<OxContextMenuModel, 'items' | 'oxOnPopupOpen'>
  >();
  /** The trees that use each of the additional views. */
  private readonly users = new WeakMap<OxDataView, Set<OxTreeViewModel>>();

  constructor(
    sharedService: OxSharedService,
    private readonly zone: NgZone,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxTreeViewBindingsService', configKey: 'ox-tree-view' };
  }

  // Start and end of a tree

  hasBinding(model: OxTreeViewModel): boolean {
    return !!model.treeBindings?.length;
  }

  initializeModel(model: OxTreeViewModel, onMenuOpening: OxComponentEventHandler): void {
    if (!this.hasBinding(model)) {
      return;
    }
    model.selectOnRightClick ??= true;
    Object.assign(model, {
      nodes: [],
      textField: 'text',
      childrenField: 'nodes',
      selectBy: 'key',
      expandBy: 'key',
      oxTreeViewDisable: 'key',
      oxTreeViewSelectable: { mode: 'single' },
    });
    this.initializeContextMenu(model, onMenuOpening);
    this.addShadowViews(model);
    model.internal = { ...model.internal, recursiveViews: this.findRecursiveViews(model) };
  }

  /** Lets the tree choose the entries of its context menu, after the owner of the menu's model. */
  initializeContextMenu(model: OxTreeViewModel, onMenuOpening: OxComponentEventHandler): void {
    const menu = (model.contextMenuModel ??= {});
    const { oxOnPopupOpen: ownHandler, items } = menu;
    this.ownMenuParts.set(model, { oxOnPopupOpen: ownHandler, items });
    menu.filter = rowSelector;
    menu.oxOnPopupOpen = ownHandler
      ? (args) => {
          ownHandler(args);
          onMenuOpening(args);
        }
      : onMenuOpening;
  }

  /** Gives the context menu back to its owner; one that only the tree filled goes away. */
  releaseContextMenu(model: OxTreeViewModel): void {
    const ownParts = this.ownMenuParts.get(model);
    this.ownMenuParts.delete(model);
    if (ownParts?.items) {
      Object.assign(model.contextMenuModel!, ownParts);
    } else {
      delete model.contextMenuModel;
    }
  }

  /**
   * Gives every bound view that there is a second one over the same rows, so that building a tree
   * neither moves nor filters the view itself.
   */
  addShadowViews(model: OxTreeViewModel): void {
    const dataModel = OxDataViewModelService.current;
    for (const name of this.getBindingViews(model)) {
      const view = dataModel?.view(name);
      if (view) {
        const shadowName = name + shadowSuffix;
        const known = dataModel!.view(shadowName);
        const shadow =
          known?.table === view.table
            ? known
            : dataModel!.addFrom(shadowName, view, { preserveInstance: true });
        this.users.set(shadow, (this.users.get(shadow) ?? new Set()).add(model));
      }
    }
  }

  /** Removes the additional views that no other tree uses. */
  removeShadowViews(model: OxTreeViewModel): void {
    const dataModel = OxDataViewModelService.current;
    for (const name of this.getBindingViews(model, true)) {
      const shadow = dataModel?.view(name);
      const users = shadow && this.users.get(shadow);
      if (users?.delete(model) && !users.size) {
        dataModel!.remove(name);
      }
    }
  }

  /** Shows all rows of the views that a selection restricted. */
  clearRecursiveBindings(model: OxTreeViewModel): void {
    for (const name of model.internal?.recursiveViews ?? []) {
      OxDataViewModelService.current?.view(name)?.filter.clear();
    }
  }

  // Building

  /**
   * Builds the nodes anew. The keys to select are written once the caller is done, and returned; with
   * `preserveState` the selected and expanded nodes stay so if they still exist.
   */
  refreshTreeNodes(model: OxTreeViewModel, preserveState = false): OxTreeKey[] {
    const internal = (model.internal ??= {});
    const dataModel = OxDataViewModelService.current;
    this.addShadowViews(model);
    const formerExpandedKeys = preserveState ? [...(model.expandedKeys ?? [])] : [];
    const formerSelectedKeys = preserveState ? [...(model.selectedKeys ?? [])] : [];
    const builder = new OxTreeNodeBuilder(
      model,
      {
        view: (binding) => dataModel?.view(viewNameOf(binding)),
        shadowView: (binding) => dataModel?.view(viewNameOf(binding) + shadowSuffix),
      },
      (parentNode, binding) => this.shouldCreateBinding(model, parentNode, binding),
    );
    model.nodes = this.getTopLevelBindings(model).flatMap((binding) => {
      const { topLevelFilter } = binding;
      return builder.build(binding, {
        filter: topLevelFilter ? { text: topLevelFilter } : undefined,
      });
    });
    const allKeys = new Set<OxTreeKey>(builder.allKeys);
    const survivors = (keys: OxTreeKey[]) => [...new Set(keys)].filter((key) => allKeys.has(key));
    const expandedKeys = survivors(formerExpandedKeys);
    let selectedKeys = survivors(formerSelectedKeys);
    const { lastClickedKeys } = internal;
    if (!selectedKeys.length && lastClickedKeys?.length) {
      const lastKey = String(lastClickedKeys[0]).toLowerCase();
      const isThere = builder.allKeys.some((key) => key.toLowerCase() === lastKey);
      selectedKeys = isThere ? lastClickedKeys : [];
    }
    model.expandedKeys = expandedKeys.length ? expandedKeys : builder.expandedKeys;
    model.disabledKeys = builder.disabledKeys;
    model.selectedKeys = [];
    internal.recursiveViews ??= [];
    internal.defaultNode = builder.defaultNode;
    internal.allKeys = builder.allKeys;
    this.runNext(() => {
      // The tree may have selected its default node meanwhile.
      if (!model.selectedKeys?.length) {
        model.selectedKeys = selectedKeys;
        model.componentInstance?.showKeys();
      }
    });
    return selectedKeys;
  }

  getTopLevelBindings({ treeBindings = [] }: OxTreeViewModel): OxTreeBinding[] {
    const marked = treeBindings.filter(({ isTopLevel }) => isTopLevel);
    return marked.length ? marked : treeBindings.slice(0, 1);
  }

  getSysRowIdField({ sysRowIdField }: OxTreeViewModel): string {
    return sysRowIdField || defaultRowIdField;
  }

  /** The names of the bound views, or of the tree's own views over the same rows. */
  getBindingViews({ treeBindings = [] }: OxTreeViewModel, withSuffix = false): string[] {
    const names = treeBindings.filter(({ oxBinding }) => oxBinding).map(viewNameOf);
    return [...new Set(names)].map((name) => (withSuffix ? name + shadowSuffix : name));
  }

  /** The rows that satisfy a condition; all of them without one. */
  applyFilter(rows: readonly OxDataRow[], filter?: string): readonly OxDataRow[] {
    return filter?.trim() ? new OxTreeCondition(filter).select(new OxIndexedRows(rows)) : rows;
  }

  /** Whether a row satisfies a rule, whose placeholders it fills itself. */
  checkNodeRule(rule: string | undefined, row: OxDataRow): boolean {
    return !!rule?.trim() && new OxTreeCondition(rule).matches(row, row);
  }

  /** Gives the nodes of changed rows their new texts. */
  refreshNodesForDataRow(model: OxTreeViewModel, ...rows: (OxDataRow | undefined)[]): void {
    const idField = this.getSysRowIdField(model);
    const rowsById = new Map(
      rows.flatMap((row) => (row?.[idField] ? [[String(row[idField]), row] as const] : [])),
    );
    if (!rowsById.size) {
      return;
    }
    const nodes = (model.nodes ?? []) as OxTreeNode[];
    for (const node of findNodes(nodes, ({ sysRowID }) => !!sysRowID && rowsById.has(sysRowID))) {
      const binding = this.bindingOf(model, node);
      const row = rowsById.get(node.sysRowID!)!;
      if (binding && this.viewHolds(binding, row)) {
        const count = node.countValue === undefined ? '' : ` (${node.countValue})`;
        node.text = getNodeText(binding, row) + count;
      }
    }
  }

  // Selection

  /** Makes the node's rows current; the callback hears whether nobody minded. */
  tryNodeSelect(
    model: OxTreeViewModel,
    node: OxTreeNode,
    callback: (success: boolean) => void,
  ): void {
    const dataModel = OxDataViewModelService.current;
    if (!this.bindingOf(model, node) || !dataModel) {
      callback(false);
      return;
    }
    new OxTreeRowSelector(
      model,
      dataModel,
      this.getSysRowIdField(model),
      (other) => this.getBindingForNode(model, other),
      (viewName) => this.isRecursiveView(model, viewName),
    ).select(node, callback);
  }

  /** Selects the node of a view's current row, the nearest one when there are several. */
  selectDataNode(model: OxTreeViewModel, view: OxDataView | undefined): boolean {
    const rowId = view?.dataRow()?.[this.getSysRowIdField(model)];
    if (!rowId || OxUtilsService.isEmptyGuid(rowId)) {
      return false;
    }
    const isWanted = ({ sysRowID }: OxTreeNode) => sysRowID === String(rowId);
    const nearest = findParent(this.getCurrentNode(model), (node) => !!findNode([node], isWanted));
    const nodes = nearest ? [nearest] : ((model.nodes ?? []) as OxTreeNode[]);
    const node = findNode(nodes, isWanted);
    this.selectNode(model, node);
    return !!node;
  }

  /** Selects a node and scrolls to it; true when another one was selected before. */
  selectNode(model: OxTreeViewModel, node: OxTreeNode | undefined): boolean {
    if (!node) {
      return false;
    }
    const current = this.getCurrentNode(model);
    const isOther = node !== current;
    if (isOther) {
      model.selectedKeys = [node.key];
    }
    if (current ? node.parentNode === current.parentNode : !node.parentNode) {
      this.expandParents(model, node);
    }
    this.runNext(() => model.componentInstance?.revealSelectedNode());
    return isOther;
  }

  expandParents(model: OxTreeViewModel, node: OxTreeNode): void {
    for (let parent = node.parentNode; parent; parent = parent.parentNode) {
      const { expandedKeys = [] } = model;
      if (!expandedKeys.includes(parent.key)) {
        model.expandedKeys = [...expandedKeys, parent.key];
      }
    }
  }

  getCurrentNode({ nodes = [], selectedKeys }: OxTreeViewModel): OxTreeNode | undefined {
    const [selectedKey] = selectedKeys ?? [];
    return selectedKey === undefined
      ? undefined
      : findNode(nodes as OxTreeNode[], ({ key }) => key === selectedKey);
  }

  // Questions about a node

  /** The name of the view whose row the node shows. */
  getBindingForNode(model: OxTreeViewModel, node: OxTreeNode): string | undefined {
    const binding = this.bindingOf(model, node);
    return binding?.oxBinding && viewNameOf(binding);
  }

  isRecursiveView({ internal }: OxTreeViewModel, viewName: string): boolean {
    return !!internal?.recursiveViews?.some((name) => oxStrEqCi(name, viewName));
  }

  isNodeRecursive(model: OxTreeViewModel, node?: OxTreeNode): boolean {
    const viewName = node && this.getBindingForNode(model, node);
    return !!viewName && this.isRecursiveView(model, viewName);
  }

  shouldHideStandardTools(model: OxTreeViewModel, node: OxTreeNode): boolean {
    return !!this.bindingOf(model, node)?.hideStandardTools;
  }

  getNodeEntityType(model: OxTreeViewModel, node: OxTreeNode): string | undefined {
    return node.isFolder ? undefined : this.bindingOf(model, node)?.entityType;
  }

  canDragNode(model: OxTreeViewModel, node: OxTreeNode): boolean {
    if (!this.hasBinding(model)) {
      return true;
    }
    const binding = this.bindingOf(model, node);
    return !node.isFolder && (!binding || !!binding.isDraggable);
  }

  /** Whether a node accepts what is dragged; a node of an unbound tree accepts everything. */
  canDrop(model: OxTreeViewModel, dragged?: { entityType?: string }, target?: OxTreeNode): boolean {
    if (!this.hasBinding(model)) {
      return true;
    }
    const binding = target && this.bindingOf(model, target);
    if (!dragged || !target || !binding) {
      return !!dragged && !!target;
    }
    const accepted = binding.droppableEntities?.find(
      ({ entityType }) => entityType === (dragged.entityType ?? ''),
    );
    return !!accepted && (!target.isFolder || !!accepted.canDropOnTitle);
  }

  /** The row that a node, or the node above a title, shows. */
  getRelatedDataRow(model: OxTreeViewModel, node: OxTreeNode): OxDataRow | undefined {
    const shown = node.isFolder ? node.parentNode : node;
    const viewName = shown && !shown.isFolder && this.getBindingForNode(model, shown);
    if (!viewName || !shown.sysRowID) {
      return undefined;
    }
    const idField = this.getSysRowIdField(model);
    return OxDataViewModelService.current
      ?.view(viewName + shadowSuffix)
      ?.findRow((row) => String(row[idField]) === shown.sysRowID);
  }

  private bindingOf({ treeBindings }: OxTreeViewModel, node: OxTreeNode) {
    return treeBindings?.find(({ id }) => id === node.bindingId);
  }

  private viewHolds(binding: OxTreeBinding, row: OxDataRow): boolean {
    const view = OxDataViewModelService.current?.view(viewNameOf(binding));
    return !!view && view.table.data.includes(row);
  }

  private shouldCreateBinding(
    model: OxTreeViewModel,
    parentNode: OxTreeNode | undefined,
    binding: OxTreeBinding,
  ): boolean {
    if (binding.entityType && model.hiddenEntityTypes?.includes(binding.entityType)) {
      return false;
    }
    const args = { parentNode, binding, allowCreate: true };
    model.componentInstance?.onBeforeCreateBindingNode(args);
    return args.allowCreate;
  }

  /** The views that come up again below their own rows. */
  private findRecursiveViews(model: OxTreeViewModel): string[] {
    const found = new Map<string, string>();
    const follow = (binding: OxTreeBinding, views: string[], bindingIds: string[]) => {
      const name = binding.oxBinding && viewNameOf(binding);
      const key = name?.toLowerCase();
      if (key && views.includes(key) && !found.has(key)) {
        found.set(key, name!);
      }
      if (bindingIds.includes(binding.id)) {
        return;
      }
      for (const { childBindingId } of binding.childBindings ?? []) {
        const child = model.treeBindings?.find(({ id }) => id === childBindingId);
        if (child) {
          follow(child, key ? [...views, key] : views, [...bindingIds, binding.id]);
        }
      }
    };
    this.getTopLevelBindings(model).forEach((binding) => follow(binding, [], []));
    return [...found.values()];
  }

  /** Runs once the present work is done, before the page is painted. */
  private runNext(action: () => void): void {
    this.zone.runOutsideAngular(() => void Promise.resolve().then(action));
  }
}

function viewNameOf({ oxBinding }: OxTreeBinding): string {
  return OxBindingService.parseBinding(oxBinding ?? '', true).view;
}
