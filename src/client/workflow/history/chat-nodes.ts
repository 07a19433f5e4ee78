import { cleanHtml } from '@platform/core/clean-html';

/** The chat comes in the type of the server's page, which is too small and too tall here. */
const ownStyle = 'font-size:medium;line-height:1;white-space:initial;';
/** What loads something from elsewhere; a backslash may hide it. */
const loadingStyle = /\\|\b(?:url|src|image|image-set)\(/i;

/** The nodes of a chat, which also loads no styles. */
export function createChatNodes(html: string): Node {
  const nodes = cleanHtml(html, ['id', 'name', 'class']);
  for (const element of nodes.querySelectorAll('[style]')) {
    const declarations = element.getAttribute('style')!.split(';');
    const harmless = declarations.filter((declaration) => !loadingStyle.test(declaration));
    element.setAttribute('style', ownStyle + harmless.join(';'));
  }
  for (const link of nodes.querySelectorAll('[href]')) {
    // The document stays open.
    link.setAttribute('target', '_blank');
    link.setAttribute('rel', 'noopener noreferrer');
  }
  return nodes;
}
