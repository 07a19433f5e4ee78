/*
 * Joins the platform's combo box to the list, choice and filter text that FilteredChoice keeps.
 * Typed text goes to the filter, which narrows the shown list; a selection or a new value brings
 * the full list back and is announced to the owner.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import { FilteredChoice } from './filtered-choice';

/** A combo box that finds its entries by any part of their text. */
@Component({
  selector: 'app-combo-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxComboBox],
  template: `
    <ox-combo-box
      id="combo-selectedItem"
      [model]="model()"
      [data]="shownData"
      [textField]="textField"
      [valueField]="valueField"
      [valuePrimitive]="valuePrimitive()"
      [filterable]="filterable()"
      [clearButton]="clearButton()"
      [labelText]="labelText()"
      [placeholder]="placeholder()"
      [disabled]="disabled()"
      [readonly]="readonly()"
      [required]="required()"
      [errorText]="errorText()"
      [value]="selectedItem"
      (oxOnFilterChange)="filter($event.event)"
      (oxOnSelectionChange)="announceSelection($event)"
      (oxOnValueChange)="announceValue($event)"
      (valueChange)="takeValue($event)"
    />
  `,
})
export class AppComboBox extends FilteredChoice {
  /** Also names a box without a label. */
  readonly placeholder = input('');
  /**
   * When a cleared box reports undefined, valueChanged passes it on, while modelChanged stays
   * silent.
   */
  readonly clearButton = input(true);
  readonly readonly = input(false);
  readonly required = input(false);
}
