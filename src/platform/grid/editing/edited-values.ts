import { forkJoin, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { isSameValue } from '@platform/components/base/same-value';
import type { OxFieldComponent } from '@platform/components/field-frame/field-component';
import type { OxFrameModel } from '@platform/components/field-frame/field-frame';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { choiceText } from '../columns/cell-text';
import type { OxGrid } from '../grid';
import type { OxGridColumn, OxGridValueKind } from '../model/grid-column';
import { createEditState } from '../model/grid-editing-options';
import { gridStrings } from '../model/grid-strings';
import { readField } from '../rows/read-field';
import { createEditorModel, noteLoan } from './editor-models';

/** A value that can't be saved. */
export interface OxEditFault {
  column: OxGridColumn;
  text: string;
}

/** What the user enters into the edited row, until it is written there. */
export class OxEditedValues {
  readonly state = createEditState();
  private readonly kinds = new Map<OxGridColumn, OxGridValueKind | undefined>();
  private giveBack: (() => void)[] = [];

  constructor(private readonly grid: OxGrid) {}

  /** Makes the models of the editors, with the row's present values. */
  start(columns: readonly OxGridColumn[], hasLabels: boolean): void {
    const { state, grid } = this;
    const { getEditorType, onEditModelCreate } = grid.model.editOptions ?? {};
    const dataItem = state.dataItem!;
    for (const column of columns.filter(({ field }) => field)) {
      const kind = getEditorType?.(column, state.editedRowIndex, dataItem) ?? column.editor;
      const field = column.field!;
      this.kinds.set(column, kind);
      this.giveBack.push(noteLoan(column));
      // A dotted field is one value of the copy, whose records are those of the row.
      state.dataEdit![field] = readField(dataItem, field);
      state.controlModels[field] = createEditorModel(column, {
        kind,
        value: state.dataEdit![field],
        title: grid.getString(column.title) || field,
        hasLabel: hasLabels,
        disabled: !grid.editing.isEditable(dataItem, column),
      });
    }
    onEditModelCreate?.(Object.values(state.controlModels));
  }

  end(): void {
    this.giveBack.forEach((giveBack) => giveBack());
    this.giveBack = [];
    this.kinds.clear();
    const nothing = { dataItem: undefined, dataEdit: undefined, column: undefined };
    Object.assign(this.state, createEditState(), nothing);
  }

  kindOf(column: OxGridColumn): OxGridValueKind | undefined {
    return this.kinds.get(column);
  }

  /** Takes over what an editor has accepted, unless the screen refuses it. */
  take(column: OxGridColumn, value: unknown): void {
    const { state } = this;
    const { onChangeValidate, updateOnChange } = this.grid.model.editOptions ?? {};
    if (!state.inEdit) {
      return;
    }
    const oldValue = readField(state.dataItem!, column.field);
    this.set(column, value);
    delete state.proposeValue;
    if (onChangeValidate?.(column, value, oldValue, state) === false) {
      const accepted = 'proposeValue' in state ? state.proposeValue : oldValue;
      // The control is still busy with the refused value.
      setTimeout(() => state.inEdit && this.show(column, accepted));
    } else if (updateOnChange) {
      this.write().subscribe();
    }
  }

  /** Follows a value of the edited row that was written elsewhere. */
  follow(row: OxDataRow | undefined, field: string | undefined): void {
    const column = this.columns.find((candidate) => candidate.field === field);
    if (column && row && row === this.state.dataItem) {
      this.show(column, readField(row, field));
    }
  }

  /** Takes another record for the edited row, with its values. */
  useRow(row: OxDataRow): void {
    this.state.dataItem = row;
    this.columns.forEach(({ field }) => this.follow(row, field));
  }

  /** The first value that can't be saved. */
  findFault(): OxEditFault | undefined {
    const { controlModels, dataEdit } = this.state;
    for (const column of this.columns) {
      const model: OxFrameModel = controlModels[column.field!];
      if (model.required && !model.disabled && (dataEdit![column.field!] ?? '') === '') {
        model.errorText = gridStrings.required;
      }
      const text = (model.componentInstance as OxFieldComponent | undefined)?.errorText;
      if (text) {
        return { column, text: `${model.ariaLabel}: ${text}` };
      }
    }
    return undefined;
  }

  get areChanged(): boolean {
    return this.changedFields.length > 0;
  }

  /** Writes the changes into the row. Those that the view refuses are taken back. */
  write(): Observable<boolean> {
    const { state, grid, changedFields } = this;
    const { dataItem, dataEdit } = state;
    if (!changedFields.length) {
      return of(true);
    }
    const writes = changedFields.map((field) =>
      grid.writer
        .write(dataItem!, field, dataEdit![field])
        .pipe(tap((isWritten) => !isWritten && this.follow(dataItem, field))),
    );
    return forkJoin(writes).pipe(
      map((answers) => answers.every(Boolean)),
      tap((isWritten) => (state.isNew &&= !isWritten)),
    );
  }

  private get columns(): OxGridColumn[] {
    return [...this.kinds.keys()];
  }

  private get changedFields(): string[] {
    const { dataItem, dataEdit } = this.state;
    const fields = this.columns.flatMap(({ field, dropDownOptions }) => [
      field!,
      dropDownOptions?.gridDisplayField ?? field!,
    ]);
    const isChanged = (field: string) =>
      !isSameValue(dataEdit![field] ?? null, readField(dataItem!, field) ?? null);
    return [...new Set(fields)].filter(isChanged);
  }

  /** Shows a value in the editor that the user didn't enter there. */
  private show(column: OxGridColumn, value: unknown): void {
    this.state.controlModels[column.field!].value = value ?? null;
    this.set(column, value);
    if (this.grid.model.editOptions?.updateOnChange) {
      this.write().subscribe();
    }
  }

  private set(column: OxGridColumn, value: unknown): void {
    const { dataEdit, controlModels } = this.state;
    const { gridDisplayField } = column.dropDownOptions ?? {};
    const model: OxFrameModel = controlModels[column.field!];
    dataEdit![column.field!] = value;
    model.errorText = undefined;
    if (gridDisplayField) {
      dataEdit![gridDisplayField] = choiceText(column, value);
    }
  }
}
