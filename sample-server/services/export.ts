/*
 * Turns search results into a CSV or HTML file for download. The search is run again, its rows
 * become plain texts, and a writer for the format joins them. The finished file is kept in
 * `company.preparedFiles` for the user, who gets only its name.
 */
import { randomUUID } from 'node:crypto';
import { escapeXml } from '../files/text.ts';
import type { Call, Service } from '../operation.ts';
import type { ResultRow } from '../search/result-rows.ts';
import { search } from '../search/search.ts';

/**
 * The order here is the order of the cells, and the names double as the heading row.
 */
const columns = ['Title', 'Keywords', 'Created', 'Modified', 'Extension'] as const;

/** The chosen rows of the last search, or all of them. */
function findCells({ company, user, request }: Call): string[][] {
  // An empty `EntityIds` means all rows. The order is that of the search, not that of the ids.
  const { EntityIds, SearchRequest } = request;
  const { Results } = search(company, user, SearchRequest);
  return Results.filter(({ Id }) => !EntityIds.length || EntityIds.includes(Id)).map((row) =>
    columns.map((column) => textOf(row[column])),
  );
}

/**
 * Dates become ISO texts in UTC; a missing value becomes an empty cell, so columns stay aligned.
 */
function textOf(value: ResultRow[(typeof columns)[number]]): string {
  return value instanceof Date ? value.toISOString() : (value ?? '');
}

/**
 * For example, `=1+1` becomes `" =1+1"` and `say "hi"` becomes `"say ""hi"""`.
 */
function writeCsv(cells: readonly string[][]): string {
  // A blank keeps spreadsheets from running a title that begins like a formula.
  const write = (text: string) => `"${text.replace(/^[=+\-@]/, ' $&').replaceAll('"', '""')}"`;
  return cells.map((row) => row.map(write).join(',')).join('\r\n');
}

function writeHtml(cells: readonly string[][]): string {
  const rows = cells.map((row) => `<tr><td>${row.map(escapeXml).join('<td>')}`);
  return `<!doctype html><meta charset="utf-8"><title>Results</title><table>${rows.join('')}</table>`;
}

/** The answer is the name under which the file can be fetched. */
function exportRows(call: Call, extension: string, write: (cells: string[][]) => string): string {
  const name = `Results ${randomUUID().slice(0, 8)}.${extension}`;
  // The heading comes first, so a search without results still gives a file with one line.
  const content = write([[...columns], ...findCells(call)]);
  const file = new File([content], name, { type: `text/${extension}` });
  const userId = call.user.record.Id;
  call.company.preparedFiles.set(`DownloadTemp/${name}`, { file, userId });
  return name;
}

export const importExportService: Service = {
  ExportSelectedToCSV: { run: (call) => exportRows(call, 'csv', writeCsv) },
  ExportSelectedToHTML: { run: (call) => exportRows(call, 'html', writeHtml) },
};
