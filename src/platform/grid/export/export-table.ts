import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { dialogStrings } from '@platform/core/strings/dialog-strings';
import { convertToDate } from '@platform/core/utils/conversions';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { displayValue, dropDownText, maskOf } from '../columns/cell-text';
import { isOfKind } from '../columns/column-setup';
import type { OxGridBadge, OxGridColumn } from '../model/grid-column';
import { readField } from '../rows/read-field';

type Intl = Pick<OxInternationalizationService, 'formatDate' | 'formatNumber'>;

/** A line of a file: the cells of a row, or the title of the group that follows. */
export type OxExportLine = { cells: unknown[] } | { title: string; level: number };

/** What a file shows. */
export interface OxExportTable {
  columns: { title: string; width: number; isNumeric: boolean }[];
  lines: OxExportLine[];
}

/** The value of a cell in a spreadsheet: numbers and times to reckon with, all else as text. */
export function sheetValue(
  column: OxGridColumn,
  row: OxDataRow,
  dateFormat: string,
  intl: Intl,
): unknown {
  const value = readField(row, column.field) ?? '';
  if (column.masked) {
    return maskOf(value);
  }
  if (column.dropDown || column.dropDownOptions) {
    return dropDownText(column, row, value);
  }
  if (column.badge || Array.isArray(value)) {
    return documentText(column, row, intl);
  }
  if (isOfKind(column, 'customdatetime')) {
    return convertToDate(value, value);
  }
  return isOfKind(column, 'date') ? intl.formatDate(convertToDate(value), dateFormat) : value;
}

/** The text of a cell in a document, as the grid shows it. */
export function documentText(column: OxGridColumn, row: OxDataRow, intl: Intl): string {
  if (isOfKind(column, 'boolean') && !column.masked) {
    return readField(row, column.field) === true ? dialogStrings.yes : dialogStrings.no;
  }
  const shown = displayValue(column, row, intl);
  return Array.isArray(shown)
    ? shown.map(({ badgeText }: OxGridBadge) => badgeText).join(', ')
    : String(shown);
}
