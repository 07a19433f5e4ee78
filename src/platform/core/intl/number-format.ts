import { currencyOf, numberSymbols } from './locale-data';

/**
 * How numbers are written: "n", "c" and "p" stand for a number, an amount of money and a percentage,
 * with the count of decimals behind them; or a pattern such as "#,##0.00"; or the options themselves.
 * A format that says nothing of decimals, an empty one too, shows them all.
 */
export type OxNumberFormat = string | Intl.NumberFormatOptions;

const styles: Record<string, Intl.NumberFormatOptionsStyle> = {
  n: 'decimal',
  c: 'currency',
  p: 'percent',
};
const allDecimals: Intl.NumberFormatOptions = { maximumFractionDigits: 20 };
// Left to themselves, some languages write four digits together, and columns look uneven.
const useGrouping = true;

/** What `Intl.NumberFormat` needs to write numbers by a format; nothing for an unknown one. */
export function numberFormatOptions(
  format: OxNumberFormat,
  localeId: string,
): Intl.NumberFormatOptions | undefined {
  const options = typeof format === 'string' ? readFormat(format.trim()) : readRecord(format);
  return options?.style === 'currency' ? { currency: currencyOf(localeId), ...options } : options;
}

function readRecord(format: Intl.NumberFormatOptions): Intl.NumberFormatOptions | undefined {
  const isPlain = !format.style || format.style === 'decimal';
  const options = { useGrouping, ...(isPlain && allDecimals), ...format };
  try {
    // Refuses, for one, styles and currencies that it doesn't know.
    new Intl.NumberFormat('en', { currency: 'USD', ...options });
    return options;
  } catch {
    return undefined;
  }
}

function readFormat(format: string): Intl.NumberFormatOptions | undefined {
  if (!format) {
    return readRecord({});
  }
  const [, letter, count] = /^([ncp])(1?\d)?$/i.exec(format) ?? [];
  if (letter) {
    const digits = count ? Number(count) : undefined;
    return {
      style: styles[letter.toLowerCase()],
      useGrouping,
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    };
  }
  const [, whole, zeros = '', others = '', percentSign] =
    /^([#0,]*[#0])(?:\.(0*)(#*))?\s*(%?)$/.exec(format) ?? [];
  return whole
    ? {
        style: percentSign ? 'percent' : 'decimal',
        useGrouping: whole.includes(','),
        minimumIntegerDigits: whole.replace(/[^0]/g, '').length || 1,
        minimumFractionDigits: zeros.length,
        maximumFractionDigits: zeros.length + others.length,
      }
    : undefined;
}

/** Reads what is written by a format, with or without group separators. */
export function parseNumber(
  text: string,
  format: OxNumberFormat,
  localeId: string,
): number | undefined {
  const digits = parseDigits(text, format, localeId);
  return digits === undefined ? undefined : Number(digits);
}

/** All digits of such a text, with a point, as "Number" and "BigInt" read them. */
export function parseDigits(
  text: string,
  format: OxNumberFormat,
  localeId: string,
): string | undefined {
  const options = numberFormatOptions(format, localeId);
  const symbols = numberSymbols(localeId);
  const isPercentage = options?.style === 'percent' || text.includes(symbols.percentSign);
  const figures = text
    .replace(options?.style === 'currency' ? currencySign(options, localeId) : '', '')
    .replace(symbols.percentSign, '')
    .replace(symbols.minusSign, '-')
    .replace(/[\u2212\u200e\u200f]/g, (mark) => (mark === '\u2212' ? '-' : ''))
    .trim();
  const [whole, fraction, ...rest] = figures.split(symbols.decimal);
  const plainWhole = withoutGroups(whole, symbols.group);
  if (rest.length || plainWhole === undefined || !/^\d*$/.test(fraction ?? '')) {
    return undefined;
  }
  // Servers don't know ".5".
  const plain = fraction ? `${plainWhole.replace(/^[-+]?$/, '$&0')}.${fraction}` : plainWhole;
  if (!/\d/.test(plain)) {
    return undefined;
  }
  return isPercentage ? String(Number(`${plain}e-2`)) : plain;
}

function currencySign(options: Intl.NumberFormatOptions, localeId: string): string {
  const parts = new Intl.NumberFormat(localeId, options).formatToParts(0);
  return parts.find(({ type }) => type === 'currency')?.value ?? '';
}

/** Whether a sign separates groups: any space and either apostrophe do for another one. */
export function isGroupSign(sign: string, group: string): boolean {
  return sign === group || [/\s/, /['’]/].some((kind) => kind.test(sign) && kind.test(group));
}

/**
 * The digits of a whole number; nothing when a separator stands where none belongs. Behind a mere zero it
 * is the decimal sign of another language.
 */
function withoutGroups(whole: string, group: string): string | undefined {
  const separated = Array.from(whole, (sign) => (isGroupSign(sign, group) ? '_' : sign)).join('');
  return /^[-+]?(\d*|(?!0_)\d{1,3}(_\d{2,3})*_\d{3})$/.test(separated)
    ? separated.replaceAll('_', '')
    : undefined;
}
