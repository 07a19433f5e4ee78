import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToDate } from '@platform/core/utils/conversions';
import { isNumber, isString } from '@platform/core/utils/types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { maskOf } from '../columns/cell-text';
import { isOfKind } from '../columns/column-setup';
import type { OxGridColumn } from '../model/grid-column';
import { readField } from '../rows/read-field';

type Intl = Pick<OxInternationalizationService, 'formatDate' | 'formatNumber'>;

/** What is copied: lines of cells that tabulators separate, as spreadsheets read and write them. */
export interface OxCopySource {
  rows: readonly OxDataRow[];
  columns: readonly OxGridColumn[];
  /** Given when the rows have check boxes: a first cell then tells whether the row is chosen. */
  isSelected?: (row: OxDataRow) => boolean;
}

export function copyRows({ rows, columns, isSelected }: OxCopySource, intl: Intl): string {
  return rows
    .map((row) => {
      const cells = columns.map((column) => copyValue(column, row, intl));
      return (isSelected ? [String(isSelected(row)), ...cells] : cells).join('\t');
    })
    .join('\n');
}

/** The text of a cell in the clipboard. A masked value never gets there in clear. */
export function copyValue(column: OxGridColumn, row: OxDataRow, intl: Intl): string {
  const value = readField(row, column.field) ?? '';
  if (column.masked) {
    return maskOf(value);
  }
  const texts = [value].flat().map((each) => textOf(column, each, intl));
  return withoutBreaks(texts.join());
}

/** Texts may look like a date without being one. */
function textOf(column: OxGridColumn, value: unknown, intl: Intl): string {
  const date = isString(value) && isOfKind(column, 'text') ? undefined : convertToDate(value);
  if (date) {
    return intl.formatDate(date, 'd');
  }
  return isNumber(value) ? intl.formatNumber(value, 'n') : String(value ?? '');
}

/** A text that stays one cell of one line. */
export function withoutBreaks(text: string): string {
  return text.replace(/\r\n|[\r\n\t]/g, ' ');
}
