const numberPattern = /^-?\d*\.?\d*$/;

/**
 * The CSS form of a size given as a number or a text: plain numbers count as whole pixels, anything
 * else stays as written.
 */
export function getLayoutValue(value: number | string | null | undefined): string {
  if (value === undefined || value === null) {
    return '';
  }
  if (typeof value === 'number') {
    return `${value}px`;
  }
  const text = value.trim();
  const pixels = numberPattern.test(text) ? parseInt(text, 10) : NaN;
  return Number.isNaN(pixels) ? text : `${pixels}px`;
}
