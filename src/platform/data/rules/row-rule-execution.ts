import {
  OxBindingSourceType,
  OxRowRuleActionKind,
  OxRowRuleEventType,
  OxRuleSetChangeKind,
} from '@platform/core/enums/data-enums';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType, rowRuleActionData } from '../binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '../binding/binding-event';
import { viewKey } from '../binding/view-key';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataView } from '../views/data-view';
import type { OxRowRule } from './row-rule';
import { OxControlAction, OxRowStateAction } from './row-rule-actions';
import type { OxRowRuleAction, OxRuleOutcome } from './row-rule-actions';
import { OxRowRuleBuilder } from './row-rule-builder';
import type { OxRuleSetChange, OxRuleSetItem } from './row-rule-builder';
import { OxRowRuleStatusAction } from './row-rule-types';

export interface OxRowRuleResult extends OxRuleOutcome {
  /** The only actions to execute; missing when all are. */
  execActions?: OxRowRuleAction[];
}

export interface OxDataRowRuleState {
  /** Whether a rule disables the current row. */
  disabledRow: boolean;
  /** The columns that stay enabled all the same. */
  disabledExceptColumns: string[];
  /** The views whose rules act on this one. */
  externalDataViews: string[];
}

/** The CSS class of each status action. */
export type OxRowRuleClassMap = Partial<Record<OxRowRuleStatusAction, string>>;

export interface OxRowFieldClasses {
  classObj: Record<string, boolean>;
  changeImage?: string;
}

/** How the rules want one row of a grid to look. */
export interface OxGridRowRuleState {
  dataRow: OxDataRow;
  rowDisabled: boolean;
  rowEvents: OxBindingEvent[];
  /** The style of the whole row. */
  rowAction?: OxRowStateAction;
  rowFieldClasses?: Record<string, OxRowFieldClasses>;
}

export interface OxRowRuleReport {
  dataviewId: string;
  id?: string;
  result: boolean;
  actions: { actionType: string; actionKind: string; bindings: OxParsedBinding[] }[];
}

const iconClass = 'ox-grid-row-rule-icon';
/** The views and columns being asked for, since the rules of two views may act on each other. */
const openQuestions = new Set<string>();

/** Carries out what the rules of a view come to, and answers what they say about its rows. */
export class OxRowRuleExecution {
  readonly dataRowsResults = new Map<OxDataRow, OxGridRowRuleState>();
  readonly state: OxDataRowRuleState = {
    disabledRow: false,
    disabledExceptColumns: [],
    externalDataViews: [],
  };
  private ruleBuilder?: OxRowRuleBuilder;
  /** One result a rule, for the current row. */
  private results: OxRuleOutcome[] = [];
  private readonly subscriptions = new OxSubscriptionSink();

  constructor(private readonly view: OxDataView) {}

  /** The view's builder, made on first use. */
  get builder(): OxRowRuleBuilder {
    if (!this.ruleBuilder) {
      this.ruleBuilder = new OxRowRuleBuilder();
      this.subscriptions.add(
        this.ruleBuilder.onRuleSetChange().subscribe((change) => this.onRuleSetChange(change)),
      );
      this.ruleBuilder.setDataView(this.view);
    }
    return this.ruleBuilder;
  }

  /** Withdraws what the rules did, and forgets them. */
  release(): void {
    this.ruleBuilder?.release();
    this.subscriptions.unsubscribe();
    this.ruleBuilder = undefined;
    this.dataRowsResults.clear();
  }

  /** Forgets the results of the row that was current. */
  forgetResults(): void {
    this.results = [];
  }

  refresh(): void {
    this.forgetResults();
    this.dataRowsResults.clear();
    this.ruleBuilder?.refresh();
  }

  addExternalView(viewId: string): void {
    if (!this.state.externalDataViews.some((id) => oxStrEqCi(id, viewId))) {
      this.state.externalDataViews.push(viewId);
    }
  }

  /** Whether the rules say anything about another view. */
  actsOn(viewName: string): boolean {
    return this.ownEvents(viewName).some((event) => viewKey(event.view) === viewKey(viewName));
  }

  /** Whether a rule that holds has such an action. */
  asksFor(action: OxRowRuleAction): boolean {
    return this.results.some(
      ({ rule, result }) => result && rule.actions.some((other) => other.isSame(action)),
    );
  }

  /** What the rules of this and other views say now about a binding. */
  getEvents(view: string, column?: string): OxBindingEvent[] {
    const question = `${viewKey(this.view.id)}~${column}`;
    if (openQuestions.has(question)) {
      return [];
    }
    openQuestions.add(question);
    try {
      const external = this.state.externalDataViews.flatMap(
        (id) => this.view.getDataView(id)?.getDataRowRuleEvents(view, column) ?? [],
      );
      return resolveRivals([...this.ownEvents(view, column), ...external]);
    } finally {
      openQuestions.delete(question);
    }
  }

  executeForGridRow(row: OxDataRow, classMap?: OxRowRuleClassMap): OxGridRowRuleState {
    let state = this.dataRowsResults.get(row);
    if (!state) {
      const rules = this.rulesFor(row);
      const rowEvents = this.eventsOf(rules);
      const actions = rowEvents.flatMap((event) => rowRuleActionData(event)?.action ?? []);
      const hasExceptions = actions.some(
        (action) => action instanceof OxRowStateAction && action.exceptBindings.length > 0,
      );
      const styled = rules.filter((rule) => rule.actions.some(isRowStyle)).pop();
      state = {
        dataRow: row,
        // With exceptions the row is disabled column by column.
        rowDisabled: !hasExceptions && rules.some((rule) => rule.actions.some(disablesRow)),
        rowEvents,
        rowAction: styled?.actions.find(isRowStyle),
        rowFieldClasses: this.getFieldClasses(rowEvents, classMap),
      };
      this.dataRowsResults.set(row, state);
    }
    return state;
  }

  isColumnHidden(row: OxDataRow, column: string): boolean {
    return this.eventsOf(this.rulesFor(row)).some((event) => {
      const action = rowRuleActionData(event)?.action;
      return (
        oxStrEqCi(event.view, this.view.viewName) &&
        event.column === column &&
        action instanceof OxControlAction &&
        action.action === OxRowRuleStatusAction.Invisible
      );
    });
  }

  getResults(): OxRowRuleReport[] {
    return this.results.map(({ rule, result }) => ({
      dataviewId: this.view.id,
      id: rule.id,
      result,
      actions: rule.actions.map((action) => ({
        actionType: nameOfAction(action),
        actionKind: OxRowRuleActionKind[action.dataActionKind],
        bindings: action.getBindings(this.view.viewName),
      })),
    }));
  }

  private ownEvents(view: string, column?: string): OxBindingEvent[] {
    return this.results.flatMap((outcome) =>
      outcome.rule.actions.flatMap((action) =>
        action.getActionEvents(this.view.viewName, outcome, view, column),
      ),
    );
  }

  private onRuleSetChange(change: OxRuleSetChange): void {
    const { changeType, rules } = change;
    this.dataRowsResults.clear();
    if (changeType === OxRuleSetChangeKind.clear || changeType === OxRuleSetChangeKind.remove) {
      this.withdraw(rules);
    } else {
      this.takeResults(rules, changeType === OxRuleSetChangeKind.disabled);
    }
    this.view.broadcastBindingEvent({
      event: OxBindingEventType.RowRule,
      view: this.view.viewName,
      sourceType: OxBindingSourceType.DataView,
      rowRuleEventType: OxRowRuleEventType.RuleBuilder,
      rowRuleData: change,
    });
  }

  /** Keeps the results of the announced rules and executes them when anything is different now. */
  private takeResults(items: OxRuleSetItem[], includeDisabled: boolean): void {
    const rules = this.builder.get();
    const gone = this.results.filter(({ rule }) => !rules.includes(rule));
    const batch = this.dropResults(gone.map(({ rule }) => rule));
    const isAnyGone = batch.length > 0;
    let hasAnyEnded = false;
    let unchanged = 0;
    for (const { rule, actions } of items) {
      // Without an end nothing has to take effect again, and write over what the user has entered.
      if ((rule.disabled && !includeDisabled) || (actions && !hasAnyEnded)) {
        continue;
      }
      const result = this.builder.isMet(rule);
      const held = this.results.find((outcome) => outcome.rule === rule);
      const isSame = held?.result === result;
      hasAnyEnded ||= held?.result === true && !result;
      unchanged += isSame ? 1 : 0;
      if (held) {
        held.result = result;
      } else {
        this.results.push({ rule, result });
      }
      batch.push({ rule, result, execActions: isSame ? actions : undefined });
    }
    if (isAnyGone || (batch.length && unchanged < this.results.length)) {
      this.execute(batch);
    }
  }

  private withdraw(items: OxRuleSetItem[]): void {
    this.execute(this.dropResults(items.map(({ rule }) => rule)));
  }

  /** Forgets rules. The results returned withdraw what they did, unless another rule does the same. */
  private dropResults(rules: OxRowRule[]): OxRowRuleResult[] {
    const withdrawn = rules.filter(
      (rule) => this.results.find((held) => held.rule === rule)?.result !== false,
    );
    this.results = this.results.filter(({ rule }) => !rules.includes(rule));
    const stillTrue = this.builder.findStillTrue(withdrawn);
    return [
      ...withdrawn.map((rule) => ({ rule, result: false })),
      ...stillTrue.map(({ rule, actions }) => ({ rule, result: true, execActions: actions })),
    ];
  }

  private execute(results: OxRowRuleResult[]): void {
    for (const { rule, result, execActions } of results) {
      for (const action of execActions ?? rule.actions) {
        if (result || action.executeOnFalseCondition) {
          action.execute({ rule, action, dataView: this.view, result });
        }
      }
    }
    this.updateDisabledRow(results);
    const { viewName } = this.view;
    const events = resolveRivals(
      results.flatMap((outcome) =>
        outcome.rule.actions.flatMap((action) => action.getActionEvents(viewName, outcome)),
      ),
    ).map((event) => this.findHolding(event) ?? event);
    const otherViews = new Set(events.map((event) => event.view));
    for (const id of otherViews) {
      if (viewKey(id) !== viewKey(viewName)) {
        this.view.getDataView(id)?.addExternalDataRowRuleView(this.view.id);
      }
    }
    this.view.broadcastBindingEvents(events);
  }

  /** What a rule, of this or another view, still does to the control that an event gives free. */
  private findHolding(event: OxBindingEvent): OxBindingEvent | undefined {
    const { view, column } = event;
    if (rowRuleActionData(event)?.result || !column) {
      return undefined;
    }
    const events = this.view.getDataView(view)?.getDataRowRuleEvents(view, column) ?? [];
    return events.find((other) => rowRuleActionData(other)?.result && isRival(other, event));
  }

  private updateDisabledRow(results: OxRowRuleResult[]): void {
    if (!results.some(({ rule }) => rule.actions.some(disablesRow))) {
      return;
    }
    const exceptions = this.results
      .filter(({ result }) => result)
      .flatMap(({ rule }) => rule.actions.filter(disablesRow))
      .map((action) => action.exceptBindings);
    this.state.disabledRow = exceptions.length > 0;
    this.state.disabledExceptColumns = (exceptions[0] ?? []).filter((column) =>
      exceptions.every((columns) => columns.includes(column)),
    );
  }

  /** The rules that act on all rows and hold for this one. */
  private rulesFor(row: OxDataRow): OxRowRule[] {
    return this.builder.executeRowsRuleCriteriaItems(row).map(({ rule }) => rule);
  }

  private eventsOf(rules: OxRowRule[]): OxBindingEvent[] {
    return resolveRivals(
      rules.flatMap((rule) =>
        rule.actions.flatMap((action) =>
          action.getActionEvents(this.view.viewName, { rule, result: true }),
        ),
      ),
    );
  }

  private getFieldClasses(
    events: OxBindingEvent[],
    classMap?: OxRowRuleClassMap,
  ): OxGridRowRuleState['rowFieldClasses'] {
    if (!classMap) {
      return undefined;
    }
    const fields: Record<string, OxRowFieldClasses> = {};
    for (const event of events) {
      const action = rowRuleActionData(event)?.action;
      if (!(action instanceof OxControlAction) || !oxStrEqCi(event.view, this.view.viewName)) {
        continue;
      }
      const className = action.action === undefined ? undefined : classMap[action.action];
      if (!className && !action.changeImage) {
        continue;
      }
      const field = (fields[event.column ?? ''] ??= { classObj: {} });
      if (className) {
        field.classObj[className] = true;
        if (action.showIcon) {
          field.classObj[iconClass] = true;
        }
      }
      if (action.action === OxRowRuleStatusAction.ChangeImage) {
        field.changeImage = action.changeImage;
      }
    }
    return fields;
  }
}

/**
 * Of the events that do the same to the same control one is left: the last that applies, or the last
 * that withdraws when none does.
 */
function resolveRivals(events: OxBindingEvent[]): OxBindingEvent[] {
  const survivors: OxBindingEvent[] = [];
  for (const event of events) {
    const data = rowRuleActionData(event);
    const rival = survivors.findIndex((earlier) => data && isRival(earlier, event));
    if (rival < 0) {
      survivors.push(event);
    } else if (data?.result || !rowRuleActionData(survivors[rival])?.result) {
      survivors.splice(rival, 1);
      survivors.push(event);
    }
  }
  return survivors;
}

function isRival(earlier: OxBindingEvent, later: OxBindingEvent): boolean {
  const [one, other] = [rowRuleActionData(earlier), rowRuleActionData(later)];
  return (
    one !== undefined &&
    other !== undefined &&
    oxStrEqCi(earlier.view, later.view) &&
    (!later.column || oxStrEqCi(earlier.column, later.column)) &&
    other.action.isSame(one.action)
  );
}

function disablesRow(action: OxRowRuleAction): action is OxRowStateAction {
  return action.dataActionKind === OxRowRuleActionKind.disableRow;
}

function isRowStyle(action: OxRowRuleAction): action is OxRowStateAction {
  return action.dataActionKind === OxRowRuleActionKind.rows;
}

function nameOfAction(action: OxRowRuleAction): string {
  if (action instanceof OxControlAction && action.action !== undefined) {
    return OxRowRuleStatusAction[action.action];
  }
  return action instanceof OxRowStateAction ? (action.action ?? '') : '';
}
