/*
 * Keeps the rules of a data view ready for evaluation and reports through one stream what became
 * of them. Each change of the rules goes through parse, which turns the enabled ones into entries
 * with a matcher and evaluates them; only then is the change announced. Binding events, variable
 * changes and rule switches later evaluate just the entries they concern. The results are stored
 * in the entries, where isMet and findStillTrue read them, so an announcement must come after the
 * evaluation. Without a call of setDataView rules are held but get no entries.
 */
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxRuleSetChangeKind } from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '../binding/binding-event';
import { OxBindingEventService } from '../binding/binding-event-service';
import { OxBindingService } from '../binding/binding-service';
import { viewKey } from '../binding/view-key';
import { OxRuleRowMatcher } from '../criteria/row-matcher';
import type { OxVariableChange } from '../criteria/variable-set';
import { platformLog } from '../log-failure';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataView } from '../views/data-view';
import type { OxRowRule, OxRowRuleDisabledEvent } from './row-rule';
import type { OxRowRuleAction } from './row-rule-actions';
import { OxRuleConditions } from './rule-conditions';

/** A rule that a change concerns. */
export interface OxRuleSetItem {
  rule: OxRowRule;
  /** The only actions concerned; missing when all are. */
  actions?: OxRowRuleAction[];
  /** What the rule's criteria came to for the current row. */
  criteriaMet?: boolean;
}

export interface OxRuleSetChange {
  builder: OxRowRuleBuilder;
  changeType: OxRuleSetChangeKind;
  rules: OxRuleSetItem[];
}

/** What the builder knows of an enabled rule. */
export interface OxRuleCriteriaEntry {
  rule: OxRowRule;
  /**
   * Covers the criteria alone; isMet adds the disabled flag and the outside conditions.
   */
  criteriaMet?: boolean;
  /** Missing for a rule that always holds. */
  ruleFilter?: OxRuleRowMatcher;
  bindings: OxParsedBinding[];
  /**
   * Names may have dots; onVariableChange relies on that to match a variable by its first part.
   */
  variables: string[];
  /** The keys of the views that the rule depends on. */
  views: string[];
}

const rowEvents = new Set([
  OxBindingEventType.ValueChanged,
  OxBindingEventType.RowChanged,
  OxBindingEventType.ViewLoaded,
  OxBindingEventType.ViewAdded,
  OxBindingEventType.RowReplaced,
  OxBindingEventType.RowAdded,
  OxBindingEventType.RowDeleted,
  OxBindingEventType.Rollback,
]);

/**
 * Holds the rules of one data view and keeps what they come to for its current row. It tells of every
 * change and evaluation; the view executes the actions.
 */
export class OxRowRuleBuilder {
  private dataView?: OxDataView;
  private rules: OxRowRule[] = [];
  /**
   * In the order of the rules, without the disabled ones; parse replaces the whole array but
   * reuses entries that needn't change.
   */
  private entries: OxRuleCriteriaEntry[] = [];
  private readonly conditions = new Map<OxRowRule, OxRuleConditions>();
  private readonly changes = new Subject<OxRuleSetChange>();
  private readonly subscriptions = new OxSubscriptionSink();
  /**
   * Emptied before each evaluation and filled only by the first failure since the last parse, so
   * an empty list doesn't prove that all criteria could be evaluated.
   */
  private lastEvaluationErrors: string[] = [];
  private areErrorsReported = false;

  /** The columns of all enabled rules, in lower case. */
  get columns(): string[] {
    const columns = this.entries.flatMap(({ rule }) => rule.columns);
    return [...new Set(columns.map((column) => column.toLowerCase()))];
  }

  /**
   * Rules held before this call aren't parsed here; they get entries with the next parse, such as
   * through refresh(true).
   */
  setDataView(view: OxDataView): void {
    this.subscriptions.unsubscribe();
    this.dataView = view;
    this.subscriptions.add(
      OxBindingEventService.subscriber().subscribe((event) => this.onBindingEvent(event)),
    );
    this.subscriptions.add(
      OxBindingEventService.subscriberEvent<OxRowRuleDisabledEvent>(
        OxEvents.OxBindingRowRule,
      ).subscribe((event) => this.onRuleSwitched(event)),
    );
    this.subscriptions.add(
      OxBindingEventService.subscriberEvent<OxVariableChange>(
        OxEvents.OxBindingVariables,
      ).subscribe((change) => this.onVariableChange(change)),
    );
  }

  /** Replaces all rules. */
  set(...rules: OxRowRule[]): void {
    this.rules = rules;
    this.parseAll();
    this.announce(OxRuleSetChangeKind.set, asItems(rules));
  }

  get(): OxRowRule[] {
    // This is the builder's own array, not a copy: add and remove change it in place, while set
    // and clear put another in its stead.
    return this.rules;
  }

  /** Adds rules, each in place of one with the same id. */
  add(...rules: OxRowRule[]): void {
    // Of rules with the same id in one call the last wins: a1, b, a2 leaves b and a2.
    const added = rules.filter(
      (rule, index) => !rules.slice(index + 1).some((later) => isSameRule(rule, later)),
    );
    if (!added.length) {
      return;
    }
    for (const rule of added) {
      const index = this.rules.findIndex((held) => isSameRule(rule, held));
      // An unknown rule is appended and a known one replaced where it stands, so a, b with a new b
      // and c becomes a, new b, c.
      this.rules.splice(index < 0 ? this.rules.length : index, index < 0 ? 0 : 1, rule);
    }
    this.parse(added);
    this.announce(OxRuleSetChangeKind.add, asItems(added));
  }

  rule(id: string): OxRowRule | undefined {
    return this.rules.find((rule) => rule.id === id);
  }

  remove(ruleOrId: OxRowRule | string): void {
    const index = this.getRuleIndex(ruleOrId);
    if (index >= 0) {
      const removed = this.rules.splice(index, 1);
      // No rule is named for parsing anew, yet the removed one loses its entry and conditions, and
      // the others are evaluated again.
      this.parse([]);
      this.announce(OxRuleSetChangeKind.remove, asItems(removed));
    }
  }

  clear(): void {
    const { rules } = this;
    // The entries go before the announcement, so that findStillTrue finds no rule to put back into
    // effect while all are being withdrawn.
    this.dropAll();
    this.announce(OxRuleSetChangeKind.clear, asItems(rules));
    this.rules = [];
  }

  release(): void {
    // Listeners hear of the withdrawal here, so they have to stay subscribed until release
    // returns, as OxRowRuleExecution does.
    this.clear();
    this.subscriptions.unsubscribe();
  }

  /** Evaluates all rules again, after parsing them anew when asked. */
  refresh(reparse = false): void {
    if (reparse) {
      this.parseAll();
    } else {
      this.evaluateRuleCriteriaItems();
    }
    this.announce(OxRuleSetChangeKind.refresh, asItems(this.rules));
  }

  disableRule(ruleOrId: OxRowRule | string, disabled: boolean): void {
    const rule = this.rules[this.getRuleIndex(ruleOrId)];
    if (rule) {
      // The entries aren't touched here; they follow when the event for the switched rule reaches
      // onRuleSwitched.
      rule.disabled = disabled;
    }
  }

  ruleEnabledItems(): OxRuleCriteriaEntry[] {
    return this.entries;
  }

  onRuleSetChange(): Observable<OxRuleSetChange> {
    return this.changes.asObservable();
  }

  /** Whether the outside conditions of a rule hold. */
  areRuleConditionsMet(rule: OxRowRule): boolean {
    // A rule without outside conditions has nothing in the map and counts as met.
    return this.conditions.get(rule)?.areMet() ?? true;
  }

  /** Whether a rule is in effect for the current row. */
  isMet(rule: OxRowRule): boolean {
    // Nothing is evaluated here: the answer rests on the last stored result. A rule without an
    // entry is met only if its criteria is literally true.
    const entry = this.entries.find((one) => one.rule === rule);
    return (
      !rule.disabled &&
      this.areRuleConditionsMet(rule) &&
      (rule.criteria === true || entry?.criteriaMet === true)
    );
  }

  evaluateRuleCriteriaItems(entries = this.entries): void {
    this.lastEvaluationErrors = [];
    for (const entry of entries) {
      entry.criteriaMet = this.holds(entry, (filter) => filter.evaluate());
    }
  }

  /** The rules that act on all rows and hold for the given one, outside conditions included. */
  executeRowsRuleCriteriaItems(row: OxDataRow): OxRuleCriteriaEntry[] {
    this.lastEvaluationErrors = [];
    // The results aren't stored, since criteriaMet belongs to the current row. One action for all
    // rows is enough to return the rule, with its other actions too.
    return this.entries.filter(
      (entry) =>
        entry.rule.actions.some((action) => action.executeOnAllRows) &&
        this.areRuleConditionsMet(entry.rule) &&
        this.holds(entry, (filter) => filter.evaluateRow(row)),
    );
  }

  getLastEvaluationErrors(): string[] {
    return this.lastEvaluationErrors;
  }

  getRuleIndex(ruleOrId: OxRowRule | string): number {
    return this.rules.findIndex((rule) => rule === ruleOrId || rule.id === ruleOrId);
  }

  /**
   * The holding rules that do the same to the same control as a withdrawn one: they take effect again,
   * with just these actions.
   */
  findStillTrue(withdrawn: OxRowRule[], entries = this.entries): OxRuleSetItem[] {
    // If a withdrawn rule hid column X and a holding rule hides X and marks Y, only the hiding of
    // X is returned. Actions without bindings, such as OxRowStateAction, share none and are never
    // returned.
    const lost = withdrawn.flatMap((rule) => rule.actions);
    return entries
      .filter(({ rule }) => this.isMet(rule))
      .map(({ rule, criteriaMet }) => ({
        rule,
        criteriaMet,
        actions: rule.actions.filter((action) =>
          lost.some((other) => action.isSame(other) && sharesBinding(action, other)),
        ),
      }))
      .filter(({ actions }) => actions.length > 0);
  }

  private dropAll(): void {
    // Each must be stopped before the map lets go of it, as nothing could reach it afterwards.
    this.conditions.forEach((conditions) => conditions.stop());
    this.conditions.clear();
    this.entries = [];
  }

  private parseAll(): void {
    this.dropAll();
    this.parse(this.rules);
  }

  /** Prepares the given rules anew, and forgets those that are switched off or gone. */
  private parse(rules: OxRowRule[]): void {
    if (!this.dataView) {
      return;
    }
    const enabled = this.rules.filter((rule) => !rule.disabled);
    for (const [rule, conditions] of this.conditions) {
      // A rule that is parsed anew also gets new conditions, so the old ones are stopped even
      // though it stays enabled.
      if (rules.includes(rule) || !enabled.includes(rule)) {
        conditions.stop();
        this.conditions.delete(rule);
      }
    }
    // Unnamed rules keep their entry and its parsed matcher; one that has none yet, such as a rule
    // just enabled, gets it here.
    this.entries = enabled.map(
      (rule) =>
        (!rules.includes(rule) && this.entries.find((entry) => entry.rule === rule)) ||
        this.makeEntry(rule, this.dataView!),
    );
    this.areErrorsReported = false;
    // Comes before the conditions are watched, so that a result they announce is based on current
    // criteria.
    this.evaluateRuleCriteriaItems();
    for (const rule of enabled) {
      if (rule.conditions?.length && !this.conditions.has(rule)) {
        const conditions = new OxRuleConditions(rule, () =>
          this.announceResults(OxRuleSetChangeKind.condition, [{ rule }]),
        );
        // Entered before watch is called, so that areRuleConditionsMet already finds the
        // conditions should they report at once.
        this.conditions.set(rule, conditions);
        conditions.watch();
      }
    }
  }

  private makeEntry(rule: OxRowRule, view: OxDataView): OxRuleCriteriaEntry {
    const bindings = rule.columns
      .map((column) => OxBindingService.getColumnBinding(column, view.viewName))
      .filter((binding) => binding.view && binding.column && !binding.view.startsWith('{'));
    let ruleFilter: OxRuleRowMatcher | undefined;
    // A rule without parsed criteria gets no matcher, which holds takes as true.
    if (rule.parsedCriteria) {
      ruleFilter = new OxRuleRowMatcher(view);
      ruleFilter.set(rule.parsedCriteria);
      ruleFilter.parseAndPreprocess();
      // Columns that the criteria compare with count as well, so a change in another view can
      // trigger the rule.
      bindings.push(...ruleFilter.getValueBindings());
    }
    return {
      rule,
      ruleFilter,
      bindings: [...new Map(bindings.map((binding) => [binding.oxBinding, binding])).values()],
      variables: ruleFilter?.getValueVariables() ?? [],
      views: [...new Set([view.viewName, ...bindings.map((binding) => binding.view)].map(viewKey))],
    };
  }

  private holds(
    { rule, ruleFilter }: OxRuleCriteriaEntry,
    evaluate: (filter: OxRuleRowMatcher) => boolean,
  ): boolean {
    if (!ruleFilter) {
      return true;
    }
    // A condition that can't be read holds for nothing: its actions were meant for some rows only.
    const parseErrors = ruleFilter.getLastParseErrors();
    const isMet = !parseErrors.length && evaluate(ruleFilter);
    // The execution errors are read after the evaluation that produces them. They are only
    // reported; the result stays what the matcher returned.
    this.reportErrors(rule, ruleFilter, [...parseErrors, ...ruleFilter.getLastExecutionErrors()]);
    return isMet;
  }

  /** Logs the first errors of an evaluation; later ones wait until the rules are parsed again. */
  private reportErrors(rule: OxRowRule, filter: OxRuleRowMatcher, errors: string[]): void {
    if (!errors.length || this.areErrorsReported) {
      return;
    }
    // One flag serves all rules: after the first failing rule the others stay silent too, until
    // the next parse.
    this.areErrorsReported = true;
    const id = rule.id ? ` id:[${rule.id}]` : '';
    const description = rule.description ? ` description:[${rule.description}]` : '';
    const message = `Error in row rule ${id}${description} expression: ${filter} errors: ${errors.join(',')}`;
    this.lastEvaluationErrors.push(message);
    platformLog()?.warn(message);
  }

  private onBindingEvent(event: OxBindingEvent): void {
    if (!(rowEvents.has(event.event) || event.isRowCountChanged) || willMoveOn(event)) {
      return;
    }
    const view = viewKey(event.view);
    const isValue = event.event === OxBindingEventType.ValueChanged;
    // A changed value concerns only rules bound to that column or open to any field. The other
    // events concern every rule that depends on the view, as the whole row may differ.
    const concerned = this.entries.filter(
      ({ rule, bindings, views }) =>
        views.includes(view) &&
        (!isValue ||
          rule.onAnyFieldChange ||
          bindings.some((binding) => OxBindingService.isEventBindingEqual(event, binding))),
    );
    this.evaluateAgain(concerned);
  }

  private onVariableChange({ name }: OxVariableChange): void {
    // A change of "user" concerns "user" and "user.name", but not "username".
    const concerned = this.entries.filter(({ variables }) =>
      variables.some((variable) => variable === name || variable.startsWith(`${name}.`)),
    );
    this.evaluateAgain(concerned);
  }

  private onRuleSwitched({ rule }: OxRowRuleDisabledEvent): void {
    // The event also arrives for rules of other views, which are passed over.
    if (this.rules.includes(rule)) {
      this.parse([rule]);
      this.announceResults(OxRuleSetChangeKind.disabled, [{ rule }]);
    }
  }

  private evaluateAgain(concerned: OxRuleCriteriaEntry[]): void {
    if (concerned.length) {
      this.evaluateRuleCriteriaItems(concerned);
      // Taken after the evaluation, so the items carry the new results. They are announced even if
      // unchanged; the receiver compares.
      const items = concerned.map(({ rule, criteriaMet }) => ({ rule, criteriaMet }));
      this.announceResults(OxRuleSetChangeKind.criteria, items);
    }
  }

  /** Tells of rules, and of the others that take effect again where one of these doesn't hold. */
  private announceResults(changeType: OxRuleSetChangeKind, items: OxRuleSetItem[]): void {
    const rules = items.map(({ rule }) => rule);
    // Includes rules that didn't hold before either; the receiver knows which have really ended.
    const withdrawn = rules.filter((rule) => !this.isMet(rule));
    const others = this.entries.filter(({ rule }) => !rules.includes(rule));
    // The changed rules must come first: OxRowRuleExecution skips items with an action list until
    // an earlier item has ended.
    this.announce(changeType, [...items, ...this.findStillTrue(withdrawn, others)]);
  }

  private announce(changeType: OxRuleSetChangeKind, rules: OxRuleSetItem[]): void {
    // Subscribers run before this call returns, so the builder's state has to be up to date by
    // now.
    this.changes.next({ builder: this, changeType, rules });
  }
}

function asItems(rules: OxRowRule[]): OxRuleSetItem[] {
  return rules.map((rule) => ({ rule }));
}

function isSameRule(rule: OxRowRule, other: OxRowRule): boolean {
  // Rules without an id are the same only if they are one object; otherwise two missing ids would
  // match.
  return rule === other || (Boolean(rule.id) && rule.id === other.id);
}

function sharesBinding(action: OxRowRuleAction, other: OxRowRuleAction): boolean {
  // Both sides are asked without a view id, so that bindings to the rule's own view take the same
  // form and can be compared.
  const bindings = other.getBindings();
  return action
    .getBindings()
    .some((binding) => bindings.some((one) => OxBindingService.isBindingEqual(binding, one)));
}

/** Whether another event follows that tells where the current row ended up. */
function willMoveOn({ event, row, oldRow, rowCount, isNewDataView }: OxBindingEvent): boolean {
  switch (event) {
    case OxBindingEventType.RowAdded:
    case OxBindingEventType.RowDeleted:
      // With old row 2 and row 3 the event is passed over; with 2 and 2 the rules are evaluated at
      // once.
      return row !== oldRow;
    case OxBindingEventType.ViewAdded:
      // A missing row count is treated like 0.
      return isNewDataView === true && !rowCount;
    default:
      return false;
  }
}
