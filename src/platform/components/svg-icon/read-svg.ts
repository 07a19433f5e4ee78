/**
 * Parses the text as XML, strips listed elements and certain attributes, and returns a copy that
 * belongs to the page's document.
 */
const svgNamespace = 'http://www.w3.org/2000/svg';
const activeElements = 'script, foreignObject, iframe, embed, object';

/** The drawing in an SVG text, without anything that could run or load; nothing for other markup. */
export function readSvg(text: string): SVGElement | undefined {
  const root = new DOMParser().parseFromString(text, 'image/svg+xml').documentElement;
  // Malformed text doesn't throw: the parser answers with an error document, which this check is
  // meant to catch.
  if (root.namespaceURI !== svgNamespace || root.localName !== 'svg') {
    return undefined;
  }
  root.querySelectorAll(activeElements).forEach((element) => element.remove());
  for (const element of [root, ...root.querySelectorAll('*')]) {
    // Copied first, because the attribute list is live and would skip entries during removal.
    for (const { name, localName, value } of Array.from(element.attributes)) {
      const isHandler = localName.toLowerCase().startsWith('on');
      // The local name has no prefix, so "xlink:href" counts too; "#p" stays.
      const leadsAway = localName === 'href' && !value.startsWith('#');
      if (isHandler || leadsAway) {
        element.removeAttribute(name);
      }
    }
  }
  return document.importNode(root as Element as SVGElement, true);
}
