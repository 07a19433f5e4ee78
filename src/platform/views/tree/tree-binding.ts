/** How the rows of a data view become nodes of a tree. Conditions are texts of the filter language. */
export interface OxTreeBinding {
  id: string;
  /** The data view; a binding without one yields one fixed node. */
  oxBinding?: string;
  isTopLevel?: boolean;
  topLevelFilter?: string;
  /** The column by which the rows are ordered. */
  sort?: string;
  /** Whether the nodes below the rows take the place of the rows. */
  isPhantom?: boolean;
  hiddenRule?: string;
  disabledRule?: string;
  iconClass?: string;
  iconId?: string;
  iconRules?: { rule: string; iconClass?: string; iconId?: string }[];
  entityType?: string;
  /** Whether the first node of the binding is selected when the tree is new. */
  selectOnLoad?: boolean;
  displayColumns?: string[];
  /** Put before the values of the display columns, by position. */
  columnCaptions?: string[];
  expandFirstLevel?: boolean;
  titleNodeText?: string;
  showCount?: boolean;
  showZeroCount?: boolean;
  /** Whether a title stands only below a node of the same binding. */
  skipTitleFirstTime?: boolean;
  childBindings?: OxTreeChildBinding[];
  nodePathConfig?: OxTreePathConfig;
  hideStandardTools?: boolean;
  isDraggable?: boolean;
  droppableEntities?: { entityType: string; canDropOnTitle?: boolean }[];
}

/** Which rows of another binding hang below a row. "?{Name}" stands for a value of that row. */
export interface OxTreeChildBinding {
  childBindingId: string;
  filter?: string;
  /** Takes the place of `filter` for the first row. */
  firstRowFilter?: string;
  /** The rows that have such children at all. */
  parentRule?: string;
  /** Whether only the first row of the child's view is shown. */
  isRecursiveHeader?: boolean;
}

export interface OxTreePathConfig {
  columnName: string;
  padding?: number;
  paddingChar?: string;
  delimiter?: string;
  prefix?: string;
}
