import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { withOwnDecimalSign } from '@platform/inputs/numeric-box/typed-number';
import { DataType } from '@client/data/enums/search-enums';

const { Int16, Int32, Int64, Double, Decimal, BigDecimal } = DataType;
const numberTypes = new Set<DataType | undefined>([
  Int16,
  Int32,
  Int64,
  Double,
  Decimal,
  BigDecimal,
]);

export function isNumberType(type: DataType | undefined): boolean {
  return numberTypes.has(type);
}

/** Whether a text has nothing but what some language writes numbers with. */
export function isOfNumberSigns(text: string): boolean {
  return /^[\d\s.,'’+\u2212-]*$/.test(text);
}

/**
 * What somebody has typed as the value of a type. Numbers come in the plain form that records hold,
 * "2033.12": they are read as the user's language writes them, or else as the server does, whose texts
 * the fields show. What is neither stays as it is, to be refused.
 */
export function readTyped(
  typed: unknown,
  type: DataType | undefined,
  intl: OxInternationalizationService,
): unknown {
  if (typeof typed !== 'string' || !isNumberType(type) || !isOfNumberSigns(typed)) {
    return typed;
  }
  const ownText = withOwnDecimalSign(typed, intl.numberSymbols());
  return intl.parseDigits(ownText) ?? intl.parseDigits(typed, 'n', 'en-US') ?? typed;
}

/** A value for a box to be edited in: "1.125", if left so, would be read as 1125 in German. */
export function writeTyped(
  value: string,
  type: DataType | undefined,
  intl: OxInternationalizationService,
): string {
  return isNumberType(type) ? value.replace('.', intl.numberSymbols().decimal) : value;
}
