/*
 * Turns the two steps that rules and actions need, a bare constructor and then an initialize call,
 * into one expression. Callers build the actions first, bound to the columns, row or page they
 * affect, and hand them to the rule together with its criteria. The shorter makers for read-only,
 * disabled and hidden controls all end in the general control action and differ only in the status
 * they pass. Nothing is stored here between calls.
 */
import { OxRowRuleClass } from '@platform/core/enums/data-enums';
import type { OxParsedBinding } from '../binding/binding-event';
import { OxBindingService } from '../binding/binding-service';
import type { OxCriteria, OxCriteriaSource } from '../criteria/criteria';
import { OxRowRule } from './row-rule';
import type { OxRowRuleOptions } from './row-rule';
import {
  OxControlAction,
  OxDisableRuleAction,
  OxHidePageAction,
  OxRowStateAction,
  OxUserAction,
  OxValueAction,
} from './row-rule-actions';
import type { OxRowRuleAction, OxRuleActionContext, OxRuleBinding } from './row-rule-actions';
import { OxRowRuleStatusAction } from './row-rule-types';
import type { OxRuleCondition } from './row-rule-types';

/** Makes row rules and their actions. */
export class OxRowRuleFactory {
  /**
   * The rule keeps the actions array itself, so a later addAction on the rule also grows the
   * caller's array; give each rule its own. Options are copied over the rule's defaults, and
   * without an id the automatic one stays, such as rule-auto-id-0 for the first rule made.
   */
  static rule(
    criteria: OxCriteria | OxCriteriaSource,
    actions: OxRowRuleAction[],
    options?: OxRowRuleOptions,
  ): OxRowRule {
    const rule = new OxRowRule();
    rule.initialize(criteria, actions, options);
    return rule;
  }

  static controlAction(
    statusAction: OxRowRuleStatusAction,
    bindings: OxRuleBinding[],
    showIcon?: boolean,
  ): OxControlAction {
    const action = new OxControlAction();
    action.initialize(statusAction, bindings);
    // Assigned after initialize, so this argument has the last word; when it is left out, the
    // field becomes undefined rather than false.
    action.showIcon = showIcon;
    return action;
  }

  static controlImageAction(
    statusAction: OxRowRuleStatusAction,
    bindings: OxRuleBinding[],
    changeImage?: string,
  ): OxControlAction {
    const action = OxRowRuleFactory.controlAction(statusAction, bindings);
    action.changeImage = changeImage;
    return action;
  }

  /** Makes a control action of one that came as plain data. */
  static createControlFromActionObject(object: {
    state: OxControlAction['state'];
  }): OxControlAction {
    const action = new OxControlAction();
    action.initializeFromActionObject(object);
    return action;
  }

  static readOnlyAction(bindings: OxRuleBinding[]): OxControlAction {
    return OxRowRuleFactory.controlAction(OxRowRuleStatusAction.ReadOnly, bindings);
  }

  static disableAction(bindings: OxRuleBinding[]): OxControlAction {
    return OxRowRuleFactory.controlAction(OxRowRuleStatusAction.Disabled, bindings);
  }

  static hideAction(bindings: OxRuleBinding[]): OxControlAction {
    return OxRowRuleFactory.controlAction(OxRowRuleStatusAction.Invisible, bindings);
  }

  static disableOnViewAction(view: string, columns: string[]): OxControlAction {
    return OxRowRuleFactory.disableAction(OxRowRuleFactory.getBindingList(view, columns));
  }

  /**
   * The columns in exceptBindings stay enabled. When several such rules hold at once, only the
   * columns that all of them except stay so.
   */
  static disableRowAction(exceptBindings?: string[]): OxRowStateAction {
    const action = new OxRowStateAction();
    action.initialize(OxRowRuleClass.Disabled, '', exceptBindings);
    return action;
  }

  static stateRowAction(rowClass: OxRowRuleClass, text?: string): OxRowStateAction {
    const action = new OxRowStateAction();
    action.initialize(rowClass, text);
    return action;
  }

  static valueAction(value: unknown, bindings: OxRuleBinding[]): OxValueAction {
    const action = new OxValueAction();
    action.initialize(value, bindings);
    return action;
  }

  /** Writes the value that another column has when the rule is executed. */
  static viewValueAction(
    binding: OxRuleBinding | undefined,
    bindings: OxRuleBinding[],
  ): OxValueAction {
    const action = new OxValueAction();
    if (binding) {
      const text = typeof binding === 'string' ? binding : binding.oxBinding;
      // The true marks the text as the name of a column to read, where valueAction passes the
      // value itself: 'Orders.name' writes 'a' while that column holds 'a'.
      action.initialize(text, bindings, true);
    }
    return action;
  }

  static hidePageRuleAction(pageId: string): OxHidePageAction {
    const action = new OxHidePageAction();
    action.initialize(pageId);
    return action;
  }

  static userAction(callback: (context: OxRuleActionContext) => void): OxUserAction {
    const action = new OxUserAction();
    action.initialize(callback);
    return action;
  }

  static disableRuleAction(ruleId: string): OxDisableRuleAction {
    const action = new OxDisableRuleAction();
    action.initialize(ruleId);
    return action;
  }

  /**
   * Nothing is subscribed here: valueSubscriber is a function, so the stream is only asked for
   * when that function is called.
   */
  static condition<T>(
    valueSubscriber: OxRuleCondition<T>['valueSubscriber'],
    comparer: OxRuleCondition<T>['comparer'],
    defaultValue?: OxRuleCondition<T>['defaultValue'],
    valueRetriever?: OxRuleCondition<T>['valueRetriever'],
  ): OxRuleCondition<T> {
    return { valueSubscriber, comparer, defaultValue, valueRetriever };
  }

  static getBindingList(view: string, columns: string[]): OxParsedBinding[] {
    return columns.map((column) => OxBindingService.getBinding(view, column));
  }
}
