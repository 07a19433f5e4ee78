import createPurifier from 'dompurify';

const purifier = createPurifier(window);

/** Markup without anything that could run; its styles stay. */
export function cleanMarkup(markup: unknown): string {
  const text = String(markup ?? '');
  return /[<&]/.test(text) ? purifier.sanitize(text) : text;
}

/** The text of a value; one that begins with a character reference is read as markup. */
export function plainTextOf(value: unknown): string {
  const text = String(value ?? '');
  return text.startsWith('&#')
    ? (new DOMParser().parseFromString(text, 'text/html').body.textContent ?? '')
    : text;
}
