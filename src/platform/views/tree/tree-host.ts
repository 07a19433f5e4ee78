import type { OxSubscriptionSink } from '@platform/core/subscription-sink';
import type { OxTreeBinding } from './tree-binding';
import type { OxTreeKey, OxTreeRecord, OxTreeViewModel } from './tree-model';
import type { OxTreeRow, OxTreeRows } from './tree-rows';

/** The tree, as the parts of its behaviour see it. */
export interface OxTreeHost {
  readonly model: OxTreeViewModel;
  readonly subs: OxSubscriptionSink;
  readonly treeRows: OxTreeRows;
  readonly ngDestroyCompleted: boolean;
  oxEventHandler(eventId: string, event?: unknown, outputName?: string): void;
  setExpandedKeys(keys: OxTreeKey[]): void;
  setSelectedKeys(keys: OxTreeKey[]): void;
  restoreSelectedKeys(keys: OxTreeKey[]): void;
  setTreeBindings(bindings: OxTreeBinding[]): void;
  refreshTree(preserveState?: boolean): void;
  selectNodeBySysRowID(sysRowID: string): void;
  findRow(target: EventTarget | null | undefined): OxTreeRow | undefined;
}

/** What a list of keys holds for a node: the value of the field, or the node's index path. */
export function keyOf(field: string | undefined, node: OxTreeRecord, index: string): OxTreeKey {
  return field ? (node[field] as OxTreeKey) : index;
}
