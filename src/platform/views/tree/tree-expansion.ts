import { inject } from '@angular/core';
import { delay, take, timer } from 'rxjs';
import { OxMessageHandlerService } from '@platform/shell/messages/message-handler-service';
import {
  OxMessageButtonResult,
  OxMessageButtons,
  OxMessageLevel,
  OxMessageType,
} from '@platform/shell/messages/message-types';
import { keyOf } from './tree-host';
import type { OxTreeHost } from './tree-host';
import type { OxTreeKey, OxTreeNode, OxTreeNodeEvent, OxTreeRecord } from './tree-model';
import type { OxTreeRow } from './tree-rows';
import { findNode } from './tree-search';
import { treeStrings } from './tree-strings';

/** How many nodes are expanded together without asking. */
export const mostNodesToExpand = 1000;
const answerDelay = 10;
/** How long the tree goes on to count as expanding, in milliseconds. */
const settlingTime = 200;

/** Opens and closes nodes. */
export class OxTreeExpansion {
  isExpandingAll = false;
  /** The keys that were expanded before all nodes below one were. */
  expandedParentKeys: OxTreeKey[] = [];
  private readonly messages = inject(OxMessageHandlerService);

  constructor(private readonly tree: OxTreeHost) {}

  toggle({ node, index, isExpanded }: OxTreeRow): void {
    const { expandBy, expandedKeys = [] } = this.tree.model;
    const key = keyOf(expandBy, node, index);
    const event: OxTreeNodeEvent = { index, dataItem: node };
    if (isExpanded) {
      this.tree.setExpandedKeys(expandedKeys.filter((other) => other !== key));
      this.tree.oxEventHandler('oxOnCollapse', event, 'collapse');
    } else {
      this.tree.setExpandedKeys([...expandedKeys, key]);
      this.tree.oxEventHandler('oxOnExpand', event, 'expand');
    }
  }

  collapseAll(): void {
    this.tree.setExpandedKeys([]);
  }

  /** Lets the screen, or the application, prepare the nodes below one before all of them open. */
  expandAll(node: OxTreeRecord, index: string): void {
    this.tree.oxEventHandler('oxOnBeforeExpandAll', {
      index,
      dataItem: node,
      onSysExpandAll: () => this.expandBelow(this.findPresentNode(node), index),
    } satisfies OxTreeNodeEvent);
  }

  /** Keeps the tree from being built anew until what was started has had its effect. */
  endExpandAll(): void {
    this.tree.subs.addByKey(
      'expand-all',
      timer(settlingTime).subscribe(() => (this.isExpandingAll = false)),
    );
  }

  /** Opens everything below a node, after a question when that is much. */
  expandBelow(node: OxTreeRecord, index: string): void {
    const { expandBy, expandedKeys = [] } = this.tree.model;
    const { treeRows } = this.tree;
    const keys = new Set([...expandedKeys, keyOf(expandBy, node, index)]);
    let count = 0;
    this.expandedParentKeys = [...expandedKeys];
    treeRows.visitBelow(node, index, (child, childIndex) => {
      count++;
      if (treeRows.childrenOf(child).length) {
        keys.add(keyOf(expandBy, child, childIndex));
      }
    });
    const expand = () => this.tree.setExpandedKeys([...keys]);
    if (count <= mostNodesToExpand) {
      expand();
      return;
    }
    this.tree.subs.sink = this.messages
      .handleMessage({
        type: OxMessageType.Slideout,
        level: OxMessageLevel.warning,
        message: treeStrings.expandAllWarning,
        title: treeStrings.warning,
        buttons: OxMessageButtons.yesNo,
      })
      .pipe(take(1), delay(answerDelay))
      .subscribe(({ result }) => {
        if (result === OxMessageButtonResult.Yes) {
          expand();
        }
      });
  }

  /** A bound tree may have built the node anew meanwhile. */
  private findPresentNode(node: OxTreeRecord): OxTreeRecord {
    const { nodes = [], treeBindings } = this.tree.model;
    return treeBindings?.length
      ? (findNode(nodes as OxTreeNode[], ({ key }) => key === node['key']) ?? node)
      : node;
  }
}
