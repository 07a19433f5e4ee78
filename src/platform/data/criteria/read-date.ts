import { OxObjectManager } from '@platform/core/objects/object-manager';
import { isISODate } from '@platform/core/utils/types';

const isoPattern = /^(\d{4})-(\d{2})-(\d{2})/;
const numericPattern = /^(\d{1,2})[-/|](\d{1,2})[-/|](\d{4})$/;

/**
 * Reads a date text, or gives nothing when it is none. An ISO date is midnight UTC, an ISO time
 * without a zone is local, and "31/12/2024" is a local day in the order of the current locale.
 */
export function readDate(text: string): Date | undefined {
  const numeric = numericPattern.exec(text);
  if (numeric) {
    const [first, second, year] = numeric.slice(1).map(Number);
    const [month, day] = isMonthFirst() ? [first, second] : [second, first];
    return hasDay(year, month, day) ? new Date(year, month - 1, day) : undefined;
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

function isMonthFirst(): boolean {
  const service = OxObjectManager.current.getServiceByName('OxInternationalizationService') as
    { localeId?: string } | undefined;
  const parts = new Intl.DateTimeFormat(service?.localeId || undefined).formatToParts();
  const place = (type: string) => parts.findIndex((part) => part.type === type);
  return place('month') < place('day');
}
