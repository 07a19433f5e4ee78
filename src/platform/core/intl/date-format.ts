import { shortDatePattern, timePattern, wordyDatePattern } from './locale-data';

export interface OxDatePart {
  type: string;
  pattern: string;
}

const partTypes: Record<string, string> = {
  G: 'era',
  y: 'year',
  M: 'month',
  L: 'month',
  d: 'day',
  E: 'weekday',
  c: 'weekday',
  a: 'dayperiod',
  b: 'dayperiod',
  B: 'dayperiod',
  h: 'hour',
  H: 'hour',
  m: 'minute',
  s: 'second',
  S: 'milliseconds',
  z: 'zone',
  Z: 'zone',
  O: 'zone',
};

/**
 * The pattern by which a locale writes a standard format: "d" the date in figures, "D" in words, "m"
 * without its year, "Y" without its day; "t" and "T" the short or long time; "f", "F", "g" and "G" a
 * date in words or figures with the one or the other; "s" the sortable form, which is the same in
 * all. Any other format is a pattern already.
 */
export function datePatternOf(format: string, localeId: string): string {
  const both = (date: string, time: string) =>
    `${datePatternOf(date, localeId)} ${datePatternOf(time, localeId)}`;
  switch (format) {
    case 'd':
      return shortDatePattern(localeId);
    case 'D':
      return wordyDatePattern(localeId, 'full');
    case 'm':
      return withoutPart(wordyDatePattern(localeId, 'long'), 'year');
    case 'Y':
      return withoutPart(wordyDatePattern(localeId, 'long'), 'day');
    case 't':
      return timePattern(localeId, 'short');
    case 'T':
      return timePattern(localeId, 'medium');
    case 'f':
      return both('D', 't');
    case 'F':
      return both('D', 'T');
    case 'g':
      return both('d', 't');
    case 'G':
      return both('d', 'T');
    case 's':
      return 'yyyy-MM-ddTHH:mm:ss';
    default:
      return format;
  }
}

/** The fields of a format and the literal text between them. */
export function splitDateFormat(format: string, localeId: string): OxDatePart[] {
  return splitPattern(datePatternOf(format, localeId));
}

/** The pattern that the parts make up. */
export function joinDateParts(parts: readonly OxDatePart[]): string {
  return parts
    .map(({ type, pattern }) =>
      type === 'literal' && /[A-Za-z']/.test(pattern)
        ? `'${pattern.replaceAll("'", "''")}'`
        : pattern,
    )
    .join('');
}

/** Leaves a part out, with what separates it from the others. */
function withoutPart(pattern: string, type: string): string {
  const parts = splitPattern(pattern);
  const index = parts.findIndex((part) => part.type === type);
  // Where the pattern begins with the part or ends with its mark, the text behind it belongs to it.
  const isLedByText = index > 0 && index !== parts.length - 2;
  parts.splice(isLedByText ? index - 1 : index, 2);
  return joinDateParts(parts);
}

function splitPattern(pattern: string): OxDatePart[] {
  const parts: OxDatePart[] = [];
  const pieces = pattern.matchAll(/'((?:[^']|'')*)'|([A-Za-z])\2*|[^A-Za-z']+/g);
  for (const [piece, quoted, letter] of pieces) {
    const type = letter && partTypes[letter];
    const last = parts.at(-1);
    const literal = quoted === undefined ? piece : quoted.replaceAll("''", "'") || "'";
    if (type) {
      parts.push({ type, pattern: piece });
    } else if (last?.type === 'literal') {
      last.pattern += literal;
    } else {
      parts.push({ type: 'literal', pattern: literal });
    }
  }
  return parts;
}
