/*
 * Builds a form from a list of field descriptions, with a combo box for a field that has a list
 * and a text box for any other. Values and error texts are read from the document, and each input
 * goes straight back to it through `change`. The form thus keeps no values of its own.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { appStrings } from '@client/strings/app-strings';
import type { MetaDataField } from './capture-meta-data-view-model';
import type { FileUploadView } from './file-upload-view';

/** The form in which the user tells what a document is. */
@Component({
  selector: 'app-capture-meta-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxTextBox],
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--ox-space-1);
    }
  `,
  template: `
    @for (field of fields(); track field.name) {
      @if (field.list) {
        <app-combo-box
          textField="Name"
          valueField="Id"
          [labelText]="strings[field.label]"
          [required]="!!field.validationMsg"
          [readonly]="readonly()"
          [errorText]="document().errorOf(field)"
          [data]="field.list"
          [selectedItem]="document().valueOf(field.name)"
          (valueChanged)="document().change(field.name, $any($event))"
        />
      } @else {
        <ox-text-box
          modelUpdateOn="change"
          [labelText]="strings[field.label]"
          [required]="!!field.validationMsg"
          [readonly]="readonly()"
          [errorText]="document().errorOf(field)"
          [value]="document().valueOf(field.name)"
          (input)="document().change(field.name, $any($event.target).value)"
        />
      }
    }
  `,
})
export class CaptureMetaViewer {
  /**
   * An empty list still makes a combo box, so a field keeps its kind while its items are loading.
   * A `validationMsg` also marks the field as required.
   */
  readonly fields = input.required<readonly MetaDataField[]>();
  /**
   * Another document can be put in while the fields stay, since their rows are tracked by field
   * name.
   */
  readonly document = input.required<FileUploadView>();
  readonly readonly = input(false);

  protected readonly strings = appStrings;
}
