import { formatNumber as formatPlain, formatPercent } from '@angular/common';
import { numberSymbols } from './locale-data';

/** Writes a number by "n" or a percentage by "p", each with the decimals that may follow it. */
export function formatNumber(value: number, format: string, localeId: string): string {
  const [, kind, decimals] = /^([np])(\d*)$/i.exec(format) ?? [];
  const digits = decimals ? `1.${decimals}-${decimals}` : undefined;
  return kind?.toLowerCase() === 'p'
    ? formatPercent(value, localeId, digits)
    : formatPlain(value, localeId, digits);
}

/** Reads what `formatNumber` writes, with or without group separators. */
export function parseNumber(text: string, format: string, localeId: string): number | undefined {
  const symbols = numberSymbols(localeId);
  const isPercentage = /^p/i.test(format) || text.includes(symbols.percentSign);
  const figures = text
    .replace(symbols.percentSign, '')
    .replace(symbols.minusSign, '-')
    .replace(/[\u2212\u200e\u200f]/g, (mark) => (mark === '\u2212' ? '-' : ''))
    .trim();
  const [whole, fraction, ...rest] = figures.split(symbols.decimal);
  const plainWhole = withoutGroups(whole, symbols.group);
  if (rest.length || plainWhole === undefined || !/^\d*$/.test(fraction ?? '')) {
    return undefined;
  }
  const plain = fraction ? `${plainWhole}.${fraction}` : plainWhole;
  if (!/\d/.test(plain)) {
    return undefined;
  }
  return isPercentage ? Number(`${plain}e-2`) : Number(plain);
}

/** The digits of a whole number; nothing when a separator stands where none belongs. */
function withoutGroups(whole: string, group: string): string | undefined {
  const separated = /\s/.test(group) ? whole.replace(/\s/g, '_') : whole.replaceAll(group, '_');
  return /^[-+]?(\d*|\d{1,3}(_\d{2,3})*_\d{3})$/.test(separated)
    ? separated.replaceAll('_', '')
    : undefined;
}
