/** One recipient: a name with an address in brackets, an address, or whatever else stands before a comma. */
const recipient = /(?:[^\s,<>@][^<>@]*)?<[^<>]*>|[^\s,<>]+@[^\s,<>]+|[^\s,][^,]*/g;

/**
 * The recipients in typed or pasted texts, each once. Semicolons, commas and the blanks around an address
 * part them. A comma in a name doesn't, "Ortiz, Ben <ben@oak.test>", unless a user is meant before it:
 * "ben.ortiz, Eve <eve@oak.test>".
 */
export function readAddresses(
  users: readonly (string | undefined)[],
  ...texts: readonly (string | undefined)[]
): string[] {
  const found = texts
    .flatMap((text = '') => text.split(';'))
    .flatMap((text) => text.match(recipient) ?? [])
    .flatMap((text) => splitAfterUsers(text, users))
    .map((text) => tidy(text.trim()));
  return [...new Set(found)].filter(Boolean);
}

/** Whether mail can be sent there, as far as the text tells. */
export function isAddress(text: string): boolean {
  return /^[^\s@<>]+@[^\s@<>]+$|<[^\s@<>]+@[^\s@<>]+>$/.test(text);
}

/**
 * Takes users that stand in a name for recipients of their own, and so all before them. Capitals count:
 * "Okafor" is a surname where "okafor" is a user. What is in quotes stays whole.
 */
function splitAfterUsers(text: string, users: readonly (string | undefined)[]): string[] {
  const parts = text.match(/(?:"[^"]*"|[^,])+/g) ?? [];
  const end = parts.findLastIndex((part) => users.includes(part.trim())) + 1;
  return [...parts.slice(0, end), parts.slice(end).join(',')];
}

/** Mail servers take a comma for the end of a recipient, unless the name stands in quotes. */
function tidy(text: string): string {
  return text.replace(/^<(.*)>$/, '$1').replace(/^([^"<]*,[^"<]*?)\s*(<.*>)$/, '"$1" $2');
}
