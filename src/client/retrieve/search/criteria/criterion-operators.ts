import { SearchOperator } from '@client/data/enums/search-enums';

const {
  Equals,
  DoesNotEqual,
  Contains,
  Before,
  After,
  GreaterThanOrEqualTo,
  LessThanOrEqualTo,
  Between,
  HasNoValue,
} = SearchOperator;

/** Ranges of days that move with the calendar, so nobody enters them. */
export const relativeDates: readonly (SearchOperator | undefined)[] = [
  SearchOperator.Today,
  SearchOperator.Yesterday,
  SearchOperator.LastSevenDays,
  SearchOperator.LastThirtyDays,
  SearchOperator.Month,
  SearchOperator.Year,
];

const dates = [
  Equals,
  DoesNotEqual,
  Before,
  After,
  Between,
  ...relativeDates,
  HasNoValue,
] as SearchOperator[];
const numbers = [
  Equals,
  DoesNotEqual,
  GreaterThanOrEqualTo,
  LessThanOrEqualTo,
  Between,
  HasNoValue,
];
const texts = [Equals, DoesNotEqual, Contains, Between, HasNoValue];

const operationsDictionary: Readonly<Record<string, readonly SearchOperator[]>> = {
  DateTime: dates,
  Date: dates,
  Decimal: numbers,
  BigDecimal: numbers,
  Double: numbers,
  Int64: numbers,
  Int32: numbers,
  Int16: numbers,
  String: texts,
  Object: texts,
  Boolean: [Equals, HasNoValue],
  Guid: [Equals, HasNoValue],
};

/** What a field can be asked for, by the name of its data type; nothing while there is no field. */
export function operatorsOf(type: string | undefined): readonly SearchOperator[] {
  return operationsDictionary[type ?? ''] ?? [SearchOperator.NotSet];
}
