import { DataContractBase } from '@client/data/records/data-contract-base';
import type { FieldKind, FieldTable, RecordType } from '@client/data/records/field-kinds';

type FieldsOf<Table extends FieldTable> = {
  -readonly [Name in keyof Table]: Table[Name] extends FieldKind<infer Value, unknown>
    ? Value
    : never;
};

type SourceOf<Table extends FieldTable> = {
  readonly [Name in keyof Table]?:
    (Table[Name] extends FieldKind<unknown, infer Source> ? Source : never) | null;
};

/** The fields of a record as an answer holds them, before a record is built from it. */
export type Sent<Type extends DataContractBase> = Partial<Omit<Type, keyof DataContractBase>>;

/**
 * A base class for a record with these fields:
 *
 *     export class SlimRole extends record({ Id: id, Name: text, IsMember: flag }) {}
 */
export function record<Table extends FieldTable>(
  table: Table,
): RecordType<DataContractBase & FieldsOf<Table>, SourceOf<Table>> {
  return extend(DataContractBase as RecordType<DataContractBase, object>, table);
}

/** A base class for a record with the fields of another record type, followed by these. */
export function extend<Base extends DataContractBase, BaseSource, Table extends FieldTable>(
  base: RecordType<Base, BaseSource>,
  table: Table,
): RecordType<Base & FieldsOf<Table>, BaseSource & SourceOf<Table>> {
  const entries = Object.entries(table);
  class GeneratedRecord extends (base as unknown as typeof DataContractBase) {
    static override readonly fields: FieldTable = { ...super.fields, ...table };

    constructor(source?: Record<string, unknown> | null) {
      // @ts-expect-error -- the bases take the same source; the root takes none
      super(source);
      const values = this as unknown as Record<string, unknown>;
      for (const [name, kind] of entries) {
        values[name] = kind.read(source?.[name], this);
      }
    }
  }
  return GeneratedRecord as never;
}
