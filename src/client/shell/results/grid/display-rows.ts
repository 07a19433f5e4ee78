import type { OxDataRow } from '@platform/data/tables/data-row';
import { isNumberType } from '@client/data/conversions/typed-values';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import type { ResultRow } from '@client/data/results/result-row';
import { ExactNumber } from '@client/data/server/json';
import { approvalsField, createApprovalsDisplay } from '../values/approvals-display';
import { DynamicFieldResolver, typeField } from '../values/dynamic-field-resolver';
import { readFieldTypes } from '../values/field-types';
import type { ResultNames } from '../values/result-names';

/** Makes the rows of a grid: each is a result row with a member for every column of its own. */
export class DisplayRows {
  private readonly fields: readonly string[];
  private readonly numberFields: readonly string[];
  private readonly otherFields: readonly string[];
  private readonly resolver: DynamicFieldResolver;

  /** Columns that no database field stands behind show members of the rows as they are, if there are any. */
  constructor(
    private readonly names: ResultNames,
    fields: readonly (string | undefined)[],
    databaseFields: readonly DatabaseField[],
  ) {
    const types = readFieldTypes(databaseFields);
    this.resolver = new DynamicFieldResolver(names);
    const known = fields.filter((field) => field !== undefined);
    this.fields = known.filter(
      (field) => field === approvalsField || field === typeField || types.has(field),
    );
    this.otherFields = known.filter((field) => !this.fields.includes(field));
    this.numberFields = known.filter((field) => isNumberType(types.get(field)));
  }

  create(row: ResultRow): OxDataRow {
    return this.fillIn({ ...row });
  }

  /** Writes the members anew, for names that came later than the rows. */
  fillIn(row: OxDataRow): OxDataRow {
    for (const field of this.fields) {
      row[field] =
        field === approvalsField
          ? createApprovalsDisplay(row as ResultRow, this.names)
          : this.resolver.getValuesByField(row as ResultRow, field);
    }
    for (const field of this.otherFields) {
      row[field] ??= this.resolver.getValuesByField(row as ResultRow, field);
    }
    return row;
  }

  /** What a row is sorted by. */
  readonly sortValueOf = (row: OxDataRow, field: string): unknown => {
    const value = this.fields.includes(field)
      ? this.resolver.getSortValue(row as ResultRow, field)
      : row[field];
    return this.numberFields.includes(field) ? readNumber(value) : value;
  };
}

/** Numbers of dynamic fields travel as texts. Some fields show names in their place. */
function readNumber(value: unknown): unknown {
  const text = typeof value === 'string' ? value.trim() : '';
  return text && !Number.isNaN(Number(text)) ? new ExactNumber(text) : value;
}
