/*
 * Turns the row rules of a data view into CSS classes for the event that shows a row. The view
 * evaluates its rules for the row, each resulting rule event yields one class name or none, and
 * the names become the keys of one record.
 */
import { OxRowRuleActionKind, OxRowRuleClass } from '@platform/core/enums/data-enums';
import { rowRuleActionData } from '@platform/data/binding/binding-event';
import type { OxControlAction, OxRowStateAction } from '@platform/data/rules/row-rule-actions';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';

/**
 * A state that has no entry here gives no class.
 */
const controlClasses: Partial<Record<OxRowRuleStatusAction, string>> = {
  [OxRowRuleStatusAction.ReadOnly]: 'ox-row-rule-readonly',
  [OxRowRuleStatusAction.Disabled]: OxRowRuleClass.Disabled,
  [OxRowRuleStatusAction.Invisible]: 'ox-row-rule-invisible',
  [OxRowRuleStatusAction.Error]: OxRowRuleClass.Error,
  [OxRowRuleStatusAction.Warning]: OxRowRuleClass.Warning,
  [OxRowRuleStatusAction.Info]: OxRowRuleClass.Info,
  [OxRowRuleStatusAction.Success]: OxRowRuleClass.Success,
};

/**
 * The classes that the rules of a view give the event of a row. What they say about a column counts
 * where that one has a value.
 */
export function classesByRules(view: OxDataView, row: OxDataRow): Record<string, true> {
  const classes: Record<string, true> = {};
  for (const event of view.executeRowRulesForGridRow(row).rowEvents) {
    const action = event.view === view.viewName ? rowRuleActionData(event)?.action : undefined;
    let name: string | undefined;
    // The cell has to be truthy, so 0 and false count as having no value.
    if (action?.dataActionKind === OxRowRuleActionKind.control && row[event.column ?? '']) {
      const { action: state } = action as OxControlAction;
      name = state === undefined ? undefined : controlClasses[state];
    } else if (action?.dataActionKind === OxRowRuleActionKind.rows) {
      // For a whole row the action is itself the class name, without a look into the table.
      name = (action as OxRowStateAction).action as OxRowRuleClass;
    }
    if (name) {
      // As a key, a class that several rules give is there once.
      classes[name] = true;
    }
  }
  return classes;
}
