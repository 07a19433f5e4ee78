/*
 * Checks number formats by the text that `Intl.NumberFormat` writes with the resulting options,
 * not by the options themselves.
 */
import { numberFormatOptions } from './number-format';
import type { OxNumberFormat } from './number-format';

describe('numberFormatOptions', () => {
  it.each<[OxNumberFormat, string]>([
    ['n', '1,234.568'],
    ['N2', '1,234.57'],
    ['n10', '1,234.5678000000'],
    ['c', '$1,234.57'],
    ['c0', '$1,235'],
    ['p1', '123,456.8%'],
    ['#', '1235'],
    ['#,##0.00', '1,234.57'],
    ['0000000', '0001235'],
    ['#,##0.00##', '1,234.5678'],
    ['0.# %', '123456.8%'],
    ['', '1,234.5678'],
    [{}, '1,234.5678'],
    [{ maximumFractionDigits: 2 }, '1,234.57'],
    [{ style: 'percent' }, '123,457%'],
    [{ style: 'currency', currency: 'EUR', useGrouping: false }, '€1234.57'],
  ])('%j', (format, text) => {
    const options = numberFormatOptions(format, 'en-US');
    expect(options).toBeDefined();
    // One value serves all rows: its four decimals show rounding and padding, and percentages
    // multiply it by 100 first.
    expect(new Intl.NumberFormat('en-US', options).format(1234.5678)).toBe(text);
  });

  // The cast gets "roman" past the type checker, so that `Intl.NumberFormat` itself throws and
  // `readRecord` turns that into undefined.
  it.each<OxNumberFormat>(['x2', 'n2n', '0.0.0', { style: 'roman' as 'decimal' }])(
    'knows no format %j',
    (format) => expect(numberFormatOptions(format, 'en-US')).toBeUndefined(),
  );
});
