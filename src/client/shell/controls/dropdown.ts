/*
 * Joins the platform's drop-down to FilteredChoice, which keeps the list, the choice and the
 * filter text. If the choice can be cleared, an extra entry stands first in the list. Selections
 * and values pass through withoutNoChoice before the base class announces them, so that owners get
 * undefined for that entry.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { FilteredChoice } from './filtered-choice';

/** Stands first in the list and clears the choice. */
const noChoice = '';

/** A drop-down that finds its entries by any part of their text. */
@Component({
  selector: 'app-dropdown',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDropdown],
  template: `
    <ox-dropdown
      [model]="model()"
      [data]="shownData"
      [defaultItem]="clearButton() ? noChoice : undefined"
      [textField]="textField"
      [valueField]="valueField"
      [valuePrimitive]="valuePrimitive()"
      [filterable]="filterable()"
      [labelText]="labelText()"
      [disabled]="disabled()"
      [errorText]="errorText()"
      [value]="selectedItem"
      (oxOnOpen)="opened.emit()"
      (oxOnFilterChange)="filter($event.event)"
      (oxOnSelectionChange)="announceSelection($event)"
      (oxOnValueChange)="announceValue($event)"
      (valueChange)="takeValue($event)"
    />
  `,
})
export class AppDropdown extends FilteredChoice {
  /** Whether the choice can be cleared. */
  readonly clearButton = input(true);

  readonly opened = output();

  /**
   * The template can only reach members of the class, not constants of the module.
   */
  protected readonly noChoice = noChoice;

  protected override announceSelection(args: OxComponentEventArgs): void {
    super.announceSelection(withoutNoChoice(args));
  }

  protected override announceValue(args: OxComponentEventArgs): void {
    super.announceValue(withoutNoChoice(args));
  }
}

/**
 * Turns the entry for no choice into undefined, which FilteredChoice announces as a cleared
 * choice. It changes a copy, so the platform's own arguments stay as they were, and the copy keeps
 * the model from which the base class reads the selected value.
 */
function withoutNoChoice(args: OxComponentEventArgs): OxComponentEventArgs {
  return args.event === noChoice ? { ...args, event: undefined } : args;
}
