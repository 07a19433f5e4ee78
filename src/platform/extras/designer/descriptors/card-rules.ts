import { OxCriteriaBuilder as criteria } from '@platform/data/criteria/criteria-items';
import type { OxRowRule } from '@platform/data/rules/row-rule';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';

/** Offers to make a stack of a card only where one may stand, and not again. */
export function hideStackButton(): OxRowRule {
  const { or, isTrue, isFalse } = criteria;
  return rules.rule(
    [or(isTrue('stacked'), isFalse('{$sysPluginParams.isPageLevel}'))],
    [rules.hideAction(['actionCardStack'])],
    { id: 'hideActionStackButton' },
  );
}

/** Keeps users from changing what kind of widget a card is. */
export function lockWidgetType(): OxRowRule {
  return rules.rule(true, [
    rules.hideAction(['sourceTypeId', 'targetTypeId']),
    rules.disableAction(['widgetType']),
  ]);
}
