/*
 * Keeps the list of entries for one column's filter up to date. Each time Angular checks the
 * component, it compares the rows held, their number and the data of the column's dropdown with
 * those of the last listing. A difference in one of them has filterEntriesOf list the entries
 * again; otherwise the same array stays. The entries are undefined for a column that is filtered
 * by what users enter.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxAnewFor } from '@platform/kit/anew-for';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { gridStrings } from '../model/grid-strings';
import { OxGridDateFilter } from './date-filter';
import { OxGridDateTimeFilter } from './date-time-filter';
import { OxGridDropdownFilter } from './dropdown-filter';
import { filterEntriesOf } from './filter-entries';
import type { OxFilterEntry } from './filter-entries';
import { OxGridMultiCheckFilter } from './multicheck-filter';
import { OxGridNumericFilter } from './numeric-filter';
import { OxGridTextFilter } from './text-filter';

/** The control that filters a column, by the kind of its values. */
@Component({
  selector: 'ox-grid-column-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxAnewFor,
    OxGridDateFilter,
    OxGridDateTimeFilter,
    OxGridDropdownFilter,
    OxGridMultiCheckFilter,
    OxGridNumericFilter,
    OxGridTextFilter,
  ],
  templateUrl: './column-filter.html',
  styleUrl: './column-filter.scss',
})
export class OxGridColumnFilter implements DoCheck {
  @Input({ required: true }) grid!: OxGrid;
  @Input({ required: true }) column!: OxGridColumn;

  /**
   * Templates read members of their component, not imports, so the strings are held here.
   */
  protected readonly strings = gridStrings;
  protected entries?: OxFilterEntry[];
  private readonly intl = inject(OxInternationalizationService);

  /** What the entries were made of. */
  private basis: readonly unknown[] = [];

  /** Lists the entries anew once there are others: rows may come later than the filter. */
  ngDoCheck(): void {
    // The number of rows is compared as well, because rows added to the same array would leave the
    // array itself equal.
    const { held } = this.grid.rows;
    const basis = [held, held.length, this.column.dropDown?.data];
    // The basis begins empty, so the number of rows differs from undefined and the first check
    // makes the entries, even for a grid without rows.
    if (basis.some((part, index) => part !== this.basis[index])) {
      this.basis = basis;
      this.entries = filterEntriesOf(this.grid, this.column, this.intl);
    }
  }

  protected get label(): string {
    // A title without text gives way to the field, so that the label still tells the filters of
    // two columns apart.
    const { column, grid } = this;
    return `${gridStrings.filter}: ${grid.getString(column.title) || column.field}`;
  }
}
