import writeSheetFile from 'write-excel-file/universal';
import type { Cell, Row } from 'write-excel-file/universal';
import type { OxExportTable } from './export-table';
import { workbookFile } from './workbook-file';

/** A table for a spreadsheet. */
export interface OxSheet {
  table: OxExportTable;
  /** What to tell when the page's policy blocks the writing. */
  blockedText: string;
}

/** Spreadsheets measure columns by characters. */
const characterWidth = 7;
const dateTimeFormat = 'yyyy-mm-dd hh:mm:ss';

/** Makes a spreadsheet of a table. */
export function writeSheet({ table: { columns, lines }, blockedText }: OxSheet): Promise<Blob> {
  const titles = columns.map(({ title }): Cell => ({ value: title, fontWeight: 'bold' }));
  const rows = lines.map((line): Row =>
    'title' in line
      ? [{ value: '  '.repeat(line.level) + line.title, type: String, fontWeight: 'bold' }]
      : line.cells.map(cellOf),
  );
  const workbook = writeSheetFile([titles, ...rows], {
    columns: columns.map(({ width }) => ({ width: Math.round(width / characterWidth) })),
    stickyRowsCount: 1,
  });
  return workbookFile(workbook, blockedText);
}

/** Texts stay texts, whatever they begin with: none may become a formula. */
function cellOf(value: unknown): Cell {
  if (value instanceof Date) {
    // The file has no time zones, and gets the universal time of a date.
    const local = new Date(value.getTime() - value.getTimezoneOffset() * 60_000);
    return { value: local, type: Date, format: dateTimeFormat };
  }
  return typeof value === 'number' || typeof value === 'boolean'
    ? value
    : { value: String(value), type: String };
}
