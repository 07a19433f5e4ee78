/*
 * Translates the row rule events of a record into states of one control. Each event yields its
 * action and result, and the two tables choose between switching a state and showing a status
 * class. What a control action sets and what a disabled row sets go under separate sources, so
 * withdrawing one leaves the other in place.
 */
import { OxStateProperty, OxStateSource } from '@platform/core/enums/control-enums';
import { OxRowRuleActionKind, OxRowRuleClass } from '@platform/core/enums/data-enums';
import { rowRuleActionData } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type { OxControlAction } from '@platform/data/rules/row-rule-actions';
import type { OxDataRowRuleState } from '@platform/data/rules/row-rule-execution';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';

/**
 * Actions found here share the one status property, so under the row rule source a later one
 * replaces an earlier one.
 */
const statusClasses: Partial<Record<OxRowRuleStatusAction, OxRowRuleClass>> = {
  [OxRowRuleStatusAction.Error]: OxRowRuleClass.Error,
  [OxRowRuleStatusAction.Warning]: OxRowRuleClass.Warning,
  [OxRowRuleStatusAction.Info]: OxRowRuleClass.Info,
  [OxRowRuleStatusAction.Success]: OxRowRuleClass.Success,
};

const ruledStates: Partial<Record<OxRowRuleStatusAction, OxStateProperty>> = {
  [OxRowRuleStatusAction.ReadOnly]: OxStateProperty.readonly,
  [OxRowRuleStatusAction.Disabled]: OxStateProperty.disabled,
  [OxRowRuleStatusAction.Invisible]: OxStateProperty.hidden,
};

/** Sets a state under a source; false withdraws it. */
export type OxStateSetter = (
  property: OxStateProperty,
  source: OxStateSource,
  value: unknown,
) => void;

/** Hands on the states that row rules give the control of a column, or the whole row. */
export function takeRowRuleStates(
  events: readonly OxBindingEvent[],
  columnName: string | undefined,
  rowState: OxDataRowRuleState | undefined,
  setState: OxStateSetter,
): void {
  // Column names are compared without regard to case. With no column name, only events that name
  // no column match.
  const column = columnName?.toLowerCase();
  const isColumn = (other: string | undefined) => other?.toLowerCase() === column;
  for (const event of events) {
    const data = rowRuleActionData(event);
    const kind = data?.action.dataActionKind;
    if (data && kind === OxRowRuleActionKind.control && isColumn(event.column)) {
      takeControlAction((data.action as OxControlAction).action, data.result, setState);
    } else if (kind === OxRowRuleActionKind.disableRow) {
      // The event only prompts this; the answer comes from the row's state. With `disabledRow` set
      // and "Name" among the exceptions, the column "name" gets false, which withdraws an earlier
      // lock.
      const isDisabled = !!rowState?.disabledRow && !rowState.disabledExceptColumns.some(isColumn);
      setState(OxStateProperty.disabled, OxStateSource.rowRuleDisableRow, isDisabled);
    }
  }
}

function takeControlAction(
  action: OxRowRuleStatusAction | undefined,
  result: boolean,
  setState: OxStateSetter,
): void {
  // An action that is in neither table sets nothing.
  const state = action === undefined ? undefined : ruledStates[action];
  const statusClass = action === undefined ? undefined : statusClasses[action];
  if (state) {
    setState(state, OxStateSource.rowRule, result);
  } else if (statusClass) {
    // A result of false is passed on as false, not as a class, and so withdraws the status.
    setState(OxStateProperty.status, OxStateSource.rowRule, result && statusClass);
  }
}
