import type { OxModel } from '@platform/core/objects/model-object';

/** The kinds of items that the platform's components drag. */
export enum OxDragItemType {
  TreeNode = 'TreeNode',
  GridRow = 'GridRow',
}

/** What a component hands over with a drag. */
export interface OxDragItem {
  /** The model of the component that the item comes from. */
  sourceModel: OxModel;
  itemType: OxDragItemType;
  data?: unknown;
}
