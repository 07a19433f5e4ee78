import type { TemplateRef } from '@angular/core';
import type { OxPromise } from '@platform/core/utils/streams';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridGrouping } from './grid-state';

/** Rows for a file, in their final order. */
export interface OxGridExportData {
  data: readonly OxDataRow[];
  group?: OxGridGrouping[];
}

export interface OxGridExportExcelOptions {
  fileName?: string;
  /** Whether all rows are written, and not only those of the page. */
  allPages?: boolean;
  /** Whether only the chosen rows are written. */
  selectedRows?: boolean;
  /** Supplies the rows in place of the grid. */
  fetchData?: (grid: OxGrid) => OxPromise<OxGridExportData>;
  /** How many pages a loader is asked for. */
  exportDefaultPages?: number;
  /** Whether the toolbar has a button that writes the file. */
  builtInExportButton?: boolean;
  builtInExportSelectedRowsButton?: boolean;
}

export interface OxGridExportPdfOptions {
  fileName?: string;
  /** Such as "A4" or "LETTER". */
  paperSize?: string;
  landscape?: boolean;
  allPages?: boolean;
  /** Whether the column titles stand on every page. */
  repeatHeaders?: boolean;
  /** Its text stands at the top of every page. It is drawn once, with marks for both numbers. */
  pdfTemplate?: TemplateRef<{ pageNum: string; totalPages: string }>;
  builtInExportButton?: boolean;
}
