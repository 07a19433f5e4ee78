/*
 * Offers a list of entries and filters the column by the one that is chosen. The inputs flow into
 * the model of the dropdown in ngOnChanges; a choice goes the other way, through apply, to the
 * filters of the grid. An entry with the value null stands for no filter at all.
 */
import { ChangeDetectionStrategy, Component, Input, ViewChild } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import type { OxDropdownModel } from '@platform/components/dropdown/dropdown';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridFilter } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';
import { conditionsOf } from './filter-conditions';
import type { OxFilterEntry } from './filter-entries';

/** Filters a column by one entry of a list. */
@Component({
  selector: 'ox-dropdown-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDropdown],
  template: `<ox-dropdown #control [model]="model" />`,
})
export class OxGridDropdownFilter implements OnChanges {
  /** The filter of the whole grid. */
  @Input() filter?: OxGridFilter;
  /**
   * Its componentInstance has to be set before a user chooses, as apply relies on it.
   */
  @Input({ required: true }) gridModel!: OxGridModel;
  @Input({ required: true }) fieldToSearch!: string;
  @Input({ required: true }) data!: readonly OxFilterEntry[];
  /** What screen readers call the list. */
  @Input() label = '';

  /** What the list says while it doesn't filter. */
  @Input() emptyText = gridStrings.textField;

  protected readonly model: OxDropdownModel = { textField: 'text', valueField: 'value' };

  /**
   * A setter, because the dropdown exists only once the view has been made; that is the moment to
   * listen to it.
   */
  @ViewChild('control')
  protected set control(control: OxDropdown) {
    control.registerOnChange((value) => this.apply(value));
  }

  ngOnChanges(): void {
    // The list can show one value, so it takes that of the first condition on the field, whatever
    // its operator. A choice then replaces all conditions on the field.
    const [condition] = conditionsOf(this.filter, this.fieldToSearch);
    // Fills the existing object instead of making another, so that the dropdown keeps the model it
    // was given. Without a condition, the value null matches the default item.
    Object.assign(this.model, {
      data: this.data,
      defaultItem: { text: this.emptyText, value: null },
      ariaLabel: this.label,
      value: condition?.value ?? null,
    });
  }

  private apply(value: unknown): void {
    const { gridModel, fieldToSearch: field } = this;
    // False, 0 and an empty text are choices too, so a plain check for truth would lose them.
    // Choosing false gives one condition with "eq" and false; null gives an empty list, which
    // takes the field's conditions back.
    const isChosen = value !== null && value !== undefined;
    gridModel.componentInstance!.filters.change(
      field,
      isChosen ? [{ field, operator: 'eq', value }] : [],
    );
  }
}
