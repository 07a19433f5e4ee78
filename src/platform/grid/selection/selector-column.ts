import { inject } from '@angular/core';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridKey } from '../model/grid-selection-options';
import { readField } from '../rows/read-field';
import { OxGridSelectorService } from './selector-service';

/** The column, if there is one, whose values are the selection: true in the rows that are chosen. */
export class OxGridSelectorColumn {
  private readonly service = inject(OxGridSelectorService);

  constructor(private readonly grid: OxGrid) {}

  get field(): string | undefined {
    return this.grid.settings.selectorCol?.field;
  }

  /** Lets check boxes alone choose rows, once such a column is there. */
  setUp(columns: readonly OxGridColumn[]): void {
    const { model, settings } = this.grid;
    const column = columns.find(({ selector }) => selector);
    if (!column || settings.selectorCol) {
      return;
    }
    settings.selectorCol = column;
    model.selectionOptions ??= {};
    model.selectionOptions.showCheckBox ??= true;
    model.selectable = { checkboxOnly: true, mode: 'multiple' };
    this.service
      .isSelectAllBindingEventHooked(model)
      .subscribe((isHooked) => (settings.selectAllBindingHasEvents = isHooked));
  }

  /** Takes the values over into the keys. Rows that hold neither true nor false say nothing. */
  read(): void {
    const { field } = this;
    if (!field) {
      return;
    }
    const { selection, rows } = this.grid;
    const isWrong = (row: OxDataRow) =>
      selection.keyOf(row) !== undefined && readField(row, field) === !selection.has(row);
    const wrong = new Set(selection.keysOf(rows.held.filter(isWrong)));
    if (wrong.size) {
      const kept = selection.selectedKeys.filter((key) => !wrong.has(key));
      const added = [...wrong].filter((key) => !selection.selectedKeys.includes(key));
      selection.replace([...kept, ...added]);
      selection.updateState();
    }
  }

  /** Writes the user's choice into the rows, unless an application does that itself. */
  write(keys: readonly OxGridKey[]): void {
    const { field } = this;
    const { selection, rows, writer, settings } = this.grid;
    if (!field || (settings.selectAll.isSelectingAll && settings.selectAllBindingHasEvents)) {
      return;
    }
    const chosen = new Set(keys);
    for (const value of [false, true]) {
      const others = rows.held.filter((row) => {
        const key = selection.keyOf(row);
        return key !== undefined && chosen.has(key) === value && readField(row, field) !== value;
      });
      writer.writeAll(others, field, value);
    }
  }
}
