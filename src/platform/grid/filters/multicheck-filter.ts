/*
 * Keeps a list of checkboxes in step with one column's part of the grid filter. A tick is not
 * stored here: it is sent to the grid as a new set of conditions, and the boxes follow once the
 * changed filter comes back as an input. The search box narrows what is listed and leaves the
 * filter as it is.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { OnChanges, SimpleChanges } from '@angular/core';
import { filterByText } from '@platform/kit/list/list-navigation';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridFilter } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';
import { conditionsOf } from './filter-conditions';
import type { OxFilterEntry } from './filter-entries';

/** Filters a column by all entries of a list that are ticked. */
@Component({
  selector: 'ox-multicheck-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (data.length) {
      <input
        #box
        type="search"
        autocomplete="off"
        class="ox-grid-filter-search"
        [placeholder]="strings.search"
        [attr.aria-label]="strings.search"
        (input)="search(box.value)"
      />
    }
    @for (entry of shown; track entry.value) {
      <label class="ox-check-control ox-check-box">
        <input
          type="checkbox"
          class="ox-check-input"
          [id]="'chk-' + entry.value"
          [checked]="isChecked(entry)"
          (change)="toggle(entry)"
        />
        <span class="ox-custom-icon"></span>
        {{ entry.text }}
      </label>
    }
  `,
})
export class OxGridMultiCheckFilter implements OnChanges {
  /** The filter of the whole grid. */
  @Input() filter?: OxGridFilter;
  @Input({ required: true }) gridModel!: OxGridModel;
  @Input({ required: true }) field!: string;
  @Input({ required: true }) data!: readonly OxFilterEntry[];

  protected readonly strings = gridStrings;
  protected shown: readonly OxFilterEntry[] = [];
  private checked: ReadonlySet<unknown> = new Set();

  /**
   * The ticks are read anew at each change of an input, but the list is rebuilt just for new data,
   * so ticking a box doesn't undo a search.
   */
  ngOnChanges({ data }: SimpleChanges): void {
    this.checked = new Set(conditionsOf(this.filter, this.field).map(({ value }) => value));
    if (data) {
      this.search('');
    }
  }

  protected isChecked({ value }: OxFilterEntry): boolean {
    return this.checked.has(value);
  }

  protected toggle(entry: OxFilterEntry): void {
    const { field, data } = this;
    // The comparison works as an exclusive or: other entries keep their state and the pressed one
    // flips. With a and b ticked, pressing b leaves a, and pressing c gives a, b and c.
    const checked = data.filter((other) => this.isChecked(other) !== (other === entry));
    const filters = checked.map(({ value }) => ({ field, operator: 'eq' as const, value }));
    // An empty list takes the column's conditions away, instead of leaving a group without
    // conditions.
    this.gridModel.componentInstance!.filters.change(
      field,
      filters.length ? [{ logic: 'or', filters }] : [],
    );
  }

  /** Lists what is ticked, and the entries with the text. */
  protected search(wanted: string): void {
    const matches = filterByText(this.data, wanted, ({ text }) => text);
    // Ticked entries come first during a search, so they can still be unticked. With c ticked, a
    // search that matches a and c lists c, a; the set drops the second c.
    const checked = wanted ? this.data.filter((entry) => this.isChecked(entry)) : [];
    this.shown = [...new Set([...checked, ...matches])];
  }
}
