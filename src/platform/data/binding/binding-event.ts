import type { OxBindingSourceType, OxRowRuleEventType } from '@platform/core/enums/data-enums';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import type { OxRowRule } from '../rules/row-rule';
import type { OxRowRuleAction } from '../rules/row-rule-actions';
import type { OxRuleSetChange } from '../rules/row-rule-builder';
import type { OxDataRow } from '../tables/data-row';

/** A binding text in its parts. */
export interface OxParsedBinding {
  view: string;
  /** Missing or empty when the binding names only a view. */
  column?: string;
  /** The same in canonical form, as "[view].[column]". */
  oxBinding: string;
}

/** What a binding event tells or asks for. */
export enum OxBindingEventType {
  ViewAdded = 'ViewAdded',
  ViewLoaded = 'ViewLoaded',
  RowAdded = 'RowAdded',
  RowDeleted = 'RowDeleted',
  RowReplaced = 'RowReplaced',
  /** A new current row is proposed and may still be refused. */
  RowChanging = 'RowChanging',
  RowChanged = 'RowChanged',
  ValueChanged = 'ValueChanged',
  /** A control asks to write a value. */
  ValueChanging = 'ValueChanging',
  ButtonClicked = 'ButtonClicked',
  RowRule = 'RowRule',
  Rollback = 'Rollback',
  Commit = 'Commit',
  RowRuleDisabled = 'RowRuleDisabled',
}

/** Who wrote a column, handed through the table to the listeners of the change. */
export interface OxColumnChangeContext {
  id?: string;
  description?: string;
  data?: Record<string, unknown>;
}

/** What a row rule says about one binding, or about the whole row. */
export interface OxRowRuleActionData {
  /** Whether the action applies; false withdraws it. */
  result: boolean;
  action: OxRowRuleAction;
  rule: OxRowRule;
}

/** Something that happened in a data view, or that a control asks of one. */
export interface OxBindingEvent {
  event: OxBindingEventType;
  view: string;
  column?: string;
  /** Decides who hears the event; missing counts as the data view. */
  sourceType?: OxBindingSourceType;
  /** The view's current row after the event, -1 for none. */
  row?: number;
  oldRow?: number;
  rowCount?: number;
  oldRowCount?: number;
  /** Whether the event concerns the view's current row. */
  currentRow?: boolean;
  /** The view index of the row concerned. */
  changedRow?: number;
  deletedRow?: OxDataRow;
  isContentChanged?: boolean;
  isRowCountChanged?: boolean;
  isNewDataView?: boolean;
  /** Whether no control should take the focus because of the added row. */
  preventFocus?: boolean;
  value?: unknown;
  oldValue?: unknown;
  dataViewFilterChanged?: boolean;
  /** The control that raised the event. */
  source?: OxBoundControlPort;
  sourceId?: string;
  context?: OxColumnChangeContext;
  /**
   * The record that the control was showing when its value was edited. The value goes there, also
   * when another row has become current meanwhile; without it the current row is meant.
   */
  dataRow?: OxDataRow;
  /** Called once with the column's value after the write, and whether the write was refused. */
  callback?: (value: unknown, cancelled: boolean) => void;
  rowRuleEventType?: OxRowRuleEventType;
  /** The first for events of the type Action, the second for those of the type RuleBuilder. */
  rowRuleData?: OxRowRuleActionData | OxRuleSetChange;
}

/** What a rule says, when the event is the result of a rule's action. */
export function rowRuleActionData(event: OxBindingEvent): OxRowRuleActionData | undefined {
  return event.rowRuleData && 'action' in event.rowRuleData ? event.rowRuleData : undefined;
}
