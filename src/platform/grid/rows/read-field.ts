import type { OxDataRow } from '@platform/data/tables/data-row';

/** The value of a row's field; of a dotted one, the first two names are followed. */
export function readField(row: OxDataRow, field: string | undefined): unknown {
  if (!field) {
    return undefined;
  }
  const dot = field.indexOf('.');
  if (dot < 0) {
    return row[field];
  }
  const record = row[field.slice(0, dot)] as OxDataRow | null | undefined;
  return record?.[field.slice(dot + 1).split('.', 1)[0]];
}
