import { isMissing } from '@platform/core/utils/types';
import { DataType } from '@client/data/enums/search-enums';
import { NumberUtils } from '@client/data/conversions/number-utils';

/** Checks of entered values against the data types of the server. */
export class ValidationUtils {
  static readonly intMaxValue = 2147483647;
  static readonly intMinValue = -2147483648;
  static readonly longMaxValue = 9223372036854775807n;
  static readonly longMinValue = -9223372036854775808n;

  /**
   * Brings a page or item number into the range: the minimum for a text without a number. Nothing
   * when a bound holds no number.
   */
  static textRangeCheck(min: unknown, max: unknown, value: unknown): number | undefined {
    const low = wholePrefix(min);
    const high = wholePrefix(max);
    const number = wholePrefix(value);
    if (Number.isNaN(number) || number < low || low > high) {
      return Number.isNaN(low) ? undefined : low;
    }
    if (number > high) {
      return high;
    }
    return number >= low && number <= high ? number : undefined;
  }

  /** Whether a typed value fits the data type; types without a rule accept every value. */
  static validateType(value: unknown, dataType: DataType): boolean {
    switch (dataType) {
      case DataType.Int32:
        return ValidationUtils.validateIntegerRange(
          value,
          ValidationUtils.intMinValue,
          ValidationUtils.intMaxValue,
        );
      case DataType.Int64:
        return ValidationUtils.validateIntegerRange(
          value,
          ValidationUtils.longMinValue,
          ValidationUtils.longMaxValue,
        );
      case DataType.Decimal:
        return fitsDigits(value, 19, 5);
      case DataType.BigDecimal:
        return fitsDigits(value, 28, 14);
      default:
        return true;
    }
  }

  /** Whether the value is missing, empty, or a whole number from min to max, both included. */
  static validateIntegerRange(
    value: unknown,
    min: number | bigint = ValidationUtils.intMinValue,
    max: number | bigint = ValidationUtils.intMaxValue,
  ): boolean {
    if (value === undefined || value === null) {
      return true;
    }
    const whole = wholeNumber(String(value).trim());
    return whole !== undefined && whole >= min && whole <= max;
  }
}

function wholePrefix(value: unknown): number {
  return Number.parseInt(String(value), 10);
}

/** The exact value of a whole number; nothing for a fraction or another text. */
function wholeNumber(text: string): bigint | undefined {
  const plain = /^([+-]?\d+)(?:\.0*)?$/.exec(text);
  if (plain) {
    return BigInt(plain[1]);
  }
  const number = numberOf(text);
  return Number.isInteger(number) ? BigInt(number) : undefined;
}

/** The number in a text; people don't write "0x10", which scripts read as well. */
function numberOf(text: string): number {
  return /^0[box]/i.test(text) ? NaN : Number(text);
}

function fitsDigits(value: unknown, total: number, fractionLimit: number): boolean {
  if (isMissing(value)) {
    return true;
  }
  if (!Number.isFinite(numberOf(String(value).trim()))) {
    return false;
  }
  const [whole, fraction = ''] = String(value).split(NumberUtils.getDecimalSeparator());
  const wholeDigits = whole.length - (whole.startsWith('-') ? 1 : 0);
  return (
    wholeDigits + fraction.length <= total &&
    wholeDigits <= total - fractionLimit &&
    fraction.length <= fractionLimit
  );
}
