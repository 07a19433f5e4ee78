import { inject } from '@angular/core';
import { EMPTY, catchError, defer, filter, forkJoin, map, shareReplay, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxGrid } from '../grid';
import { gridStrings } from '../model/grid-strings';
import { addPasteError } from './paste-row';
import type { OxGridPasteError, OxGridPasteOptions, OxGridPasteResult } from './paste-row';
import { OxGridPasteService } from './paste-service';

/** The lines in the clipboard, and the view that they are for. */
export interface OxGridClipboard {
  content: string[];
  view: OxDataView;
}

/** Pastes the clipboard into the rows of a bound grid. */
export class OxGridPaste {
  private readonly service = inject(OxGridPasteService);
  private readonly log = inject(OxLogService);
  /** The row that the context menu opened on last. */
  private menuRow?: OxDataRow;

  constructor(private readonly grid: OxGrid) {}

  get menuItems(): OxContextMenuItem[] {
    return [
      {
        id: 'pasteNew',
        text: gridStrings.pasteNew,
        icon: 'mdi mdi-content-paste',
        onAction: () => this.pasteNew().subscribe(),
      },
      {
        id: 'pasteUpdate',
        text: gridStrings.pasteUpdate,
        icon: 'mdi mdi-update',
        onAction: () => this.pasteUpdate(this.menuRow).subscribe(),
      },
    ];
  }

  /** Notes where the context menu opens. */
  noteMenu({ target }: Event): void {
    this.menuRow = this.grid.dragging.getGridRowData(target as Element)?.dataRows[0];
  }

  /** Whether there are rows that take what is pasted. */
  get isOffered(): boolean {
    return this.grid.isBound && this.grid.model.editable === true;
  }

  /** Adds a row for each line. The last one becomes the current row. */
  pasteNew(): Observable<unknown> {
    return this.paste((count) => (line) => ({
      mode: 'pasteInsertEachColumn',
      currentRowIndex: -1,
      keepsCurrentRow: line < count - 1,
    }));
  }

  /**
   * Writes each line into the row with its keys; without keys into the given row, if there is one, else the
   * current one, and those below.
   */
  pasteUpdate(firstRow = this.grid.settings.currentDataItem): Observable<unknown> {
    const { rows, model, columns, follower } = this.grid;
    const keys = this.service.getTableKeys(model, follower.view);
    const areShown = keys.every((key) => columns.shown.some(({ field }) => field === key));
    const hasKeys = keys.length > 0 && areShown;
    return this.paste(() => {
      // By now another record may stand for the row, or none.
      const place = firstRow && !hasKeys ? rows.trace(firstRow, -1)?.place : undefined;
      const first = (place ?? -1) - rows.offset;
      return (line) => ({
        mode: 'pasteUpdateEachColumn',
        currentRowIndex: first < 0 ? -1 : first + line,
        displayData: rows.list,
      });
    });
  }

  /** The lines of the clipboard, once the grid's view is the current one. */
  getClipboard(): Observable<OxGridClipboard> {
    return defer(() => navigator.clipboard.readText()).pipe(
      catchError((error: unknown) => {
        this.log.error(gridStrings.clipboardAccessError, error);
        this.service.showMessage(gridStrings.clipboardAccessError);
        return EMPTY;
      }),
      switchMap((text) =>
        this.grid.currentRow.takeBinding().pipe(
          filter(Boolean),
          map(() => ({
            content: text.split('\n').filter(Boolean),
            view: this.grid.follower.view!,
          })),
        ),
      ),
    );
  }

  /** Pastes the lines of the clipboard. Where they go is found only once they are there. */
  private paste(
    findTargets: (count: number) => (line: number) => Omit<OxGridPasteOptions, 'row' | 'dataview'>,
  ): Observable<unknown> {
    const { grid, service } = this;
    return grid.editing.finish().pipe(
      filter(Boolean),
      switchMap(() => this.getClipboard()),
      switchMap(({ content, view: dataview }) => {
        const columns = grid.columns.areMoved
          ? grid.columns.shown.map(({ oxGridColumn }) => oxGridColumn)
          : undefined;
        const targetOf = findTargets(content.length);
        const answers = content.map((row, line) =>
          service
            .insertUpdate(grid.model, { row, dataview, columns, ...targetOf(line) })
            .pipe(shareReplay(1)),
        );
        // The rows are drawn once for all lines.
        dataview.table.runBatch(() => answers.forEach((answer) => answer.subscribe()));
        return forkJoin(answers);
      }),
      tap((results) => this.tellOf(results)),
    );
  }

  private tellOf(results: readonly OxGridPasteResult[]): void {
    const { grid, service } = this;
    const errors: OxGridPasteError[] = [];
    for (const { description, columns } of results.flatMap((result) => result.errors)) {
      addPasteError(errors, description, ...columns);
    }
    if (errors.length) {
      const texts = errors.map(({ description, columns }) =>
        columns.length ? `${description}: ${columns.join(', ')}` : description,
      );
      service.showMessage(texts.join('\n'));
    }
    grid.rows.keepInSight(results.flatMap(({ dataItem }) => dataItem ?? []));
    grid.follower.catchUp();
    grid.selection.takePasted(results);
  }
}
