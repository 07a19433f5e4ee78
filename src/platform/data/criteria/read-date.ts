import { convertToDate } from '@platform/core/utils/conversions';
import { isDateString, isISODate } from '@platform/core/utils/types';

const isoPattern = /^(\d{4})-(\d{2})-(\d{2})/;

/**
 * Reads a date text, or gives nothing when it is none. An ISO date is midnight UTC, an ISO time
 * without a zone is local, and "3/5/2024" is a local day in March, whatever the user's language.
 */
export function readDate(text: string): Date | undefined {
  if (isDateString(text) && !isISODate(text)) {
    return convertToDate(text);
  }
  const iso = isoPattern.exec(text);
  if (iso && (!isISODate(text) || !hasDay(Number(iso[1]), Number(iso[2]), Number(iso[3])))) {
    return undefined;
  }
  const date = new Date(text);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

function hasDay(year: number, month: number, day: number): boolean {
  return new Date(Date.UTC(year, month - 1, day)).getUTCMonth() === month - 1 && day > 0;
}
