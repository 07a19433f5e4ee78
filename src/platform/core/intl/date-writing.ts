import { formatDate as formatByPattern } from '@angular/common';
import { datePatternOf } from './date-format';

/** The date as text; an empty text for no date. */
export function formatDate(date: Date, format: string, localeId: string): string {
  return Number.isNaN(date.getTime())
    ? ''
    : formatByPattern(date, datePatternOf(format, localeId), localeId);
}
