import { Inject, Injectable } from '@angular/core';
import { forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import type { OxMessagePanelPort } from '@platform/core/ports/message-panel-port';
import { dialogStrings } from '@platform/core/strings/dialog-strings';
import { convertToDate } from '@platform/core/utils/conversions';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { holdsDates } from '../columns/column-setup';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridModel } from '../model/grid-model';
import { gridStrings } from '../model/grid-strings';
import { convertCell } from './convert-cell';
import type { OxConvertedCell } from './convert-cell';
import { addPasteError, defaultOfKind } from './paste-row';
import type { OxGridPasteOptions, OxGridPasteResult, OxGridPasteRow } from './paste-row';

/** The width of the panel that tells what went wrong, in pixels. */
const messageWidth = 400;
/** Stands in copied lines for a value that isn't to be read. */
const mask = /^\*+$/;
const truth = /^(true|false)$/i;
/** The kind of columns that hold accounts, and what people write between the parts of these. */
const accountKind = 'gl';
const accountDividers = /[-/*~]/g;

/** Writes lines that were copied from a grid or a spreadsheet into the rows of a data view. */
@Injectable({ providedIn: 'root' })
export class OxGridPasteService extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly intl: OxInternationalizationService,
    @Inject(OX_MESSAGE_PANEL_PORT) private readonly messagePanels: OxMessagePanelPort,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGridPasteService', configKey: 'ox.grid.paste' };
  }

  /** Writes one line. What is wrong with it comes with the answer. */
  insertUpdate(model: OxGridModel, options: OxGridPasteOptions): Observable<OxGridPasteResult> {
    const row = this.buildRowFromClipBoardString(model, options);
    const dataItem = this.provideRow(model, options, row);
    const { errors, isSelected } = row;
    if (!dataItem) {
      return of({ result: false, errors });
    }
    const answer = { result: true, errors, dataItem, isSelected };
    if (options.mode.endsWith('EachColumn')) {
      const keys = options.insertSkipFocus ? this.getTableKeys(model, options.dataview) : [];
      row.columns = row.columns.filter(({ field }) => !keys.includes(field!));
      return this.setColumnValues(model, options.dataview, dataItem, row).pipe(map(() => answer));
    }
    return of(answer);
  }

  buildRowFromClipBoardString(model: OxGridModel, options: OxGridPasteOptions): OxGridPasteRow {
    const cells = options.row.replace('\r', '').split('\t');
    const columns = (options.columns ?? sortColumns(model.columns)).filter(({ hidden }) => !hidden);
    const row: OxGridPasteRow = { sourceRow: {}, defaultRow: {}, columns: [], errors: [] };
    // Lines of a spreadsheet have no such cell.
    const hasSelector = cells.length > columns.length || columns[0]?.editor !== 'boolean';
    if (model.selectionOptions?.showCheckBox && hasSelector && truth.test(cells[0])) {
      row.isSelected = cells.shift()!.toLowerCase() === 'true';
    }
    columns.forEach((column, index) => {
      const { field, masked, title } = column;
      const ownKind = options.editor && (column as Record<string, unknown>)[options.editor];
      const isAccount = ownKind === accountKind;
      const editor = column.editor ?? (isAccount ? 'text' : String(ownKind || 'text'));
      if (!field) {
        return;
      }
      row.defaultRow[field] = defaultOfKind(editor);
      if (index >= cells.length || (masked && mask.test(cells[index].trim()))) {
        return;
      }
      const { result, error } = this.convert(cells[index], editor, false, isAccount);
      if (error) {
        addPasteError(row.errors, error, model.componentInstance?.getString(title) || field);
      } else {
        row.columns.push(column);
        row.sourceRow[field] = result;
      }
    });
    return row;
  }

  /**
   * The value that a cell's text stands for. A lenient conversion tells nothing of texts that can't be
   * read; parts of an account are divided by "|", whatever divides them in the text.
   */
  convert(text: string, kind = 'text', isLenient = false, isAccount = false): OxConvertedCell {
    const source = isAccount && kind === 'text' ? text.replace(accountDividers, '|') : text;
    const { result, error } = convertCell(source, kind, this.intl);
    return isLenient ? { result } : { result, error };
  }

  /** The fields of the columns that tell rows apart. */
  getTableKeys({ columns = [] }: OxGridModel, view?: OxDataView): string[] {
    return columns
      .filter(
        ({ field, isKeyField }) => isKeyField || (field && view?.columns?.[field]?.isKeyField),
      )
      .map(({ field }) => field!);
  }

  /** Shows what went wrong until the user has read it. */
  showMessage(message: string): void {
    const close = this.messagePanels.open({
      status: OxMessageStatus.Error,
      message,
      width: messageWidth,
      buttons: [{ id: 'ok', labelText: dialogStrings.ok, oxOnClick: () => close() }],
    });
  }

  /** The row that a line goes into: the one that is meant, the one with its keys, or a new one. */
  private provideRow(
    model: OxGridModel,
    options: OxGridPasteOptions,
    { sourceRow, defaultRow, columns, errors }: OxGridPasteRow,
  ): OxDataRow | undefined {
    const { mode, dataview, currentRowIndex, displayData } = options;
    const keys = this.getTableKeys(model, dataview);
    const isSame = (row: OxDataRow) => keys.every((key) => row[key] === sourceRow[key]);
    // Without keys every row would do.
    const known = keys.length ? dataview.data.find(isSame) : undefined;
    if (mode === 'pasteInsertEachColumn') {
      if (options.skipInsert) {
        return undefined;
      }
      Object.assign(defaultRow, options.insertSkipFocus ? sourceRow : {});
      dataview.addRow(defaultRow, !options.keepsCurrentRow, undefined, true);
      return defaultRow;
    }
    if (mode === 'new') {
      if (columns.length !== model.columns?.length) {
        addPasteError(errors, gridStrings.formatMismatch);
      } else if (known) {
        addPasteError(errors, gridStrings.duplicateRecord);
      } else {
        dataview.addRow(sourceRow, true, undefined, true);
        return sourceRow;
      }
      return undefined;
    }
    const isMeant = currentRowIndex >= 0 && mode !== 'update';
    const target = isMeant ? (displayData ?? dataview.data)[currentRowIndex] : known;
    if (!target) {
      addPasteError(errors, gridStrings.noSuchRow);
      return undefined;
    }
    if (mode === 'pasteUpdateEachColumn') {
      return target;
    }
    const kept = Object.fromEntries(keys.map((key) => [key, target[key]]));
    const replacement = { ...target, ...sourceRow, ...kept };
    dataview.replaceRow(target, replacement);
    return replacement;
  }

  /** Writes the values one after the other; each may be refused. */
  private setColumnValues(
    { componentInstance: grid }: OxGridModel,
    view: OxDataView,
    target: OxDataRow,
    { columns, sourceRow }: OxGridPasteRow,
  ): Observable<unknown> {
    const writes = columns
      .filter((column) => grid!.editing.isEditable(target, column))
      .filter((column) => !isSameDay(column, target[column.field!], sourceRow[column.field!]))
      .map(({ field }) => grid!.writer.write(target, field!, sourceRow[field!]));
    return writes.length ? forkJoin(writes) : of(undefined);
  }
}

function sortColumns(columns: readonly OxGridColumn[] = []): OxGridColumn[] {
  return [...columns].sort((one, other) => (one.orderIndex ?? 0) - (other.orderIndex ?? 0));
}

/** Copied dates have no time of day: one that is pasted where it comes from must not take it away. */
function isSameDay(column: OxGridColumn, stored: unknown, pasted: unknown): boolean {
  const [one, other] = [convertToDate(stored), convertToDate(pasted)];
  const isDay = holdsDates(column) && !!one && !!other && !other.getHours() && !other.getMinutes();
  return isDay && one.toDateString() === other.toDateString();
}
