/** The tools of the platform that an action item can look and work like. */
export enum OxActionDataSysType {
  SysExportToExcelGrid = 'template_exportToExcelGrid',
  SysExportSelectedRowsToExcel = 'template_exportSelectedRowsToExcel',
  SysTypeAttachment = 'template_attachment',
  SysTypeCallLog = 'template_callLog',
  SysTypeChangeLog = 'template_changelog',
  SysTypeClearAllGrid = 'template_clearAllGrid',
  SysTypeCustomization = 'template_customization',
  SysTypeDelete = 'template_delete',
  SysTypeHideSummariesGrid = 'template_hideSummariesGrid',
  SysTypeMemo = 'template_memo',
  SysTypeNew = 'template_new',
  SysTypePasteNewGrid = 'template_pasteNewGrid',
  SysTypePasteUpdateGrid = 'template_pasteUpdateGrid',
  SysTypePersonalization = 'template_personalization',
  SysTypePersonalizeColumns = 'template_personalizeColumnsGrid',
  SysTypeRefreshGrid = 'template_refreshGrid',
  SysTypeSaveLayoutGrid = 'template_saveLayoutGrid',
  SysTypeShowSummariesGrid = 'template_showSummariesGrid',
}

/** How the parts of an empty date are named in its field. */
export enum OxFormatPlaceholder {
  Wide = 'wide',
  Narrow = 'narrow',
  Short = 'short',
  FormatPattern = 'formatPattern',
}

/** Where the items of a selection list have their check boxes and switches. */
export enum OxPositionMode {
  Left = 'left',
  Right = 'right',
}

/** Which items of a selection list can be dragged. */
export enum OxReorderMode {
  Selected = 'selected',
  All = 'all',
}

export enum OxNumberStyle {
  Decimal = 'decimal',
  Currency = 'currency',
  Percent = 'percent',
}

export enum OxCurrencyDisplay {
  Symbol = 'symbol',
  Code = 'code',
  Name = 'name',
}

/** How many columns of a page a card takes. */
export enum OxColumnsWide {
  One = 1,
  Two = 2,
  Three = 3,
  Four = 4,
}
