import type { ExactNumber } from '@client/data/server/json';

/** A number as answers and editors hold it; a text has its digits with a point. */
export type LongNumber = number | bigint | string | ExactNumber | null | undefined;

const decimal = /^([-+]?\d+)(?:\.(\d*))?$/;

/** All digits of a number, with a point and without groups; empty for a missing one. */
export function digitsOf(value: LongNumber): string {
  return String(value ?? '');
}

/**
 * Orders two numbers to the last digit, for `sort` and, with a result of 0, to know equal ones.
 * Missing numbers come first.
 */
export function compareExact(a: LongNumber, b: LongNumber): number {
  const [first, second] = [digitsOf(a), digitsOf(b)];
  if (!first || !second) {
    return Number(Boolean(first)) - Number(Boolean(second));
  }
  // Most differ already in the value that the language's own numbers can hold.
  return Number(first) - Number(second) || compareDigits(first, second);
}

function compareDigits(first: string, second: string): number {
  const [, whole, fraction = ''] = decimal.exec(first) ?? [];
  const [, otherWhole, otherFraction = ''] = decimal.exec(second) ?? [];
  if (!whole || !otherWhole) {
    return 0;
  }
  const length = Math.max(fraction.length, otherFraction.length);
  return Number(
    BigInt(whole + fraction.padEnd(length, '0')) -
      BigInt(otherWhole + otherFraction.padEnd(length, '0')),
  );
}
