import type { Sheet } from 'write-excel-file/universal';

/** A sheet of records: their members' names, then a row for each. Without any it is blank. */
export function createSheet(sheet: string, records: readonly object[]): Sheet<Blob> {
  const data = records.length
    ? [Object.keys(records[0]), ...records.map((record) => Object.values(record) as string[])]
    : [];
  return { sheet, data, columns: fitColumns(data) };
}

/** Columns as wide as their longest text, in characters. */
export function fitColumns(rows: readonly string[][]): { width: number }[] {
  return (rows[0] ?? []).map((_, column) => {
    const longest = Math.max(...rows.map((row) => row[column].length));
    return { width: longest < 10 ? 10 : longest + 3 };
  });
}

/** The name of the file for a document's history: its title up to the first point. */
export function historyFileName(title: string): string {
  const end = title.indexOf('.');
  return `${(end > 0 ? title.slice(0, end) : title).replaceAll(' ', '_')}_History.xlsx`;
}
