import { cleanHtml } from '@platform/core/clean-html';

/** The chat comes in the type of the server's page, which is too small and too tall here. */
const ownStyle = 'font-size:medium;line-height:1;white-space:initial;';
/** What loads something from elsewhere; a backslash may hide it. */
const loadingStyle = /\\|\b(?:url|src|image|image-set)\(/i;
/** What could be taken for our controls, or loads more than the text is about. */
const forbiddenAttributes = ['id', 'name', 'class', 'srcset', 'poster', 'background'];

/**
 * The nodes of a chat. It loads no styles, and pictures and videos only from the server and from within
 * the text: other hosts would learn who reads it, and when.
 */
export function createChatNodes(html: string, serverUrl: string): Node {
  const nodes = cleanHtml(html, forbiddenAttributes);
  for (const drawing of nodes.querySelectorAll('svg, math')) {
    // There are too many ways to load something in them.
    drawing.remove();
  }
  const ownOrigins = [window.location.origin, new URL(serverUrl, document.baseURI).origin];
  for (const medium of nodes.querySelectorAll('[src]')) {
    const link = document.createElement('a');
    link.href = medium.getAttribute('src')!;
    if (link.protocol !== 'data:' && !ownOrigins.includes(link.origin)) {
      // Users can still follow it, and see where to.
      link.textContent = link.href;
      (medium.closest('video, audio') ?? medium).replaceWith(link);
    }
  }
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
