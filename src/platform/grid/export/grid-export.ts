/*
 * Exports collect rows from the grid, turn them into a table of titles and lines, and hand the
 * finished file to the device's file service. Each public export picks a source of rows: the page
 * on screen, the selection, the rows in hand or the answer of a loader. The source and a writing
 * callback then go through one shared path, which takes the first answer, writes, saves and
 * reports. The callback builds the table only after the rows have arrived, because their date
 * format comes with them. No rows are kept here between exports.
 */
import { ErrorHandler, inject } from '@angular/core';
import { defaultIfEmpty, firstValueFrom, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { firstAnswer } from '@platform/core/utils/streams';
import { oxFormat } from '@platform/core/utils/text';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { isOfKind } from '../columns/column-setup';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { OxGridConstants } from '../model/grid-constants';
import type { OxGridExportData, OxGridExportPdfOptions } from '../model/grid-export-options';
import type { OxGridGroup, OxGridGrouping } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';
import { groupRows } from '../rows/data-query';
import { documentText, sheetValue } from './export-table';
import type { OxExportLine, OxExportTable } from './export-table';
import { writeBeside } from './write-beside';
import { writeDocumentBeside } from './write-document-beside';
import type { OxSheet } from './write-sheet';

/** Rows for a file, and how the dates among them are written. */
interface Fetched extends OxGridExportData {
  /**
   * Matters to spreadsheets only: `sheetValue` receives it, `documentText` does not.
   */
  dateFormat: string;
  /** How many rows were asked for, when there may be more. */
  limit?: number;
}

/**
 * Goes with rows the grid shows or holds; `generalDate` goes with selected rows and with those
 * from `fetchData` or a loader.
 */
const sortableDate = 's';
const generalDate = 'G';

/** Saves the rows of the grid as a spreadsheet or a document. What writes them is loaded only then. */
export class OxGridExport {
  private readonly files = inject(OxDeviceFileService);
  private readonly intl = inject(OxInternationalizationService);
  /**
   * Without a toast port the messages are dropped and the export runs all the same.
   */
  private readonly toasts = inject(OX_TOAST_PORT, { optional: true });
  private readonly errorHandler = inject(ErrorHandler);
  private readonly isOnPhone = inject(OxFeatureDetectionService).browserIsMobile();

  constructor(private readonly grid: OxGrid) {}

  /**
   * `selectedRows` wins over `fetchData` and the page settings, which are read only in `fetch`.
   */
  saveSheet(): Promise<void> {
    return this.grid.model.exportExcel?.selectedRows
      ? this.saveSelected()
      : this.saveAsSheet(this.fetch());
  }

  async saveSelected(): Promise<void> {
    if (this.grid.selection.rowsInOrder.length) {
      await this.saveAsSheet(this.fetchSelected());
    } else {
      this.toasts?.show({ message: gridStrings.noRowSelected, toastType: OxToastType.Info });
    }
  }

  private saveAsSheet(source: Observable<Fetched>): Promise<void> {
    const { fileName = 'Export.xlsx' } = this.grid.model.exportExcel ?? {};
    // The worker is started inside the callback, so a source that gives no rows starts none.
    return this.save(fileName, source, (rows) => {
      const worker = new Worker(new URL('./sheet.worker', import.meta.url), { type: 'module' });
      const valueOf = (column: OxGridColumn, row: OxDataRow) =>
        sheetValue(column, row, rows.dateFormat, this.intl);
      const sheet: OxSheet = {
        table: this.createTable(rows, valueOf),
        blockedText: gridStrings.exportBlocked,
      };
      return writeBeside(worker, sheet);
    });
  }

  saveDocument(): Promise<void> {
    // The template is taken out of the settings, since the writer gets its text as `header`
    // instead.
    const {
      fileName = 'Export.pdf',
      allPages,
      pdfTemplate,
      ...settings
    } = this.grid.model.exportPdf ?? {};
    return this.save(fileName, allPages ? this.fetchAll() : of(this.shown), (rows) => {
      const table = this.createTable(rows, (column, row) => documentText(column, row, this.intl));
      return writeDocumentBeside({ ...settings, table, header: readText(pdfTemplate) });
    });
  }

  /** Shows that the grid is at work, and what went wrong; then there is no file. */
  private async save(
    fileName: string,
    source: Observable<Fetched>,
    write: (rows: Fetched) => Promise<Blob>,
  ): Promise<void> {
    // Paired with `onQueryEnded` in `finally`, so the grid stops showing work after a file, a
    // message or an error alike. Errors end in the error handler: the promise resolves even when
    // no file was saved.
    this.grid.onQueryStarted();
    try {
      // `firstValueFrom` rejects when a stream completes without a value; the default turns that
      // into the "no records" message. An answer with an empty `data` list is still an answer and
      // gives a file.
      const rows = await firstValueFrom(source.pipe(defaultIfEmpty(undefined)));
      if (rows) {
        // Slashes and colons can't stand in file names everywhere: "Sales 1/2.xlsx" becomes "Sales
        // 1_2.xlsx". `write` is awaited first, so a failure there saves nothing.
        await this.files.save(fileName.replace(/[/:]/g, '_'), await write(rows));
        if (rows.limit) {
          const message = oxFormat(gridStrings.limitExportedRows, rows.limit);
          this.toasts?.show({ message, toastType: OxToastType.Info });
        }
      } else {
        this.toasts?.show({ message: gridStrings.noRecords, toastType: OxToastType.Info });
      }
    } catch (error) {
      this.errorHandler.handleError(error);
    } finally {
      this.grid.onQueryEnded();
    }
  }

  // The rows

  private fetch(): Observable<Fetched> {
    const { fetchData, allPages, exportDefaultPages } = this.grid.model.exportExcel ?? {};
    if (fetchData) {
      // `dateFormat` comes after the spread and so replaces one that the answer may carry.
      return firstAnswer(fetchData(this.grid)).pipe(
        map((rows) => ({ ...rows, dateFormat: generalDate })),
      );
    }
    return allPages || exportDefaultPages ? this.fetchAll() : of(this.shown);
  }

  /** What the grid shows now: one page, or all rows in hand. */
  private get shown(): Fetched {
    const { rows, paging, model } = this.grid;
    const data = paging.isPaged ? rows.between(paging.start, paging.end) : rows.list;
    return { data, group: model.group, dateFormat: sortableDate };
  }

  private fetchSelected(): Observable<Fetched> {
    const { selection, model } = this.grid;
    return of({ data: selection.rowsInOrder, group: model.group, dateFormat: generalDate });
  }

  private fetchAll(): Observable<Fetched> {
    const { rows, loading, model } = this.grid;
    const { group } = model;
    // Without custom loading the held rows are used: nothing is requested and no limit is
    // reported.
    if (!loading.isCustomLoading) {
      return of({ data: rows.arrange(rows.held), group, dateFormat: sortableDate });
    }
    // With a limit of 1000, a total of 250 asks for 250 rows, a total of 4000 for 1000, and a
    // total of 0 also for 1000.
    const limit = this.mostRows;
    // The total may not be known yet.
    const count = Math.min(rows.total || limit, limit);
    return loading.retrieveForExport(count).pipe(
      map(({ data }) => ({
        data,
        group,
        dateFormat: generalDate,
        limit: data.length >= limit ? count : undefined,
      })),
    );
  }

  /** How many rows a loader is asked for at most. */
  private get mostRows(): number {
    const { exportDefaultPages } = this.grid.model.exportExcel ?? {};
    const {
      CapExportRows,
      DefaultExportRowsLimit,
      DefaultNumberOfRecordsPerPage,
      DefaultNumberOfRecordsPerPageMobile,
    } = OxGridConstants;
    const pageSize = this.isOnPhone
      ? DefaultNumberOfRecordsPerPageMobile
      : DefaultNumberOfRecordsPerPage;
    // If a page had 50 rows, 3 pages would ask for 150, or for `CapExportRows` if that is less.
    // Unset or 0 pages lead to the default limit.
    return exportDefaultPages
      ? Math.min(exportDefaultPages * pageSize, CapExportRows)
      : DefaultExportRowsLimit;
  }

  // What the file shows

  private createTable(
    { data, group = [] }: OxGridExportData,
    valueOf: (column: OxGridColumn, row: OxDataRow) => unknown,
  ): OxExportTable {
    const { columns, model, rows, groups } = this.grid;
    // Without columns in the model the table gets neither columns nor lines.
    const shown = model.columns?.length ? columns.shown : [];
    // Calls itself once per grouping level and puts each title before its members. When no
    // grouping is left, the items are rows and become cells.
    const linesOf = (
      items: readonly (OxDataRow | OxGridGroup)[],
      [grouping, ...inner]: readonly OxGridGrouping[],
    ): OxExportLine[] =>
      items.flatMap((item) => {
        if (!grouping) {
          return { cells: shown.map(({ oxGridColumn }) => valueOf(oxGridColumn, item)) };
        }
        const { items: members } = item as OxGridGroup;
        // Counts from 0 outwards in: with two groupings the outer call has one left in `inner`, so
        // 2 - 1 - 1 = 0, and the next has none, so 1.
        const level = group.length - inner.length - 1;
        return [{ title: groups.textOf(item as OxGridGroup), level }, ...linesOf(members, inner)];
      });
    // `groupRows` and `linesOf` must get the same `group`, because its length alone tells
    // `linesOf` whether an item is a group or a row.
    return {
      columns: shown.map(({ title, left, right, oxGridColumn }) => ({
        title,
        width: right - left,
        isNumeric: isOfKind(oxGridColumn, 'numeric'),
      })),
      lines: shown.length ? linesOf(groupRows(data, group, rows.readValue), group) : [],
    };
  }
}

/** The text of a template, with marks for the numbers that only the document knows. */
function readText(template: OxGridExportPdfOptions['pdfTemplate']): string {
  const view = template?.createEmbeddedView({ pageNum: '{0}', totalPages: '{1}' });
  // The view hangs in no container, so its bindings are filled in by hand before the text is read,
  // and it is destroyed by hand afterwards.
  view?.detectChanges();
  const text = view?.rootNodes.map((node: Node) => node.textContent).join(' ') ?? '';
  view?.destroy();
  return text.trim();
}
