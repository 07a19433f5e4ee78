import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridColumn, OxGridValueKind } from './grid-column';

/** What a press opens for editing. */
export enum OxGridEditMode {
  /** All cells of the row. */
  row = 'row',
  cell = 'cell',
  /** A dialog with the fields of the row. */
  form = 'form',
}

export interface OxGridEditOptions {
  editMode?: OxGridEditMode;
  /** Whether each change is written at once, and not only when the user is done. */
  updateOnChange?: boolean;
  /** Whether a press opens no editor, since the screen does so itself. */
  activateExternally?: boolean;
  /** Called before a press elsewhere saves the row. */
  onEndEdit?: (editState: OxGridEditState) => void;
  /** Answers false to take a change back. It may leave another value as `proposeValue`. */
  onChangeValidate?: (
    column: OxGridColumn,
    newValue: unknown,
    oldValue: unknown,
    editState: OxGridEditState,
  ) => boolean | void;
  /** Receives the models of the editors, which it may change, before these are drawn. */
  onEditModelCreate?: (models: OxValueModel[]) => void;
  /** The kind of the editor in one row, where it isn't that of the column. */
  getEditorType?: (
    column: OxGridColumn,
    rowIndex: number,
    dataItem: OxDataRow,
  ) => OxGridValueKind | undefined;
}

/** What is being edited. */
export interface OxGridEditState {
  inEdit: boolean;
  /** Whether one cell is edited, and not the row. */
  isCellEdit: boolean;
  /** Whether the row is new and nothing was saved of it. */
  isNew: boolean;
  /** The row's place among all rows shown; -1 while nothing is edited. */
  editedRowIndex: number;
  /** The row's record. */
  dataItem?: OxDataRow;
  /** A copy of the record that holds what the user enters. */
  dataEdit?: OxDataRow;
  /** The column that is edited, or was pressed to edit the row. */
  column?: OxGridColumn;
  /** The model of each editor, by the column's field. */
  controlModels: Record<string, OxValueModel>;
  proposeValue?: unknown;
}

export function createEditState(): OxGridEditState {
  return {
    inEdit: false,
    isCellEdit: false,
    isNew: false,
    editedRowIndex: -1,
    controlModels: {},
  };
}

/** What the template of a column's own editor is given. It writes into `editState.dataEdit`. */
export interface OxGridEditorContext {
  /** The row's record, which stays as it is until the row is saved. */
  $implicit: OxDataRow;
  dataItem: OxDataRow;
  column: OxGridColumn;
  rowIndex: number;
  editState: OxGridEditState;
}
