import createPurifier from 'dompurify';

/** The chat comes in the type of the server's page, which is too small and too tall here. */
const ownStyle = 'font-size:medium;line-height:1;white-space:initial;';
/** What loads something from elsewhere; a backslash may hide it. */
const loadingStyle = /\\|\b(?:url|src|image|image-set)\(/i;

const purifier = createPurifier(window);
purifier.addHook('uponSanitizeAttribute', (_element, attribute) => {
  if (attribute.attrName === 'style') {
    const declarations = attribute.attrValue.split(';');
    attribute.attrValue =
      ownStyle + declarations.filter((declaration) => !loadingStyle.test(declaration)).join(';');
  }
});
purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element.hasAttribute('href')) {
    // The document stays open.
    element.setAttribute('target', '_blank');
    element.setAttribute('rel', 'noopener noreferrer');
  }
});

/** The nodes of a chat, without anything that could run, load styles or be taken for our controls. */
export function createChatNodes(html: string): Node {
  return purifier.sanitize(html, {
    RETURN_DOM_FRAGMENT: true,
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
    FORBID_ATTR: ['id', 'name', 'class'],
  })!;
}
