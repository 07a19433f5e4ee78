import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { appStrings } from '@client/strings/app-strings';
import { newColumnWidth, resizedLeastWidth } from '../results/result-columns';
import { approvalsField } from '../results/values/approvals-display';
import { columnNameOf } from '../results/values/field-types';

/** A field that is a column, or can become one. */
export interface ColumnEntry {
  /** As columns name it. */
  field: string;
  name: string;
  isDate: boolean;
}

/**
 * Which fields are columns, and in which order. It changes the list of columns that it is given; columns
 * that no user chooses, such as the one of the ids, stay in it.
 */
export class ColumnChoice {
  private readonly entries: readonly ColumnEntry[];

  constructor(
    readonly columns: OxGridColumn[],
    databaseFields: readonly DatabaseField[],
  ) {
    this.numberByPlace();
    const entries = databaseFields
      .filter(({ NonIndexed }) => !NonIndexed)
      .map((field) => ({
        field: columnNameOf(field),
        name: field.DisplayName ?? '',
        isDate: field.Type === 'Date' || field.Type === 'DateTime',
      }));
    // Only some lists have it, from their start.
    if (columns.some(({ field }) => field === approvalsField)) {
      entries.push({ field: approvalsField, name: appStrings.approval, isDate: false });
    }
    this.entries = entries.sort((one, other) => one.name.localeCompare(other.name));
  }

  /** The fields that are columns, in their order. */
  getCurrent(): ColumnEntry[] {
    const byField = new Map(this.entries.map((entry) => [entry.field, entry]));
    return [...this.columns]
      .sort((one, other) => one.orderIndex! - other.orderIndex!)
      .map(({ field }) => byField.get(field!))
      .filter((entry) => entry !== undefined);
  }

  /** The other fields, by their names. */
  getAvailable(): ColumnEntry[] {
    return this.entries.filter((entry) => !this.columnOf(entry));
  }

  add({ field, name, isDate }: ColumnEntry): void {
    this.columns.push({
      field,
      title: name,
      minResizableWidth: resizedLeastWidth,
      width: newColumnWidth,
      orderIndex: this.columns.length,
      filter: isDate ? 'date' : '',
    });
  }

  /** Takes a column away. The others return to the order in which they were stored or added. */
  remove(entry: ColumnEntry): void {
    this.columns.splice(this.columns.indexOf(this.columnOf(entry)!), 1);
    this.numberByPlace();
  }

  /** Lets two columns change places. */
  exchange(one: ColumnEntry, other: ColumnEntry): void {
    const [first, second] = [this.columnOf(one)!, this.columnOf(other)!];
    [first.orderIndex, second.orderIndex] = [second.orderIndex, first.orderIndex];
  }

  private columnOf(entry: ColumnEntry): OxGridColumn | undefined {
    return this.columns.find(({ field }) => field === entry.field);
  }

  private numberByPlace(): void {
    this.columns.forEach((column, index) => (column.orderIndex = index));
  }
}
