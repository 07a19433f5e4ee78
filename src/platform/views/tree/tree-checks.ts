import type { OxTreeCheckable, OxTreeKey } from './tree-model';
import type { OxTreeRow, OxTreeRows } from './tree-rows';

export type OxCheckedState = 'true' | 'false' | 'mixed';

/** The keys of the checked nodes after a press on a row's check box. */
export function toggleCheck(
  row: OxTreeRow,
  checkedKeys: readonly OxTreeKey[],
  treeRows: OxTreeRows,
  { mode, checkChildren = true, checkParents = true }: OxTreeCheckable = {},
): OxTreeKey[] {
  const isChecked = !checkedKeys.includes(row.index);
  if (mode === 'single') {
    return isChecked ? [row.index] : [];
  }
  const keys = new Set(checkedKeys);
  const mark = (index: string, isMarked: boolean) =>
    isMarked ? keys.add(index) : keys.delete(index);
  mark(row.index, isChecked);
  if (checkChildren) {
    treeRows.visitBelow(row.node, row.index, (_node, index) => mark(index, isChecked));
  }
  for (let parent = checkParents ? row.parent : undefined; parent; parent = parent.parent) {
    const { index, node } = parent;
    const areAllChecked = treeRows
      .childrenOf(node)
      .every((_child, place) => keys.has(`${index}_${place}`));
    mark(index, areAllChecked);
  }
  return [...keys];
}

/** A node of which only some nodes below are checked counts as mixed. */
export function checkedStateOf(
  { index, isExpandable }: OxTreeRow,
  checkedKeys: readonly OxTreeKey[] = [],
): OxCheckedState {
  if (checkedKeys.includes(index)) {
    return 'true';
  }
  const isMixed = isExpandable && checkedKeys.some((key) => String(key).startsWith(`${index}_`));
  return isMixed ? 'mixed' : 'false';
}
