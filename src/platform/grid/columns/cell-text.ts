import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToDate } from '@platform/core/utils/conversions';
import { isDate, isString } from '@platform/core/utils/types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridBadge, OxGridColumn } from '../model/grid-column';
import { readField } from '../rows/read-field';
import { isOfKind } from './column-setup';

type Intl = Pick<OxInternationalizationService, 'formatDate' | 'formatNumber'>;

/** The value that decides what a cell shows; undefined when only asking again can tell. */
export function sourceValue(column: OxGridColumn, row: OxDataRow): unknown {
  const { gridDisplayField, onGridDisplayValue } = column.dropDownOptions ?? {};
  if (onGridDisplayValue || column.cellTemplate) {
    return undefined;
  }
  return readField(row, gridDisplayField ?? column.field);
}

/** What a cell shows: a text, or the badges of a column of badges. */
export function displayValue(column: OxGridColumn, row: OxDataRow, intl: Intl): unknown {
  const value = readField(row, column.field);
  if (column.masked) {
    return maskOf(value);
  }
  if (column.badge && value) {
    return (value as OxGridBadge[]).filter(({ badgeText }) => badgeText);
  }
  if (column.dropDown || column.dropDownOptions) {
    return dropDownText(column, row, value);
  }
  if (isOfKind(column, 'boolean')) {
    return '';
  }
  return Array.isArray(value)
    ? value.map((each) => formatValue(column, each, intl)).join()
    : formatValue(column, value, intl);
}

function formatValue(column: OxGridColumn, value: unknown, intl: Intl): unknown {
  if (isOfKind(column, 'date')) {
    return formatDate(column, value, value, intl);
  }
  if (isOfKind(column, 'customdatetime')) {
    return formatDate(column, value, '', intl);
  }
  return isOfKind(column, 'numeric') && typeof value === 'number'
    ? intl.formatNumber(value, column.formatMask)
    : (value ?? '');
}

/** One "*" for each character, wherever a masked value would be readable. */
export function maskOf(value: unknown): string {
  return '*'.repeat(String(value ?? '').length);
}

/** The text of a coded value. */
export function dropDownText(column: OxGridColumn, row: OxDataRow, value: unknown): string {
  const { onGridDisplayValue, gridDisplayField } = column.dropDownOptions ?? {};
  if (onGridDisplayValue) {
    return onGridDisplayValue(column, row);
  }
  if (gridDisplayField) {
    return textOf(readField(row, gridDisplayField));
  }
  return choiceText(column, value);
}

/** The text of a value in the column's list; one that isn't there stands for itself. */
export function choiceText({ dropDown }: OxGridColumn, value: unknown): string {
  const { data, valueField, textField } = dropDown ?? {};
  if (!data) {
    return '';
  }
  const item = valueField
    ? (data as OxDataRow[]).find((candidate) => candidate[valueField] === value)
    : undefined;
  return textOf(item ? item[textField ?? valueField!] : value);
}

function formatDate(column: OxGridColumn, value: unknown, unreadable: unknown, intl: Intl) {
  const date = isString(value) ? convertToDate(value) : value;
  return isDate(date) ? intl.formatDate(date, column.format) : (unreadable ?? '');
}

function textOf(value: unknown): string {
  return String(value ?? '');
}
