/*
 * Edits a row in a dialog, with its editors in one column. Opening passes the editing and the
 * columns as dialog data, from which the form draws an editor for each column that has a model and
 * then sets the focus. What is entered goes to the values object of that editing, not to the form.
 * Enter presses the dialog's main button, whose action is checked by saving the row.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDialogButtons } from '@platform/core/enums/dialog-enums';
import type { OxGridColumn } from '../model/grid-column';
import { gridStrings } from '../model/grid-strings';
import { OxGridEditor } from './cell-editor';
import type { OxGridEditing } from './grid-editing';

/** The id of the button that agrees. */
const mainAction = 'default';

interface EditFormData {
  editing: OxGridEditing;
  columns: OxGridColumn[];
}

/** The editors of a row below each other. */
@Component({
  selector: 'ox-grid-edit-form',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGridEditor],
  template: `
    @for (column of data.columns; track column) {
      @if (data.editing.modelOf(column); as model) {
        <ox-grid-editor [column]="column" [model]="model" [values]="data.editing.values" />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--ox-space-1);
    }
  `,
  host: { '(keydown.enter)': 'submit($event)' },
})
export class OxGridEditForm implements AfterViewInit {
  private readonly dialog = inject(OxDialogRef);
  /**
   * Reads the dialog field, so it has to stand below it: fields are set in the order they are
   * written.
   */
  protected readonly data = this.dialog.options.data as EditFormData;

  ngAfterViewInit(): void {
    this.data.editing.focus();
  }

  protected submit(event: Event): void {
    const main = this.dialog.look.actions.find(({ id }) => id === mainAction);
    // A closed list opens by this key.
    if (main && !event.defaultPrevented) {
      event.preventDefault();
      this.dialog.press(main);
    }
  }
}

/** Shows the fields of the row in a dialog until the user has saved them, or doesn't want to. */
export function openEditForm(
  editing: OxGridEditing,
  columns: OxGridColumn[],
): OxDialogRef | undefined {
  // With updateOnChange an accepted value is written to the row at once, so there is nothing left
  // to cancel: one OK button and no close button.
  const { updateOnChange } = editing.options;
  return OxDialogService.custom({
    title: gridStrings.edit,
    component: OxGridEditForm,
    data: { editing, columns } satisfies EditFormData,
    buttons: updateOnChange ? OxDialogButtons.Ok : OxDialogButtons.SaveCancel,
    closeButton: !updateOnChange,
    // Other buttons pass unchecked; the main one depends on the answer of save().
    fnValidateAction: ({ id }) => id !== mainAction || editing.save(),
  });
}
