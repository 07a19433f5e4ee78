/** The limits and sizes of grids; heights are in pixels. */
export const OxGridConstants = {
  TitleHeight: 36,
  VirtualScrollRowHeight: 24,
  VirtualScrollRowHeightMobile: 32,
  /** With a column of check boxes. */
  VirtualSelectAndScrollRowHeight: 24,
  VirtualSelectAndScrollRowHeightMobile: 38,
  VirtualScrollGridHeight: 300,
  /** How many rows "select all" chooses when there are more than the grid holds. */
  PreloadMaxCount: 500,
  /** From so many exported rows on the user is told that there may be more. */
  DefaultExportRowsLimit: 5000,
  CapExportRows: 20000,
  /** The most rows that the page holds without drawing only those in sight. */
  pageSizeLimit: 300,
  DefaultNumberOfRecordsPerPage: 80,
  DefaultNumberOfRecordsPerPageMobile: 50,
} as const;
