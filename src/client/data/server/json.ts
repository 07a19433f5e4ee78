/**
 * A number with more digits than the language's own numbers hold: it keeps them as text and is sent
 * back digit by digit. Arithmetic works on its nearest value.
 */
export class ExactNumber {
  constructor(readonly digits: string) {}

  valueOf(): number {
    return Number(this.digits);
  }

  toString(): string {
    return this.digits;
  }

  /**
   * Marked for `toExactJson` alone. Other writers don't know this class, and the server also reads
   * numbers written as texts.
   */
  toJSON(): string {
    return isWritingExactly ? mark + this.digits : this.digits;
  }
}

/** Marks the places of exact numbers in JSON texts; no text from outside can hold it. */
const mark = `exact-${crypto.getRandomValues(new Uint32Array(4)).join('-')}:`;

/** Whether `toExactJson` is at work. */
let isWritingExactly = false;

/** A long number, behind what a value can begin after. */
const longNumber = /((?:^|[:[,])\s*)(-?\d[\d.]{15,}(?:[eE][-+]?\d+)?)/g;
const markedText = new RegExp(`"${mark}([^"]*)"`, 'g');

/** `JSON.parse` that loses no digit: numbers too long for the language become `ExactNumber`s. */
export function parseExactJson<T = unknown>(text: string): T {
  const texts = new TextFinder(text);
  /** Where the last long number ended, behind which the next one of a list begins. */
  let end = 0;
  const marked = text.replace(longNumber, (found, start: string, digits: string, place: number) => {
    const isValue =
      place === end || followsName(text, place + start.length) || !texts.includes(place);
    end = isValue ? place + found.length : end;
    return isValue && String(Number(digits)) !== digits ? `${start}"${mark}${digits}"` : found;
  });
  const value: unknown = JSON.parse(marked);
  return (marked === text ? value : restoreNumbers(value)) as T;
}

/**
 * Whether a place comes right after the name of a member, or begins its list, so that it can't stand
 * within quotes: a letter or digit before a quote means that the quote ends a text. Lists of thousands of
 * records have a long number in each, and the search for all quotes before it takes longer than the parsing.
 */
function followsName(json: string, place: number): boolean {
  return /\w":\[?$/.test(json.slice(Math.max(0, place - 4), place));
}

/**
 * `JSON.stringify` that writes exact numbers as the numbers that they are. It must not look at each value
 * itself: the bytes of an uploaded file are millions.
 */
export function toExactJson(value: unknown): string {
  isWritingExactly = true;
  try {
    const text = JSON.stringify(value);
    return text?.includes(mark) ? text.replace(markedText, '$1') : text;
  } finally {
    isWritingExactly = false;
  }
}

/** Puts exact numbers in place of their marked texts; lists and records are changed in place. */
function restoreNumbers(value: unknown): unknown {
  if (typeof value === 'string') {
    return value.startsWith(mark) ? new ExactNumber(value.slice(mark.length)) : value;
  }
  // Loops without a list of names: an answer can have a million values.
  if (Array.isArray(value)) {
    for (let index = 0; index < value.length; index++) {
      value[index] = restoreNumbers(value[index]);
    }
  } else if (typeof value === 'object' && value !== null) {
    const members = value as Record<string, unknown>;
    for (const name in members) {
      members[name] = restoreNumbers(members[name]);
    }
  }
  return value;
}

/** Tells whether places of a JSON text, asked for in their order, stand within quotes. */
class TextFinder {
  /** End of the last quoted text that begins before the place asked for. */
  private end = 0;

  constructor(private readonly json: string) {}

  includes(place: number): boolean {
    while (this.end <= place) {
      const start = this.json.indexOf('"', this.end);
      if (start < 0 || start > place) {
        return false;
      }
      this.end = this.endOf(start);
    }
    return true;
  }

  private endOf(start: number): number {
    let quote = start;
    do {
      quote = this.json.indexOf('"', quote + 1);
    } while (quote > 0 && this.isEscaped(quote));
    return quote < 0 ? this.json.length : quote + 1;
  }

  private isEscaped(quote: number): boolean {
    let first = quote;
    while (this.json[first - 1] === '\\') {
      first--;
    }
    return (quote - first) % 2 === 1;
  }
}
