import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { appStrings } from '@client/strings/app-strings';
import { typeField } from './values/dynamic-field-resolver';

/** The column of the rows' ids, which is never shown. */
export const idField = 'Id';
const titleField = 'title';
/** The title's width in the stored lists of users who never changed it, in pixels. */
const usualTitleWidth = 125;
const lastWidth = 299;

/**
 * Gives stored columns their widths, and the field names of today's language. The title takes the room
 * that the others leave, unless its user has made it wider.
 */
export function arrangeColumns(
  columns: readonly OxGridColumn[],
  databaseFields: readonly DatabaseField[],
): OxGridColumn[] {
  const names = new Map(databaseFields.map(({ Id, DisplayName }) => [Id, DisplayName]));
  return columns.map((stored, index) => {
    const column = { ...stored, title: names.get(stored.field) ?? stored.title };
    if (column.field === idField) {
      return { ...column, width: 30, minResizableWidth: 30 };
    }
    if (column.field === typeField) {
      return { ...column, title: appStrings.type, width: 64, minResizableWidth: 40 };
    }
    if (column.field === titleField) {
      const isWider = (column.width ?? 0) > usualTitleWidth;
      return { ...column, width: isWider ? column.width : undefined, minResizableWidth: 100 };
    }
    return index === columns.length - 1
      ? { ...column, width: lastWidth }
      : { ...column, autoSize: true };
  });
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
