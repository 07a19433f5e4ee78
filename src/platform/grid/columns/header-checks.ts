import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { readField } from '../rows/read-field';

/** The check boxes in column headers, which tick or untick a whole column. */
export class OxGridHeaderChecks {
  constructor(private readonly grid: OxGrid) {}

  /** Finds out of the columns that want it whether all, some or none of their values are true. */
  update(): void {
    const { list } = this.grid.rows;
    for (const { field, headerOptions } of this.grid.columns.source) {
      if (headerOptions?.checkBox && headerOptions.trackState) {
        const count = list.filter((row) => readField(row, field) === true).length;
        const isDecided = list.length > 0 && (count === 0 || count === list.length);
        headerOptions.checkBoxState = isDecided ? count > 0 : undefined;
        headerOptions.checkBoxValue = headerOptions.checkBoxState ?? headerOptions.checkBoxValue;
      }
    }
  }

  /**
   * Writes the user's wish into the rows shown, but for those where a rule forbids it. These may keep the
   * box from ever being full: when nothing is left to tick, a press unticks.
   */
  change({ field, headerOptions }: OxGridColumn, isChecked: boolean): void {
    const { rows, rowRules, writer } = this.grid;
    const allowed = rows.list.filter((row) => rowRules.isEditable(field!, row));
    const isOn = (row: OxDataRow) => readField(row, field) === true;
    const value = isChecked && !(allowed.length && allowed.every(isOn));
    headerOptions!.checkBoxState = value;
    headerOptions!.checkBoxValue = value;
    writer.writeAll(
      allowed.filter((row) => readField(row, field) !== value),
      field!,
      value,
    );
  }
}
