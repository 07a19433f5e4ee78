import { ChangeDetectionStrategy, Component, input } from '@angular/core';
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
      [loading]="model().isLookingUp"
      [value]="row().value"
      (oxOnOpen)="findAll(box.isTyping)"
      (oxOnFilterChange)="findByText($event.event, box.isTyping)"
      (oxOnValueChange)="model().setContentFieldValue($event.event, row())"
    />
  `,
})
export class DataLinkField implements OnChanges {
  readonly row = input.required<ContentFieldView>();
  readonly model = input.required<ContentFieldViewModel>();

  protected readonly boxModel: OxComboBoxModel = {
    clearButton: true,
    data: [],
    filterable: true,
    suggest: false,
    valuePrimitive: true,
    verticalColumns: true,
  };
  /** Whether the list holds only what fits a text that was typed before. */
  private isNarrowed = false;

  /** The box stays when the rows are built anew, as after each save. */
  ngOnChanges(): void {
    // What was found for the former row may lack the value, which then would not be shown.
    Object.assign(this.boxModel, { data: [], textField: undefined, valueField: undefined });
    this.row().sourcedFieldModel = this.boxModel;
  }

  protected findAll(isTyping: boolean): void {
    const row = this.row();
    if (!isTyping && (this.isNarrowed || !row.sourcedFieldModel?.data?.length)) {
      this.isNarrowed = false;
      this.model().loadSourcedFieldData(row);
    }
  }

  protected findByText(text: string, isTyping: boolean): void {
    // The box also tells when it has taken a choice and wants its whole list back.
    if (isTyping) {
      const model = this.model();
      model.disableSave = false;
      model.loadSourcedFieldData(this.row(), text);
      this.isNarrowed = !!text;
    }
  }
}
