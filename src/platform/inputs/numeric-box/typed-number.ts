/** The signs by which a language writes numbers. */
export interface OxNumberSigns {
  decimal: string;
  group: string;
}

/** Whether a number may still come of what is being typed. */
export function mayBecomeNumber(text: string, signs: OxNumberSigns, decimals?: number): boolean {
  const [whole, fraction, ...rest] = text.split(signs.decimal);
  const isWhole = [...whole].every(
    (sign, index) =>
      /\d/.test(sign) ||
      sign === signs.group ||
      (/\s/.test(sign) && /\s/.test(signs.group)) ||
      (index === 0 && /[-+\u2212]/.test(sign)),
  );
  const isFraction = fraction === undefined || (/^\d*$/.test(fraction) && decimals !== 0);
  return isWhole && isFraction && !rest.length && (fraction ?? '').length <= (decimals ?? Infinity);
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
