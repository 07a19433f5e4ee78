import { textToJSDate } from '@client/data/conversions/date-text';

/** Parses JSON text; false when the text is missing or no JSON. */
export function tryParse<T = unknown>(
  text: string | null | undefined,
  reviver?: (key: string, value: unknown) => unknown,
): T | false {
  if (typeof text !== 'string') {
    return false;
  }
  try {
    return JSON.parse(text, reviver) as T;
  } catch {
    return false;
  }
}

/** `tryParse` that turns the date texts of the server into dates. */
export function parseWithDate<T = unknown>(text: string | null | undefined): T | false {
  return tryParse<T>(text, (_key, value) => textToJSDate(value));
}
