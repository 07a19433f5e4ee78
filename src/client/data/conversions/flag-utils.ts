/* eslint-disable no-bitwise -- the one place for flags: they reach bit 51, beyond the operators on numbers */
import type { ExactNumber } from '@client/data/server/json';

/** A set of flags: a number, or its digits. A missing value holds no flag. */
export type Flags = number | string | ExactNumber | null | undefined;

/** Arithmetic on flags of any width. */
export class FlagUtils {
  /** Whether every bit of the flag is set in the value; a flag of 0 is found in every value. */
  static hasFlag(value: Flags, flag: Flags): boolean {
    const bits = toBits(flag);
    return (toBits(value) & bits) === bits;
  }

  static or(a: Flags, b: Flags): number {
    return Number(toBits(a) | toBits(b));
  }

  static and(a: Flags, b: Flags): number {
    return Number(toBits(a) & toBits(b));
  }

  static not(a: Flags): number {
    return Number(~toBits(a));
  }

  /** The value without the given flags; the flags to remove come first. */
  static exclude(flags: Flags, value: Flags): number {
    return Number(toBits(value) & ~toBits(flags));
  }
}

function toBits(value: Flags): bigint {
  if (typeof value === 'number') {
    return Number.isFinite(value) ? BigInt(Math.trunc(value)) : 0n;
  }
  const digits = String(value ?? '');
  return /^\s*[+-]?\d+\s*$/.test(digits) ? BigInt(digits) : 0n;
}
