/*
 * Answers requests that arrive through an injected activity service: select a node, open or close
 * one, refresh the tree, or take over new bindings. Each handler first checks that the request
 * names this tree, then acts on the tree host or changes its model. The ids of the registrations
 * are kept from construction until destroy hands them back. An instance must be created in an
 * injection context, because its fields call inject.
 */
import { inject } from '@angular/core';
import { oxStrEqCi } from '@platform/core/utils/text';
import { isString } from '@platform/core/utils/types';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxTreeBinding } from './tree-binding';
import type { OxTreeHost } from './tree-host';
import type { OxTreeNode } from './tree-model';
import { findNode } from './tree-search';
import { OxTreeViewActivity } from './tree-view-activity';
import type { OxTreeNodeStateArgs } from './tree-view-activity';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

/** Does in a tree what applications ask for through the tree's activities. */
export class OxTreeRemoteControl {
  private readonly activity = inject(OxTreeViewActivity);
  private readonly bindings = inject(OxTreeViewBindingsService);
  private readonly handlers: string[];

  constructor(private readonly tree: OxTreeHost) {
    const { activity } = this;
    this.handlers = [
      activity.registerSelectNodeHandler(({ component, sysRowID }) => {
        if (this.isMeant(component)) {
          tree.selectNodeBySysRowID(sysRowID);
        }
        return true;
      }),
      activity.registerSetNodeStateHandler((args) => {
        if (this.isMeant(args.component)) {
          this.setNodeState(args);
        }
      }),
      activity.registerRefreshStateHandler(({ component, preserveState }) => {
        if (this.isMeant(component)) {
          tree.refreshTree(preserveState);
        }
      }),
      activity.registerTreeBindingsChangeHandler(({ modelId, oxBinding }) => {
        if (this.isMeant(modelId)) {
          this.takeBindings(oxBinding);
        }
      }),
    ];
  }

  destroy(): void {
    this.handlers.forEach((id) => this.activity.unregisterHandler(id));
  }

  private isMeant(id: string): boolean {
    // Case is ignored, so "Tree1" reaches a tree with the id "tree1". An empty id reaches no tree.
    return !!id && oxStrEqCi(id, this.tree.model.id);
  }

  private setNodeState({ sysRowID, childFolderEntityType, isExpanded }: OxTreeNodeStateArgs): void {
    const { model } = this.tree;
    const rowNode = findNode((model.nodes ?? []) as OxTreeNode[], (n) => n.sysRowID === sysRowID);
    // With an entity type, the request means a folder directly below the row's node; deeper
    // folders are not searched.
    const node = childFolderEntityType
      ? rowNode?.nodes.find((n) => n.isFolder && n.entityType === childFolderEntityType)
      : rowNode;
    if (!node) {
      return;
    }
    const { key } = node;
    if (!isExpanded) {
      model.expandedKeys = model.expandedKeys?.filter((other) => other !== key);
      return;
    }
    this.bindings.expandParents(model, node);
    // Read after expandParents, so that keys changed there are kept. From ["a"], opening "b" gives
    // ["a", "b"] and one event; asking again finds "b" and sends none.
    if (!model.expandedKeys?.includes(key)) {
      model.expandedKeys = [...(model.expandedKeys ?? []), key];
      this.tree.oxEventHandler('oxOnExpand', { index: key, dataItem: node }, 'expand');
    }
  }

  private takeBindings(oxBinding: string): void {
    const { model } = this.tree;
    const { view, column } = OxBindingService.parseBinding(oxBinding);
    const delivered = readBindings(OxDataViewModelService.current?.view(view)?.get(column ?? ''));
    if (!delivered) {
      return;
    }
    // Present bindings stay only under overrideTreeCaptions, and win over delivered ones with the
    // same id: ids 1, 2 and delivered 2, 3 give 1, 2, 3. Without the flag the result is 2, 3.
    const known = (model.overrideTreeCaptions && model.treeBindings) || [];
    const isNew = ({ id }: OxTreeBinding) => !known.some((binding) => binding.id === id);
    this.tree.setTreeBindings([...known, ...delivered.filter(isNew)]);
  }
}

function readBindings(text: unknown): OxTreeBinding[] | undefined {
  if (!isString(text)) {
    return undefined;
  }
  try {
    const bindings: unknown = JSON.parse(text);
    // Valid JSON that is no array counts as nothing delivered. An empty array does count, and
    // without kept bindings it empties the tree's list.
    return Array.isArray(bindings) ? bindings : undefined;
  } catch {
    return undefined;
  }
}
