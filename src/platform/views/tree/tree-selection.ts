import { inject } from '@angular/core';
import { Subject, isObservable, merge, take, timer } from 'rxjs';
import { OxComponentSharedService } from '@platform/components/base/component-shared-service';
import { keyOf } from './tree-host';
import type { OxTreeHost } from './tree-host';
import type { OxTreeKey, OxTreeNode, OxTreeNodeEvent, OxTreeRecord } from './tree-model';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

/** How long after a selection the data views may still answer to it, in milliseconds. */
const settlingTime = 300;
const foldingDelay = 200;

/** Takes the user's choice of a node to all who may refuse it, and tells of it when nobody does. */
export class OxTreeSelection {
  /** Whether a choice is moving the current rows of the data views. */
  isUnderWay = false;
  /** The keys to return to when a choice is refused. */
  private settledKeys: OxTreeKey[] = [];
  private openChoices = 0;
  private readonly presses = new Subject<void>();
  private readonly bindings = inject(OxTreeViewBindingsService);
  private readonly zone = inject(OxComponentSharedService).zone;

  constructor(private readonly tree: OxTreeHost) {}

  /** Chooses a node as a press on it does; the node may be the selected one. */
  choose(node: OxTreeRecord, index: string): void {
    // A node that is about to close does so first: this press may open it again.
    this.presses.next();
    const { expandedKeys, selectBy, selectedKeys = [] } = this.tree.model;
    const isFolding = !!expandedKeys?.includes(node['id']) && selectedKeys.includes(index);
    this.tree.setSelectedKeys([keyOf(selectBy, node, index)]);
    this.run({ index, dataItem: node }, selectedKeys, () => {
      if (isFolding) {
        this.tree.subs.addByKey(
          'fold',
          merge(timer(foldingDelay), this.presses)
            .pipe(take(1))
            .subscribe(() => this.fold(node, index)),
        );
      }
    });
  }

  /** Asks whether the node that is shown as selected may be so, and acts on the answer. */
  run(event: OxTreeNodeEvent, formerKeys: OxTreeKey[], onAccepted?: () => void): void {
    if (!this.openChoices) {
      this.settledKeys = formerKeys;
    }
    this.openChoices++;
    this.tree.oxEventHandler('oxOnBeforeSelectionChange', event);
    const { cancelled } = event;
    if (isObservable(cancelled)) {
      cancelled
        .pipe(take(1))
        .subscribe((isCancelled) => this.decide(event, isCancelled, onAccepted));
    } else {
      this.decide(event, !!cancelled, onAccepted);
    }
  }

  private decide(event: OxTreeNodeEvent, isCancelled: boolean, onAccepted?: () => void): void {
    const { model } = this.tree;
    if (isCancelled) {
      this.refuse();
    } else if (this.bindings.hasBinding(model)) {
      this.tree.subs.unsubscribe('settling');
      this.isUnderWay = true;
      this.bindings.tryNodeSelect(model, event.dataItem as OxTreeNode, (success) => {
        if (success) {
          this.accept(event, onAccepted);
        } else {
          this.refuse();
        }
        this.settle();
      });
    } else {
      this.accept(event, onAccepted);
      this.settle();
    }
  }

  private accept(event: OxTreeNodeEvent, onAccepted?: () => void): void {
    const { model } = this.tree;
    const keys = [keyOf(model.selectBy, event.dataItem, event.index)];
    this.openChoices--;
    this.settledKeys = keys;
    this.tree.oxEventHandler('oxOnSelectionChange', event, 'selectionChange');
    // The choice may have closed the panel that the tree stood in.
    if (!this.tree.ngDestroyCompleted) {
      model.selectedKeys = keys;
      model.internal = { ...model.internal, lastClickedKeys: keys };
      onAccepted?.();
    }
  }

  private refuse(): void {
    this.openChoices--;
    if (!this.tree.ngDestroyCompleted) {
      this.tree.subs.addByKey(
        'refuse',
        timer(0).subscribe(() => this.tree.restoreSelectedKeys(this.settledKeys)),
      );
    }
  }

  private settle(): void {
    if (!this.tree.ngDestroyCompleted) {
      this.zone.runOutsideAngular(() =>
        this.tree.subs.addByKey(
          'settling',
          timer(settlingTime).subscribe(() => (this.isUnderWay = false)),
        ),
      );
    }
  }

  /** A second press on the selected, open node of a flat list closes it; on a root node, all of them. */
  private fold(node: OxTreeRecord, index: string): void {
    const { expandedKeys = [], selectedKeys = [] } = this.tree.model;
    const roots = this.tree.treeRows.childrenOf();
    const closed = new Set((roots.includes(node) ? roots : [node]).map(({ id }) => id));
    this.tree.setExpandedKeys(expandedKeys.filter((key) => !closed.has(key)));
    this.tree.setSelectedKeys(selectedKeys.filter((key) => key !== index));
    this.tree.oxEventHandler('oxOnCollapse', { index: node['id'], dataItem: node }, 'collapse');
  }
}
