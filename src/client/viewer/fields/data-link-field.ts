import { ChangeDetectionStrategy, Component, input, viewChild } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import type { ContentFieldView } from './content-field-view';
import type { ContentFieldViewModel } from './content-field-view-model';

/** A field whose value is found in an outside source, by what the user types or in the whole list. */
@Component({
  selector: 'app-data-link-field',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxComboBox],
  template: `
    <ox-combo-box
      #box
      [model]="boxModel"
      [labelText]="row().label"
      [errorText]="row().validationErrorMsg"
      [loading]="!!row().lookup?.isBusy"
      [value]="row().value"
      (input)="model().typeSourced($any($event.target).value, row())"
      (oxOnOpen)="findAll()"
      (oxOnValueChange)="model().takeSourced($event.event, row())"
      (oxOnBlur)="model().leaveSourced(box.value, row())"
    />
  `,
})
export class DataLinkField implements OnChanges {
  readonly row = input.required<ContentFieldView>();
  readonly model = input.required<ContentFieldViewModel>();

  protected readonly boxModel: OxComboBoxModel = {
    clearButton: true,
    data: [],
    // What isn't listed yet is looked for.
    keepsUnknownText: true,
    suggest: false,
    valuePrimitive: true,
    verticalColumns: true,
  };
  private readonly box = viewChild(OxComboBox);

  /** The box stays when the rows are built anew, as after each save. */
  ngOnChanges(): void {
    // What was found for the former row may lack the value, which then would not be shown.
    Object.assign(this.boxModel, { data: [], textField: undefined, valueField: undefined });
    this.row().sourcedFieldModel = this.boxModel;
    // Else an open list would say that there is nothing.
    if (this.box()?.isOpen) {
      this.findAll();
    }
  }

  protected findAll(): void {
    const row = this.row();
    if (!row.lookup?.isBusy && (row.isNarrowed || !row.sourcedFieldModel?.data?.length)) {
      void this.model().loadSourcedFieldData(row);
    }
  }
}
