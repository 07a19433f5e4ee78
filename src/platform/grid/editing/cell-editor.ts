/*
 * Draws the one control that fits a column of the edited row and links it to the values being
 * entered. A template of the column wins over its drop-down, and the drop-down over the value
 * kind, with a text box for kinds that have no case. Input events mark the column as being typed
 * in, leaving the control ends that, and a value that the control reports as changed goes on to
 * the values object.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import { OxValueComponent } from '@platform/components/base/value-component';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import type { OxFrameModel } from '@platform/components/field-frame/field-frame';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxDateTimePicker } from '@platform/inputs/date-time-picker/date-time-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import type { OxGridColumn } from '../model/grid-column';
import type { OxGridEditorContext } from '../model/grid-editing-options';
import type { OxEditedValues } from './edited-values';

/** The control that edits one value of a row. Loaded by grids that can be edited. */
@Component({
  selector: 'ox-grid-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxCheckBox,
    OxDatePicker,
    OxDateTimePicker,
    OxDropdown,
    OxNumericBox,
    OxTextBox,
  ],
  template: `
    @if (column.cellEditTemplate; as template) {
      <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="context" />
    } @else if (column.dropDown) {
      <ox-dropdown #control [model]="model" />
    } @else {
      @switch (values.kindOf(column)) {
        @case ('boolean') {
          <ox-check-box #control [model]="model" />
        }
        @case ('numeric') {
          <ox-numeric-box #control [model]="model" />
        }
        @case ('date') {
          <ox-date-picker #control [model]="model" />
        }
        @case ('customdatetime') {
          <ox-date-time-picker #control [model]="model" />
        }
        @default {
          <ox-text-box #control [model]="model" />
        }
      }
    }
  `,
  host: { '(input)': 'values.beginTyping(column, control)', '(focusout)': 'values.endTyping()' },
})
export class OxGridEditor {
  @Input({ required: true }) column!: OxGridColumn;
  @Input({ required: true }) model!: OxFrameModel;
  @Input({ required: true }) values!: OxEditedValues;

  /**
   * Stays undefined under a column's own template, which has no #control; typing is then noted
   * without a control to take it from.
   */
  protected control?: OxValueComponent;

  /** Reports what the user enters, once the control has taken it. */
  @ViewChild('control')
  protected set ownControl(control: OxValueComponent | undefined) {
    this.control = control;
    // The arrow function reads column and values when a value arrives, so it follows later changes
    // of these inputs.
    control?.registerOnChange((value) => this.values.take(this.column, value));
  }

  protected get context(): OxGridEditorContext {
    const { state } = this.values;
    // This is the row as it stands, without entries that aren't written yet; a template reaches
    // those through editState.
    const dataItem = state.dataItem!;
    return {
      $implicit: dataItem,
      dataItem,
      column: this.column,
      rowIndex: state.editedRowIndex,
      editState: state,
    };
  }
}
