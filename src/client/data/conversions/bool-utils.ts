import { ExactNumber } from '@client/data/server/json';

/** Reads stored settings as yes or no. */
export class BoolUtils {
  /** Yes or no for a value of any kind; nothing for a record or a list, which callers take as no. */
  static convertToBool(value: unknown): boolean | undefined {
    switch (typeof value) {
      case 'undefined':
        return false;
      case 'boolean':
        return value;
      case 'string':
        return BoolUtils.convertStrToBool(value);
      case 'number':
        return BoolUtils.convertIntToBool(value);
      case 'bigint':
        return value !== 0n;
      default:
        if (value instanceof ExactNumber) {
          return BoolUtils.convertIntToBool(Number(value));
        }
        return value === null ? false : undefined;
    }
  }

  /** Yes for "true" in any letter case and for a text that begins with a whole number but zero. */
  static convertStrToBool(text: string | null | undefined): boolean {
    const lower = (text ?? '').toLowerCase();
    const whole = Number.parseInt(lower, 10);
    return Number.isNaN(whole) ? lower === 'true' : whole !== 0;
  }

  static convertIntToBool(value: number): boolean {
    return value !== 0;
  }
}
