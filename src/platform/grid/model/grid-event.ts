/** What a grid tells its screen. */
export enum OxGridEvent {
  /**
   * Zero is a real event, so a check for a missing one must compare with undefined. Each member
   * needs an entry in `gridEventNames`, whose Record type doesn't compile without it.
   */
  cellClick = 0,
  cellClose = 1,
  detailExpand = 2,
  detailCollapse = 3,
  /**
   * Reaches screens by its callback alone; whoever looks up its output name gets undefined.
   */
  columnLockedChange = 4,
  columnReorder = 5,
  columnResize = 6,
  selectedKeysChange = 7,
  /**
   * Its output is named `onEdit`; the other outputs bear the names of their members.
   */
  edit = 8,
  groupChange = 9,
  dataStateChange = 10,
  pageChange = 11,
  /**
   * This event and those after it have no output either, so a template can't listen to them by a
   * name from `gridEventNames`.
   */
  filterChange = 12,
  groupExpand = 13,
  groupCollapse = 14,
  navLinkClick = 15,
}

/** The callback of each event, and the output that emits its bare payload besides. */
export const gridEventNames: Record<OxGridEvent, { callback: string; output?: string }> = {
  [OxGridEvent.cellClick]: { callback: 'oxOnCellClick', output: 'cellClick' },
  [OxGridEvent.cellClose]: { callback: 'oxOnCellClose', output: 'cellClose' },
  [OxGridEvent.detailExpand]: { callback: 'oxOnDetailExpand', output: 'detailExpand' },
  [OxGridEvent.detailCollapse]: { callback: 'oxOnDetailCollapse', output: 'detailCollapse' },
  [OxGridEvent.columnLockedChange]: { callback: 'oxOnColumnLockedChange' },
  [OxGridEvent.columnReorder]: { callback: 'oxOnColumnReorder', output: 'columnReorder' },
  [OxGridEvent.columnResize]: { callback: 'oxOnColumnResize', output: 'columnResize' },
  [OxGridEvent.selectedKeysChange]: {
    callback: 'oxOnSelectedKeysChange',
    output: 'selectedKeysChange',
  },
  [OxGridEvent.edit]: { callback: 'oxOnEdit', output: 'onEdit' },
  [OxGridEvent.groupChange]: { callback: 'oxOnGroupChange', output: 'groupChange' },
  [OxGridEvent.dataStateChange]: { callback: 'oxOnDataStateChange', output: 'dataStateChange' },
  [OxGridEvent.pageChange]: { callback: 'oxOnPageChange', output: 'pageChange' },
  [OxGridEvent.filterChange]: { callback: 'oxOnFilterChange' },
  [OxGridEvent.groupExpand]: { callback: 'oxOnGroupExpand' },
  [OxGridEvent.groupCollapse]: { callback: 'oxOnGroupCollapse' },
  [OxGridEvent.navLinkClick]: { callback: 'oxOnNavLinkClick' },
};
