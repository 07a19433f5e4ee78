/*
 * Pins down how quickSearchText turns typed text into a criterion, switching on the wildcard and
 * the two quoting preferences over a base in which all three are off.
 */
import { quickSearchText } from './quick-search';

describe('quickSearchText', () => {
  const none = {
    autoQuoteQuickSearch: false,
    autoQuoteWildcardHyphens: false,
    enableAutoWildcardQuickSearch: false,
  };

  it.each([
    ['invoice', 'invoice*'],
    ['12', '12 OR 12*'],
    ['-3.5', '-3.5 OR -3.5*'],
    ['in*ce', 'in*ce'],
    ['title:oak', 'title:oak'],
    ['(oak ash)', '(oak ash)'],
    ['"oak"', '"oak"'],
  ])('finds longer words for %s', (text, expected) => {
    expect(quickSearchText(text, { ...none, enableAutoWildcardQuickSearch: true })).toBe(expected);
  });

  it('quotes a text once, and then looks for it alone', () => {
    const always = { ...none, autoQuoteQuickSearch: true, enableAutoWildcardQuickSearch: true };
    // A lone quote mark is too short to count as quoted, so it gets a pair around it.
    expect(['abc', '"abc"', '"'].map((text) => quickSearchText(text, always))).toEqual([
      '"abc"',
      '"abc"',
      '"""',
    ]);
    const forHyphens = { ...none, autoQuoteWildcardHyphens: true };
    expect(['a-b', 'ab'].map((text) => quickSearchText(text, forHyphens))).toEqual(['"a-b"', 'ab']);
  });
});
