import { OxRowRuleActionKind, OxRowRuleClass } from '@platform/core/enums/data-enums';
import { oxStrEqCi } from '@platform/core/utils/text';
import { rowRuleActionData } from '@platform/data/binding/binding-event';
import { OxRowStateAction } from '@platform/data/rules/row-rule-actions';
import type {
  OxGridRowRuleState,
  OxRowRuleClassMap,
} from '@platform/data/rules/row-rule-execution';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';

/** The classes of cells. One whose control would be hidden looks like any other. */
const cellClasses: OxRowRuleClassMap = {
  [OxRowRuleStatusAction.ReadOnly]: 'ox-row-rule-readonly',
  [OxRowRuleStatusAction.Disabled]: OxRowRuleClass.Disabled,
  [OxRowRuleStatusAction.Error]: OxRowRuleClass.Error,
  [OxRowRuleStatusAction.Warning]: OxRowRuleClass.Warning,
  [OxRowRuleStatusAction.Info]: OxRowRuleClass.Info,
  [OxRowRuleStatusAction.Success]: OxRowRuleClass.Success,
};

const lockingClasses = [
  cellClasses[OxRowRuleStatusAction.ReadOnly]!,
  cellClasses[OxRowRuleStatusAction.Disabled]!,
];

/** Knows how the row rules of the bound view, and the screen, want rows and cells to look. */
export class OxGridRowRules {
  constructor(private readonly grid: OxGrid) {}

  /** What the rules say about a row; nothing while rows are being written, or without such rules. */
  of(row: OxDataRow): OxGridRowRuleState | undefined {
    const { view, writing } = this.grid.follower;
    const concernsAllRows = view?.rules
      .get()
      .some((rule) => !rule.disabled && rule.actions.some((action) => action.executeOnAllRows));
    return concernsAllRows && !writing.isActive
      ? view!.executeRowRulesForGridRow(row, cellClasses)
      : undefined;
  }

  /** The classes that a row has by the rules and by the screen. */
  classOfRow(dataItem: OxDataRow, index: number, rules: OxGridRowRuleState | undefined): string {
    const { model, follower } = this.grid;
    const classes: Record<string, boolean> = { 'ox-grid-row-disabled': !!findExceptions(rules) };
    if (rules?.rowAction?.action) {
      Object.assign(classes, { 'ox-grid-row-rule-action': true, [rules.rowAction.action]: true });
    }
    const own = follower.writing.isActive
      ? undefined
      : model.onRowChangeClass?.({ dataItem, index });
    if (typeof own === 'string' || Array.isArray(own)) {
      [own].flat().forEach((name) => (classes[name] = true));
    } else {
      Object.assign(classes, own);
    }
    return Object.keys(classes)
      .filter((name) => classes[name])
      .join(' ');
  }

  /** The classes that the rules for its row give a cell. */
  classOfCell(field: string | undefined, rules: OxGridRowRuleState): string {
    const classes = Object.keys(findField(rules, field)?.classObj ?? {});
    if (findExceptions(rules)?.some((column) => oxStrEqCi(column, field))) {
      classes.push('ox-grid-column-enabled');
    }
    return classes.join(' ');
  }

  /** Whether the rules let the user change a cell. */
  isEditable(field: string, row: OxDataRow): boolean {
    const rules = this.of(row);
    if (!rules) {
      return true;
    }
    const exceptions = findExceptions(rules);
    const isRowEnabled = !exceptions || exceptions.some((column) => oxStrEqCi(column, field));
    const { classObj = {} } = findField(rules, field) ?? {};
    return isRowEnabled && !lockingClasses.some((name) => classObj[name]);
  }

  /** The image that the rules want a cell to show. */
  imageOf(field: string | undefined, row: OxDataRow): string | undefined {
    const rules = this.of(row);
    return rules && findField(rules, field)?.changeImage;
  }

  /** Whether a rule disables any of the rows drawn so far, with all columns shown. */
  get areRowsDisabled(): boolean {
    const { follower, columns } = this.grid;
    const isShown = (column: string) =>
      column !== 'Template' && columns.shown.some(({ field }) => oxStrEqCi(column, field));
    return [...(follower.view?.dataRowsResults.values() ?? [])].some(
      (rules) => findExceptions(rules)?.some(isShown) === false,
    );
  }
}

function findField({ rowFieldClasses = {} }: OxGridRowRuleState, field: string | undefined) {
  const name = Object.keys(rowFieldClasses).find((column) => oxStrEqCi(column, field));
  return name === undefined ? undefined : rowFieldClasses[name];
}

/** The columns that stay enabled in a disabled row; nothing when the row isn't disabled. */
function findExceptions(rules: OxGridRowRuleState | undefined): string[] | undefined {
  return rules?.rowEvents
    .map((event) => rowRuleActionData(event)?.action)
    .filter((action) => action instanceof OxRowStateAction)
    .find((action) => action.dataActionKind === OxRowRuleActionKind.disableRow)?.exceptBindings;
}
