/*
 * Puts the column filters of a grid into a table row. The component sits on the tr itself, because
 * tables allow no other element between their sections and cells.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OxGrid } from '../grid';
import { OxGridColumnFilter } from './column-filter';

/** The filters of all columns, below their headers. */
@Component({
  selector: 'tr[oxGridFilterRow]',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxGridColumnFilter],
  templateUrl: './filter-row.html',
  host: { role: 'row' },
})
export class OxGridFilterRow {
  @Input({ required: true }) grid!: OxGrid;
}
