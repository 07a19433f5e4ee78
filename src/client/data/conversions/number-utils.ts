/** Number texts as the server reads them. */
export class NumberUtils {
  /** Fixed, whatever the locale: values travel with a period. */
  static getDecimalSeparator(): string {
    return '.';
  }

  static convertDecimalToPeriod(value: unknown): unknown {
    return value === undefined || value === null
      ? value
      : String(value).replace(NumberUtils.getDecimalSeparator(), '.');
  }

  static convertDecimalToLocale(value: unknown): unknown {
    return value === undefined || value === null
      ? value
      : String(value).replace('.', NumberUtils.getDecimalSeparator());
  }

  /** Whether the value reads as a number; the empty text counts as zero, a missing value does not. */
  static isNumber(value: unknown): boolean {
    return (
      value !== undefined &&
      value !== null &&
      !Number.isNaN(Number(NumberUtils.convertDecimalToPeriod(value)))
    );
  }
}
