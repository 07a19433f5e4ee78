import type { OxDataRow } from '@platform/data/tables/data-row';

/** The value of a row's field; of a dotted one, the first two names are followed. */
export function readField(row: OxDataRow, field: string | undefined): unknown {
  if (!field) {
    return undefined;
  }
  const [record, name] = locateField(row, field);
  return record?.[name];
}

export function writeField(row: OxDataRow, field: string, value: unknown): void {
  const [record, name] = locateField(row, field);
  if (record) {
    record[name] = value;
  }
}

/** The record that holds a field, and the field's name there. */
function locateField(row: OxDataRow, field: string): [OxDataRow | null | undefined, string] {
  const dot = field.indexOf('.');
  return dot < 0 ? [row, field] : [row[field.slice(0, dot)], field.slice(dot + 1).split('.', 1)[0]];
}
