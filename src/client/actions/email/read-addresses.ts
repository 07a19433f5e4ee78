/** One recipient: a name with an address in brackets, an address, or whatever else stands before a comma. */
const recipient = /(?:[^\s,<>@][^<>@]*)?<[^<>]*>|[^\s,<>]+@[^\s,<>]+|[^\s,][^,]*/g;

/**
 * The recipients in typed or pasted texts, each once. Semicolons, commas and the blanks around an address
 * part them. A comma in a name doesn't: "Ortiz, Ben <ben@oak.test>".
 */
export function readAddresses(...texts: readonly (string | undefined)[]): string[] {
  const found = texts
    .flatMap((text = '') => text.split(';'))
    .flatMap((text) => text.match(recipient) ?? []);
  return [...new Set(found.map((text) => tidy(text.trim())))];
}

/** Whether mail can be sent there, as far as the text tells. */
export function isAddress(text: string): boolean {
  return /^[^\s@<>]+@[^\s@<>]+$|<[^\s@<>]+@[^\s@<>]+>$/.test(text);
}

/** Mail servers take a comma for the end of a recipient, unless the name stands in quotes. */
function tidy(text: string): string {
  return text.replace(/^<(.*)>$/, '$1').replace(/^([^"<]*,[^"<]*?)\s*(<.*>)$/, '"$1" $2');
}
