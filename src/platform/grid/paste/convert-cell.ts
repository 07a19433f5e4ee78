import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { gridStrings } from '../model/grid-strings';

type Intl = Pick<OxInternationalizationService, 'formatDate' | 'numberSymbols' | 'parseDate'>;

/** What became of a cell's text. */
export interface OxConvertedCell {
  result: unknown;
  error?: string;
}

/** The value that the text of a pasted cell stands for; it is written as in the user's language. */
export function convertCell(text: string, kind: string, intl: Intl): OxConvertedCell {
  const trimmed = text.trim();
  switch (kind) {
    case 'numeric':
    case 'number':
    case 'curr': {
      const { group, decimal } = intl.numberSymbols();
      // Some languages group by a blank, of which there are several.
      const digits = group.trim() ? trimmed.replaceAll(group, '') : trimmed.replace(/\s/g, '');
      const result = Number(digits.replace(decimal, '.'));
      return Number.isNaN(result) ? unreadable(result) : { result };
    }
    case 'boolean': {
      const word = trimmed.toLowerCase();
      const isKnown = word === 'true' || word === 'false';
      return word && !isKnown
        ? unreadable(undefined)
        : { result: isKnown ? word === 'true' : null };
    }
    case 'date':
    case 'datetime':
    case 'customdatetime':
      return trimmed ? convertDate(trimmed, kind, intl) : { result: null };
    case 'text':
      return { result: trimmed };
    default:
      return { result: text };
  }
}

/** Days are stored without a time of day, of which a common form of dates leaves a trace. */
function convertDate(text: string, kind: string, intl: Intl): OxConvertedCell {
  const isCommonForm = !Number.isNaN(Date.parse(text));
  const date = intl.parseDate(text) ?? (isCommonForm ? new Date(text) : undefined);
  if (!date) {
    return unreadable(text);
  }
  const dateTime = intl.formatDate(date, 's');
  const [day] = dateTime.split('T');
  if (kind === 'customdatetime') {
    return { result: dateTime };
  }
  return { result: isCommonForm ? `${day}T00:00:00` : day };
}

function unreadable(result: unknown): OxConvertedCell {
  return { result, error: gridStrings.datatypeError };
}
