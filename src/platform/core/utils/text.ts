type Text = string | null | undefined;

/**
 * Replaces each "{0}", "{1}" ... by the argument at that index, or by "null" when there is none.
 * Without any arguments the text stays as it is.
 */
export function oxFormat(text: Text, ...values: unknown[]): string {
  if (!text || values.length === 0) {
    return text ?? '';
  }
  return text.replace(/\{(\d+)\}/g, (_placeholder, index) => String(values[index] ?? null));
}

/** The text and the parts joined by "~". */
export function oxStrKey(text: string, ...parts: unknown[]): string {
  return [text, ...parts].join('~');
}

/** A string id in lower case, with missing parts as empty texts. */
export function oxStrKeyCi(text: Text, ...parts: unknown[]): string {
  return [text, ...parts].join('~').toLowerCase();
}

/** Whether the texts are equal; an empty text equals a missing one. */
export function oxStrEq(text: Text, other: Text): boolean {
  return (text || '') === (other || '');
}

export function oxStrEqCi(text: Text, other: Text): boolean {
  return oxStrEq(text?.toLowerCase(), other?.toLowerCase());
}

/** The index of the first entry equal to the text ignoring case, or -1. */
export function oxIsOneOfCi(text: Text, list: readonly Text[] | null | undefined): number {
  const isMissing = text === null || text === undefined;
  const wanted = text?.toLowerCase();
  return (list ?? []).findIndex((entry) =>
    isMissing ? entry === null || entry === undefined : (entry ?? '').toLowerCase() === wanted,
  );
}

export function ensureStartsWith(prefix: string, text: Text): string {
  return !text || text.startsWith(prefix) ? (text ?? '') : prefix + text;
}

export function ensureEndsWith(text: Text, suffix: string): string {
  return !text || text.endsWith(suffix) ? (text ?? '') : text + suffix;
}

export function removeLeadingString(text: Text, lead: Text): string {
  return text && lead && text.startsWith(lead) ? text.slice(lead.length) : (text ?? '');
}

/** Makes one blank of every run of blanks. */
export function removeDoubleSpaces(text: Text): string {
  return (text ?? '').replace(/ {2,}/g, ' ');
}

/** Joins the words of a text, each but the first with a capital. */
export function toCamelCase(text: Text): string {
  return (text ?? '')
    .replace(/^\w|[A-Z]|\b\w/g, (letter, index: number) =>
      index === 0 ? letter.toLowerCase() : letter.toUpperCase(),
    )
    .replace(/\s+/g, '');
}

/** Replaces every match of a pattern, which is read as a regular expression. */
export function replaceAll(text: string, pattern: string, replacement: string): string {
  return text.replace(new RegExp(pattern, 'g'), replacement);
}
