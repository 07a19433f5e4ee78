import type { Subscription } from 'rxjs';
import type { OxRowRule } from './row-rule';
import type { OxRuleCondition } from './row-rule-types';

/** Watches one outside condition of a rule. */
interface ConditionState {
  condition: OxRuleCondition;
  /** The last value delivered, once there is one. */
  delivered?: { value: unknown };
  /** The last comparison; missing while it has to be made again. */
  holds?: boolean;
  subscription?: Subscription;
}

/** Watches the outside conditions of one rule, which are checked in their order. */
export class OxRuleConditions {
  private readonly states: ConditionState[];

  constructor(
    private readonly rule: OxRowRule,
    private readonly onChange: () => void,
  ) {
    this.states = (rule.conditions ?? []).map((condition) => ({ condition }));
  }

  watch(): void {
    this.states.forEach((state, index) => {
      state.subscription = state.condition
        .valueSubscriber()
        .subscribe((value) => this.take(state, index, value));
    });
  }

  stop(): void {
    this.states.forEach((state) => state.subscription?.unsubscribe());
  }

  /** Whether all conditions hold; those behind one that fails are not looked at. */
  areMet(): boolean {
    return this.states.every((state) => (state.holds ??= compare(state)));
  }

  private take(state: ConditionState, index: number, value: unknown): void {
    if (state.delivered && state.delivered.value === value) {
      return;
    }
    state.delivered = { value };
    if (this.rule.disabled || this.states.slice(0, index).some(({ holds }) => holds === false)) {
      state.holds = undefined;
      return;
    }
    const holds = compare(state);
    if (holds !== state.holds) {
      state.holds = holds;
      this.onChange();
    }
  }
}

function compare({ condition, delivered }: ConditionState): boolean {
  const { defaultValue, valueRetriever, comparer } = condition;
  const value = delivered
    ? delivered.value
    : typeof defaultValue === 'function'
      ? defaultValue()
      : defaultValue;
  return comparer(valueRetriever ? valueRetriever(value) : value) === true;
}
