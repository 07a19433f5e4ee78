import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { isNumberType } from '@client/data/conversions/typed-values';
import { DataType } from '@client/data/enums/search-enums';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { appStrings } from '@client/strings/app-strings';
import { approvalsField } from './values/approvals-display';
import { isCustomField, typeField } from './values/dynamic-field-resolver';
import { readFieldTypes } from './values/field-types';

/** The column of the rows' ids, which is never shown. */
export const idField = 'Id';
export const titleField = 'title';
/** The least width of columns that their user has resized, by which the stored list tells them. */
export const resizedLeastWidth = 50;
/** The width of columns that were just chosen, which says nothing yet. */
export const newColumnWidth = 80;
/** What titles need to be told apart, in pixels, and the part of a phone's screen that they may take. */
const leastTitleWidth = 300;
const titlePart = 0.6;
/** The part of the window that the last column may take, so that enough is left of the titles. */
const lastColumnPart = 0.18;

/**
 * Gives stored columns the field names of today's language, and a width to those whose user never chose
 * one. The title takes the room that the others leave. Numbers of custom fields stand at the right: they
 * come as texts, in which the grid sees none.
 */
export function arrangeColumns(
  columns: readonly OxGridColumn[],
  databaseFields: readonly DatabaseField[],
): OxGridColumn[] {
  const { approvals, dueDate, type, wfStep } = appStrings;
  // The server names no field for these, or not always.
  const names = new Map<string | undefined, string | undefined>([
    ['DFWfStep', wfStep],
    ['dueDate', dueDate],
    [approvalsField, approvals],
    ...databaseFields.map(({ Id, DisplayName }) => [Id, DisplayName] as const),
    [typeField, type],
  ]);
  const types = readFieldTypes(databaseFields);
  return columns.map((stored, index) => {
    const { field = '', title } = stored;
    const valueType = types.get(field);
    const isNumber = isCustomField(field) && isNumberType(valueType);
    const column = {
      ...stored,
      ...kindOf(valueType),
      title: names.get(field) ?? title,
      align: isNumber ? 'right' : undefined,
    };
    return isResized(column) ? column : { ...column, ...usualSize(column, index, columns.length) };
  });
}

/**
 * The kind of a column's values, which the grid would guess from its first row: a title may look like a
 * date. Numbers may be codes that are shown by name.
 */
function kindOf(type: DataType | undefined): Pick<OxGridColumn, 'editor' | 'filter'> | undefined {
  switch (type) {
    case DataType.Date:
    case DataType.DateTime:
      return { editor: 'date', filter: 'date' };
    case DataType.String:
    case DataType.Guid:
    case DataType.Object:
      return { editor: 'text', filter: 'text' };
    default:
      return undefined;
  }
}

/** Whether the user has chosen the width of a column. */
export function isResized({ minResizableWidth, width }: OxGridColumn): boolean {
  return minResizableWidth === resizedLeastWidth && width !== newColumnWidth;
}

function usualSize({ field }: OxGridColumn, index: number, count: number): Partial<OxGridColumn> {
  switch (field) {
    case idField:
      return { width: 30, minResizableWidth: 30 };
    case typeField:
      return { width: 42, minResizableWidth: 40, headerClass: 'app-type-caption' };
    case titleField:
      return {
        width: undefined,
        leastWidth: Math.min(leastTitleWidth, window.innerWidth * titlePart),
        minResizableWidth: 100,
      };
    default:
      return {
        minResizableWidth: 40,
        ...(index === count - 1
          ? { width: Math.min(299, Math.round(window.innerWidth * lastColumnPart)) }
          : { autoSize: true }),
      };
  }
}

/** The columns that a tile shows below its title. */
export function tileColumnsOf(columns: readonly OxGridColumn[]): OxGridColumn[] {
  return columns.filter(({ field }) => ![idField, typeField, titleField].includes(field ?? ''));
}

/** The fields by which a phone's list can be sorted, by their names. */
export function getSortingOptions(
  columns: readonly OxGridColumn[],
): { field: string; title: string }[] {
  return columns
    .filter(({ field }) => field && field !== idField && field !== typeField)
    .map(({ field, title }) => ({ field: field!, title: title ?? '' }))
    .sort((a, b) => a.title.toUpperCase().localeCompare(b.title.toUpperCase()));
}
