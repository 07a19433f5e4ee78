import { NumberUtils } from '@client/data/conversions/number-utils';
import type { QuickSearchPreferences } from '@client/data/lookups/utility';

type QuickSearchRules = Pick<
  QuickSearchPreferences,
  'autoQuoteQuickSearch' | 'autoQuoteWildcardHyphens' | 'enableAutoWildcardQuickSearch'
>;

/** The text criterion for what a user typed: in quotes or with a wildcard, as they prefer it. */
export function quickSearchText(text: string, rules: QuickSearchRules): string {
  const isQuoted = text.length > 1 && text.startsWith('"') && text.endsWith('"');
  const mustQuote =
    rules.autoQuoteQuickSearch || (rules.autoQuoteWildcardHyphens && text.includes('-'));
  const term = mustQuote && !isQuoted ? `"${text}"` : text;
  return rules.enableAutoWildcardQuickSearch ? applyWildCard(term) : term;
}

/** Also finds longer words that begin with the term, unless it says itself what it looks for. */
export function applyWildCard(term: string): string {
  if (/[:*]|[)"]$/.test(term)) {
    return term;
  }
  return NumberUtils.isNumber(term) ? `${term} OR ${term}*` : `${term}*`;
}
