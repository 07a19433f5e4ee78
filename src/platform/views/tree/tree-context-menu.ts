import { inject } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxTreeExpansion } from './tree-expansion';
import { keyOf } from './tree-host';
import type { OxTreeHost } from './tree-host';
import type { OxTreeNode, OxTreeNodeEvent } from './tree-model';
import type { OxTreeRow } from './tree-rows';
import type { OxTreeSelection } from './tree-selection';
import { treeStrings } from './tree-strings';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

const deletionTag = 'toolDelete';

/** Chooses the entries of a tree's context menu for the node that it opens on. */
export class OxTreeContextMenu {
  /** Nothing while there is no entry to show. */
  items?: OxContextMenuItem[];
  private readonly bindings = inject(OxTreeViewBindingsService);
  private readonly shellService = inject(OxShellService);

  constructor(
    private readonly tree: OxTreeHost,
    private readonly expansion: OxTreeExpansion,
    private readonly selection: OxTreeSelection,
  ) {}

  readonly open = ({ event }: OxComponentEventArgs<object, Event>): void => {
    const { model } = this.tree;
    const row = this.tree.findRow(event.target);
    this.update(row);
    if (!row || row.isRest || !model.selectOnRightClick) {
      return;
    }
    const key = keyOf(model.selectBy, row.node, row.index);
    if (model.selectedKeys?.[0] !== key) {
      this.selection.choose(row.node, row.index);
    }
  };

  update(row?: OxTreeRow): void {
    const { model } = this.tree;
    const event = row && !row.isRest ? { index: row.index, dataItem: row.node } : undefined;
    let items = this.joinItems(event);
    if (event && model.onBeforeContextMenu) {
      items = model.onBeforeContextMenu(event, items) ?? items;
    }
    this.items = items.length ? items : undefined;
    if (model.contextMenuModel) {
      model.contextMenuModel.items = items;
    }
  }

  private joinItems(event: OxTreeNodeEvent | undefined): OxContextMenuItem[] {
    const { internal, showBaseTools } = this.tree.model;
    const [collapseAll, expandAll] = this.createBaseTools(event);
    const baseTexts = [collapseAll.text, expandAll.text];
    const items = [...(event ? this.findStandardTools(event) : []), ...this.findViewItems()];
    for (const item of internal?.modelContextItems ?? []) {
      const isKnown = item.id !== undefined && items.some(({ id }) => id === item.id);
      const isHidden = (item as { showInDataTree?: boolean }).showInDataTree === false;
      if (!isHidden && !isKnown && !baseTexts.includes(item.text)) {
        items.push(item);
      }
    }
    if (showBaseTools) {
      // The menu draws the line above the entry that asks for one.
      items.push({ ...collapseAll, divider: items.length > 0 }, expandAll);
    }
    return items.map((item) => (item.icon ? { ...item, icon: ` ${item.icon.trimStart()}` } : item));
  }

  private createBaseTools(event: OxTreeNodeEvent | undefined): OxContextMenuItem[] {
    const { collapseAllText, expandAllText } = this.tree.model;
    return [
      {
        text: collapseAllText || treeStrings.collapseAll,
        icon: 'mdi mdi-collapse-all',
        onAction: () => this.expansion.collapseAll(),
      },
      {
        text: expandAllText || treeStrings.expandAll,
        icon: 'mdi mdi-expand-all',
        onAction: () => event && this.expansion.expandAll(event.dataItem, event.index),
      },
    ];
  }

  private findStandardTools(event: OxTreeNodeEvent): OxContextMenuItem[] {
    const { model } = this.tree;
    const node = event.dataItem as OxTreeNode;
    if (model.hideStandardTools || this.bindings.shouldHideStandardTools(model, node)) {
      return [];
    }
    this.tree.oxEventHandler('oxOnInitStandardTools', event);
    const tools = event.standardTools ?? [];
    return node.isFolder
      ? tools.filter(({ userData }) => (userData as { tag?: string })?.tag !== deletionTag)
      : tools;
  }

  private findViewItems(): OxContextMenuItem[] {
    const { enableNavigation, contextMenu } = this.shellService.view ?? {};
    return (enableNavigation && contextMenu?.items) || [];
  }
}
