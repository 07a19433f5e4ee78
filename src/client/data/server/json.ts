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

  /** For writers that don't know this class; the server also reads numbers written as texts. */
  toJSON(): string {
    return this.digits;
  }
}

/** Marks the places of exact numbers in JSON texts; no text from outside can hold it. */
const mark = `exact-${crypto.getRandomValues(new Uint32Array(4)).join('-')}:`;

const longNumber = /\d[\d.]{15}/;
const textOrNumber = /"[^"\\]*(?:\\[^][^"\\]*)*"|-?\d[\d.]{15,}(?:[eE][-+]?\d+)?/g;
const markedText = new RegExp(`"${mark}([^"]*)"`, 'g');

/** `JSON.parse` that loses no digit: numbers too long for the language become `ExactNumber`s. */
export function parseExactJson<T = unknown>(text: string): T {
  if (!longNumber.test(text)) {
    return JSON.parse(text) as T;
  }
  let isMarked = false;
  const marked = text.replace(textOrNumber, (token) => {
    if (token.startsWith('"') || String(Number(token)) === token) {
      return token;
    }
    isMarked = true;
    return `"${mark}${token}"`;
  });
  return JSON.parse(isMarked ? marked : text, isMarked ? reviveExactNumber : undefined) as T;
}

/** `JSON.stringify` that writes exact numbers as the numbers that they are. */
export function toExactJson(value: unknown): string {
  let isMarked = false;
  const text = JSON.stringify(value, function (this: Record<string, unknown>, key, written) {
    // The holder still has the object; the second argument is what its `toJSON` made of it.
    if (this[key] instanceof ExactNumber) {
      isMarked = true;
      return mark + written;
    }
    return written;
  });
  return isMarked ? text.replace(markedText, '$1') : text;
}

function reviveExactNumber(_key: string, value: unknown): unknown {
  return typeof value === 'string' && value.startsWith(mark)
    ? new ExactNumber(value.slice(mark.length))
    : value;
}
