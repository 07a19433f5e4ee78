import { forkJoin, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { isSameValue } from '@platform/components/base/same-value';
import type { OxValueComponent } from '@platform/components/base/value-component';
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
  /** Whether the editor itself says so, if it has room for that. */
  isMarked?: boolean;
}

/** What the user enters into the edited row, until it is written there. */
export class OxEditedValues {
  readonly state = createEditState();
  private readonly kinds = new Map<OxGridColumn, OxGridValueKind | undefined>();
  /** What is being typed, which the control takes when the user leaves it. */
  private typed?: { column: OxGridColumn; control?: OxValueComponent };
  /** A value that was refused just now, of which the user doesn't know yet. */
  private refused?: OxEditFault;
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
    this.endTyping();
    this.refused = undefined;
    const nothing = { dataItem: undefined, dataEdit: undefined, column: undefined };
    Object.assign(this.state, createEditState(), nothing);
  }

  kindOf(column: OxGridColumn): OxGridValueKind | undefined {
    return this.kinds.get(column);
  }

  beginTyping(column: OxGridColumn, control?: OxValueComponent): void {
    this.typed = { column, control };
    // What was missing is being entered.
    this.modelOf(column).errorText = undefined;
  }

  endTyping(): void {
    this.typed = undefined;
  }

  /** Has the control take what is being typed, when there is no time left for that. */
  takeTyped(): void {
    this.typed?.control?.takeTyped();
  }

  /** Takes over what an editor has accepted, unless the screen refuses it. */
  take(column: OxGridColumn, value: unknown): void {
    const { state } = this;
    const { onChangeValidate, updateOnChange } = this.grid.model.editOptions ?? {};
    if (!state.inEdit) {
      return;
    }
    this.endTyping();
    const oldValue = readField(state.dataItem!, column.field);
    this.set(column, value);
    delete state.proposeValue;
    if (onChangeValidate?.(column, value, oldValue, state) === false) {
      const accepted = 'proposeValue' in state ? state.proposeValue : oldValue;
      // The control is still busy with the refused value.
      setTimeout(() => state.inEdit && this.show(column, accepted));
    } else if (updateOnChange) {
      this.write().subscribe((refused) => {
        this.refused = refused;
        // The row may be left for the same key or press, which asks for faults itself.
        setTimeout(() => this.refused && this.grid.editing.report(this.takeRefused()[0]));
      });
    }
  }

  /** Follows a value of the edited row that was written elsewhere, but not over what is being typed. */
  follow(row: OxDataRow | undefined, field: string | undefined): void {
    const column = this.columns.find((candidate) => candidate.field === field);
    if (column && column !== this.typed?.column && row && row === this.state.dataItem) {
      this.show(column, readField(row, field));
    }
  }

  /** Takes another record for the edited row, with its values where the user has entered no others. */
  useRow(row: OxDataRow): void {
    const entered = this.changedFields;
    this.state.dataItem = row;
    for (const { field } of this.columns) {
      if (!entered.includes(field!)) {
        this.follow(row, field);
      }
    }
  }

  /** The values that can't be saved. */
  findFaults(): OxEditFault[] {
    const { dataEdit } = this.state;
    const faults = this.columns.flatMap((column) => {
      const model = this.modelOf(column);
      if (model.required && !model.disabled && (dataEdit![column.field!] ?? '') === '') {
        model.errorText = gridStrings.required;
      }
      const text = (model.componentInstance as OxFieldComponent | undefined)?.errorText;
      return text ? { ...this.describe(column, text), isMarked: true } : [];
    });
    return [...this.takeRefused(), ...faults];
  }

  private takeRefused(): OxEditFault[] {
    const { refused } = this;
    this.refused = undefined;
    return refused ? [refused] : [];
  }

  get areChanged(): boolean {
    return this.changedFields.length > 0;
  }

  /** Writes the changes into the row. Those that the view refuses are taken back; gives the first one. */
  write(): Observable<OxEditFault | undefined> {
    const { state, grid, changedFields } = this;
    const { dataItem, dataEdit } = state;
    if (!changedFields.length) {
      return of(undefined);
    }
    const writes = changedFields.map((field) => {
      // The editors may be gone before there is an answer.
      const fault = this.refusalOf(field);
      return grid.writer.write(dataItem!, field, dataEdit![field]).pipe(
        map((isWritten) => (isWritten ? undefined : fault)),
        tap((refused) => refused && this.follow(dataItem, refused.column.field)),
      );
    });
    return forkJoin(writes).pipe(
      map((refused) => refused.find(Boolean)),
      tap((refused) => (state.isNew &&= !!refused)),
    );
  }

  /** Saves what can be saved of a row to which there is no way back. Gives the values that can't. */
  writeRest(): Observable<OxEditFault[]> {
    const faults = this.findFaults();
    faults.forEach(({ column }) => this.follow(this.state.dataItem, column.field));
    return this.write().pipe(map((refused) => (refused ? [...faults, refused] : faults)));
  }

  private refusalOf(field: string): OxEditFault {
    const column = this.columns.find(
      (candidate) =>
        candidate.field === field || candidate.dropDownOptions?.gridDisplayField === field,
    )!;
    return this.describe(column, gridStrings.refused);
  }

  private describe(column: OxGridColumn, text: string): OxEditFault {
    return { column, text: `${this.modelOf(column).ariaLabel}: ${text}` };
  }

  private modelOf({ field }: OxGridColumn): OxFrameModel {
    return this.state.controlModels[field!];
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
    const model = this.modelOf(column);
    model.value = value ?? null;
    // The control may not have seen the value in between.
    (model.componentInstance as OxValueComponent | undefined)?.writeValue(model.value);
    this.set(column, value);
    if (this.grid.model.editOptions?.updateOnChange) {
      this.write().subscribe();
    }
  }

  private set(column: OxGridColumn, value: unknown): void {
    const { dataEdit } = this.state;
    const { gridDisplayField } = column.dropDownOptions ?? {};
    dataEdit![column.field!] = value;
    this.modelOf(column).errorText = undefined;
    if (gridDisplayField) {
      dataEdit![gridDisplayField] = choiceText(column, value);
    }
  }
}
