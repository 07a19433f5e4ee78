import { DestroyRef, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxValueModel } from '@platform/components/base/value-component';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';
import { OxGridEditMode, createEditState } from '../model/grid-editing-options';
import type { OxGridEditOptions, OxGridEditState } from '../model/grid-editing-options';
import { OxGridEvent } from '../model/grid-event';
import { gridStrings } from '../model/grid-strings';
import { readField } from '../rows/read-field';
import type { OxGridEditor } from './cell-editor';
import { OxEditedValues } from './edited-values';
import type { OxEditFault } from './edited-values';
import { followPressesBeside } from './press-beside';

/**
 * Edits one row, cell by cell, all at once or in a dialog. Whoever wants to go on elsewhere calls
 * `finish` first, which saves; only Escape gives up what was entered.
 */
export class OxGridEditing {
  readonly values: OxEditedValues;
  /** Draws the editor of a cell; loaded once the grid can be edited. */
  editor?: Type<OxGridEditor>;
  private loading?: Promise<void>;
  private stopFollowing?: () => void;
  /** The dialog of the edited row. */
  private form?: OxDialogRef;
  private readonly popups = inject(OxPopupService);
  private readonly toasts = inject(OX_TOAST_PORT, { optional: true });

  constructor(private readonly grid: OxGrid) {
    this.values = new OxEditedValues(grid);
    const activities = inject(OxGenericActivityService);
    const id = activities.registerHandler(
      OxActivityPhase.onActivity,
      () => this.finish(),
      undefined,
      OxGenericActivityId.CloseGridEditors,
    );
    inject(DestroyRef).onDestroy(() => activities.unregisterHandler(id));
  }

  get state(): OxGridEditState {
    return this.values.state;
  }

  get options(): OxGridEditOptions {
    return this.grid.model.editOptions ?? {};
  }

  get mode(): OxGridEditMode {
    return this.options.editMode ?? OxGridEditMode.row;
  }

  /** Whether the row has editors in its cells. */
  isOpen(row: OxDataRow | undefined): boolean {
    return !!row && row === this.state.dataItem && this.mode !== OxGridEditMode.form;
  }

  /** The model of the column's editor in the edited row, if there is one. */
  modelOf({ field }: OxGridColumn): OxValueModel | undefined {
    return this.editor && field ? this.state.controlModels[field] : undefined;
  }

  /** Whether the user may change a cell: neither its column nor a rule forbids it. */
  isEditable(row: OxDataRow, { field, editable }: OxGridColumn): boolean {
    return !!field && editable !== false && this.grid.rowRules.isEditable(field, row);
  }

  /** Whether nothing was entered into a row that was begun here. */
  get isUntouched(): boolean {
    this.leaveControl();
    return this.state.isNew && !this.values.areChanged;
  }

  /** Loads the editors, so that the first press finds them. */
  load(): Promise<void> {
    this.loading ??= import('./cell-editor').then(({ OxGridEditor }) => {
      this.editor = OxGridEditor;
    });
    return this.loading;
  }

  // Opening

  /** Answers a press on a cell of the current row. */
  press(row: OxDataRow, column: OxGridColumn): void {
    const { editable, editCheckBoxCell } = this.grid.model;
    if (editable !== true || this.options.activateExternally) {
      return;
    }
    this.finish().subscribe((isDone) => {
      if (!isDone || !this.isEditable(row, column)) {
        return;
      }
      const isTick = editCheckBoxCell && column.editor === 'boolean';
      if (isTick && this.mode === OxGridEditMode.row) {
        this.tick(row, column);
      } else {
        this.open(row, column);
        this.useControl(column);
      }
    });
  }

  /** Turns a value over without an editor. */
  private tick(row: OxDataRow, column: OxGridColumn): void {
    const value = readField(row, column.field);
    if (this.options.onChangeValidate?.(column, !value, value, this.state) !== false) {
      this.grid.writer.write(row, column.field!, !value).subscribe();
    }
  }

  /** Opens the editors of a row, or of one cell, with the focus on the column's. */
  open(dataItem: OxDataRow, column?: OxGridColumn): void {
    const { grid, state, mode } = this;
    if (!this.editor) {
      void this.load().then(() => this.open(dataItem, column));
      return;
    }
    const isForm = mode === OxGridEditMode.form;
    const isCellEdit = mode === OxGridEditMode.cell;
    const shown = grid.columns.shown.map(({ oxGridColumn }) => oxGridColumn);
    const columns = isForm ? shown : shown.filter((other) => this.isEditable(dataItem, other));
    const first = column && columns.includes(column) ? column : columns[0];
    if (!first) {
      return;
    }
    Object.assign(state, createEditState(), {
      inEdit: true,
      isCellEdit,
      dataItem,
      dataEdit: { ...dataItem },
      editedRowIndex: grid.rows.locator.placeOf(dataItem),
      column: first,
    });
    this.values.start(isCellEdit ? [first] : columns, isForm);
    if (isForm) {
      void this.openForm(columns);
    } else {
      const { nativeElement } = grid.elementReference;
      this.stopFollowing = followPressesBeside(nativeElement, this.popups, () => {
        this.options.onEndEdit?.(state);
        this.finish().subscribe();
      });
      grid.redraw();
      this.focus(first);
    }
    this.tell(dataItem);
  }

  private tell(dataItem: OxDataRow): void {
    if (this.mode !== OxGridEditMode.cell) {
      const rowIndex = this.grid.rows.locator.placeOf(dataItem);
      this.grid.callBackEvent(OxGridEvent.edit, { dataItem, rowIndex, editState: this.state });
    }
  }

  /** Opens a row that the application has just added. */
  openAdded(row: OxDataRow): void {
    const { currentRow, rows } = this.grid;
    if (row !== this.state.dataItem && rows.locator.placeOf(row) >= 0) {
      currentRow.moveTo(row).subscribe((isMoved) => isMoved && this.open(row));
    }
  }

  private async openForm(columns: OxGridColumn[]): Promise<void> {
    const { openEditForm } = await import('./edit-form');
    this.form = openEditForm(this, columns);
    await this.form?.promise;
    this.close();
    this.grid.activeCell.focusAgain();
  }

  /** Puts the focus into an editor. */
  focus(column = this.state.column): void {
    const { state, grid, mode } = this;
    const shown = grid.columns.shown.find(({ oxGridColumn }) => oxGridColumn === column);
    if (!column?.field || !shown) {
      return;
    }
    state.column = column;
    if (mode === OxGridEditMode.form) {
      state.controlModels[column.field].componentInstance.setFocus();
    } else {
      grid.activeCell.focus(grid.slots.slotOf(state.editedRowIndex), shown.line);
    }
    if (document.activeElement instanceof HTMLInputElement) {
      document.activeElement.select();
    }
  }

  /** Does at once what a press on such a control means. */
  private useControl(column: OxGridColumn): void {
    const model = this.modelOf(column);
    if (!model || this.mode === OxGridEditMode.form) {
      return;
    }
    if (column.dropDown) {
      if (column.dropDownOptions?.onDropDownOpen?.(column) !== false) {
        // The press that is still under way would close the list.
        setTimeout(() => model.componentInstance?.dropDownToggle(true));
      }
    } else if (this.values.kindOf(column) === 'boolean') {
      model.value = model.value === false;
      this.values.take(column, model.value);
    }
  }

  // Ending

  /** Saves what was entered and closes the editors; false when something can't be saved. */
  finish(): Observable<boolean> {
    if (this.isUntouched) {
      this.cancel();
    }
    return this.save().pipe(tap((isSaved) => isSaved && this.close()));
  }

  /** Saves for another row to be edited. The screen hears of that one also when this one stays. */
  leaveFor(dataItem: OxDataRow): Observable<boolean> {
    return this.save().pipe(tap((isSaved) => isSaved || this.tell(dataItem)));
  }

  /** Saves what was entered. When that fails, the editors stay and tell why. */
  save(): Observable<boolean> {
    if (!this.state.inEdit) {
      return of(true);
    }
    this.leaveControl();
    const [fault] = this.values.findFaults();
    if (fault?.isMarked && this.mode === OxGridEditMode.form) {
      this.focus(fault.column);
      return of(false);
    }
    return (fault ? of(fault) : this.values.write()).pipe(
      tap((wrong) => wrong && this.report(wrong)),
      map((wrong) => !wrong),
    );
  }

  /** Tells what can't be saved, and leads the user back to it if its editor is still there. */
  report(fault: OxEditFault): void {
    if (this.state.inEdit) {
      this.focus(fault.column);
    }
    this.showFault(fault);
  }

  private showFault({ text }: OxEditFault): void {
    this.toasts?.show({ message: escapeHtml(text), toastType: OxToastType.Error });
  }

  /** Closes the editors without saving. A row that was begun here goes, too. */
  cancel(): void {
    const { isNew, dataItem } = this.state;
    this.close();
    if (isNew) {
      this.grid.writer.remove(dataItem!);
    }
  }

  close(): void {
    const { isCellEdit, dataItem, column, inEdit } = this.state;
    if (!inEdit) {
      return;
    }
    this.stop();
    this.form?.close();
    this.grid.redraw();
    if (isCellEdit) {
      this.grid.callBackEvent(OxGridEvent.cellClose, { dataItem, column });
    }
  }

  /** Lets go of what the editors hold, when the grid itself goes. */
  leavePage(): void {
    this.saveRest();
    this.stop();
  }

  private stop(): void {
    this.stopFollowing?.();
    this.values.end();
  }

  /** Finds the edited row again among changed rows; another record may stand for it by now. */
  followRows(): void {
    const { state, grid, values } = this;
    const { dataItem } = state;
    if (!dataItem) {
      return;
    }
    const found = grid.rows.trace(dataItem, state.editedRowIndex);
    state.editedRowIndex = found?.place ?? -1;
    if (found && found.row !== dataItem) {
      values.useRow(found.row);
    }
    const isForm = this.mode === OxGridEditMode.form;
    // A dialog stays, wherever its row is.
    if (state.editedRowIndex < 0 && !(found && isForm)) {
      const { activeElement } = document;
      const { drawnSlot, keptLine } = grid.activeCell;
      // The page is being drawn.
      queueMicrotask(() => {
        if (found) {
          this.saveRest();
        } else if (isForm && state.inEdit) {
          this.toasts?.show({ message: gridStrings.rowGone, toastType: OxToastType.Warning });
        }
        this.close();
        if (!activeElement?.isConnected) {
          // It was in an editor: the row that has come in its place takes it.
          grid.activeCell.focus(Math.min(drawnSlot, grid.slots.end - 1), keptLine);
        }
      });
    }
  }

  /** Saves what was entered into a row that nobody sees any more. */
  private saveRest(): void {
    const { state, values } = this;
    values.takeTyped();
    if (state.isNew && !values.areChanged) {
      this.grid.writer.remove(state.dataItem!);
    } else if (state.inEdit) {
      values.writeRest().subscribe((faults) => faults.forEach((fault) => this.showFault(fault)));
    }
  }

  /** Controls take a typed text over when they lose the focus. */
  private leaveControl(): void {
    const { activeElement } = document;
    if (activeElement instanceof HTMLElement && activeElement.closest('ox-grid-editor')) {
      activeElement.blur();
    }
  }
}
