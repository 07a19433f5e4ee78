import { OxEvents } from '@platform/core/events';
import { OxBindingEventService } from '../binding/binding-event-service';
import { OxCriteria } from '../criteria/criteria';
import type { OxCriteriaSource } from '../criteria/criteria';
import type { OxCriteriaElement } from '../criteria/criteria-items';
import type { OxRowRuleAction } from './row-rule-actions';
import type { OxRuleCondition } from './row-rule-types';

export interface OxRowRuleOptions {
  id?: string;
  /** Named in messages about the rule. */
  description?: string;
  disabled?: boolean;
  /** Evaluate the rule again when any column of its views changes, not only its own. */
  onAnyFieldChange?: boolean;
  /** Conditions outside the rows, all of which must hold as well. */
  conditions?: OxRuleCondition[];
}

/** The payload of a rule that was switched on or off. */
export interface OxRowRuleDisabledEvent {
  event: 'disabled';
  rule: OxRowRule;
  disabled: boolean;
}

/** States which actions take effect while a condition holds for the current row of a view. */
export class OxRowRule {
  private static counter = 0;
  readonly state: { actions: OxRowRuleAction[]; columns: string[]; options: OxRowRuleOptions } = {
    actions: [],
    columns: [],
    options: {
      id: `rule-auto-id-${OxRowRule.counter++}`,
      disabled: false,
      onAnyFieldChange: false,
    },
  };
  private criteriaOrTrue: OxCriteria | true = true;

  initialize(
    criteria: OxCriteria | OxCriteriaSource,
    actions: OxRowRuleAction[] = [],
    options?: OxRowRuleOptions,
  ): void {
    const id = options?.id ?? this.id;
    Object.assign(this.state.options, options, { id });
    this.setCriteria(criteria);
    this.state.actions = actions;
  }

  /** The conditions, or true for a rule that always holds. */
  get criteria(): OxCriteriaElement[] | true {
    return this.criteriaOrTrue === true || this.criteriaOrTrue.get();
  }

  /** The conditions with their parse errors; nothing for a rule that always holds. */
  get parsedCriteria(): OxCriteria | undefined {
    return this.criteriaOrTrue === true ? undefined : this.criteriaOrTrue;
  }

  get actions(): OxRowRuleAction[] {
    return this.state.actions;
  }

  get columns(): string[] {
    return this.state.columns;
  }

  get id(): string | undefined {
    return this.state.options.id;
  }

  get description(): string | undefined {
    return this.state.options.description;
  }

  get conditions(): OxRuleCondition[] | undefined {
    return this.state.options.conditions;
  }

  get onAnyFieldChange(): boolean {
    return this.state.options.onAnyFieldChange === true;
  }

  get disabled(): boolean {
    return this.state.options.disabled === true;
  }

  set disabled(disabled: boolean) {
    this.setDisabled(disabled);
  }

  setCriteria(criteria: OxCriteria | OxCriteriaSource): void {
    if (criteria === true) {
      this.criteriaOrTrue = true;
    } else if (criteria instanceof OxCriteria) {
      this.criteriaOrTrue = criteria;
    } else {
      this.criteriaOrTrue = new OxCriteria();
      this.criteriaOrTrue.set(criteria);
    }
    this.state.columns = this.parsedCriteria?.criteriaColumns() ?? [];
  }

  /** Switches the rule off or on; the rule builders hear of it unless it is silent. */
  setDisabled(disabled: boolean, silent = false): void {
    if (this.state.options.disabled !== disabled) {
      this.state.options.disabled = disabled;
      if (!silent) {
        const event: OxRowRuleDisabledEvent = { event: 'disabled', rule: this, disabled };
        OxBindingEventService.broadcastEvent(OxEvents.OxBindingRowRule, event);
      }
    }
  }

  addAction(...actions: OxRowRuleAction[]): void {
    this.state.actions.push(...actions);
  }

  setActions(...actions: OxRowRuleAction[]): void {
    this.state.actions = actions;
  }
}
