import { textOfMarkup } from '@platform/core/escape-html';

/** An entry of a workflow's chat as it stands in a spreadsheet. */
export interface ChatRow {
  Date: string;
  User: string;
  Comment: string;
}

/** Parts the text where an entry may go on. No text that somebody typed holds it. */
const mark = '\0';
const tag = /<\/?[^>]+(?:>|$)/g;
const emailName = String.raw`(?<![\w.-])[\w.-]+@[\w.-]+\.[\w-]+`;
/** A sender with or without a code of six letters, such as "ana@example.test (qwerty):". */
const sender = new RegExp(String.raw`${emailName}(?:[ /]+[([][a-z]{6}[)\]]+)?[:/]|System:`, 'gi');

/**
 * The entries of a chat in the server's form for spreadsheets: below a heading, each has its date, its
 * user and the comment, which may have empty lines and names of senders itself.
 */
export function readChatRows(text: string): ChatRow[] {
  const parts = text
    .replaceAll(mark, '')
    .replace(tag, '\n')
    .replace(/\n{4}|\n{2}/g, `$&${mark}`)
    .replace(sender, `${mark}$&${mark}`)
    .split(mark)
    .slice(1)
    .filter((part) => part.trim());
  const forms = parts.map(formOf);
  const entries: string[][] = [];
  parts.forEach((part, index) => {
    // A date is followed by its user. Where another one follows, it was a comment.
    const isDate = forms[index] === forms[0] && forms[index + 1] !== forms[0];
    if (isDate || !entries.length) {
      entries.push([]);
    }
    entries.at(-1)!.push(part);
  });
  return entries.map(([date, user = '', ...comment]) => ({
    Date: readPart(date),
    User: readPart(user).replace(/[:/]$/, ''),
    Comment: readPart(comment.join('')),
  }));
}

/** How a text is written, whatever its digits and letters: all dates of a chat look the same. */
function formOf(text: string): string {
  return text
    .trim()
    .replace(/\d+/g, '0')
    .replace(/\p{L}[\p{L}\p{M}.]*/gu, 'a');
}

/** Without tags, all that is left of the markup are characters such as "&amp;". */
function readPart(text: string): string {
  return textOfMarkup(text).trim();
}
