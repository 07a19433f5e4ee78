import { SearchOperator } from '@client/data/enums/search-enums';
import { FieldedCriterion } from '@client/data/records/search-records';

/** Stands between the two values of a range. */
export const rangeSeparator = ' - ';

/** A condition on a date field, which travels as the text of a range. */
export class DateCriteria extends FieldedCriterion {
  constructor() {
    super();
  }

  /**
   * The range that a criterion's operator and value stand for, in UTC. Relative operators count
   * days on the device's clock and only need some value; the others without a range keep theirs.
   */
  static operationValueForDate(operator: SearchOperator, value?: Date | string | null): string {
    if (!value) {
      return rangeSeparator;
    }
    const text = value instanceof Date ? value.toISOString() : value;
    const range = operator === SearchOperator.Between ? readRange(text) : relativeRange(operator);
    return range ? range.map((date) => date.toISOString()).join(rangeSeparator) : text;
  }

  /** First and last day of the current month or year as month/day/year; empty for other operators. */
  static getDates(operator: SearchOperator): string[] {
    const isPeriod = operator === SearchOperator.Month || operator === SearchOperator.Year;
    const range = isPeriod ? relativeRange(operator) : undefined;
    return (range ?? []).map(
      (date) => `${date.getMonth() + 1}/${date.getDate()}/${date.getFullYear()}`,
    );
  }
}

/** Two picked dates; nothing while the second is missing or a part is no date. */
function readRange(text: string): Date[] | undefined {
  const [start, end] = text.split(rangeSeparator);
  const dates = [new Date(start), new Date(end || NaN)];
  return dates.some((date) => Number.isNaN(date.getTime())) ? undefined : dates;
}

function relativeRange(operator: SearchOperator): Date[] | undefined {
  const now = new Date();
  const year = now.getFullYear();
  const month = now.getMonth();
  const day = now.getDate();
  switch (operator) {
    case SearchOperator.Today:
      return wholeDays([year, month, day], [year, month, day]);
    case SearchOperator.Yesterday:
      return wholeDays([year, month, day - 1], [year, month, day - 1]);
    case SearchOperator.LastSevenDays:
      return wholeDays([year, month, day - 7], [year, month, day]);
    case SearchOperator.LastThirtyDays:
      return wholeDays([year, month, day - 30], [year, month, day]);
    case SearchOperator.Month:
      return wholeDays([year, month, 1], [year, month + 1, 0]);
    case SearchOperator.Year:
      return wholeDays([year, 0, 1], [year, 11, 31]);
    default:
      return undefined;
  }
}

type Day = [year: number, month: number, day: number];

function wholeDays(first: Day, last: Day): Date[] {
  return [new Date(...first), new Date(...last, 23, 59, 59)];
}
