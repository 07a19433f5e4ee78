const xml = document.implementation.createDocument(null, null);

/** The recording of a workflow, a JSON text, as an XML document. */
export function writeRecording(recording: string): string {
  const root = createElement('WFRecording', JSON.parse(recording));
  root.normalize();
  indent(root, '\n');
  // The files have single quotes, and `>` as it is.
  const text = new XMLSerializer()
    .serializeToString(root)
    .replace(/<[^>]+>/g, (tag) =>
      tag.replaceAll("'", '&apos;').replaceAll('"', "'").replaceAll('&quot;', '"'),
    )
    .replace(/(?<!]])&gt;/g, '>');
  // Browsers also write names and characters that nothing could read again.
  if (new DOMParser().parseFromString(text, 'text/xml').querySelector('parsererror')) {
    throw new Error('The recording has names or characters that XML forbids.');
  }
  return `<?xml version='1.0'?>\n${text}`;
}

function createElement(name: string, value: unknown): Element {
  const element = xml.createElement(String((isObject(value) && value['=']) || name));
  fill(element, name, value);
  return element;
}

/** A list repeats the element. A member that begins with `@` holds attributes, one with `#` text. */
function fill(element: Element, name: string, value: unknown): void {
  if (Array.isArray(value)) {
    value.flat(Infinity).forEach((item) => element.append(createElement(name, item)));
  } else if (!isObject(value)) {
    element.append(String(value));
  } else {
    for (const [key, member] of Object.entries(value)) {
      if (key.startsWith('@') && isObject(member)) {
        Object.entries(member).forEach(([attribute, text]) =>
          element.setAttribute(attribute, String(text)),
        );
      } else if (key.startsWith('#') || Array.isArray(member)) {
        fill(element, key, member);
      } else if (key !== '=') {
        element.append(createElement(key, member));
      }
    }
  }
}

/** Puts each element on its own line, and whatever stands beside one. */
function indent(element: Element, newLine: string): void {
  if (element.childElementCount) {
    for (const node of [...element.childNodes]) {
      node.before(`${newLine}    `);
      if (node instanceof Element) {
        indent(node, `${newLine}    `);
      }
    }
    element.append(newLine);
  }
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
