import { isGroupSign } from '@platform/core/intl/number-format';

/** The signs by which a language writes numbers. */
export interface OxNumberSigns {
  decimal: string;
  group: string;
}

/**
 * Takes the point as the decimal sign, as that of a number pad is, unless it separates groups or
 * belongs to a currency.
 */
export function withOwnDecimalSign(text: string, { decimal, group }: OxNumberSigns): string {
  return group === '.' ? text : text.replace(/(?<!\p{L})\./gu, decimal);
}

/**
 * Whether a number may still come of what is being typed. Decimals of a whole number may stand there,
 * to be marked: without the sign they would make another number.
 */
export function mayBecomeNumber(text: string, signs: OxNumberSigns, decimals?: number): boolean {
  const [whole, fraction, ...rest] = text.split(signs.decimal);
  const isWhole = [...whole].every(
    (sign, index) =>
      /\d/.test(sign) || isGroupSign(sign, signs.group) || (index === 0 && /[-+\u2212]/.test(sign)),
  );
  const isFraction = /^\d*$/.test(fraction ?? '');
  return isWhole && isFraction && !rest.length && (fraction ?? '').length <= (decimals || Infinity);
}

/** Adds a step without the traces of binary fractions: 0.1 and 0.2 make 0.3. */
export function addStep(value: number, step: number): number {
  const decimals = Math.max(decimalsOf(value), decimalsOf(step));
  return Number((value + step).toFixed(decimals));
}

function decimalsOf(value: number): number {
  const [figures, exponent = '0'] = String(value).split('e');
  const { length } = figures.split('.')[1] ?? '';
  return Math.min(Math.max(length - Number(exponent), 0), 100);
}

/** The limit that a number has passed, or the number itself. */
export function withinLimits(value: number, min = -Infinity, max = Infinity): number {
  return Math.max(min, Math.min(max, value));
}
