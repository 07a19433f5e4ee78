import createPurifier from 'dompurify';

const purifier = createPurifier(window);

/**
 * The nodes of a text from elsewhere, without anything that could run, change the page's styles or be taken
 * for our controls.
 */
export function cleanHtml(html: string, forbiddenAttributes: string[] = []): DocumentFragment {
  return purifier.sanitize(html, {
    RETURN_DOM_FRAGMENT: true,
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
    FORBID_ATTR: forbiddenAttributes,
    ADD_ATTR: ['target'],
  })!;
}

/** Whether cleaning leaves a link its address. */
export function isCleanAddress(address: string): boolean {
  return purifier.isValidAttribute('a', 'href', address);
}

/** Markup without anything that could run; its styles stay. */
export function cleanMarkup(markup: unknown): string {
  const text = String(markup ?? '');
  return /[<&]/.test(text) ? purifier.sanitize(text) : text;
}
