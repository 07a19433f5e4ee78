/**
 * Marks the tools that the platform adds to cards by itself. An application changes how one looks by a
 * tool whose `sysType` is "template_" and the same text.
 */
export enum OxSystemActionType {
  SysTypePersonalizeColumns = 'personalizeColumnsGrid',
  SysTypeClearAllGrid = 'clearAllGrid',
  SysTypePasteNewGrid = 'pasteNewGrid',
  SysTypePasteUpdateGrid = 'pasteUpdateGrid',
  SysExportToExcelGrid = 'exportToExcelGrid',
  SysExportSelectedRowsToExcel = 'exportSelectedRowsToExcel',
  SysExportToPDFGantt = 'exportToPDFGantt',
  SysCopyAll = 'copyAll',
  SysCopyAllwithLabels = 'copyAllwithLabels',
  SysCopySelected = 'copySelected',
  SysCopySelectedwithLabels = 'copySelectedwithLabels',
}
